using static Journeys.Tests.InfoPanel.BoxUser;

namespace Journeys.Tests.InfoPanel;

/// <summary>A phone has little room beside its info box.</summary>
public sealed class RoomOnPhoneJourneys
{
    private const string Fibula = "000922", Mandible = "001063", Stomach = "001259", Spleen = "001585";

    /// <summary>Of what the bars leave, and the box's own line.</summary>
    private static float HalfOfHeight => (InfoBoxMargins.FreeHeight / 2 + Sizes.Line) * ScalingManager.ScaleFactor;

    /// <summary>Of one stop, saved in a wide window.</summary>
    /// <param name="place">A piece of the note's record.</param>
    private static (Rect Body, Rect Note) OpenTourWithNote(User user, string viewID, string place)
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        QuickviewJSON stop = QuickviewJSON.CreateFromQuickviewJSON(ViewManager.instance.GetViewByID(viewID)!);
        stop.fields.notepadData = $$"""{"rectSizeX":640,"rectSizeY":560,{{place}},"inputTextJSON":"Which of them moves?"}""";
        stop.AddCustomDataKeyVal("bodyPlace", "-0.1|0|1.6");
        user.Launch(QuickviewJSON.CreateForShareableContentTour("Lecture", [stop]));
        user.Seconds(4);
        return (BodyOnScreen(user), NotepadManager.instance!.NoteOnScreen!.Value);
    }

    [Fact]
    public void On_an_upright_phone_a_box_that_opens_with_the_view_leaves_the_whole_body_in_sight() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(480, 854);
        user.Launch(ViewManager.instance.GetViewByID("layers"));
        user.Seconds(4);
        Rect below = BodyOnScreen(user);
        AssertInSight(below, PanelOnScreen.Y);

        user.Tap(Header);
        user.Seconds(3);
        Rect whole = BodyOnScreen(user);
        AssertInSight(whole, Screen.Height);
        Assert.True(whole.Height > below.Height * 1.2f);

        // A selection behind the box pushes the body down. The next question may ask for a foot.
        user.Launch(ViewManager.instance.GetViewByID("quiz_skeleton"));
        user.Seconds(4);
        AssertInSight(BodyOnScreen(user), PanelOnScreen.Y);
        for (int question = 0; question < 3; question++)
        {
            Choose(Mandible);
            QuizManager.Instance.SubmitAnswer();
            user.Seconds(2);
            AssertInSight(BodyOnScreen(user), PanelOnScreen.Y);
            QuizManager.Instance.GoToNextQuestion();
            user.Seconds(3);
            AssertInSight(BodyOnScreen(user), PanelOnScreen.Y);
        }
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_an_upright_phone_a_body_that_made_way_for_the_box_comes_back_when_the_box_has_gone() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(420, 790);
        user.Seconds(2);
        Rect whole = BodyOnScreen(user);
        foreach (Action leave in new[] { () => user.Tap(new Vector2(60, 600)), guiMenu.instance.refreshButton })
        {
            user.Tap(new Vector2(180, 590));
            user.Seconds(2);
            Assert.True(BodyOnScreen(user).Min.Y < 0);
            leave();
            user.Seconds(3);
            Assert.Equal(whole, BodyOnScreen(user));
        }
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_an_upright_phone_a_text_pushes_the_muscles_down_after_a_tap_but_not_after_a_turn() => Journey.Run(user =>
    {
        const string Deltoid = "400620";
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(420, 790);
        user.Launch(ViewManager.instance.GetViewByID("qv_action_shoulder_flexion"));
        user.Seconds(4);
        user.Click(TimelineControl.instance!.playPauseButton.Owner);
        user.Tap(user.CentreOf(Deltoid));
        user.Seconds(2);
        Assert.Equal(Deltoid, SelectedID);
        user.Tap(new Vector2(60, 600));
        user.Seconds(2);
        PressText();
        Assert.InRange(user.CentreOf(Deltoid).Y, 0, PanelOnScreen.Y);

        PressText();
        user.Drag(new Vector2(60, 600), new Vector2(90, 600));
        Vector2 turned = user.CentreOf(Deltoid);
        PressText();
        Assert.Equal(turned, user.CentreOf(Deltoid));

        void PressText()
        {
            user.Click(MainButtonsControl.instance!.infoButton.Owner);
            user.Seconds(2);
        }
    }, new StartOptions { Phone = true });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void On_an_upright_phone_a_text_pushes_the_muscles_down_also_after_a_return_unless_turned(bool isTurned) => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(420, 790);
        user.OpenView("qv_action_shoulder_elbow_flexion");
        user.Seconds(2);
        user.Click(TimelineControl.instance!.playPauseButton.Owner);
        if (isTurned)
        {
            user.Drag(new Vector2(60, 600), new Vector2(90, 600));
        }

        float top = user.DrawnOnScreen().Max.Y;
        user.OpenView("heart");
        ViewNavigationController.instance!.GoToPreviousView();
        user.Settle();
        user.Seconds(2);
        Assert.Equal(top, user.DrawnOnScreen().Max.Y, 1f);

        user.Click(MainButtonsControl.instance!.infoButton.Owner);
        user.Seconds(2);
        Assert.Equal(isTurned, user.DrawnOnScreen().Max.Y > PanelOnScreen.Y);
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_an_upright_phone_a_structure_that_was_found_shows_whole_below_the_box() => Journey.Run(user =>
    {
        const string LeftCruciateLigament = "400077", LeftPatella = "000917";
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(420, 790);
        foreach (string id in new[] { LeftCruciateLigament, LeftPatella, LeftFemur })
        {
            user.Launch(QuickviewJSON.CreateForStructureView(id, ""));
            user.Seconds(4);
            MeshRenderer found = user.Structure(id).Require<MeshRenderer>();
            Vector2[] points =
            [
                .. found.Mesh!.Positions.ToArray().Select(found.Owner.PointToWorld)
                    .Select(vertex => user.Camera.WorldToScreenPoint(vertex).AsVector2()),
            ];
            Rect seen = Rect.Between(points.Aggregate(Vector2.Min), points.Aggregate(Vector2.Max));
            Assert.True(seen.X > 0 && seen.Max.X < Screen.Width && seen.Y > 75 && seen.Max.Y < PanelOnScreen.Y, $"{id}: {seen}");
            Assert.True(seen.Height > 120, $"{id}: {seen}");
        }
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_an_upright_phone_the_heart_stays_in_the_window_when_a_nerve_outside_it_is_added() => Journey.Run(user =>
    {
        const string RightVentricle = "401111", MedianNerve = "401044";
        SceneRenderer.Quality = PictureQuality.Draft;
        user.OpenView("blood_tour");
        StructureVisit.Add(MedianNerve, GenderController.Male);
        user.Seconds(2);
        Assert.True(new Rect(0, 0, Screen.Width, Screen.Height).Contains(user.CentreOf(RightVentricle)));
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_an_upright_phone_the_box_returns_when_the_tray_it_made_way_for_has_gone() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(480, 854);
        Choose(LeftFemur);
        user.Settle();
        Rect whole = PanelOnScreen;

        user.Click(SystemsTray.instance.tab);
        AssertBesideTray();
        user.Resize(854, 480);
        user.Resize(480, 854);
        AssertBesideTray();

        user.Launch(ViewManager.instance.GetViewByID("quiz_skeleton"));
        user.Settle();
        Assert.Equal((false, whole.X), (SystemsTray.instance.IsOpen(), PanelOnScreen.X));

        static void AssertBesideTray()
        {
            Assert.True(SystemsTray.instance.IsOpen());
            Assert.InRange(PanelOnScreen.X, SystemsTray.instance.tab.Rect.ScreenRect.Max.X - 0.5f, Screen.Width);
        }
    }, OnSkeleton(phone: true));

    [Theory]
    [InlineData(Mandible, false)]
    [InlineData(Stomach, false)]
    [InlineData(Stomach, true)]
    public void What_was_found_and_let_go_on_an_upright_phone_is_whole_on_its_side(string id, bool comesBack) => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(420, 790);
        user.Launch(QuickviewJSON.CreateForStructureView(id, ""));
        user.Seconds(3);
        user.Click(Nowhere);
        user.Seconds(2);
        if (comesBack)
        {
            user.Launch(ViewManager.instance.GetViewByID("heart"));
            user.Seconds(2);
        }

        user.Resize(790, 420);
        if (comesBack)
        {
            ViewNavigationController.instance!.GoToPreviousView();
        }

        user.Seconds(3);
        Rect shown = user.OnScreen(user.Structure(id).GetAllInChildren<MeshRenderer>());
        Assert.True(shown.Y >= 0 && shown.Max.Y <= Screen.Height && shown.Height > Screen.Height / 2f, $"{shown}");
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_an_upright_phone_a_stop_of_a_tour_loses_nothing_behind_its_text_or_at_the_edge() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(480, 854);
        foreach (string tour in new[] { "food_tour", "brain_tour" })
        {
            user.Launch(ViewManager.instance.GetViewByID(tour));
            for (int stop = 1; stop <= 5; stop++)
            {
                user.Seconds(3);
                Rect all = user.DrawnOnScreen();
                Assert.True(all.Min.X >= 0 && all.Max.X <= Screen.Width && all.Max.Y <= PanelOnScreen.Y, $"{tour}, {stop}: {all}");
                user.Click(SubviewTourControl.instance!.nextButton.Owner);
            }
        }
    }, new StartOptions { Phone = true });

    [Theory]
    [InlineData("\"rectPosY\":120")]
    [InlineData("\"rectPosY\":900,\"lengthGreaterThanWidth\":true")]
    public void On_an_upright_phone_the_body_shows_between_the_arrows_of_a_tour_and_a_note(string place) => Journey.Run(user =>
    {
        user.Resize(480, 854);
        (Rect body, Rect note) = OpenTourWithNote(user, "heart", place);
        Assert.InRange(body.Center.Y, note.Max.Y, PanelOnScreen.Y);
        Assert.InRange(SubviewTourControl.instance!.nextButton.Owner.Rect.ScreenRect.Center.X, 0, Screen.Width);
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_an_upright_phone_a_note_never_covers_the_text_of_a_tour_and_leaves_the_body_in_sight() => Journey.Run(user =>
    {
        user.Resize(480, 854);
        user.Launch(ViewManager.instance.GetViewByID("blood_tour"));
        user.Seconds(4);
        NotepadManager.instance!.CreateNotepadBox("");
        SyntheticInput.Type("femur");
        user.Seconds(2);
        Assert.False(NotepadManager.instance.NoteOnScreen!.Value.Overlaps(PanelOnScreen));

        user.Click(SubviewTourControl.instance!.nextButton.Owner);
        user.Seconds(4);
        user.Click(SubviewTourControl.instance.previousButton.Owner);
        user.Seconds(4);
        Assert.InRange(BodyOnScreen(user).Center.Y, NotepadManager.instance.NoteOnScreen!.Value.Max.Y, PanelOnScreen.Y);
        Assert.InRange(SubviewTourControl.instance.nextButton.Owner.Rect.ScreenRect.Center.X, 0, Screen.Width);
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_an_upright_phone_a_quiz_in_large_text_hides_nothing_that_it_may_ask_for() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(420, 790);
        UniversalAppMaster.SetFontSize("large");
        QuickviewJSON quiz = QuickviewJSON.CreateFromQuickviewJSON(ViewManager.instance.GetViewByID("quiz_skeleton")!);
        quiz.fields.quizQuestions = [quiz.fields.quizQuestions!.MaxBy(question => question.GetText().Length)!];
        user.Launch(quiz);
        user.Seconds(4);
        Choose(Fibula);
        user.Seconds(2);
        AssertInSight(BodyOnScreen(user), PanelOnScreen.Y);
    }, new StartOptions { Phone = true });

    [Theory]
    [InlineData(420, 790)]
    [InlineData(854, 480)]
    public void On_a_phone_the_note_of_a_tour_waits_at_the_edge_until_it_is_tapped(int width, int height) => Journey.Run(user =>
    {
        user.Resize(width, height);
        (Rect skull, Rect folded) = OpenTourWithNote(user, "skull", "\"rectPosX\":1700");
        Assert.False(folded.Overlaps(PanelOnScreen) || folded.Contains(skull.Center) || PanelOnScreen.Contains(skull.Center));
        Assert.True(skull.Height > 0.3f * height, $"{skull}");
        Assert.InRange(SubviewTourControl.instance!.nextButton.Owner.Rect.ScreenRect.Center.X, 0, Screen.Width);

        user.Tap(folded.Center);
        user.Seconds(1);
        Rect read = NotepadManager.instance!.NoteOnScreen!.Value;
        Assert.True(read.Height > 3 * folded.Height && !read.Overlaps(PanelOnScreen), $"{read}");
        Assert.InRange(NotepadBoxData.CreateFromJSON(ViewManager.instance.GetCurrentActiveView()!.fields.notepadData)!.rectSizeY, 400, 560);

        user.Tap(new Vector2(read.X + 5, read.Max.Y + 20));
        user.Seconds(1);
        Assert.Equal(folded, NotepadManager.instance.NoteOnScreen);

        Choose(Mandible);
        user.Click(MainButtonsControl.instance!.definitionsButton.Owner);
        user.Seconds(2);
        Assert.False(PanelOnScreen.Overlaps(NotepadManager.instance.NoteOnScreen!.Value));
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_an_upright_phone_the_text_of_a_view_makes_way_for_what_is_selected_and_comes_back() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(420, 790);
        user.OpenView("lab_abdomen");
        DefinitionsAndDiseasesControl text = DefinitionsAndDiseasesControl.instance!;
        Assert.True(text.IsOn());

        Choose(Stomach);
        user.Seconds(2);
        Assert.False(text.IsOn());
        Assert.True(PanelOnScreen.Height < 0.6f * Screen.Height, $"{PanelOnScreen}");

        user.Click(MainButtonsControl.instance!.infoButton.Owner);
        Choose(Spleen);
        user.Seconds(2);
        Assert.True(text.IsOn());

        SelectionFunctions.instance.deselectAll();
        user.Seconds(2);
        Assert.True(text.IsOn());

        // Without the text there is room for the row that opens the related views.
        user.Click(MainButtonsControl.instance.infoButton.Owner);
        user.Seconds(2);
        user.Click(RelatedContentButton.instance!.button.Owner);
        user.Seconds(2);
        Assert.True(RelatedContentControl.instance!.GivenHeight > 0);
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_a_phone_an_info_box_that_made_way_for_a_note_is_back_with_the_next_tour() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(420, 790);
        user.OpenView("thorax");
        Choose(LeftFemur);
        user.Seconds(1);
        user.PressOnBar("Tools", "Annotate", "Add Note");
        user.Type("a");
        user.Seconds(2);
        Assert.True(Box.IsTuckedAway);
        user.OpenView("brain_tour");
        user.Seconds(2);
        Assert.InRange(SubviewTourControl.instance!.nextButton.Owner.Rect.ScreenRect.Center.X, 0, Screen.Width);
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_a_phone_what_is_opened_in_a_tucked_away_info_box_brings_it_back() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(420, 790);
        user.OpenView("thorax");
        Choose(LeftFemur);
        user.Seconds(1);
        AssertBringsBack(RelatedContentButton.instance!.button.Owner);
        AssertBringsBack(MainButtonsControl.instance!.definitionsButton.Owner);
        AssertBringsBack(OptionsDropdownTab.instance!.button.Owner);
        AssertBringsBack(SelectedObjectInfoControl.instance!.breadcrumbButton.Owner);

        void AssertBringsBack(SceneObject button)
        {
            user.Click(TopHeaderControl.instance!.Owner);
            user.Seconds(1);
            Assert.True(Box.IsTuckedAway);
            Rect visible = button.Rect.ScreenRect;
            user.Click(new Vector2((visible.X + Screen.Width) / 2, visible.Center.Y));
            user.Seconds(1);
            Assert.False(Box.IsTuckedAway, button.Name);
        }
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_a_phone_a_note_can_be_closed_while_its_view_arrives() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(420, 790);
        user.OpenView("skeleton");
        user.PressOnBar("Tools", "Annotate", "Add Note");
        user.Type("a");
        var kept = QuickviewJSON.CreateFromQuickviewJSON(ViewNavigationController.instance!.GetCurrentViewSeriesQuickview()!);

        user.OpenView("skull");
        ViewManager.instance.LaunchQuickview(kept);
        user.Until(() => NotepadManager.instance!.HasOpenNotepads());
        NotepadManager.instance!.CloseAllNotepads();
        Choose(LeftFemur);
        user.Seconds(3);
        Assert.Equal((LeftFemur, false), (SelectedID, Box.IsTuckedAway));
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_an_upright_phone_a_view_from_a_wide_window_shows_what_was_in_it_and_not_only_what_was_selected() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(854, 480);
        user.OpenView("knee_joint");
        Vector3 joint = user.Camera.Owner.Parent!.PointToWorld(ObjectInspectionCamera.instance.PivotPosition);
        user.Choose(Fibula);
        user.Seconds(2);
        ViewNavigationController.UpdateViewNavigatorData();
        QuickviewJSON kept = QuickviewJSON.CreateFromQuickviewJSON(ViewManager.instance.GetCurrentRootView()!);

        user.Resize(420, 790);
        user.OpenView("skull");
        user.Launch(QuickviewJSON.CreateForShareableContentTour("Lecture", [kept]));
        user.Seconds(4);
        Assert.Equal(Fibula, SelectedID);
        Assert.InRange(PanelOnScreen.Height, 0, HalfOfHeight);
        Assert.InRange(user.Camera.WorldToScreenPoint(joint).Y, BottomBarIPhone.Thickness * ScalingManager.ScaleFactor, PanelOnScreen.Y);
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_an_upright_phone_the_text_of_a_view_leaves_the_body_half_of_the_height() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(420, 790);
        user.Speak(Languages.German);
        foreach (string view in new[] { "lab_abdomen", "brain_tour" })
        {
            user.OpenView(view);
            user.Seconds(2);
            Assert.False(DefinitionsAndDiseasesControl.instance!.IsStarved);
            Assert.InRange(PanelOnScreen.Height, 0, HalfOfHeight);
        }
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_an_upright_phone_a_slice_shows_whole_beside_its_scan_also_with_a_selection() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(420, 790);
        user.Launch(ViewManager.instance.GetViewByID("xs_thigh"));
        user.Seconds(5);
        user.Click(user.Find("Scan Box Icon"));
        for (int round = 0; round < 2; round++)
        {
            user.Seconds(3);
            MeshRenderer[] pieces = [.. CrossSectionController.instance!.Slice!.GetAllInChildren<MeshRenderer>()];
            Rect slice = user.OnScreen(pieces);
            Rect scan = CrossSectionSliceViewer.instance!.collapsablePanel.ScreenRect;
            Assert.False(slice.Overlaps(PanelOnScreen) || slice.Overlaps(scan), $"{slice}");
            Assert.InRange(slice.Width, 100, Screen.Width - slice.X);
            SelectionFunctions.instance.SelectEvent(pieces[0].Owner);
        }
    }, new StartOptions { Phone = true });

    [Fact]
    public void A_slice_makes_no_way_for_the_handle_of_a_tray_that_it_lacks() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(480, 854);
        user.Launch(ViewManager.instance.GetViewByID("xs_thorax_t4"));
        user.Seconds(5);
        MeshRenderer[] pieces = [.. CrossSectionController.instance!.Slice!.GetAllInChildren<MeshRenderer>()];
        float LeftOnceTurned()
        {
            user.Resize(854, 480);
            user.Seconds(2);
            return user.OnScreen(pieces).X;
        }

        float left = LeftOnceTurned();
        user.Resize(480, 854);
        user.Seconds(2);
        SelectionFunctions.instance.SelectEvent(pieces.First(piece => piece.Owner.Name.StartsWith("Deltoid, spinal part, R")).Owner);
        user.Seconds(2);
        Assert.Equal(left, LeftOnceTurned(), tolerance: 1);
    }, new StartOptions { Phone = true });

    private static void AssertInSight(Rect body, float top)
    {
        Assert.InRange(body.Min.Y, BottomBarIPhone.Thickness * ScalingManager.ScaleFactor, top);
        Assert.InRange(body.Max.Y, body.Min.Y, top);
    }
}
