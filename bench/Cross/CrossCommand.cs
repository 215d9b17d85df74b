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

    public static int Run(CrossOptions options, bool onPhone)
    {
        if (options is { Sequences: int.MaxValue, Minutes: double.PositiveInfinity })
        {
            options = options with { Minutes = UsualMinutes };
        }

        (int width, int height) = onPhone ? (480, 854) : (1280, 800);
        Host.Open(new HostOptions { Windowless = true, Width = width, Height = height });
        OwnServer.Offer();
        try
        {
            return CrossRun.Play(options, new StartOptions { Phone = onPhone }, Console.Out).Count == 0 ? 0 : 1;
        }
        finally
        {
            Host.Close();
        }
    }
}
