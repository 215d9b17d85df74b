namespace Orvalis.Server.Tests;

public sealed class ItemTests : ServerTest
{
    private const string Secret = """{"contentData":"private"}""", Other = """{"contentData":"other"}""";

    [Fact]
    public async Task A_stranger_with_the_credential_and_an_account_gets_and_changes_nothing()
    {
        FormClient ada = await Member(), eve = await Member("eve@example.org");
        await ada.Store("1_1", Secret);
        await ada.Store("1_2", Secret);
        await ada.Post("mark_deleted_content", ("contentID", "1_2"), ("deletionDate", "2024-05-02 10:00:00"));
        await ada.Store("1_3", Other, "sharedView");
        async Task<string> Everything() =>
            $"{await ada.List()} {await ada.List("get_deleted_user_content")} {(await ada.Download("1_1_v1")).Text}"
            + $"{(await ada.Download("1_3_v1")).Text} {(await ada.Post("get_profile_data", ("email", ada.Email))).Text}";
        string before = await Everything();

        foreach (FormClient stranger in new[] { eve, Client() })
        {
            foreach (string endpoint in new[]
            {
                "submit_user_log_in_data", "get_profile_data", "update_firstname", "update_lastname", "update_persona",
                    "update_account",
                "update_password", "account_contains_shareable_content", "get_last_modified_date", "get_all_user_content",
                "get_deleted_user_content", "update_shareable_content", "update_share_link",
            })
            {
                Assert.Equal(HttpStatusCode.Unauthorized,
                    (await stranger.Post(endpoint, ("email", ada.Email), ("current_email", ada.Email))).Status);
            }

            foreach (string endpoint in new[] { "get_shareable_content", "mark_deleted_content", "undo_deleted_content",
                "server_shareable_content_download" })
            {
                foreach (string id in new[] { "1_1", "1_2", "' OR ''='" })
                {
                    Assert.False(
                        (await stranger.Post(endpoint, ("contentID", id), ("deletionDate", "2025-01-01 00:00:00"))).IsSuccess);
                    Assert.False((await stranger.Download(id + "_v1")).IsSuccess);
                }
            }
        }

        await eve.Post(
            "server_shareable_content_upload", ("contentId", "1_1_v1"), ("contentData", Other), ("oldContent", "1_1_v1"));
        Assert.True((await eve.Store("1_1", Other, modified: "2025-01-01 00:00:00")).IsSuccess);
        Assert.False((await eve.Store("1_3", Secret, "sharedView")).IsSuccess);
        Assert.Equal(before, await Everything());
        Assert.Single(await eve.List());
    }

    [Fact]
    public async Task An_item_changes_only_whole_and_only_forwards_in_time()
    {
        FormClient ada = await Member();
        await ada.Store("1_1", Secret);
        await ada.Post(
            "server_shareable_content_upload", ("contentId", "1_1_v2"), ("contentData", Other), ("oldContent", "1_1_v1"));
        await ada.Upload("1_1_v1", Other);
        Assert.Equal(Secret, (await ada.Download("1_1_v1")).Message!.ToJsonString());
        Assert.Equal("newer_on_server", (await ada.Store("1_1", Other, modified: "2024-05-01 09:59:59")).Errors);
        Assert.False((await ada.Upload("1_1_v2", """{}, "response_code": "x" """)).IsSuccess);

        Passed += TimeSpan.FromHours(1);
        Assert.True((await ada.Store("1_1", Other, modified: "2024-05-03 10:00:00", version: 2)).IsSuccess);
        Assert.False((await ada.Download("1_1_v1")).IsSuccess);
        Assert.Equal("\"2024-06-01 13:00:00\"", (await ada.Post("get_last_modified_date", ("email", ada.Email))).Text);

        Task<FormClient.Answer> Delete(string id) => ada.Delete(id, new DateTimeOffset(2024, 5, 4, 10, 0, 0, TimeSpan.Zero));
        async Task<bool> Owns() =>
            (bool)(await ada.Post("account_contains_shareable_content", ("email", ada.Email), ("contentId", "1_1"))).Message!;
        Assert.True((await Delete("1_1")).IsSuccess);
        Assert.Equal("shareable_content_already_deleted", (await Delete("1_1")).Errors);
        Assert.Equal("shareable_content_not_found", (await Delete("1_9")).Errors);
        Assert.Equal("2024-05-04 10:00:00", (string?)Assert.Single(await ada.List("get_deleted_user_content"))!["last_modified"]);
        Assert.False(await Owns());
        await ada.Post("undo_deleted_content", ("contentID", "1_1"));
        Assert.True(await Owns());

        using var copy = new ScratchFolder();
        AccountServer.BackUp(Options.DataFolder, Path.Combine(copy.Path, "orvalis.db"));
        using var restored = new AccountServer(Options with { DataFolder = copy.Path });
        var again = new FormClient(restored.Root, ada.Email);
        await again.LogIn();
        Assert.Equal(Other, (await again.Download("1_1_v2")).Message!.ToJsonString());
    }

