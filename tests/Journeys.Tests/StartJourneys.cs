namespace Journeys.Tests;

public class StartJourneys
{
    [Fact]
    public void A_first_start_shows_the_loading_screen_and_then_the_male_body() => Journey.RunFromLaunch(user =>
    {
        user.Until(() => LoadingScreen.instance?.title.Value is { Length: > 0 });
        user.Keep("loading");
        Assert.Equal(0, user.Camera.CullingMask);
        Assert.Superset(
            new HashSet<string>
            {
                "Orvalis",
                "Getting the human body ready",
                "This takes a few seconds. Thank you for your patience.",
                $"Version {Constants.ModifiedVersionNumber}\n{LocalizationManager.Text("copyright")}",
            },
            user.Read().ToHashSet());

        user.WaitForStart();
        user.Keep("first-sight");
        Screenshot picture = user.Look();
        Assert.Equal(Color.White, picture[100, 500]);
        Assert.NotEqual(Color.White, picture[640, 500]);
        Assert.Equal(9217, user.Camera.CullingMask);
        string[] keys = ["SettingsFrameRateLimit", "joystick_on", "deviceType"];
        Assert.Equal([1, 0, 0], keys.Select(key => Settings.GetInt(key, -1)));

        IReadOnlyDictionary<string, SceneObject> twins = SystemLoader.instance.DuplicateStructures;
        Assert.Equal(26, twins.Count);
        Assert.Equal("Oropharynx* (see also: respiratory system)#~001255", user.Structure("001255").Name);
        Assert.Equal("Oropharynx* (see also: digestive system)#~001376", twins["001255"].Name);
    }, new StartOptions { Language = "en" });

    [Fact]
    public void Escape_behind_the_loading_screen_opens_nothing() => Journey.RunFromLaunch(user =>
    {
        user.Until(() => MainMenuScreen.instance is not null);
        SyntheticInput.Strike(Key.Escape);
        SyntheticInput.RunUntilTaken();
        Assert.NotNull(LoadingScreen.instance);
        user.WaitForStart();
        Assert.False(MainMenuScreen.instance.IsOpen() || OrvalisPopupManager.instance.HasActivePopups());
    });

    [Fact]
    public void Start_options_open_a_given_state_and_the_choices_outlast_the_program()
    {
        using var home = new ScratchFolder();
        var options = new StartOptions { View = "eye", Gender = "female", Language = "de", Theme = "black", Phone = true };
        Journey.Run(user =>
        {
            Assert.Equal("eye", KestruneSceneManager.instance.GetLatestScene());
            Assert.Equal(1, Settings.GetInt("deviceType"));
            Assert.Equal(Color.Black, user.Look()[5, 700]);
        }, options with { DataFolder = home.Path });

        Journey.Run(user =>
        {
            Assert.True(KestruneSceneManager.instance.OnlyDefaultScenesLoaded() && UniversalAppMaster.IsIPad());
            Assert.Equal(("de", 10241), (LocalizationManager.Language, user.Camera.CullingMask));
            Assert.Equal(Color.Black, user.Look()[100, 500]);
        }, new StartOptions { DataFolder = home.Path });
    }

    [Fact]
    public void An_unknown_view_is_named_and_the_default_one_stays() =>
        Journey.Run(user => user.Expect("../nowhere"), new StartOptions { View = "../nowhere" });

    [Fact]
    public void Without_the_pack_the_start_says_so_and_goes_on_by_itself_when_it_appears()
    {
        using var scratch = new ScratchFolder();
        string pack = Path.Combine(scratch.Path, "pack");
        Journey.RunFromLaunch(user =>
        {
            user.Expect("The content pack is missing");
            user.Seconds(2);
            user.Keep("no-pack");
            Assert.Superset(new HashSet<string> { "Das Inhaltspaket fehlt", pack, "Beenden" }, user.Read().ToHashSet());

            PackCopy.To(pack);
            user.WaitForStart();
            Assert.Null(StartTrouble.Shown);
        }, new StartOptions { ContentFolder = pack, Language = "de" });
    }

