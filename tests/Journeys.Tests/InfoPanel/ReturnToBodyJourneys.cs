using static Journeys.Tests.InfoPanel.BoxUser;

namespace Journeys.Tests.InfoPanel;

/// <summary>Who goes away and comes back finds the same picture.</summary>
public sealed class ReturnToBodyJourneys
{
    private const string Mandible = "001063";

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    [Fact]
    public void Who_flies_to_the_selection_and_back_or_hides_the_menus_meanwhile_finds_the_same_picture() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Vector2 femur = user.ShaftOf(LeftFemur);
        user.Click(femur);
        user.Seconds(2);
        StructureVisit.GoTo(LeftFemur, GenderController.Male);
        user.Seconds(2);
        Assert.NotEqual(femur, user.ShaftOf(LeftFemur));

        user.Press(Key.Z);
        user.Seconds(2);
        Assert.InRange(Vector2.Distance(femur, user.ShaftOf(LeftFemur)), 0, 2);

        for (int press = 0; press < 2; press++)
        {
            MainMenuScreen.instance.HideMenusButton();
            user.Seconds(2);
            Assert.InRange(Vector2.Distance(femur, user.ShaftOf(LeftFemur)), 0, 2);
        }
    }, OnSkeleton());

    [Fact]
    public void A_view_with_a_note_comes_back_with_the_body_where_it_was() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Vector2 femur = user.ShaftOf(LeftFemur);
        user.Click(femur);
        user.Click(user.Find("Add Note"));
        ViewNavigationController.UpdateViewNavigatorData();
        QuickviewJSON kept = QuickviewJSON.CreateFromQuickviewJSON(ViewManager.instance.GetCurrentRootView()!);

        user.Launch(ViewManager.instance.GetViewByID("skull"));
        user.Settle();
        user.Launch(kept);
        user.Seconds(3);

        Assert.Equal(LeftFemur, SelectedID);
        Assert.InRange(Vector2.Distance(femur, user.ShaftOf(LeftFemur)), 0, 2);
    }, OnSkeleton());

    [Fact]
    public void A_reset_leads_back_to_where_a_saved_view_has_its_body_also_when_another_was_open_meanwhile() => Journey.Run(user =>
    {
        const string Pectoral = "400505";
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Tap(user.PointOn(Pectoral));
        user.Seconds(2);
        user.PressOnBar("Tools", "Save View");
        user.Answer("user_accounts_save_locally");
        user.Settle();
        user.NameAndSave("Mine");
        user.Visit("skull");
        Shelf.Items.GetElementNamed("Mine")!.Open();
        user.Seconds(4);
        Vector2 saved = user.CentreOf(Pectoral);

        user.Click(Nowhere);
        user.Seconds(2);
        Assert.NotEqual(saved, user.CentreOf(Pectoral));
        user.Visit("skull");
        SeriesUser.Navigation.GoToPreviousView();
        user.Seconds(4);
        user.Press(Key.R);
        user.Seconds(3);
        Assert.InRange(Vector2.Distance(saved, user.CentreOf(Pectoral)), 0, 2);
    }, PhoneUser.OnPhone);

    [Fact]
    public void On_an_upright_phone_a_whole_body_shows_as_before_after_a_section_has_been_looked_at() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(480, 854);
        Rect Seen(string viewID)
        {
            user.Launch(ViewManager.instance.GetViewByID(viewID));
            user.Seconds(4);
            return BodyOnScreen(user);
        }

        Rect before = Seen("skeleton");
        Seen("xs_thigh");
        Assert.Equal(before, Seen("skeleton"));
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_an_upright_phone_undo_brings_back_what_had_to_leave_the_window_for_another() => Journey.Run(user =>
    {
        const string LeftPatella = "000917";
        SceneRenderer.Quality = PictureQuality.Draft;
        var window = new Rect(0, 0, Screen.Width, Screen.Height);
        user.Choose(LeftPatella);
        user.Seconds(2);
        Assert.True(window.Contains(user.CentreOf(LeftPatella)));
        user.Choose(Mandible);
        user.Seconds(2);
        Assert.False(window.Contains(user.CentreOf(LeftPatella)));

        user.Press(Key.Z);
        user.Seconds(2);
        Assert.True(window.Contains(user.CentreOf(LeftPatella)));
    }, OnSkeleton(phone: true));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Back_leads_to_the_selection_where_it_was(bool phone) => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Vector2 femur = user.ShaftOf(LeftFemur);
        user.Click(femur);
        user.Seconds(2);
        femur = user.ShaftOf(LeftFemur);
        user.Visit("skull");
        user.Seconds(2);
        SeriesUser.Navigation.GoToPreviousView();
        user.Seconds(4);
        Assert.Equal((LeftFemur, 0f), (SelectedID, MathF.Round(Vector2.Distance(femur, user.ShaftOf(LeftFemur)))));
    }, OnSkeleton(phone));

    [Fact]
    public void Back_leads_to_a_quiz_with_the_body_where_it_was() => Journey.Run(user =>
    {
        const string FrontalBone = "400185";
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Visit("quiz_skull");
        user.Seconds(2);
        user.Click(user.PointOn(FrontalBone));
        user.Seconds(2);
        Rect skull = BodyOnScreen(user);
        user.Visit("heart");
        user.Seconds(2);
        SeriesUser.Navigation.GoToPreviousView();
        user.Seconds(4);
        Assert.Equal(FrontalBone, SelectedID);
        Assert.InRange(Vector2.Distance(skull.Center, BodyOnScreen(user).Center), 0, 1);
    });

    [Fact]
    public void A_phone_that_is_turned_in_the_middle_of_a_flight_shows_the_body_as_large_as_ever() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(480, 854);
        user.Launch(ViewManager.instance.GetViewByID("layers"));
        user.Seconds(4);
        Assert.InRange(Orbit.LensSpread, 1.2f, 2);
        StructureVisit.Zoom(LeftFemur);
        user.Frames(5);
        Screen.Resize(854, 480);
        user.Seconds(4);
        Assert.Equal(1, Orbit.LensSpread);
    }, new StartOptions { Phone = true });

    [Fact]
    public void A_phone_that_is_turned_shows_a_view_as_if_it_had_been_opened_so_and_turned_back_as_it_was() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        float DistanceAfter(int width, int height, bool launches)
        {
            user.Resize(width, height);
            if (launches)
            {
                user.Launch(ViewManager.instance.GetViewByID("thorax"));
            }

            user.Seconds(4);
            return Orbit.DistanceFromPivot;
        }

        float sideways = DistanceAfter(854, 480, launches: true);
        float upright = DistanceAfter(420, 790, launches: true);
        Assert.True(upright > 1.2f * sideways);
        Assert.Equal(sideways, DistanceAfter(854, 480, launches: false), 0.01f);
        Assert.Equal(upright, DistanceAfter(420, 790, launches: false), 0.01f);
    }, new StartOptions { Phone = true });

    [Fact]
    public void A_phone_that_is_turned_in_the_middle_of_a_movement_frames_it_as_if_it_had_been_opened_so_and_so_does_a_reset() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Vector3 PlaceAfter(Action act)
        {
            act();
            user.Seconds(2);
            return new Vector3(user.Camera.LensShift, Orbit.LensSpread);
        }

        void Open() => user.Visit("heart", "qv_action_foot_plantarflexion");
        static void AssertSame(Vector3 place, Vector3 other) => Assert.InRange(Vector3.Distance(place, other), 0, 0.001f);
        Vector3 upright = PlaceAfter(Open);
        user.Resize(854, 480);
        Vector3 onItsSide = PlaceAfter(Open);
        AssertSame(upright, PlaceAfter(() => user.Resize(480, 854)));
        user.Resize(854, 480);
        AssertSame(onItsSide, PlaceAfter(guiMenu.instance.refreshButton));
    }, new StartOptions { Phone = true });

    [Fact]
    public void The_whole_body_on_an_upright_phone_is_whole_when_it_comes_back_in_a_wide_window() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(420, 790);
        user.Launch(ViewManager.instance.GetViewByID("layers"));
        user.Seconds(3);
        user.Launch(ViewManager.instance.GetViewByID("heart"));
        user.Resize(854, 480);
        ViewNavigationController.instance!.GoToPreviousView();
        user.Seconds(3);
        Rect body = user.DrawnOnScreen();
        Assert.True(body.Y > 0 && body.Max.Y < Screen.Height, $"{body}");
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_a_phone_a_view_that_made_room_for_the_open_tray_comes_back_as_large() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(790, 420);
        user.Launch(ViewManager.instance.GetViewByID("brain_tour"));
        user.Seconds(3);
        SystemsTray.instance.Open();
        user.Seconds(2);
        Rect brain = BodyOnScreen(user);
        SeriesUser.Navigation.GoToPreviousView();
        user.Seconds(3);
        SeriesUser.Navigation.GoToNextView();
        user.Seconds(3);
        Assert.Equal(brain.Width, BodyOnScreen(user).Width, 2f);
    }, new StartOptions { Phone = true });

    [Fact]
    public void Who_comes_nearer_stays_there_for_the_next_question_and_the_next_layer() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        float Nearer()
        {
            SyntheticInput.MoveTo(user.Camera.WorldToScreenPoint(Orbit.PivotPosition).AsVector2());
            SyntheticInput.Scroll(1);
            user.Settle();
            user.Seconds(2);
            return Orbit.DistanceFromPivot;
        }

        user.OpenView("quiz_carpals");
        user.Seconds(2);
        float framed = Orbit.DistanceFromPivot, near = Nearer();
        Assert.InRange(near, 0, 0.9f * framed);
        for (int question = 0; question < 3; question++)
        {
            Choose(UtilityFunctions.getID(Model.Drawn().First()));
            QuizManager.Instance.SubmitAnswer();
            QuizManager.Instance.GoToNextQuestion();
            user.Seconds(2);
            Assert.Equal(near, Orbit.DistanceFromPivot, 0.02f);
        }

        user.OpenView("thigh_layers");
        user.Seconds(2);
        near = Nearer();
        foreach (int layer in new[] { 1, 2 })
        {
            ViewManager.instance.LaunchSubview(ViewManager.instance.GetActiveSubviewParent(), layer);
            user.Seconds(2);
            Assert.Equal(near, Orbit.DistanceFromPivot, 0.02f);
        }
    }, PhoneUser.OnPhone);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_parent_that_is_chosen_before_a_name_shows_whole_until_that_is_undone(bool phone) => Journey.Run(user =>
    {
        const string LeftPatella = "000917";
        user.CloseEyes();
        user.Resize(phone ? 420 : 800, phone ? 790 : 1000);
        StructureVisit.GoTo(LeftPatella, GenderController.Male);
        user.Seconds(2);
        float near = Orbit.DistanceFromPivot;
        SelectedObjectInfoControl names = SelectedObjectInfoControl.instance!;
        user.Click(names.breadcrumbArrow);
        names.breadcrumbObjects[0].ButtonPress();
        user.Seconds(3);
        SceneObject parent = user.Structure(SelectedID);
        Rect shown = user.OnScreen(Model.Drawn().Where(part => part.IsWithin(parent)).Select(part => part.Require<MeshRenderer>()));
        Assert.True(shown.X >= 0 && shown.Max.X <= Screen.Width && shown.Y >= 0 && shown.Max.Y <= Screen.Height, $"{parent.Name}: {shown}");
        Assert.False(shown.Contains(PanelOnScreen.Center));

        user.Press(Key.Z);
        user.Seconds(3);
        Assert.Equal(LeftPatella, SelectedID);
        Assert.Equal(near, Orbit.DistanceFromPivot, 0.01f);
    }, OnSkeleton(phone));

    [Fact]
    public void Who_comes_near_to_the_selection_finds_it_there_again_after_undo_and_redo() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Click(user.ShaftOf(LeftFemur));
        user.Seconds(2);
        for (int notch = 0; notch < 10; notch++)
        {
            SyntheticInput.Scroll(1);
            user.Frames(2);
        }

        user.Seconds(2);
        Vector2 femur = user.ShaftOf(LeftFemur);
        user.Press(Key.Z);
        user.Seconds(2);
        user.Press(Key.LeftShift, Key.Z);
        user.Seconds(2);
        Assert.InRange(Vector2.Distance(femur, user.ShaftOf(LeftFemur)), 0, 2);
    }, OnSkeleton(phone: true));
}