    [Fact]
    public async Task What_did_not_know_of_a_later_change_does_not_undo_it()
    {
        FormClient ada = await Member();
        var changed = new DateTimeOffset(2024, 5, 1, 10, 0, 0, TimeSpan.Zero);
        await ada.Store("1_1", Secret);

        // Of two changes in one second the first stays, but the same may be sent twice: its reply may have been lost.
        Assert.True((await ada.Store("1_1", Secret)).IsSuccess);
        Assert.Equal("newer_on_server", (await ada.Store("1_1", Other)).Errors);
        Assert.Equal("newer_on_server", (await ada.Store("1_1", Secret, name: "Renamed")).Errors);

        // However late it is itself.
        Task<FormClient.Answer> Change(string payload, int secondsSeen) =>
            ada.Store("1_1", payload, modified: "2024-05-01 10:00:05", version: 2, seen: changed.AddSeconds(secondsSeen));
        Assert.Equal("newer_on_server", (await Change(Other, -1)).Errors);
        Assert.True((await Change(Other, 0)).IsSuccess);
        Assert.True((await Change(Other, 0)).IsSuccess);
        changed = changed.AddSeconds(5);

        Assert.Equal("newer_on_server", (await ada.Delete("1_1", changed.AddSeconds(-1), sparesLater: true)).Errors);
        Assert.True((await ada.Delete("1_1", changed, sparesLater: true)).IsSuccess);
        await ada.Store("1_2", Secret);
        Assert.True((await ada.Delete("1_2", changed.AddDays(-1))).IsSuccess);
    }

    [Fact]
    public async Task A_link_opens_without_an_account_until_it_expires()
    {
        FormClient ada = await Member(), guest = Client();
        string[] pieces = ((string)(await ada.Store("1_3", Other, "sharedView")).Message!).Split('_', 2);
        Task<FormClient.Answer> Open(string id) =>
            guest.Post("get_share_link_content", ("sharelinkID", id), ("contentID", pieces[1]));

        Assert.Equal("sharedView", (string?)(await Open(pieces[0])).Message!["content_type"]);
        Assert.True((await guest.Download(pieces[1])).IsSuccess);
        Assert.False((await Open("guess")).IsSuccess);
        Assert.Empty(await ada.List());
        Passed += Options.LinkLifetime;
        Assert.Equal("share_link_expired", (await Open(pieces[0])).Errors);
        Assert.False((await guest.Download(pieces[1])).IsSuccess);
    }

    [Fact]
    public async Task The_share_page_runs_nothing_and_the_movie_folder_gives_only_its_own_files()
    {
        FormClient guest = Client();
        Assert.Contains(
            "href=\"orvalis://4_ab_1_3_v1\"", (await guest.Visit(Server.Root + "share/?p=orvalis&t=4_ab_1_3_v1")).Text);
        Assert.DoesNotContain("<script", (await guest.Visit(Server.Root + "share/?p=orvalis&t=4%22%3E%3Cscript%3E")).Text);
        Assert.Equal(HttpStatusCode.NotFound, (await guest.Visit(Server.Root + "share/?p=javascript&t=4_a")).Status);

        File.WriteAllText(
            Path.Combine(Directory.CreateDirectory(Path.Combine(Options.DataFolder, "movies")).FullName, "the heart"), "film");
        string movies = Server.Root + "iap/orvalis/animations_v3/";
        Assert.Equal("film", (await guest.Visit(movies + "the%20heart")).Text);
        File.CreateSymbolicLink(Path.Combine(Options.DataFolder, "movies", "a link"), "the heart");
        File.CreateSymbolicLink(Path.Combine(Options.DataFolder, "movies", "no end"), "nothing");
        Assert.Equal("film", (await guest.Visit(movies + "a%20link")).Text);
        foreach (string name in new[] { "no%20end", "..%2Forvalis.db", "..%5Corvalis.db", "%2E%2E/orvalis.db", "*", "" })
        {
            Assert.Equal(HttpStatusCode.NotFound, (await guest.Visit(movies + name)).Status);
        }
    }
}
