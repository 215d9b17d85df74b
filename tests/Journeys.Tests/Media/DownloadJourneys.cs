using System.Text;
using System.Text.Json.Nodes;
using Stage.Tests.Web;
using static Journeys.Tests.Media.Viewer;

namespace Journeys.Tests.Media;

public sealed class DownloadJourneys
{
    private const string Flag = "anim_download_complete_heartbeat.mp4";

    private static string Stored => Path.Combine(DataFolder.Location, "movies");

    private static AnimationsObject Heartbeat => AnimationsLoader.instance.animationsByID["heartbeat"];

    [Fact]
    public void A_movie_that_the_pack_lacks_is_fetched_from_the_real_server_played_and_removed()
    {
        using ScratchFolder pack = PackWithDownloads();
        Journey.RunUsualStart(user =>
        {
            user.GoTo("orvalis_movies");
            user.Keep("movies-to-download");
            user.Click(CellOf("heartbeat").Owner);
            user.Until(Heartbeat.IsDownloaded, 120);
            Assert.Equal((1, 1f), (Settings.GetInt(Flag), Settings.GetFloat("anim_download_progress_heartbeat.mp4")));
            Assert.Equal(["heartbeat"], Directory.GetFiles(Stored).Select(Path.GetFileName));
            user.Settle();
            user.Watch("heartbeat");
            user.Press(Key.Escape);

            user.Click(CellOf("heartbeat").editButtonParentObj!);
            user.Keep("movie-options");
            user.Click(World.FindAll<Text>().Single(text => text.IsRunning && text.Value == "Remove download").Owner);
            Assert.Equal((0, 0), (Settings.GetInt(Flag), Directory.GetFiles(Stored).Length));

            foreach ((string row, int files) in ((string, int)[])[("Download all", 2), ("Remove all downloads", 0)])
            {
                user.Click(CellOf("elbow").Owner.GetInParents<AnimationRowAssetContainerElement>()!.editButton!);
                user.Click(World.FindAll<Text>().Single(text => text.IsRunning && text.Value == row).Owner);
                user.Until(() => MenuUser.Cells.Count(cell => cell.content.UseEditButton()) == files, 120);
                user.Settle();
                Assert.Equal(files, Directory.GetFiles(Stored).Length);
            }
        }, new() { ContentFolder = pack.Path });
    }

    [Fact]
    public void A_download_that_is_cut_too_large_or_wrongly_named_leaves_nothing()
    {
        using ScratchFolder pack = PackWithDownloads();
        Journey.RunUsualStart(user =>
        {
            string film = File.ReadAllText(Path.Combine(user.Options.ContentFolder!, "downloads", "heartbeat"), Encoding.Latin1);
            Queue<string> replies =
                new([ScriptedServer.Reply(film)[..(film.Length / 2)], "HTTP/1.0 200 OK\r\n\r\n" + film[..1000],
                    ScriptedServer.Reply("<html>Welcome to the hotel</html>"), ScriptedServer.Reply("", "404 Not Found")]);
            using var server = new ScriptedServer(_ => replies.Dequeue());
            Settings.SetText(ServerAddress.RootKey, server.Root);
            user.Expect("File Download error");
            user.GoTo("orvalis_movies");
            foreach (string movie in (string[])[.. Enumerable.Repeat("heartbeat", 4), "urine", "breathing"])
            {
                user.Click(CellOf(movie).Owner);
                user.Until(() => user.Read().Contains(movie == "breathing" ? "Not enough space" : "Download failed"), 120);
                user.Settle();
                user.Press(Key.Escape);
                Assert.False(CellOf(movie).content.IsDownloaded() || CellOf(movie).content.IsDownloading());
                Assert.Empty(Directory.Exists(Stored) ? Directory.GetFiles(Stored) : []);
            }

            Assert.Equal(0, Settings.GetInt(Flag));
            Assert.Equal(Enumerable.Repeat("GET /iap/orvalis/animations_v3/heartbeat HTTP/1.1", 4),
                server.Requests.Select(text => text.Split('\n')[0]));
        }, new() { ContentFolder = pack.Path });
    }

    /// <summary>Three movies are on the server, one would fill any disk, and one's name leads out of the folder.</summary>
    private static ScratchFolder PackWithDownloads()
    {
        var pack = new ScratchFolder();
        PackCopy.To(pack.Path);
        Directory.CreateDirectory(pack["downloads"]);
        foreach (string movie in (string[])["heartbeat", "elbow", "skull"])
        {
            File.Move(pack[ContentPaths.FreeMovie(movie) + ".mp4"], pack["downloads/" + movie]);
        }

        File.Delete(pack[ContentPaths.FreeMovie("breathing") + ".mp4"]);
        JsonNode list = JsonNode.Parse(File.ReadAllText(pack[ContentPaths.Animations + ".json"]))!;
        JsonNode Fields(string id) =>
            list.AsArray().Select(movie => movie!["fields"]!).Single(fields => (string?)fields["id"] == id);
        (Fields("breathing")["videoSize"], Fields("urine")["fileName"]) = (1e18, "../settings.json");
        File.WriteAllText(pack[ContentPaths.Animations + ".json"], list.ToJsonString());
        return pack;
    }
}
