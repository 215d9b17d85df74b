using Orvalis.Bench.Soak;

namespace Orvalis.Bench.Cross;

/// <summary>
/// Has features meet that are seldom tried together: plays short sequences of what users can do, and tells where things no
/// longer agree.
/// </summary>
public sealed class CrossRun
{
    private const int ReportsOfAKind = 2;

    /// <summary>The visited views are kept for back and forward, and thousands of sequences visit many.</summary>
    private const int SequencesToAStart = 200;

    private readonly Dictionary<string, int> met = [];
    private readonly Sequence sequence;
    private readonly TextWriter report;
    private readonly string size;

    private CrossRun(Sequence sequence, TextWriter report, string? size) =>
        (this.sequence, this.report, this.size) = (sequence, report, size is null ? "" : $" --size {size}");

    /// <summary>Starts the application, again and again if need be. The host must be open.</summary>
    /// <returns>How many faults of each kind were met.</returns>
    public static IReadOnlyDictionary<string, int> Play(CrossOptions options, StartOptions start, TextWriter report)
    {
        Sight.IsOn = options.LooksAtPictures;
        using var pace = new Pace(inRealTime: false) { DrawsNothing = true, WaitsForServer = true };
        using var starter = new Starter(start, pace);
        var sequence = new Sequence(new PatientUser(pace, starter), starter);
        if (options.Survey is { } way)
        {
            return new Survey(sequence, report).Play(way, options.Part);
        }

        var run = new CrossRun(sequence, report, options.Size);
        if (options.Replay is { } story)
        {
            run.Repeat(story.Split(CrossFault.Separator));
        }
        else
        {
            run.PlayMany(options);
        }

        return run.met;
    }

    private void Repeat(string[] steps)
    {
        List<CrossFault> faults = sequence.Replay(steps);
        int played = sequence.Story.Count;
        report.WriteLine(played == steps.Length ? $"{faults.Count} faults." : $"\"{steps[played]}\" cannot be done there.");
        Take(faults);
    }

    private void PlayMany(CrossOptions options)
    {
        var watch = Stopwatch.StartNew();
        int count = 0;
        for (; count < options.Sequences && watch.Elapsed.TotalMinutes < options.Minutes; count++)
        {
            if (count % SequencesToAStart == SequencesToAStart - 1)
            {
                sequence.StartAnew();
            }

            Take(sequence.PlayByChance(options.Seed * 1_000_003 + count));
        }

        report.WriteLine($"{count} sequences with seed {options.Seed} in {watch.Elapsed.TotalMinutes:F1} minutes.");
        foreach ((string kind, int times) in met.OrderByDescending(entry => entry.Value))
        {
            report.WriteLine($"{times,6} times: {kind}");
        }
    }

    private void Take(List<CrossFault> faults)
    {
        foreach (CrossFault fault in faults.Where(fault => !Survey.IsException(fault.Steps[^1])))
        {
            int times = met[fault.Kind] = met.GetValueOrDefault(fault.Kind) + 1;
            if (times <= ReportsOfAKind)
            {
                Report(fault);
            }
        }
    }

    private void Report(CrossFault fault)
    {
        string device = UniversalAppMaster.IsIPad() ? "" : " --phone";
        string picture = Path.Combine(Path.GetTempPath(), $"orvalis-cross-{Environment.ProcessId}-{met.Values.Sum()}.png");
        string again = Shortened(fault, picture) is { } shortest
            ? $"bench -- cross{device}{size} --replay \"{shortest.Story}\"\n    the window at that moment: {picture}"
            : "not with these steps alone";
        report.WriteLine($"{fault.Text}\n    {fault.Story}\n    again: {again}");
        report.Flush();
    }

    /// <summary>
    /// Leaves out, one after the other, the steps without which it happens all the same. None if it does not happen again.
    /// </summary>
    private CrossFault? Shortened(CrossFault fault, string picture)
    {
        void TakePicture(CrossFault met)
        {
            if (met.Kind == fault.Kind)
            {
                Screenshot.Take().SavePng(picture);
            }
        }

        CrossFault? Again(IEnumerable<string> steps) =>
            sequence.Replay(steps, TakePicture).Find(again => again.Kind == fault.Kind);

        if (Again(fault.Steps) is not { } shortest)
        {
            return null;
        }

        for (int left = shortest.Steps.Count - 2; left >= 0; left--)
        {
            shortest = Again(shortest.Steps.Where((_, index) => index != left)) ?? shortest;
        }

        return shortest;
    }
}
