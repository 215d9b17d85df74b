/*
 * Turns the words of the command line into options and plays the run they describe in a windowless
 * host. Read takes options off the end and calls itself for the rest, until no words are left and
 * the defaults remain. Each option is laid over what the words before it gave, so the last of two
 * equal ones wins: "--seed 1 --seed 2" gives 2. One unknown or malformed word makes the whole
 * result null. Run then opens the host, plays, and closes it again.
 */
using Orvalis.Desktop;

namespace Orvalis.Bench.Cross;

/// <summary>Starts the application without a window, as on a new machine, and has its features cross.</summary>
internal static class CrossCommand
{
    private const double UsualMinutes = 10;

    /// <summary>Nothing for words that it does not know.</summary>
    public static (CrossOptions Options, bool OnPhone)? Read(string[] words) => words switch
    {
        [] => (new CrossOptions(Random.Shared.Next(100_000)), false),
        [.. var rest, "--phone"] when Read(rest) is var (options, _) => (options, true),
        [.. var rest, "--numbers"] when Read(rest) is var (options, onPhone) => (options with { LooksAtPictures = false }, onPhone),
        [.. var rest, "--size", var size] when PairIn(size, 'x') is not null && Read(rest) is var (options, onPhone) =>
            (options with { Size = size }, onPhone),
        [.. var rest, "--survey", var way] when Survey.Knows(way) && Read(rest) is var (options, onPhone) =>
            (options with { Survey = way }, onPhone),
        [.. var rest, "--part", var part] when PairIn(part, '/') is var (number, of) && Read(rest) is var (options, onPhone) =>
            (options with { Part = (number, of) }, onPhone),
        [.. var rest, "--replay", var story] when Read(rest) is var (options, onPhone) =>
            (options with { Replay = story }, onPhone),
        [.. var rest, "--seed", var text] when int.TryParse(text, out int seed) && Read(rest) is var (options, onPhone) =>
            (options with { Seed = seed }, onPhone),
        [.. var rest, "--sequences", var text] when int.TryParse(text, out int count) && Read(rest) is var (options, onPhone) =>
            (options with { Sequences = count }, onPhone),
        [.. var rest, "--minutes", var text] when int.TryParse(text, out int minutes) && Read(rest) is var (options, onPhone) =>
            (options with { Minutes = minutes }, onPhone),
        _ => null,
    };

    /// <summary>
    /// Gives the exit code: 0 when the run hands back an empty result, otherwise 1.
    /// </summary>
    public static int Run(CrossOptions options, bool onPhone)
    {
        // The usual ten minutes apply only where neither a count nor a time limits the run; with
        // "--sequences 5" the time stays unlimited.
        if (options is { Sequences: int.MaxValue, Minutes: double.PositiveInfinity })
        {
            options = options with { Minutes = UsualMinutes };
        }

        (int width, int height) = PairIn(options.Size ?? (onPhone ? "480x854" : "1280x800"), 'x')!.Value;
        // The size is taken without a check because Read lets through only one that PairIn
        // accepts.
        Host.Open(new HostOptions { Windowless = true, Width = width, Height = height });
        OwnServer.Offer();
        try
        {
            return CrossRun.Play(options, new StartOptions { Phone = onPhone }, Console.Out).Count == 0 ? 0 : 1;
        }
        finally
        {
            // Runs even when the play throws, so the host does not stay open.
            Host.Close();
        }
    }

    /// <summary>
    /// Takes exactly two positive whole numbers: "1280x800" gives 1280 and 800, while "800",
    /// "0x800" and "1x2x3" give null.
    /// </summary>
    private static (int First, int Second)? PairIn(string text, char separator) =>
        text.Split(separator) is [var first, var second] && int.TryParse(first, out int one) && int.TryParse(second, out int other)
            && one > 0 && other > 0 ? (one, other) : null;
}
