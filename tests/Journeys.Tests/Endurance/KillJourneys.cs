using System.Diagnostics;
using Orvalis.Bench.Soak;

namespace Journeys.Tests.Endurance;

[Trait(Slow.Name, Slow.Value)]
public class KillJourneys(Xunit.Abstractions.ITestOutputHelper output)
{
    [Fact]
    public void Choices_outlast_a_kill_at_any_moment_and_the_program_starts_again()
    {
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path };
        string[]? before = null;
        string[][] rounds = [["de", "female", "black"], ["ja", "male", "grey"], ["fr", "female", "black"]];
        foreach (string[] choices in rounds)
        {
            ChooseAndDie(before, choices, options, Delay(atMost: 0.2));
            Journey.RunUntilKilled(RunOnFromLaunch, options, Delay(atMost: 2.5));
            before = choices;
        }

        Journey.Run(user =>
        {
            Assert.Equal(["fr", "female", "black"], ChoicesInEffect());
            Assert.Equal(Color.Black, user.Look()[100, 500]);
        }, options);
    }

    private static string[] ChoicesInEffect() =>
        [LocalizationManager.Language, GenderController.instance.getGender(), Theme.Current];

    /// <summary>A failure shows at a later start, so every delay is printed with it.</summary>
    private TimeSpan Delay(double atMost)
    {
        var delay = TimeSpan.FromSeconds(atMost * Random.Shared.NextDouble());
        output.WriteLine($"Killed after {delay.TotalSeconds} s.");
        return delay;
    }

    private static void ChooseAndDie(string[]? before, string[] choices, StartOptions options, TimeSpan delay) =>
        Journey.RunUntilKilled(user =>
    {
        user.WaitForStart();
        Assert.Equal(before ?? ChoicesInEffect(), ChoicesInEffect());
        Preferences.SetLanguage(choices[0]);
        Preferences.SetGender(choices[1]);
        Preferences.SetTheme(choices[2]);

        // Nobody asks for a save: a choice must reach the disk by itself, a second after it was made.
        RunFor(user, TimeSpan.FromSeconds(3));
        Assert.Contains($"\"{choices[0]}\"", File.ReadAllText(DataFolder.Resolve("settings.json")!));
        Journey.InviteKill();

        // From here on the file is being replaced nearly all the time, so that the kill falls into a write.
        for (int count = 0; ; count++)
        {
            Settings.SetInt("count", count);
            Settings.Save();
        }
    }, options, delay);

    private static void RunOnFromLaunch(User user)
    {
        Journey.InviteKill();
        RunFor(user, TimeSpan.FromMinutes(1));
    }

    private static void RunFor(User user, TimeSpan time)
    {
        for (var watch = Stopwatch.StartNew(); watch.Elapsed < time; Thread.Sleep(16))
        {
            user.Frames();
        }
    }
}
