/*
 * Tests what is reported about the use of the program, from the hit queue through the file on disk
 * to the endpoint. The constructor points the data folder at the test's own folder, where the
 * reports are kept as one JSON object per line. Run plays a whole session of the program, ended
 * properly or not, so several runs in one test share the settings and the file.
 */
using System.Text.Json.Nodes;
using Stage.Tests.Web;

namespace Orvalis.Tests.Session;

public sealed class UsageTests : LogicTest
{
    private const string Crash = "Possible crash detected: app did not shut down properly";

    public UsageTests() => DataFolder.Use(TestFolder);

    private string Kept => Path.Combine(TestFolder, UsageClient.FileName);

    /// <summary>
    /// The file is read anew at each use, so a test sees what has been written up to then.
    /// </summary>
    private List<JsonNode> Reports => [.. File.ReadLines(Kept).Select(line => JsonNode.Parse(line)!)];

    [Fact]
    public void The_machine_is_reported_once_and_only_a_run_that_did_not_quit_counts_as_a_crash()
    {
        // Seven characters are no valid client id, so the first run must replace them with 24
        // hexadecimal digits, which later runs keep.
        Settings.SetText(AssetStoreAnalytics.ClientKey, "1234567");
        Run(quits: true);
        string client = Settings.GetText(AssetStoreAnalytics.ClientKey);
        Assert.Matches("^[0-9A-F]{8}[0-9a-f]{8}[0-9A-F]{8}$", client);
        Assert.Equal(30 + 5, Count("category", "SystemInfo_since_v" + AssetStoreAnalytics.appVersion));

        Run(quits: false);
        // The run that broke off cannot report itself; the next start finds that it did not end
        // properly.
        Assert.Equal(0, Count("exception", Crash));
        Run(quits: true);
        Assert.Equal((1, 3, 1), (Count("exception", Crash), Count("screen", "App Opened"), Count("action", "ScreenDPI")));
        // Only the two runs that quit report a time: 120 frames are 2 seconds.
        Assert.Equal([2, 2], Reports.Where(report => (string?)report["action"] == "Total Time").Select(report => (int)report["value"]!));
        Assert.Equal(client, Settings.GetText(AssetStoreAnalytics.ClientKey));
    }

    [Fact]
    public void Queued_reports_wait_for_the_network_and_a_timer_counts_only_while_it_runs()
    {
        Start<AssetStoreAnalytics>();
        bool isOnline = false;
        var queue = new AnalyticsHitQueue(() => isOnline);
        // Each turn lasts 60 frames, or one second. Starting a running timer again must not reset
        // it, and the paused turn does not count, which leaves 3 seconds.
        foreach (bool runs in new[] { true, true, false, true })
        {
            if (runs)
            {
                queue.startTimerWithKey("Quiz", setActive: true);
            }
            else
            {
                queue.pauseTimerWithKey("Quiz");
            }

            RunFrames(60);
        }

        // Offline, the report stays in the queue; the second call finds the network and writes it
        // once.
        queue.OnAppSleep();
        Assert.Equal(0, Count("action", "Quiz"));
        isOnline = true;
        queue.OnAppSleep();
        Assert.Equal(3, (int)Reports.Single(report => (string?)report["action"] == "Quiz")["value"]!);
    }

    [Fact]
    public void The_file_stays_bounded_and_keeps_the_newest()
    {
        Start<AssetStoreAnalytics>();
        for (int count = 0; count < 1000; count++)
        {
            KestruneAnalyticsWrapper.doEventHit("Search", new string('x', 1000), $"{count}");
        }

        // All files beginning with "usage" are added up, because the limit holds for them
        // together; the newest report must be the last line of the current one.
        Assert.InRange(Directory.GetFiles(TestFolder, "usage*").Sum(file => new FileInfo(file).Length), 1, 2 * UsageClient.MostBytes);
        Assert.Equal("999", (string?)Reports[^1]["label"]);
    }

    [Fact]
    public void Only_what_happens_while_the_user_has_not_opted_out_reaches_the_endpoint()
    {
        using var server = new ScriptedServer(_ => ScriptedServer.Reply(""));
        Settings.SetText(UsageClient.EndpointKey, server.Root);
        // The opt-out is set before the start, so that the reports of the start itself are held
        // back too.
        AssetStoreAnalytics.storeSetting_disableAnalyticsByUserOptOut(true);
        Start<AssetStoreAnalytics>();
        KestruneAnalyticsWrapper.doEventHit("Menu", "Private");
        RunFrames(20);

        AssetStoreAnalytics.storeSetting_disableAnalyticsByUserOptOut(false);
        // The empty label and the missing value are left out of the JSON, and dimension 3 becomes
        // the member "dimension3".
        KestruneAnalyticsWrapper.doEventHit("Menu", "", null, [new CustomDimension(3, "shared")]);
        RunFrames();
        // The sending goes on beside the test's frames, so the test has to wait for the request.
        Assert.True(SpinWait.SpinUntil(() => !server.Requests.IsEmpty, TimeSpan.FromMinutes(1)));
        // Exactly one request with one line may arrive: nothing from the time of the opt-out is
        // sent later.
        Assert.Matches("""^[^{]*\{"category":"Menu","dimension3":"shared","time":\d+\}\n$""", Assert.Single(server.Requests));
    }

    /// <summary>
    /// A report without the member gives null and is not counted.
    /// </summary>
    private int Count(string member, string value) => Reports.Count(report => (string?)report[member] == value);

    private static void Run(bool quits)
    {
        AssetStoreAnalytics hub = Start<AssetStoreAnalytics>();
        RunFrames(120);
        if (quits)
        {
            // OnAppSleep is what marks a proper end and writes the total time. Destroying the
            // object without it plays a program that broke off.
            hub.queue.OnAppSleep();
        }

        hub.Owner.DestroyNow();
    }
}
