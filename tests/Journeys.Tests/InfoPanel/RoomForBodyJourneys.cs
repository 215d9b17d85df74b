using static Journeys.Tests.InfoPanel.BoxUser;

namespace Journeys.Tests.InfoPanel;

public sealed class RoomForBodyJourneys
{
    private const string Mandible = "001063";

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    [Fact]
    public void The_body_stays_under_the_pointer_until_the_camera_moves_by_itself() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Vector2 femur = user.ShaftOf(LeftFemur);
        foreach (Vector2 point in new[] { femur, Nowhere, femur })
        {
            user.Click(point);
            user.Seconds(4);
            Assert.Equal(femur, user.ShaftOf(LeftFemur));
        }

        SyntheticInput.Click(femur);
        SyntheticInput.RunUntilTaken();
        user.Click(femur);
        user.Seconds(1);
        float scale = ScalingManager.ScaleFactor;
        AssertTargetAt(user, new Vector2(1280 - 600 * scale, 800 + (120 - InfoBoxMargins.Top) * scale) / 2);

        // Picking and zooming follow the picture.
        femur = user.ShaftOf(RightFemur);
        user.Click(femur);
        Assert.Equal(RightFemur, SelectedID);
        SyntheticInput.Scroll(3);
        user.Settle();
        Assert.True(Vector2.Distance(femur, user.ShaftOf(RightFemur)) < 2);
    }, OnSkeleton());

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
    public void Five_slow_clicks_with_Dissect_take_away_five_layers_at_one_spot() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Click(UIBarManager.instance!.dissectButton);
        Vector2 spot = user.Camera.WorldToScreenPoint(new Vector3(0.45f, 2.1f, 0)).AsVector2();
        Ray before = user.Camera.ScreenPointToRay(spot);
        HashSet<SceneObject> taken = [];
        for (int click = 0; click < 5; click++)
        {
            SceneObject layer = SelectionFunctions.instance.GetStructureAtScreenPoint(spot)!;
            user.Click(spot);
            user.Seconds(3);
            Assert.True(taken.Add(layer) && !Model.Drawn().Contains(layer), layer.Name);
            Assert.Equal(before, user.Camera.ScreenPointToRay(spot));
        }

        Assert.Equal(CursorShape.Crosshair, Window.Cursor);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_selection_comes_out_from_behind_the_box_but_not_from_under_a_double_tap(bool phone) => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Vector2 corner = Screen.Size - new Vector2(40, 70 + InfoBoxMargins.Top * ScalingManager.ScaleFactor);
        BringFemurTo(user, corner);
        user.Tap(corner);
        user.Seconds(1);
        Assert.Equal(LeftFemur, SelectedID);
        Assert.True(PanelOnScreen.Contains(corner));
        Assert.False(PanelOnScreen.Contains(user.ShaftOf(LeftFemur)));

        user.Tap(Nowhere);
        user.Seconds(3);
        BringFemurTo(user, corner);
        SyntheticInput.Tap(corner);
        SyntheticInput.RunUntilTaken();
        user.Seconds(0.15f);
        user.Tap(corner);
        Assert.Equal(LeftFemur, SelectedID);
        Bounds femur = user.Structure(LeftFemur).Require<MeshRenderer>().Bounds;
        Assert.True(Vector3.Distance(femur.Center, Orbit.PivotPosition) < 0.01f);
        Assert.False(PanelOnScreen.Contains(user.CentreOf(LeftFemur)));

        // A box that reaches all the way down leaves only the strip beside it.
        UniversalAppMaster.SetFontSize("large");
        user.Click(MainButtonsControl.instance!.definitionsButton.Owner);
        user.Seconds(2);
        Assert.InRange(user.CentreOf(LeftFemur).X, 0, PanelOnScreen.X);
    }, OnSkeleton(phone));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void In_a_narrow_window_both_hands_show_also_with_the_box_open(bool phone) => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(480, 854);
        Choose(LeftFemur);
        user.Seconds(4);
        IEnumerable<Bounds> drawn = Model.Drawn().Select(part => part.Require<MeshRenderer>().Bounds);
        Assert.All(drawn, box => Assert.InRange(user.Camera.WorldToScreenPoint(box.Center).X, 0, Screen.Width));
    }, new StartOptions { Phone = phone });

    [Fact]
    public void A_label_still_points_at_its_structure_when_the_body_makes_way_for_the_box() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Vector2 corner = Screen.Size - new Vector2(40, 70 + InfoBoxMargins.Top * ScalingManager.ScaleFactor);
        BringFemurTo(user, corner);
        StructureTagManager.instance.CreateTag(RightFemur);
        user.Settle();
        StructureTag label = Assert.Single(StructureTagManager.instance.Tags);
        Vector2 before = user.ShaftOf(RightFemur);

        user.Tap(corner);
        user.Seconds(3);

        Assert.True(Vector2.Distance(before, user.ShaftOf(RightFemur)) > 50);
        Assert.Same(user.Structure(RightFemur),
            SelectionFunctions.instance.GetStructureAtScreenPoint(label.leaderLine.targetPoint.ScreenRect.Center));
    }, OnSkeleton());

    [Fact]
    public void In_an_upright_window_an_explored_thigh_bone_stands_whole_beside_the_box() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(700, 1000);
        user.Launch(StructureManager.GetStructureExploreView(LeftFemur));
        user.Seconds(4);
        MeshRenderer femur = user.Structure(LeftFemur).Require<MeshRenderer>();
        foreach (Vector3 vertex in femur.Mesh!.Positions.ToArray())
        {
            Vector2 point = user.Camera.WorldToScreenPoint(femur.Owner.PointToWorld(vertex)).AsVector2();
            Assert.InRange(point.X, 0, PanelOnScreen.X);
            Assert.InRange(point.Y, InfoBoxMargins.Bottom * ScalingManager.ScaleFactor, PanelOnScreen.Max.Y);
        }
    });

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
            Assert.True(whole == BodyOnScreen(user), $"{whole} {BodyOnScreen(user)} {leave.Method.Name} sel {SelectedID} panel {PanelOnScreen} {Box.currentState}");
        }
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

    [Fact]
    public void On_an_upright_phone_the_body_shows_above_a_note_that_was_written_in_a_wide_window() => Journey.Run(user =>
    {
        user.Resize(480, 854);
        (Rect body, Rect note) = OpenTourWithNote(user, "heart", "\"rectPosY\":120");
        Assert.InRange(body.Center.Y, note.Max.Y, PanelOnScreen.Y);
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_a_phone_on_its_side_body_note_and_info_box_stand_side_by_side() => Journey.Run(user =>
    {
        user.Resize(854, 480);
        (Rect body, Rect note) = OpenTourWithNote(user, "skull", "\"rectPosX\":1700");
        float[] edges = [0, body.X, body.Max.X, note.X, note.Max.X, PanelOnScreen.X, Screen.Width];
        Assert.Equal(edges.Order(), edges);
    }, new StartOptions { Phone = true });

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

    private static Rect BodyOnScreen(User user)
    {
        List<Vector2> parts =
        [
            .. Model.Drawn().Select(part => part.Require<MeshRenderer>().Bounds.Center)
                .Select(centre => user.Camera.WorldToScreenPoint(centre).AsVector2()),
        ];
        return Rect.Between(parts.Aggregate(Vector2.Min), parts.Aggregate(Vector2.Max));
    }

    private static void AssertInSight(Rect body, float top)
    {
        Assert.InRange(body.Min.Y, BottomBarIPhone.Thickness * ScalingManager.ScaleFactor, top);
        Assert.InRange(body.Max.Y, body.Min.Y, top);
    }

    private static void BringFemurTo(User user, Vector2 point)
    {
        for (int round = 0; round < 8; round++)
        {
            Vector2 way = point - user.ShaftOf(LeftFemur);
            GUIFunctions.instance.dragBody(way.X, way.Y);
        }

        user.Settle();
    }

    private static void AssertTargetAt(User user, Vector2 expected)
    {
        Vector2 target = user.Camera.WorldToScreenPoint(Orbit.PivotPosition).AsVector2();
        Assert.True(Vector2.Distance(expected, target) < 1, $"The target is at {target}, not at {expected}.");
        Assert.Equal(user.Camera.LensShift, Orbit.glassBodyCamera.LensShift);
    }
}
