using static Journeys.Tests.Views.Model;
using static Journeys.Tests.Views.SeriesUser;

namespace Journeys.Tests.Views;

public sealed class SeriesJourneys
{
    private const string RightFemur = "000930";

    private static MainButtonsControl BoxButtons => MainButtonsControl.instance!;

    [Fact]
    public void A_view_opened_after_going_back_replaces_those_ahead() => Journey.Run(user =>
    {
        user.CloseEyes();
        string? prepared = ViewManager.instance.GetViewByID("skull")!.GetTimeline();
        Assert.Equal((false, false), Offered);
        user.Visit("skull", "heart");
        Assert.Equal(("human_body skull [heart]", (true, false)), (Trail(), Offered));
        user.Click(BackButton);
        Assert.Equal(("human_body [skull] heart", (true, true)), (Trail(), Offered));
        user.Choose(UtilityFunctions.getID(Drawn()[0]));
        user.Tap(BackButton);
        Assert.Equal(("[human_body] skull heart", (false, true)), (Trail(), Offered));
        user.Visit("brain");
        Assert.Equal(("human_body [brain]", (true, false)), (Trail(), Offered));
        Assert.Equal(prepared, ViewManager.instance.GetViewByID("skull")!.GetTimeline());

        // A step to a subview is no entry, but the entry opens on it again.
        user.Visit("layers");
        ViewManager.instance.LaunchSubview(ViewManager.instance.GetActiveSubviewParent(), 3);
        user.Settle();
        user.Choose(MaleFemur);
        user.Press(Key.H);
        Action assertLayer = Remember();
        user.Click(BackButton);
        user.Click(ForwardButton);
        Assert.Equal(("human_body brain [layers]", 3), (Trail(), ViewManager.instance.GetCurrentSubviewIndex()));
        assertLayer();
    });

    [Theory]
    [InlineData("explore", false)]
    [InlineData("isolate", false)]
    [InlineData("explore", true)]
    public void Back_from_a_structure_finds_the_body_as_it_was_left_and_forward_the_structure(string way, bool phone) => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Choose(RightFemur);
        user.Press(Key.H);
        user.Choose(ThoracicCage);
        user.Press(Key.V);
        guiMenu.instance.genderButton();
        user.Drag(new Vector2(20, 300), new Vector2(160, 340));
        user.Choose(FemaleFemur);
        user.Settle();
        Action assertBody = Remember();
        int drawn = Drawn().Count;

        user.Click((way == "explore" ? BoxButtons.detailsButton : BoxButtons.isolateButton).Owner);
        Assert.InRange(Drawn().Count, 1, drawn / 2);
        guiMenu.instance.genderButton();
        user.Drag(new Vector2(20, 300), new Vector2(120, 260));
        user.Choose(MaleFemur);
        user.Press(Key.V);
        Action assertStructure = Remember();

