/*
 * Turns the command's words into soak options, then begins the application on a data folder of its
 * own in a windowless host and hands over to SoakRun.Play. Read takes options off the end of the
 * array and calls itself on what is left, so their order is free and an unknown word makes the
 * whole result null. Run answers 0 when Play returns and 1 on a SoakFailure; other exceptions go
 * on to the caller once the host is closed.
 */
using Orvalis.Desktop;

namespace Orvalis.Bench.Soak;

/// <summary>Starts the application without a window, as on a new machine, and soaks it.</summary>
internal static class SoakCommand
{
    /// <summary>Nothing for words that it does not know.</summary>
    public static (SoakOptions Options, bool OnPhone)? Read(string[] words) => words switch
    {
        [] => (new SoakOptions(Random.Shared.Next(100_000)), false),
        [.. var rest, "--phone"] when Read(rest) is var (options, _) => (options, true),
        [.. var rest, "--real-time"] when Read(rest) is var (options, onPhone) => (options with { InRealTime = true }, onPhone),
        [.. var rest, "--seed", var text] when int.TryParse(text, out int seed) && Read(rest) is var (options, onPhone) =>
            (options with { Seed = seed }, onPhone),
        [.. var rest, "--minutes", var text] when int.TryParse(text, out int minutes) && Read(rest) is var (options, onPhone) =>
            (options with { Minutes = minutes }, onPhone),
        _ => null,
    };

    public static int Run(SoakOptions options, bool onPhone)
    {
        DirectoryInfo home = Directory.CreateTempSubdirectory("orvalis-soak-");
        (int width, int height) = onPhone ? (480, 854) : (1280, 800);
        // Printed before the host opens, so that a run with a random seed can be repeated even if
        // it never ends.
        Console.WriteLine($"Seed {options.Seed}");
        Host.Open(new HostOptions { Windowless = true, Width = width, Height = height });
        try
        {
            var start = new StartOptions { Phone = onPhone, Language = Languages.English, DataFolder = home.FullName };
            Startup.Begin(start with { StartsAtBody = true, SimulatesRoom = true });
            OwnServer.Offer();
            SoakRun.Play(options, Console.Out);
            Console.WriteLine("Nothing was found.");
            return 0;
        }
        catch (SoakFailure failure)
        {
            // Outside the run's own folder, which is deleted below. A later failure with the same
            // seed takes the same name.
            string picture = Path.Combine(Path.GetTempPath(), $"orvalis-soak-{options.Seed}.png");
            Console.WriteLine(failure.Message);
            // Must come before the finally block closes the host.
            Screenshot.Take().SavePng(picture);
            Console.WriteLine($"The window at that moment: {picture}");
            return 1;
        }
        finally
        {
            Host.Close();
            home.Delete(recursive: true);
        }
    }
}
