using Orvalis.Bench.Soak;

namespace Orvalis.Bench.Cross;

/// <summary>Plays steps one after the other on a clean slate, and asks after each whether all still agrees.</summary>
internal sealed class Sequence
{
    private const int FewestSteps = 2, MostSteps = 6, SequencesToARareWay = 40;

    private readonly (int Width, int Height) size = (Screen.Width, Screen.Height);
    private readonly IRules[] rules = Repertoire.Every<IRules>();
    private readonly PatientUser user;
    private readonly Starter starter;
    private readonly Repertoire repertoire;

    public Sequence(PatientUser user, Starter starter)
    {
        (this.user, this.starter) = (user, starter);
        StartAnew();
        repertoire = new Repertoire(user);
    }

    /// <summary>The steps of the last sequence, as far as it came.</summary>
    public IReadOnlyList<string> Story { get; private set; } = [];

    public List<CrossFault> PlayByChance(int seed) => Play(StepsByChance(new Random(seed)));

    /// <summary>Ends early at a step that cannot be done.</summary>
    /// <param name="meet">Gets each fault at the moment when it shows.</param>
    public List<CrossFault> Replay(IEnumerable<string> steps, Action<CrossFault>? meet = null) =>
        Play(steps.Select(repertoire.Find).TakeWhile(step => step.IsPossible), meet);

    /// <summary>All that it can be done with from a clean slate.</summary>
    public string[] ChoicesOf(string action) => [.. repertoire.Find(action).Action.Choices()];

    /// <summary>Just as after another sequence, or the same steps would not always do the same.</summary>
    public void StartAnew()
    {
        starter.StartAnew();
        CleanSlate.Restore(user, size);
    }

    /// <summary>
    /// Mostly a view is opened first. Two to six things follow that can be done one after the other, and, once nothing covers the
    /// body, all the ways there and back in any order.
    /// </summary>
    private IEnumerable<Step> StepsByChance(Random random)
    {
        if (random.Next(3) > 0 && Repertoire.Draw(repertoire.Find(ViewActions.Open).Action, random) is { } opening)
        {
            yield return opening;
        }

        for (int left = random.Next(FewestSteps, MostSteps + 1); left > 0; left--)
        {
            yield return repertoire.Draw(random);
        }

        for (int left = MostSteps; left > 0 && CleanSlate.WayToBody is { } words; left--)
        {
            yield return repertoire.Find(words);
        }

        // One of them may put right what another would have lost.
        foreach (UserAction way in repertoire.WaysBack.OrderBy(_ => random.Next()))
        {
            bool isItsTurn = way.Weight != UserAction.Rare || random.Next(SequencesToARareWay) == 0;
            if (isItsTurn && way.Choices().Any())
            {
                yield return new Step(way, "");
            }
        }
    }

    private List<CrossFault> Play(IEnumerable<Step> steps, Action<CrossFault>? meet = null)
    {
        List<CrossFault> faults = [];
        List<string> story = [];
        Story = story;
        void Report(string text)
        {
            if (!faults.Exists(fault => fault.Text == text))
            {
                faults.Add(new CrossFault(text, [.. story]));
                meet?.Invoke(faults[^1]);
            }
        }

        try
        {
            foreach (Step step in steps)
            {
                story.Add(step.ToString());
                FaultsAfter(() => step.Action.Do(step.Choice)).ForEach(Report);
            }

            if (FaultsAfter(() => CleanSlate.Restore(user, size)) is { Count: > 0 } left)
            {
                left.ForEach(text => Report($"Once all is closed again, {text}"));
                StartAnew();
            }
        }
        catch (Exception error)
        {
            Report(error is SoakFailure ? error.Message : error.ToString());
            StartAnew();
        }

        return faults;
    }

    private List<string> FaultsAfter(Action act)
    {
        user.Complaints.Clear();
        act();
        user.Rest();
        return [.. user.Complaints, .. rules.SelectMany(rule => rule.Breaches())];
    }
}
