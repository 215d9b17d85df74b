using Journeys.Tests.Driver;
using Orvalis.Authoring.Screens;
using Stage.Input;

namespace Orvalis.Authoring.Tests;

public sealed class ScreenTests : ServiceTest
{
    [Fact]
    public void A_job_is_run_from_its_button_and_its_log_can_be_read_filtered_and_copied()
    {
        WriteCsv("definitions", "Definition IDs,Object IDs,English Definition",
            "def_x,001692|301227|999999,hollow[COM] muscular");
        Open(Setup);
        Click("Tab terms");
        Click("UpdateDefinitions", "Run");
        Finish();
        RunFrames(30);

        Assert.Equal(("hollow, muscular", "False"),
            (Show(Names.Definition, "def_x", "text"), Show(Names.Definition, "def_x", "published")));
        Assert.All(["001692", "301227"], id => Assert.Equal("def_x", Show(Names.Structure, id, "definition")));
        Assert.Equal(["Finished", "UpdateDefinitions", $"{Requests.Count}", "Requests", "1", "Created", "2", "Changed", "0",
            "Errors"], Read("Run card"));
        Assert.Contains("Skipping: 999999", Read("Lines"));

        Click("Copy log");
        Assert.Matches("(?s)^UpdateDefinitions - Begin\n.*\nUpdateDefinitions - End\n$", Clipboard.Text);

        Click(World.FindAll<Text>()
            .First(text => text.IsRunning && text.Value.StartsWith("Entry to make", StringComparison.Ordinal)).Owner);
        Click("Copy line");
        Assert.Equal("Entry to make:\n"
            + """{"fields":{"id":{"en":"def_x"},"text":{"en":"hollow, muscular"}}}""", Clipboard.Text);

        Click("Only problems");
        Assert.Equal(["No warnings and no errors."], Read("Lines"));
        Assert.Equal(1, Settings.GetInt("authoring_only_problems_value"));
    }

    [Fact]
    public void A_job_that_creates_asks_first_and_the_stand_in_can_be_made_to_fail_it()
    {
        using var ground = new PracticeGround(Path.Join(Project.Folder, "ground"));
        Open(ground.Settings, ground);
        Click("Fail at", "Field");
        SyntheticInput.Type("x1");
        Click("Tab muscles");

        Click("CreateMuscleActionQuickviews", "Run");
        Answer(Key.Escape);
        Assert.Equal("", Tool.Run.Name);

        Click("CreateMuscleActionQuickviews", "Run");
        Answer(Key.Return);
        Assert.Equal(["Stopped", "CreateMuscleActionQuickviews",
            "The muscleAction entries could not be listed. 503 Service Unavailable."], Read("Run card")[..3]);

        // The card has grown by the reason, and the log below it still follows.
        ScrollView log = World.Find("Lines")!.GetAllInChildren<ScrollView>()[0];
        for (int press = 0; press < 30; press++)
        {
            Click("Publish drafts", frames: 2);
            Assert.Equal(log.Range.Y, log.Offset.Y, 1f);
        }

        Assert.True(log.Range.Y > 0);
    }

    [Fact]
    public void While_a_long_list_is_on_its_way_the_screen_answers_but_starts_no_other_job_and_asks_before_it_closes()
    {
        using var held = new ManualResetEventSlim();
        Server.Space = NewSpace(entries =>
            Enumerable.Range(0, 2500).ToList().ForEach(index => entries.Add(NewEntry(Names.Definition, $"{index}"))));
        Server.Received += request => held.Wait(request.Query["skip"] == "1000" ? 60_000 : 0);
        Open(Setup);

        Click("FixDefinitionLineBreaksCoroutine", "Run");
        Click("Tab media");
        Click("FixMyJpgs", "Run");
        Assert.Equal(["Running", "FixDefinitionLineBreaksCoroutine"], Read("Run card")[..2]);

        Assert.False(Host.MayClose!());
        RunFrames(60);
        Assert.False(Host.IsQuitting);
        SyntheticInput.Strike(Key.Return);
        RunFrames(60);
        Assert.True(Host.IsQuitting);
        held.Set();

        Assert.Equal((1, 0), (Finish().Saved, Tool.Run.Errors));
        Assert.True(Host.MayClose());
        Assert.Equal(["0", "1000", "2000"], Requests.Select(request => request.Query["skip"]).OfType<string>());
    }

    [Fact]
    public void Missing_settings_are_named_and_hold_back_their_jobs_and_the_token_is_never_shown()
    {
        Setup[ToolSettings.UploadServer] = "";
        Open(Setup);
        Click("Tab media");
        Click("UploadPronunciationFilesToContentful", "Run");

        Assert.Equal("", Tool.Run.Name);
        Assert.Contains("Needs the settings: uploadServer", Read("UploadPronunciationFilesToContentful"));

        Click("Missing settings");
        Assert.Contains("Missing: ORVALIS_AUTHORING_UPLOAD_SERVER", Read("Page settings"));
        Assert.DoesNotContain(Read("Canvas"), text => text.Contains(Setup[ToolSettings.ManagementToken]));
    }

    [Fact]
    public void Every_page_is_legible_in_every_language()
    {
        using var ground = new PracticeGround(Path.Join(Project.Folder, "ground"));
        foreach ((int index, string language) in Languages.All.Index())
        {
            World.Clear();
            Resources.AddRoot(ContentPack.Locate());
            Settings.SetText(LocalizationManager.LanguageKey, language);
            Settings.SetText(Theme.SettingKey, Theme.All[index % Theme.All.Count]);
            Screen.Resize(index % 2 == 0 ? 1280 : 960, 800);
            Open(ground.Settings, ground);
            foreach (string group in Job.All.Select(job => job.Group).Distinct().Append("settings"))
            {
                Click("Tab " + group, frames: 1);
                Legibility.AssertWhole(World.Find("Authoring screen")!, group);
            }
        }

        Assert.DoesNotContain(Logged, entry => entry.Level > LogLevel.Info);
    }

    private static List<string> Read(string name) =>
        [.. World.Find(name)!.GetAllInChildren<Text>().Where(text => text.IsRunning && text.Value != "")
            .Select(text => text.Value)];

    private static void Click(string name, string? part = null, int frames = 40) =>
        Click(World.Find(name)!.SelfAndDescendants().First(found => found.Name == (part ?? name)), frames);

    private static void Click(SceneObject control, int frames = 40)
    {
        SyntheticInput.Click(control.Rect.ScreenRect.Center);
        SyntheticInput.RunUntilTaken();
        RunFrames(frames);
    }

    private void Answer(Key key)
    {
        SyntheticInput.Strike(key);
        RunFrames(60);
        Finish();
        RunFrames(30);
    }

    private void Open(ToolSettings settings, PracticeGround? ground = null)
    {
        Tool = AuthoringScreen.Open(settings, ground, "authoring.json");
        RunFrames(30);
    }
}
