namespace Orvalis.Authoring.Tests;

public sealed class ClientTests : ServiceTest
{
    private const string Picture = "universal_assets/thumbs/quiz/quiz_muscular_1";

    [Theory]
    [InlineData("", "0 1000 2000", 2500)]
    [InlineData("1", "0", 0)]
    [InlineData("2", "0 1000 1000 2000", 2500)]
    [InlineData("3 4 5 6 7 8", "0 1000 2000 2000 2000 2000 2000", 2000)]
    public void A_long_list_comes_in_pages_and_a_later_page_is_tried_five_times(string failing, string skips, int arrived)
    {
        string[] ids = [.. Enumerable.Range(0, 2500).Select(index => $"app_{index}")];
        Server.Space = NewSpace(entries => Array.ForEach(ids, id => entries.Add(NewEntry(Names.PromotedApp, id))));
        Server.Fails = _ => failing.Split(' ').Contains($"{Requests.Count}");

        Run(() => Tool.GetAllEntriesWithContentType(Names.PromotedApp, 1000));

        Assert.Equal(skips, string.Join(' ', Requests.Select(request => request.Query["skip"])));
        Assert.Equal(ids.Take(arrived), Tool.currentJSONList.Select(EntryJson.ID));
        Assert.Equal(arrived < ids.Length, Tool.LastListIsIncomplete);
    }

    [Theory]
    [InlineData(int.MaxValue, "0 1000 2000", 1500)]
    [InlineData(1200, "0 1000", 1500)]
    public void A_list_ends_where_nothing_more_comes_whatever_total_the_service_names(int total, string skips, int arrived)
    {
        Server.Space = NewSpace(entries =>
            Array.ForEach([.. Enumerable.Range(0, 1500)], index => entries.Add(NewEntry(Names.PromotedApp, $"app_{index}"))));
        Server.Space.FalseTotal = total;

        Run(() => Tool.GetAllEntriesWithContentType(Names.PromotedApp, 1000));

        Assert.Equal(skips, string.Join(' ', Requests.Select(request => request.Query["skip"])));
        Assert.Equal((arrived, total > arrived), (Tool.currentJSONList.Count, Tool.LastListIsIncomplete));
    }

    [Fact]
    public void A_job_that_is_cancelled_asks_for_nothing_more_and_makes_way_for_the_next()
    {
        IEnumerator AskForEver()
        {
            while (true)
            {
                yield return Tool.GetEntry("x", "");
            }
        }

        Tool.StartJob("Endless", AskForEver);
        while (Requests.Count < 3)
        {
            Frame.Run(1 / 60.0);
        }

        Tool.CancelJob();

        Assert.Equal((false, "Endless was cancelled."), (Tool.IsBusy, Tool.Run.StoppedBy));
        Assert.Equal(1, Run("FixMyJpgs").Saved);
    }

    [Fact]
    public void Saving_sends_the_version_as_found_publishes_and_takes_the_system_part_away()
    {
        JsonNode entry = NewEntry(Names.LatinName, "seven");
        entry["sys"]!["version"] = 7;
        Server.Space = NewSpace(entries => entries.Add(entry.DeepClone()));
        JsonNode stale = entry.DeepClone();

        Run(() => Tool.SaveEntry(entry.Set("name", "Cor")));

        Assert.Equal(
            [
                ("PUT entries/seven", "7", ContentfulUploader.ManagementMediaType,
                    """{"fields":{"id":{"en":"seven"},"name":{"en":"Cor"}}}"""),
                ("PUT entries/seven/published", "8", null, " "),
            ],
            Requests.Select(sent => ($"{sent}", sent.Headers["X-Contentful-Version"], sent.Headers["Content-Type"],
                Encoding.UTF8.GetString(sent.Body))));
        Assert.True(Stored(Names.LatinName, "seven").IsPublished());
        Assert.False(entry.Has("sys"));

        Run(() => Tool.SaveEntry(entry));
        Assert.Empty(Requests);
        Assert.Single(Errors);

        Run(() => Tool.SaveEntry(stale.Set("name", "Hepar")));
        Assert.StartsWith("SaveEntry - Failed: 409", Assert.Single(Errors));
        Assert.Single(Requests);
        Assert.Equal("Cor", Show(Names.LatinName, "seven", "name"));
    }