    [Theory]
    [InlineData("scenes/default.glb")]
    [InlineData("Contentful/AppDataRoot.json")]
    [InlineData("Contentful/asset_lists/quickviews.json")]
    [InlineData("Contentful/structures/structures_en.json")]
    [InlineData("Contentful/uiText/uiText_en.json")]
    [InlineData($"Contentful/viewSettings/{ViewSettings.DefaultEntryID}.json")]
    [InlineData("universal_assets/colours.tsv")]
    [InlineData("universal_assets/icons.svg")]
    public void A_damaged_file_is_named_with_a_way_to_quit_and_the_start_goes_on_when_it_is_mended(string file)
    {
        using var scratch = new ScratchFolder();
        string pack = scratch.Path;
        PackCopy.To(pack);
        PackCopy.CutShort(pack, file);

        Journey.RunFromLaunch(user =>
        {
            user.ExpectAnyComplaints();
            user.Until(() => StartTrouble.Shown is not null);
            user.Seconds(1);
            Assert.Contains(user.Read(), text => text.Contains(Path.GetFileNameWithoutExtension(file)));
            Vector2 quit = user.Find("Quit").Rect.ScreenRect.Center;
            SyntheticInput.Click(quit);
            SyntheticInput.RunUntilTaken();
            Assert.True(Host.IsQuitting);

            PackCopy.Restore(pack, file);
            user.WaitForStart();
            Assert.Null(StartTrouble.Shown);
            Assert.Equal("Fade", LocalizationManager.Text("label_fade"));
        }, new StartOptions { ContentFolder = pack, Language = "en" });
    }

    [Fact]
    public void A_copy_that_is_finished_just_after_its_first_half_was_read_is_read_again()
    {
        using var scratch = new ScratchFolder();
        string pack = scratch.Path;
        PackCopy.To(pack);
        PackCopy.CutShort(pack, "scenes/default.glb");
        Journey.RunFromLaunch(user =>
        {
            user.ExpectAnyComplaints();
            user.Until(() => KestruneSceneManager.instance is { isLoading: true });
            Assert.True(SpinWait.SpinUntil(() => user.Logged.Any(line => line.Contains("cut short")), TimeSpan.FromMinutes(1)));
            PackCopy.Restore(pack, "scenes/default.glb");
            user.WaitForStart();
        }, new StartOptions { ContentFolder = pack });
    }

    [Fact]
    public void A_start_that_stalls_says_so_after_a_while_and_still_goes_on() => Journey.RunFromLaunch(user =>
    {
        bool isHeld = false;
        IEnumerator Hold(bool isSubview, bool isFirstViewLoaded)
        {
            isHeld = true;
            yield return Wait.While(() => isHeld);
        }

        user.Until(() => ViewManager.instance is not null);
        ViewManager.instance.onFinishLaunchQuickview += Hold;
        user.Until(() => isHeld);
        user.Seconds(SystemLoader.PatienceSeconds - 2);
        Assert.Null(StartTrouble.Shown);

        user.Expect("Starting is taking longer than it should");
        user.Seconds(3);
        Assert.Superset(new HashSet<string> { "Starting is taking longer than it should", "Quit" }, user.Read().ToHashSet());

        isHeld = false;
        user.WaitForStart();
        Assert.Null(StartTrouble.Shown);
    }, new StartOptions { Language = "en" });

    [Fact]
    public void A_view_whose_model_is_damaged_says_so_and_opens_once_it_is_mended()
    {
        using var scratch = new ScratchFolder();
        string pack = scratch.Path;
        PackCopy.To(pack);
        PackCopy.CutShort(pack, "scenes/eye.glb");
        Journey.Run(user =>
        {
            user.ExpectAnyComplaints();
            user.Keep("damaged-eye");
            Assert.Contains("scenes/eye", user.Read());
            user.Press(Key.Return);
            user.Keep("damaged-eye-after");

            PackCopy.Restore(pack, "scenes/eye.glb");
            user.Launch(ViewManager.instance.GetViewByID("eye"));
            user.Settle();
            Assert.Equal("eye", KestruneSceneManager.instance.GetLatestScene());
            Assert.DoesNotContain("scenes/eye", user.Read());
        }, new StartOptions { ContentFolder = pack, View = "eye" });
    }
}
