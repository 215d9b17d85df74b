/*
 * Opens generated links one after another in a windowless host and counts a fault for each step
 * that takes too long. For each index, Run makes a link from the seed, uploads its record unless
 * it is of the older form, and lets LinkUser go through its steps. After every tenth index, or a
 * slow link, Start resumes from what the link has left and is judged as well; then StartAnew moves
 * on to an empty data folder. The static pace, user and start options are shared by these methods
 * and have to be set before the first start.
 */
using System.Text.Json.Nodes;
using Orvalis.Bench.Soak;
using Orvalis.Desktop;

namespace Orvalis.Bench.Links;

/// <summary>Opens strange links in the running application: none may hold up the window, nor the start after it.</summary>
internal static class LinkBench
{
    /// <summary>Without a reason, a start follows so many links.</summary>
    private const int LinksToAStart = 10;

    /// <summary>
    /// Half of LongestHold already calls for a start after the link, and the whole is also the
    /// interval at which the alarm looks again.
    /// </summary>
    private static readonly TimeSpan LongestHold = TimeSpan.FromSeconds(1), Patience = TimeSpan.FromMinutes(3);

    private static Pace pace = null!;
    private static LinkUser user = null!;
    private static StartOptions start = null!;

    public static int Run(LinkOptions options)
    {
        (int width, int height) = options.OnPhone ? (480, 854) : (1280, 800);
        Host.Open(new HostOptions { Windowless = true, Width = width, Height = height });
        OwnServer.Offer();
        DirectoryInfo home = Directory.CreateTempSubdirectory("orvalis-links-");
        start = new StartOptions { HasOwnSize = true, Language = Languages.English, Phone = options.OnPhone };
        pace = new Pace(inRealTime: false)
        {
            BearsComplaints = true,
            TimesDrawing = true,
            WaitsForServer = true,
            FrameSeconds = 1 / 15.0,
            FramesToADrawing = LinkUser.QuietFrames,
        };
        user = new LinkUser(pace);
        StartAnew(home, options.First - 1);
        // The second start in the same folder, so it resumes as those after links do and can be
        // the measure for them.
        TimeSpan usualStart = Start().Time;
        // Only after a start, since its constructor reads the structures and views from the
        // running managers.
        var known = new KnownNames();
        (TimeSpan longestHold, TimeSpan longestStart, int faults) = (TimeSpan.Zero, usualStart, 0);
        FormClient? stranger = null;
        for (int index = options.First; index < options.First + options.Count; index++)
        {
            // Seed and index alone decide the link, so it can be made again without those before
            // it: seed 1 and index 7 give 1,000,010. Large seeds wrap around.
            var links = new StrangeLinks(unchecked(options.Seed * 1_000_003 + index), known);
            string link = index % 5 == 0 ? links.MakeOlder() : Upload(stranger ??= NewStranger(index), index, links.MakeRecord());
            // The alarm reads this variable when it fires, so it names the last step that was
            // completed before the one that hangs.
            string last = "nothing";
            using Timer alarm = GiveUpIfHeld(() => $"{options.Again(index)}, after {last}\n    {links.Story}");
            TimeSpan longest = TimeSpan.Zero;
            foreach ((string step, TimeSpan hold) in user.Use(link))
            {
                last = step;
                longest = hold > longest ? hold : longest;
                Judge(step, hold);
            }

            longestHold = longest > longestHold ? longest : longestHold;
            if (longest > LongestHold / 2 || index % LinksToAStart == LinksToAStart - 1)
            {
                // With each start, the application's own server asks for another credential.
                stranger?.Dispose();
                stranger = null;
                (TimeSpan time, TimeSpan longestFrame) = Start();
                longestStart = time > longestStart ? time : longestStart;
                // A start has no fixed limit: if a usual one takes 3 s, more than 7 s is a fault.
                // Below that, its longest frame is judged like any step.
                Judge("the next start", time > 2 * usualStart + LongestHold ? time : longestFrame);
                StartAnew(home, index);
            }

            void Judge(string step, TimeSpan hold)
            {
                if (hold > LongestHold)
                {
                    faults++;
                    Console.WriteLine($"{step} held up for {hold.TotalSeconds:F1} s: {options.Again(index)}\n    {links.Story}");
                }
            }
        }

        Console.WriteLine($"{options.Count} links, of which {user.Opened} show something, {faults} faults. The longest frame took "
            + $"{longestHold.TotalSeconds:F2} s, a usual start {usualStart.TotalSeconds:F1} s, and the longest after a link "
            + $"{longestStart.TotalSeconds:F1} s.");
        stranger?.Dispose();
        World.Clear();
        pace.Dispose();
        Host.Close();
        home.Delete(recursive: true);
        return faults == 0 ? 0 : 1;
    }

    private static FormClient NewStranger(int index)
    {
        var stranger = new FormClient(ServerAddress.Root, $"stranger{index}@example.org", ServerAddress.Credential);
        stranger.SignUp().Wait();
        return stranger;
    }

    private static string Upload(FormClient stranger, int index, string record)
    {
        // The record goes in as a string, not as an object, so its quotes are escaped once more.
        string payload = new JsonObject { ["contentData"] = record }.ToText();
        FormClient.Answer answer = stranger.Store($"9_{index}", payload, "sharedView").Result;
        return "orvalis://4_" + answer.Message.Text();
    }

    /// <summary>As on a new machine, so that no start has to bear what hundreds of links have left.</summary>
    private static void StartAnew(DirectoryInfo home, int index)
    {
        // Start reads this field, so the new folder also holds for the later start that resumes in
        // it.
        start = start with { DataFolder = home.CreateSubdirectory($"{index}").FullName };
        Start(isFirst: true);
    }

    /// <summary>On what the last run has left, as after a kill. The view of the last session has to be back, too.</summary>
    private static (TimeSpan Time, TimeSpan LongestFrame) Start(bool isFirst = false)
    {
        World.Clear();

        // A new process has nothing of the last one to tidy up.
        GC.Collect();
        // Clearing the last world and collecting its garbage are over by now and do not count as
        // part of the start.
        TimeSpan began = OwnTime.Now;
        pace.LongestFrame = TimeSpan.Zero;
        Startup.Begin(start with { StartsAtBody = isFirst });
        Arrival.AwaitStart(pace);
        OnboardingManager.OnCloseStartupOnboarding();
        Settings.SetText(StartupScreen.ChoiceKey, StartupScreen.Resume);
        user.AwaitRest();
        (TimeSpan, TimeSpan) times = (OwnTime.Now - began, pace.LongestFrame);
        // Comes after the times are taken, so waiting for the server makes no start look slow.
        Arrival.StartServer(pace);
        return times;
    }

    private static Timer GiveUpIfHeld(Func<string> story)
    {
        // Measured in processor time of the whole process. The timer first fires after three
        // minutes and then each second, and ends the process from its own thread, as the main one
        // may never return.
        TimeSpan began = Environment.CpuUsage.TotalTime;
        return new Timer(_ =>
        {
            // On a busy machine, minutes may pass in which this process hardly gets on.
            if (Environment.CpuUsage.TotalTime - began > Patience)
            {
                Console.WriteLine($"still held up after {Patience.TotalMinutes} minutes of work: {story()}");
                Environment.Exit(1);
            }
        }, null, Patience, LongestHold);
    }
}