        for (int round = 0; round < 2; round++)
        {
            user.Click(BackButton);
            assertBody();
            user.Tap(ForwardButton);
            assertStructure();
        }
    }, new StartOptions { View = "skeleton", Phone = phone });

    [Fact]
    public void The_model_of_one_organ_is_left_and_found_again() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Choose(MaleFemur);
        user.Settle();
        Action assertBody = Remember();
        user.Visit("exploded_skull");
        user.Choose(UtilityFunctions.getID(Drawn()[0]));
        VisibilityButtonsControl.instance!.HideButton();
        user.Choose(UtilityFunctions.getID(Drawn()[^1]));
        user.Drag(new Vector2(20, 300), new Vector2(160, 340));
        Action assertSkull = Remember();
        user.Visit("eye");
        Action assertEye = Remember();

        foreach ((Vector2 button, Action assert) in new[]
            { (BackButton, assertSkull), (BackButton, assertBody), (ForwardButton, assertSkull), (ForwardButton, assertEye) })
        {
            user.Click(button);
            assert();
        }
    });

    [Fact]
    public void Escape_closes_the_settings_then_undoes_then_goes_back() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Visit("skeleton");
        user.Choose(MaleFemur);
        OrvalisContentDrivenListManager.instance.OpenSettingsWindow();
        user.Settle();

        const string Here = "human_body [skeleton]", Back = "[human_body] skeleton";
        foreach ((int selected, string trail) in new[] { (1, Here), (0, Here), (0, Back), (0, Back) })
        {
            user.Press(Key.Escape);
            Assert.False(OrvalisContentDrivenListManager.instance.IsScreenOpen());
            Assert.Equal((selected, trail), (SelectedIDs().Length, Trail()));
        }
    });

    [Fact]
    public void What_Escape_has_undone_on_its_way_out_of_a_view_can_be_redone_there_and_a_reset_undone() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Visit("skeleton");
        foreach (string part in new[] { MaleFemur, ThoracicCage })
        {
            user.Choose(part);
            user.Press(Key.H);
        }

        Action assertDissected = Remember();
        user.Until(() =>
        {
            user.Press(Key.Escape);
            return Trail() == "[human_body] skeleton";
        });
        user.Click(ForwardButton);
        user.Until(() =>
        {
            History.Redo();
            user.Settle();
            return !History.ShouldRedoBeAvailable();
        });
        assertDissected();

        user.Press(Key.R);
        user.Click(BackButton);
        user.Click(ForwardButton);
        user.Press(Key.Z);
        assertDissected();
    });

    [Fact]
    public void Impatient_presses_neither_add_views_nor_mix_them_up() => Journey.Run(user =>
    {
        user.CloseEyes();
        List<Action> views = [Remember()];
        foreach (string view in new[] { "skull", "eye", "heart" })
        {
            user.Visit(view);
            views.Add(Remember());
        }

        user.Launch(StructureManager.GetStructureExploreView(MaleFemur));
        user.Settle();
        views.Add(Remember());
        string Places() => Trail().Replace("[", "").Replace("]", "");
        string places = Places();

        SyntheticInput.Click(BackButton);
        SyntheticInput.RunUntilTaken();
        user.Frames(6);
        user.Click(BackButton);
        Assert.Equal(3, Series.currentIndex);
        Assert.Single(user.Logged, line => line.Contains("label=\"Back\""));

        // The key does not wait for the camera, and none of them may act while a scene loads.
        var random = new Random(3);
        Action[] presses = [() => SyntheticInput.Strike(Key.Escape), Navigation.GoToNextView, Navigation.UI_ForwardButton];
        for (int i = 0; i < 120; i++)
        {
            presses[random.Next(5) % 3]();
            user.Frames(random.Next(4));
        }

        user.Settle();
        Assert.Equal(places, Places());
        foreach ((int index, Action assert) in views.Index())
        {
            Series.LaunchViewSeriesDataAtIndex(index, launchInBackground: false);
            user.Settle();
            assert();
        }

        // A view asked for while back is under way comes after the one that back leads to.
        Series.LaunchViewSeriesDataAtIndex(1, launchInBackground: false);
        ViewManager.instance.LaunchQuickview(ViewManager.instance.GetViewByID("brain"));
        while (ViewManager.instance.IsLaunching)
        {
            Navigation.GoToPreviousView();
            user.Frames();
        }

        user.Settle();
        Assert.Equal("human_body skull [brain]", Trail());
        user.Click(BackButton);
        views[1]();
    });

    [Fact]
    public void Every_change_is_reported_as_a_text_that_resumes_the_view() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        string? stored = null;
        Navigation.ListenToViewSeries(text => stored = text);
        (string Name, Action Act)[] changes =
        [
            ("open", () => user.Visit("skeleton")),
            ("click", () => user.Click(user.PointOn(RightFemur))),
            ("fade", () => user.Press(Key.V)),
            ("hide", () => user.Press(Key.H)),
            ("undo", () => user.Press(Key.Z)),
            ("redo", () => user.Press(Key.LeftShift, Key.Z)),
            ("refresh", () => user.Press(Key.R)),
            ("turn", () => user.Drag(new Vector2(20, 300), new Vector2(160, 340))),
            ("turn by key", () => Hold(user, Key.Left)),
            ("side view", () => CameraFunctions.instance.KeyPressPanHandler(CameraAngle.Left)),
            ("pan", () => SyntheticInput.Drag(new Vector2(20, 300), new Vector2(60, 340), button: MouseButton.Right)),
            ("zoom", () => SyntheticInput.Scroll(2)),
            ("select", () => user.Choose(MaleFemur)),
            ("centre", () => CameraFunctions.instance.CenterOnStructure(user.Structure(MaleFemur))),
            ("neighbours", () => RadiusBlaster.RadiusBlast(skipHistory: false)),
            ("hide others", () => user.Press(Key.O)),
            ("other body", () => guiMenu.instance.genderButton()),
            ("zoom view", () => user.Launch(QuickviewJSON.CreateForStructureView(RightFemur, ""))),
            ("explore", () => user.Launch(StructureManager.GetStructureExploreView(MaleFemur))),
        ];
        List<string> unreported = [];
        foreach ((string name, Action act) in changes)
        {
            string? before = stored;
            act();
            user.Settle();
            user.Seconds(0.6f);
            string? reported = stored;
            ViewNavigationController.UpdateViewNavigatorData();
            Assert.True(stored != before, $"\"{name}\" changed nothing.");
            unreported.AddRange(reported == stored ? [] : [name]);
        }

        Assert.Empty(unreported);
        string text = stored!;
        Assert.StartsWith("{\"quickview\":{\"sys\":", text);
        Assert.EndsWith("\"animatedScenePlaying\":false,\"animatedSceneTime\":\"0\"}", text);

        Action assertResumed = Remember();
        user.Visit("heart");
        string trail = Trail();
        Assert.Throws<FormatException>(() => Navigation.LoadViewSeriesData(text.Replace("Time\":\"0\"", "Time\":\"soon\"")));
        Assert.Throws<FormatException>(() => Navigation.LoadViewSeriesData("{\"quickview\":3}"));
        Assert.Equal(trail, Trail());
        Navigation.LoadViewSeriesData(text);
        user.Settle();
        assertResumed();
        user.Click(BackButton);
        Assert.StartsWith(trail, Trail());
    });

    private static void Hold(User user, Key key)
    {
        SyntheticInput.Press(key);
        user.Seconds(0.3f);
        SyntheticInput.Release(key);
    }
}
