/*
 * Runs the program on one data folder after another against a server and checks what syncing does
 * to the library. Each run starts signed in, changes or syncs its items and then looks at the
 * outcome, while a separate FormClient lists what the server has or stores there directly. The
 * first journey has two devices take turns; the second moves one device from a server with a low
 * limit to one with a higher limit.
 */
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
            // Both items go to the server as they are saved, which the second device proves by
            // finding them. That must not begin a full sync.
            Assert.Equal(0, syncs);
        }, Device(server.Root, first.Path));

        Journey.RunFromLaunch(user =>
        {
            user.StartSignedIn();
            Assert.Equal(5, Items.NumContent());
            Assert.Equal(256, Items.GetElementNamed("Saved")!.LoadThumbTex().Width);
            // Both are removed from this device only, so that the sync has something to fetch.
            // "Saved" must be back afterwards, since it is renamed further down.
            Items.DeleteContentFromSyncDownload(Items.GetElementNamed("Saved")!);
            Items.DeleteContentFromSyncDownload(Items.GetAllContent().First(item => item.IsTour));
            List<float> progress = [];
            Sync.syncUpdateEvent += share => progress.Add(MathF.Round(share, 3));
            user.SyncNow();
            Assert.Equal([0.1f, 0.15f, 0.18f, 0.21f, 0.24f, 0.255f, 0.27f, 0.3f, 0.6f, 0.9f, 0.9f, 0.9f, 0.95f], progress);
            user.Settle();
            user.Sees("user_accounts_sync_finished");
            user.OpenShelf("orvalis_tab_favorites");
            MainMenuScreen.instance.AnimateOut();
            user.Settle();
            using var other = new FormClient(ServerAddress.Root, Email);
            other.LogIn().Wait();
            // Stored past this device, which can learn of the item only by asking the server.
            // Opening the menu again must make it ask.
            other.Store("1_1", """{"contentData":"{\"fields\":{}}"}""", name: "Saved elsewhere").Wait();
            MainMenuScreen.instance.AnimateIn();
            user.WaitForServer();
            Assert.NotNull(Cell("Saved elsewhere"));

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
            // The far date and the version make the server's copy count as newer, so the sync
            // fetches it, but there is no content in it to read. The item here has to stay, and
            // the date of the last sync must not move on.
            other.Store(item.GetId(), "{}", modified: "2999-01-01 00:00:00", version: 9).Wait();
            string lastSync = Settings.GetText(ShareableContentDatabaseManager.LAST_SYNC_DATE);
            user.SyncNow();
            Assert.Equal((item, lastSync),
                (Items.GetContentWithID(item.GetId()), Settings.GetText(ShareableContentDatabaseManager.LAST_SYNC_DATE)));
        }, Device(server.Root, first.Path));

        // Directory.GetFiles promises no order, so the names are sorted before they are compared.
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
            // The large item, with 3,000,000 characters against a limit of 2,000,000 bytes, stands
            // between two others. If it stopped the sync, "After" would be missing on the server.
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
            // The log covers the whole run, so a single complaint in it means that the second sync
            // added none.
            Assert.Equal((false, null), (Sync.m_syncError, FrontPopup));
            Assert.Single(user.Logged, line => line.Contains("malformed_request"));
        }, Device(server.Root, home.Path));

        using ScratchFolder otherData = new();
        using AccountServer roomier = ServerIn(otherData.Path);
        // The same device now meets a server that takes up to 24 << 20 = 25,165,824 bytes. The
        // item must arrive there, so a refusal may not be remembered for good.
        Journey.RunFromLaunch(user =>
        {
            user.StartSignedIn();
            user.SyncNow();
            user.Settle();
            using var other = new FormClient(ServerAddress.Root, Email);
            other.LogIn().Wait();
            Assert.Contains(other.List().Result, entry => (string)entry!["content_name"]! == "Everything at once");
        }, Device(roomier.Root, home.Path));
    }
}
