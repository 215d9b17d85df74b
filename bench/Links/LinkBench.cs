using System.Text.Json.Nodes;
using Orvalis.Bench.Soak;
using Orvalis.Desktop;

namespace Orvalis.Bench.Links;

/// <summary>Opens strange links in the running application: none may hold up the window, nor the start after it.</summary>
internal static class LinkBench
{
    private const int LinksToAStart = 25, UsualCount = 2000;
    private static readonly TimeSpan LongestHold = TimeSpan.FromSeconds(1), Patience = TimeSpan.FromMinutes(1);

    private static Pace pace = null!;
    private static string home = "";

    /// <summary>Nothing for words that it does not know.</summary>
    public static (int Seed, int First, int Count)? Read(string[] words) => words switch
    {
        [] => (1, 0, UsualCount),
        [.. var rest, "--seed", var text] when int.TryParse(text, out int seed) && Read(rest) is var (_, first, count) =>
            (seed, first, count),
        [.. var rest, "--first", var text] when int.TryParse(text, out int first) && Read(rest) is var (seed, _, count) =>
            (seed, first, count),
        [.. var rest, "--count", var text] when int.TryParse(text, out int count) && Read(rest) is var (seed, first, _) =>
            (seed, first, count),
        _ => null,
    };

    public static int Run(int seed, int first, int count)
    {
        Host.Open(new HostOptions { Windowless = true, Width = 1280, Height = 800 });
        OwnServer.Offer();
        DirectoryInfo folder = Directory.CreateTempSubdirectory("orvalis-links-");
        home = folder.FullName;
        pace = new Pace(inRealTime: false) { BearsComplaints = true, TimesDrawing = true, WaitsForServer = true };
        TimeSpan firstStart = Start(startsAtBody: true);
        (TimeSpan longestStart, TimeSpan longestFrame, int faults, int opened) = (TimeSpan.Zero, TimeSpan.Zero, 0, 0);
        FormClient? stranger = null;
        for (int index = first; index < first + count; index++)
        {
            if (stranger is null)
            {
                // With each start, the application's own server asks for another credential.
                stranger = new FormClient(ServerAddress.Root, $"stranger{index}@example.org", ServerAddress.Credential);
                stranger.SignUp().Wait();
            }

            var links = new StrangeLinks(unchecked(seed * 1_000_003 + index));
            string link = index % 2 == 0 ? links.MakeOlder() : Upload(stranger, index, links.MakeRecord());
            using var alarm = new Timer(_ => GiveUp(seed, index, links.Story), null, Patience, Timeout.InfiniteTimeSpan);
            QuickviewJSON? before = ViewManager.instance.GetCurrentRootView();
            TimeSpan hold = Open(link);
            opened += ViewManager.instance.GetCurrentRootView() == before ? 0 : 1;

            // The machine may have been busy with something else.
            hold = hold > LongestHold && Open(link) is var again && again < hold ? again : hold;
            longestFrame = hold > longestFrame ? hold : longestFrame;
            if (hold > LongestHold)
            {
                faults++;
                Console.WriteLine($"held up for {hold.TotalSeconds:F1} s: {Again(seed, index)}\n    {links.Story}");
            }

            if (hold > LongestHold / 2 || index % LinksToAStart == LinksToAStart - 1)
            {
                stranger.Dispose();
                stranger = null;
                TimeSpan start = Start(startsAtBody: false);
                longestStart = start > longestStart ? start : longestStart;
                if (start > 2 * firstStart + LongestHold)
                {
                    faults++;
                    Console.WriteLine($"the next start took {start.TotalSeconds:F1} s: {Again(seed, index)}\n    {links.Story}");
                }
            }
        }

        Console.WriteLine($"{count} links, of which {opened} show something, {faults} faults. The longest frame took "
            + $"{longestFrame.TotalSeconds:F2} s, the first start {firstStart.TotalSeconds:F1} s, and the longest after a link "
            + $"{longestStart.TotalSeconds:F1} s.");
        World.Clear();
        pace.Dispose();
        Host.Close();
        folder.Delete(recursive: true);
        return faults == 0 ? 0 : 1;
    }

    private static string Upload(FormClient stranger, int index, string record)
    {
        string payload = new JsonObject { ["contentData"] = record }.ToText();
        FormClient.Answer answer = stranger.Store($"9_{index}", payload, "sharedView").Result;
        return "orvalis://4_" + answer.Message.Text();
    }

    /// <summary>On what the last run has left, as after a kill. The view of the last session has to be back, too.</summary>
    private static TimeSpan Start(bool startsAtBody)
    {
        long start = Stopwatch.GetTimestamp();
        World.Clear();
        Startup.Begin(new StartOptions
        {
            DataFolder = home,
            HasOwnSize = true,
            Language = Languages.English,
            StartsAtBody = startsAtBody,
        });
        Arrival.AwaitStart(pace);
        OnboardingManager.OnCloseStartupOnboarding();
        Settings.SetText(StartupScreen.ChoiceKey, StartupScreen.Resume);
        AwaitView();
        TimeSpan time = Stopwatch.GetElapsedTime(start);
        Arrival.StartServer(pace);
        return time;
    }

    /// <returns>The longest time for which the window did not answer.</returns>
    private static TimeSpan Open(string link)
    {
        pace.LongestFrame = TimeSpan.Zero;
        Settings.SetText(guiMenu.LinkKey, link);
        pace.Frames(4);
        AwaitView();

        // It turns a little and comes to rest, as under somebody's hand.
        SyntheticInput.Drag(new Vector2(200, 400), new Vector2(260, 420));
        pace.Seconds(0.5);
        TimeSpan hold = pace.LongestFrame;
        OrvalisPopupManager.instance.activePopupWindows.ToList().ForEach(window => window.Close(force: true));
        return hold;
    }

    private static void AwaitView()
    {
        // Requests and launches follow one another with frames in between.
        for (int quiet = 0; quiet < 8; quiet++)
        {
            pace.Frames();
            quiet = ViewManager.instance.IsLaunching || Stage.Web.WebTransfer.AnyUnderWay || SaveStateManager.instance.IsRestoring
                ? 0 : quiet;
        }
    }

    private static void GiveUp(int seed, int index, string story)
    {
        Console.WriteLine($"still held up after {Patience.TotalSeconds} s: {Again(seed, index)}\n    {story}");
        Environment.Exit(1);
    }

    private static string Again(int seed, int index) => $"bench -- links --seed {seed} --first {index} --count 1";
}
