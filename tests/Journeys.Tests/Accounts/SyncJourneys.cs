using System.Diagnostics;
using Journeys.Tests.Library;
using Journeys.Tests.Views;
using Orvalis.Accounts;
using Orvalis.Bench;
using Orvalis.Server;
using static Journeys.Tests.Accounts.Member;
using static Journeys.Tests.Library.Shelf;

namespace Journeys.Tests.Accounts;

public sealed class SyncJourneys
{
    [Fact]
    public void Two_devices_end_with_the_same_library_and_a_failed_download_keeps_the_old_copy()
    {
        using ScratchFolder data = new(), first = new(), second = new();
        using AccountServer server = ServerIn(data.Path);
        Journey.RunFromLaunch(user =>
        {
            user.StartSignedIn();
            int syncs = 0;
            Sync.syncBeganEvent += () => syncs++;
            user.PressSave();
            user.NameAndSave("Saved");
            Items.AddContentFromUserInputOrConversion(NewView("Doomed"), shouldSort: true, triggerEvent: true);
            user.WaitForServer();
            Assert.Equal(0, syncs);
        }, Device(server.Root, first.Path));

        Journey.RunFromLaunch(user =>
        {
            user.StartSignedIn();
            Assert.Equal(5, Items.NumContent());
            Assert.Equal(256, Items.GetElementNamed("Saved")!.LoadThumbTex().Width);
            Items.DeleteContentFromSyncDownload(Items.GetElementNamed("Saved")!);
            Items.DeleteContentFromSyncDownload(Items.GetAllContent().First(item => item.IsTour));
            List<float> progress = [];
            Sync.syncUpdateEvent += share => progress.Add(MathF.Round(share, 3));
            user.SyncNow();
            Assert.Equal([0.1f, 0.15f, 0.18f, 0.21f, 0.24f, 0.255f, 0.27f, 0.3f, 0.6f, 0.9f, 0.9f, 0.9f, 0.95f], progress);
            user.Settle();
            user.Sees("user_accounts_sync_finished");
            Items.ModifyContentName(Items.GetElementNamed("Saved")!, "Renamed");
            Items.DeleteElement(Items.GetElementNamed("Doomed")!);
            user.WaitForServer();
        }, Device(server.Root, second.Path));

        Journey.RunFromLaunch(user =>
        {
            user.StartSignedIn();
            user.SyncNow();
            Assert.Null(Items.GetElementNamed("Doomed"));
            ShareableContent item = Items.GetElementNamed("Renamed")!;
            Assert.Equal(Items.NumContent(), Files.Count(name => !name.EndsWith(".png")));
            File.WriteAllLines(DataFolder.Resolve("files")!, Files);

            user.Expect("Error with content data");
            using var other = new FormClient(ServerAddress.Root, Email);
            other.LogIn().Wait();
            other.Store(item.GetId(), "{}", modified: "2999-01-01 00:00:00", version: 9).Wait();
            string lastSync = Settings.GetText(ShareableContentDatabaseManager.LAST_SYNC_DATE);
            user.SyncNow();
            Assert.Equal((item, lastSync),
                (Items.GetContentWithID(item.GetId()), Settings.GetText(ShareableContentDatabaseManager.LAST_SYNC_DATE)));
        }, Device(server.Root, first.Path));

        Assert.Equal(File.ReadAllLines(Path.Combine(first.Path, "files")),
            Directory.GetFiles(Path.Combine(second.Path, "ShareableContent")).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void An_item_that_is_too_large_for_the_server_is_named_once_and_holds_up_no_other()
    {
        using ScratchFolder data = new(), home = new();
        using AccountServer server = ServerIn(data.Path, mostPayloadBytes: 2_000_000);
        Journey.RunFromLaunch(user =>
        {
            user.StartSignedIn();
            ShareableContent large = NewView("Everything at once");
            large.View!.fields.notepadData = new string('x', 3_000_000);
            Assert.All([NewView("Before"), large, NewView("After")], item =>
                Items.AddContentFromUserInputOrConversion(item, shouldSort: true, triggerEvent: false));
            user.Expect("malformed_request");
            user.SyncNow();
            user.Settle();
            user.Sees("user_accounts_items_not_synced");
            Assert.Contains("Everything at once", user.Read());
            user.Keep("sync-too-large");
            user.Answer("ok");

            using var other = new FormClient(ServerAddress.Root, Email);
            other.LogIn().Wait();
            string[] names = [.. other.List().Result.Select(entry => (string)entry!["content_name"]!)];
            Assert.Contains("Before", names);
            Assert.Contains("After", names);
            Assert.Equal(Items.NumContent() - 1, names.Length);

            user.SyncNow();
            user.Settle();
            Assert.Equal((false, null), (Sync.m_syncError, FrontPopup));
            Assert.Single(user.Logged, line => line.Contains("malformed_request"));
        }, Device(server.Root, home.Path));
    }

    /// <summary>ORVALIS_SYNC_STEPS=300 gives the full count.</summary>
    [Fact]
    [Trait(Slow.Name, Slow.Value)]
    public void No_work_is_lost_when_connections_are_cut_and_devices_and_server_are_killed()
    {
        int steps = Numbers.ParseIntOr(Environment.GetEnvironmentVariable("ORVALIS_SYNC_STEPS"), 20);
        using ScratchFolder data = new(), first = new(), second = new();
        ServerIn(data.Path).Dispose();
        using var line = new ShakyLine(data.Path);
        string journal = Path.Combine(data.Path, "journal");
        File.WriteAllText(journal, "");
        StartOptions[] devices = [Device(line.Root, first.Path), Device(line.Root, second.Path)];
        for (int life = 0; life < 2 || File.ReadLines(journal).Count(entry => entry.StartsWith("done")) < steps; life++)
        {
            Live(journal, devices[life % 2]);
        }

        line.IsSteady = true;
        Array.ForEach([devices[0], devices[1], devices[0]], SyncAndList);
        string[] kept = File.ReadAllLines(Path.Combine(first.Path, "list"));
        Assert.Equal(kept, File.ReadAllLines(Path.Combine(second.Path, "list")));

        // The lines: "begun" or "done", the item, and its new name or "-" for a deletion.
        foreach (IGrouping<string, string[]> story in File.ReadLines(journal).Select(entry => entry.Split(' '))
            .Where(entry => entry[1] != "sync").GroupBy(entry => entry[1]))
        {
            string[][] entries = [.. story];
            int lastDone = Array.FindLastIndex(entries, entry => entry[0] == "done");
            bool wasDeleted = entries.Any(entry => entry[2] == "-");
            string name = kept.SingleOrDefault(one => one.StartsWith(story.Key + " "))?.Split(' ')[1] ?? "-";
            Assert.True(lastDone < 0 || entries[(wasDeleted ? 0 : lastDone)..].Any(entry => entry[2] == name),
                $"{story.Key} ends as {name}:\n{string.Join('\n', entries.Select(entry => string.Join(' ', entry)))}");
        }

        static void Live(string journal, StartOptions options) => Journey.RunUntilKilled(user =>
        {
            Log.Output = TextWriter.Null;
            user.StartSignedIn();
            user.CloseEyes();
            Journey.InviteKill();
            while (true)
            {
                Step(journal);
                for (int frames = Random.Shared.Next(40); frames > 0; frames--)
                {
                    user.Frames();
                    Thread.Sleep(5);
                }
            }
        }, options, TimeSpan.FromSeconds(0.5 + 3 * Random.Shared.NextDouble()));

        static void SyncAndList(StartOptions options) => Journey.RunFromLaunch(user =>
        {
            user.StartSignedIn();
            user.SyncNow();
            Assert.False(Sync.m_syncError);
            File.WriteAllLines(DataFolder.Resolve("list")!, Items.GetAllContent().Select(item =>
                $"{item.GetId()} {item.GetName()} {item.m_lastModified} {item.View?.fields.name} {item.LoadThumbTex().GetPixel(0, 0)}").Order());
        }, options);
    }

    private static void Step(string journal)
    {
        void Note(string id, string name, Action act)
        {
            File.AppendAllText(journal, $"begun {id} {name} {DateTime.UtcNow.Ticks}\n");
            act();
            File.AppendAllText(journal, $"done {id} {name} {DateTime.UtcNow.Ticks}\n");
        }

        // Changes to one item are at least two seconds apart.
        long limit = DateTime.UtcNow.AddSeconds(-2).Ticks;
        ILookup<string, long> touched = File.ReadLines(journal).Select(entry => entry.Split(' '))
            .ToLookup(entry => entry[1], entry => long.Parse(entry[3]));
        ShareableContent? old = Items.GetAllContent()
            .Where(item => touched.Contains(item.GetId()) && touched[item.GetId()].Max() < limit).Shuffle().FirstOrDefault();
        string fresh = "n" + Stopwatch.GetTimestamp();
        switch (Random.Shared.Next(10))
        {
            case < 4 when old is not null:
                Note(old.GetId(), fresh, () => Items.ModifyContentName(old, fresh));
                break;
            case < 6 when old is not null:
                Note(old.GetId(), "-", () => Items.DeleteElement(old));
                break;
            case < 9:
                ShareableContent item = NewView(fresh);
                Note(item.GetId(), fresh,
                    () => Items.AddContentFromUserInputOrConversion(item, shouldSort: true, triggerEvent: true));
                break;
            default:
                Note("sync", "-", () => UniversalAppMaster.instance.StartRoutine(Sync.StartSync()));
                break;
        }
    }
}