    [Theory]
    [InlineData("a&fields.id=b #é+", false, 1)]
    [InlineData("twin", false, 2)]
    [InlineData("WI", true, 2)]
    [InlineData("wi", false, 0)]
    public void A_query_tells_one_hit_from_several_whatever_the_value_holds(string value, bool isSubstring, int hits)
    {
        Server.Space = NewSpace(entries => Array.ForEach(
            [("1", "a&fields.id=b #é+"), ("2", "twin"), ("3", "twin"), ("4", "a")],
            (ids) => entries.Add(NewEntry(Names.PromotedApp, ids.Item1, ids.Item2))));

        Run(() => Tool.QueryEntriesWithValue(Names.PromotedApp, "id", value, isSubstring));

        Assert.Equal((hits == 1 ? value : null, hits > 1 ? hits : 0), (Tool.currentJSON.ID(), Tool.currentJSONList.Count));
        Assert.False(Tool.LastRequestFailed);
    }

    [Fact]
    public void A_picture_is_uploaded_processed_on_the_third_poll_and_published()
    {
        Run(() => Tool.UploadImageFileToContentful(Picture, "a", "jpg"));

        string asset = "assets/" + Tool.currentJSON.SysID();
        Assert.Equal(
            ["POST uploads", "POST assets", $"PUT {asset}/files/en/process", .. Enumerable.Repeat($"GET {asset}", 3),
                $"PUT {asset}/published"],
            Requests.Select(request => $"{request}"));
        Assert.Equal([0xFF, 0xD8], Requests.First().Body[..2]);
        Assert.Equal("2", Requests.Last().Headers["X-Contentful-Version"]);
        Assert.StartsWith("contentType=image/jpeg fileName=a.jpg url=", Show("asset", "a", "file"));
        Assert.True(Stored("asset", "a").IsPublished());
    }

    [Theory]
    [InlineData(Picture, "gif", "Unknown file extension: .gif")]
    [InlineData("nothing", "png", "No thumbnail found at path nothing")]
    [InlineData("../Resources/" + Picture, "png", "No thumbnail found at path ../Resources/" + Picture)]
    public void Nothing_is_sent_for_a_picture_that_cannot_be_had(string path, string extension, string error)
    {
        Run(() => Tool.UploadImageFileToContentful(path, "a", extension));

        Assert.Contains(error, Errors);
        Assert.Empty(Requests);
        Assert.Null(Tool.currentJSON);
    }

    [Fact]
    public void Processing_is_given_ten_seconds_of_frames()
    {
        Server.Space.PollsUntilProcessed = 1000;

        Run(() => Tool.UploadImageFileToContentful(Picture, "a", ".png"), frameSeconds: 0.5);

        Assert.Equal(20, Requests.Count(request => request.Method == "GET"));
        Assert.Contains("ProcessAsset - Timeout", Errors);
        Assert.Null(Tool.currentJSON);
    }

    [Fact]
    public void A_wrong_token_is_refused_and_a_second_job_does_not_start_beside_the_first()
    {
        Setup[ToolSettings.ManagementToken] = "not-the-token";

        Tool.FixDefinitionLineBreaks();
        Tool.UpdateDefinitionsButton();

        Assert.Equal("FixDefinitionLineBreaksCoroutine", Finish().Name);
        Assert.Equal(
            [
                "UpdateDefinitions was not started: FixDefinitionLineBreaksCoroutine is still running.",
                "GetAllEntriesWithContentType - Failed: 401 Unauthorized",
            ],
            Errors);
    }

    [Fact]
    public void A_token_that_the_service_quotes_stays_out_of_the_log()
    {
        JsonNode entry = NewEntry(Names.LatinName, Setup[ToolSettings.ManagementToken]);

        Run(() => Tool.PublishEntry(entry));

        Assert.Contains("Nothing has the ID ***", Assert.Single(Errors));
    }

    [Fact]
    public void Settings_come_from_the_file_unless_the_environment_has_them()
    {
        string file = Path.Join(Project.Folder, "authoring.json");
        File.WriteAllText(file, """
            { "baseServer": "http://example.invalid/", "uploadServer": "https://example.invalid/", "spaceID": "file",
              "projectFolder": "work", "detailsIconIDs": ["up", "down"], "bonyIconIDs": ["too", "few"] }
            """);

        var settings = ToolSettings.Load(file, name => name == "ORVALIS_AUTHORING_SPACE_ID" ? "environment" : null);

        Assert.Equal(["uploadServer", "spaceID", "projectFolder", "detailsIconIDs"], ToolSettings.Used.Where(settings.IsUsable));
        Assert.Equal(("environment", Path.Join(Project.Folder, "work")), (settings["spaceID"], settings["projectFolder"]));

        File.WriteAllText(file, "{\n\"managementToken\": secret }");
        Assert.Equal($"{file}(2): the settings are not a JSON object.",
            Assert.Throws<FormatException>(() => ToolSettings.Load(file, _ => null)).Message);
    }
}
