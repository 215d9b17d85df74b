using static Journeys.Tests.Views.Model;

namespace Journeys.Tests.Views;

public sealed class HistoryJourneys
{
    private const string Camera = "{0|1|cameraMove|0|-1.2|0|0|0|24}";
    private const string Legs = Camera + "{0||enableRender|~000755}";

    private static SelectionFunctions Selection => SelectionFunctions.instance;

    [Fact]
    public void The_keys_undo_redo_and_refresh_and_a_new_step_ends_redo() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Open(Legs);
        Assert.False(History.ShouldUndoBeAvailable());
        string right = UtilityFunctions.getID(Meshes().Single(mesh => mesh.Name.StartsWith("Femur (thigh), R")));
        user.Click(user.PointOn(right));
        SyntheticInput.Press(Key.LeftShift);
        user.Click(user.PointOn(MaleFemur));
        SyntheticInput.Release(Key.LeftShift);
        user.Drag(new Vector2(100, 500), new Vector2(880, 500));
        string turned = Orbit.GetCameraString();
        Assert.NotEqual(Camera, turned);

        SyntheticInput.Strike(Key.Z);
        SyntheticInput.RunUntilTaken();
        Assert.Equal([right], SelectedIDs());

        // Both keys may come within one slow frame.
        SyntheticInput.Strike(Key.LeftShift, Key.Z);
        user.Settle();
        Assert.Equal(2, SelectedIDs().Length);
        SyntheticInput.Strike(Key.Z);
        SyntheticInput.RunUntilTaken();
        Assert.Equal([right], SelectedIDs());
        Assert.False(CameraFunctions.instance.animating, "The next key would be lost.");
        PressRedo(user);
        Assert.Equal(2, SelectedIDs().Length);
        Assert.Equal(user.Structure(MaleFemur), Selection.LastSelectedObject);
        Assert.Equal(turned, Orbit.GetCameraString());

        user.Press(Key.Z);
        user.Press(Key.Z);
        user.Press(Key.Z);
        Assert.Empty(SelectedIDs());
        Assert.Equal((false, true), (History.ShouldUndoBeAvailable(), History.ShouldRedoBeAvailable()));

        // A key that has nothing to act on is no step.
        user.Press(Key.H);
        Assert.True(History.ShouldRedoBeAvailable());
        user.Click(user.PointOn(MaleFemur));
        Assert.False(History.ShouldRedoBeAvailable());

        // A reset is a step too, unless there is nothing to reset.
        for (int press = 0; press < 2; press++)
        {
            user.Press(Key.R);
            Assert.Equal(Camera, Orbit.GetCameraString());
            Assert.Empty(SelectedIDs());
        }

        user.Press(Key.Z);
        Assert.Equal((turned, MaleFemur), (Orbit.GetCameraString(), Assert.Single(SelectedIDs())));
        PressRedo(user);
        Assert.Equal((Camera, false), (Orbit.GetCameraString(), History.ShouldRedoBeAvailable()));

        user.Choose(MaleFemur);
        ViewManager.instance.GetCurrentActiveView()!.AddCustomDataKeyVal(ViewSettings.HISTORY_ARROWS, false);
        user.Press(Key.Z);
        Assert.Equal([MaleFemur], SelectedIDs());
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_reset_by_key_or_button_is_undone_with_all_that_had_been_made(bool byKey) => Journey.Run(user =>
    {
        const string Biceps = "400631", Deltoid = "400622";
        MusclePinsControl pins = MusclePinsControl.instance;
        void Press(string button, Key key, bool isShifted = false)
        {
            if (byKey)
            {
                user.Press(isShifted ? [Key.LeftShift, key] : [key]);
            }
            else
            {
                user.Press(button);
            }
        }

        user.OpenView("muscles_front");
        string opened = Orbit.GetCameraString();
        user.BeginDrawing();
        user.Drag(new(200, 600), new(400, 600));
        user.Press("Draw", "Add Note");
        user.Type("mine");
        user.Press(Key.Escape);
        SyntheticInput.MoveTo(user.Middle);
        user.Frames();
        user.Choose(Deltoid);
        user.Press(Key.H);
        user.Choose(Biceps);
        user.Press(Key.V);
        user.Click(Student.LabelRow.addTagButton.Owner);
        pins.ShowPinsAndPaintForID(Biceps);
        user.Drag(new(100, 500), new(300, 450));

        string[] Kept() =>
        [
            string.Join(' ', pins.GetObjectIDsForCurrentPins()), string.Join(' ', pins.GetObjectIdsForCurrentPaint()),
            string.Join(' ', Student.Labels.Tags.Select(label => label.Owner.Rect.ScreenRect)),
            Pen.Drawings.GetCurrentDrawingSeries()!.drawingDataList.Sum(sheet => sheet.pieces.Count).ToString(), Pen.StyledNote,
        ];
        string[] kept = Kept();
        Action assertAsBefore = SeriesUser.Remember();
        Press("Refresh", Key.R);
        Assert.Equal((opened, 0), (Orbit.GetCameraString(), pins.GetObjectIDsForCurrentPins().Count));
        Assert.Contains(user.Structure(Deltoid), Drawn());
        Action assertReset = SeriesUser.Remember();

        Press("Undo", Key.Z);
        assertAsBefore();
        Assert.Equal(kept, Kept());
        Press("Redo", Key.Z, isShifted: true);
        assertReset();
        Press("Undo", Key.Z);
        assertAsBefore();

        // The steps before it can be undone as well.
        Press("Undo", Key.Z);
        Press("Undo", Key.Z);
        Press("Undo", Key.Z);
        Assert.Contains(user.Structure(Deltoid), Drawn());
        Assert.True(History.ShouldRedoBeAvailable());
        SyntheticInput.MoveTo(user.Middle);
        user.Frames();
        user.Choose(Biceps);
        Assert.False(History.ShouldRedoBeAvailable());
    });

    [Fact]
    public void An_undone_reset_brings_the_body_back_to_its_place_also_when_the_view_was_left_between() => Journey.Run(user =>
    {
        user.OpenView("abdomen");
        user.Press("Add Note");
        user.Type("mine");
        SyntheticInput.MoveTo(user.Middle);
        user.Frames();
        user.Click(user.Middle);
        user.Drag(new Vector2(400, 300), new Vector2(600, 320));
        Vector2 Body() => user.Camera.WorldToScreenPoint(Orbit.PivotPosition).AsVector2();
        Vector2 before = Body();
        user.Press(Key.R);
        user.Visit("knee_joint");
        user.Click(SeriesUser.BackButton);
        user.Press(Key.Z);
        Assert.InRange(Vector2.Distance(before, Body()), 0, 2);
    });

    [Fact]
    public void The_other_body_keeps_selection_camera_and_undo() => Journey.Run(user =>
    {
        user.CloseEyes();
        GenderController gender = GenderController.instance;
        Assert.Equal(
            "{0||s|~000755}{0||select|~301849}{0||showPins|000854}{0||showAllPaint}}",
            gender.ConvertTimelineToGender(
                "{0||s|~000755}{0||s|~000854}{0||e|~001421}{0||showPins|000854}{0||showAllPaint}", "female"));
        user.Open(Legs + "{0||enableRender|~001421}");
        user.Choose(MaleFemur);
        Orbit.UpdateCamera(3.21987f, new Vector3(0.12345f, -1, 0), 33.3333f, 7);
        (Vector3, Quaternion) pose = (Orbit.Owner.Position, Orbit.Owner.Rotation);

        guiMenu.instance.genderButton();
        Assert.Equal(user.Structure(FemaleFemur), Selection.LastSelectedObject);
        Assert.Contains(user.Structure(FemaleFemur), Drawn());
        user.Settle();
        Assert.Equal(pose, (Orbit.Owner.Position, Orbit.Owner.Rotation));
        Assert.Equal(0, user.Camera.CullingMask);

        user.Press(Key.Z);
        Assert.Empty(Selection.SelectedObjects);
        PressRedo(user);
        Assert.Equal([user.Structure(FemaleFemur)], Selection.SelectedObjects);

        // The settings make the switch itself a step.
        gender.setGender("male");
        History.RecordGenderSwap();
        History.Undo();
        Assert.Equal(("female", FemaleFemur), (gender.getGender(), Assert.Single(SelectedIDs())));
        History.Redo();
        Assert.Equal(("male", MaleFemur), (gender.getGender(), Assert.Single(SelectedIDs())));

        // What she does not have is deselected, in one step, and stays so.
        Selection.selectParent(user.Structure(Prostate));
        History.RecordEvent(toSelect: Prostate, isDeselectAll: true);
        int step = History.CurrentHistoryIndex;
        gender.setGender("female");
        Assert.Equal(step + 1, History.CurrentHistoryIndex);
        gender.setGender("male");
        Assert.Empty(Selection.SelectedObjects);
        Assert.True(VisibilityFunctions.instance.IsObjectVisible(user.Structure(Prostate)));

        // A switch in the middle of a launch, after the script has been played.
        IEnumerator Switch(bool isSubview, bool isDefaultSubview)
        {
            gender.setGender("female");
            yield break;
        }

        ViewManager.instance.onLaunchQuickview += Switch;
        user.Open(Legs + "{0||select|~000854}");
        Assert.Equal([user.Structure(FemaleFemur)], Selection.SelectedObjects);
    });

    [Fact]
    public void Undo_returns_to_the_view_as_it_opened_however_its_script_is_written() => Journey.Run(user =>
    {
        user.CloseEyes();
        string[] scripts =
        [
            "{0||enableRender|component}{0||disableRender|~001540}" + Camera,
            "{0||disableRender|~001160}",
            Camera + "{0||enableRender|~000854}{0||transparent|~001160}",
            Camera + "{0||transparent|~001160}",
            "{0.0|2|e|Skeletal System#dummy~000755}{3||e|~001599}{0||t|~000854}{0||disableRender|~000854}",
            Legs + "{0||t|~000755}{0||solid|~001160}{0||s|~000755}{0||deselect|~000854}",
            "{0||r|0|270|272}" + Legs + "{0||disableRender|~000755}{3||disableRender|~001599}",
            QuickviewJSON.CreateForStructureView(MaleFemur, "").GetTimeline()!,
            "",
        ];
        foreach (string script in scripts)
        {
            user.Open(script);
            user.CloseEyes();
            var opened = ModelState.Now();
            string camera = Orbit.GetCameraString();
            Vector3 turn = Orbit.GetParentRotation();
            foreach (Action back in (Action[])[History.Undo, History.Refresh])
            {
                Orbit.UpdateCamera(5, Vector3.Zero, 10, 10);
                string moved = Orbit.GetCameraString();
                SystemAndRegionManager.instance.TurnSystemOn("muscular", SystemAndRegionManager.FullBody);
                back();
                user.Settle();
                Assert.Empty(opened.Differences(ModelState.Now()).Take(3).Select(difference => $"{script}: {difference}"));
                Assert.Equal(turn, Orbit.GetParentRotation());
                bool returns = back == History.Refresh && (script.Contains("cameraMove") || script.Contains("zoom"));
                Assert.Equal(returns ? camera : moved, Orbit.GetCameraString());
            }
        }
    });

    [Fact]
    public void In_the_scene_of_an_organ_what_can_be_hidden_comes_back_and_the_body_stays_away() => Journey.Run(user =>
    {
        List<string> dissected = [];
        var models = ViewManager.instance.AllViews.Where(view => view.GetScene() != "default" && !view.IsCrossSection());
        foreach (QuickviewJSON view in models
            .DistinctBy(view => view.GetSystem() == "muscle_action" ? "one action" : view.GetViewID()).ToList())
        {
            user.Launch(view);
            user.CloseEyes();
            user.Settle();
            List<SceneObject> parts = Drawn();
            foreach (string back in (string[])["Undo", "Refresh"])
            {
                Selection.SelectEvent(null);
                Selection.SelectEvent(parts[0]);
                user.Press(Key.H);
                if (!Drawn().Contains(parts[0]))
                {
                    dissected.Add(view.GetScene()!);
                }

                user.Click(user.Find(back));
                SyntheticInput.MoveTo(user.Middle);
                Assert.Equal(parts, Drawn());
            }
        }

        Assert.Equal(
            ["skull_exploded", "skull_sagittal", "skull_coronal", "femur", "eye", "action_shoulder_flexion"], dissected.Distinct());
    });

    [Fact]
    public void A_script_says_only_what_makes_a_difference() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Open(Legs + "{0||select|~001160}");
        void Expect(string items) => Assert.Equal(Camera + items, History.GetCurrentTimeline());

        History.RecordEvent(toShow: MaleFemur, toHide: Prostate);
        Expect("{0||enableRender|~000755}{0||select|~001160}");
        History.RecordEvent(toSelect: MaleFemur, toSolid: MaleFemur, toHide: MaleFemur, isDeselectAll: true);
        Expect("{0||enableRender|~000755}{0||disableRender|~000854}{0||select|~000854}");
        History.RecordEvent(toFade: Skeleton, toDeselect: MaleFemur);
        History.RecordEvent(toShow: ThoracicCage);
        Expect("{0||enableRender|~000755}{0||transparent|~000755}{0||solid|~001160}");
        History.RecordEvent(toHide: Skeleton);
        Expect("");

        // A history that goes to one structure hangs on to the last: undo and redo cross between them.
        History.Undo();
        var before = ModelState.Now();
        History.TrackHistoryFromGoTo(MaleFemur);
        History.GoToCurrentAction();
        Expect("{0||enableRender|~000854}{0||select|~000854}");
        History.Undo();
        Assert.Empty(before.Differences(ModelState.Now()));
        History.Refresh();
        Expect("{0||enableRender|~000755}{0||select|~001160}");
        Assert.False(History.ShouldRedoBeAvailable());

        History.HaltHistory(true);
        History.RecordEvent(toHide: Skeleton);
        Assert.Equal(-1, History.CurrentHistoryIndex);
    });

    [Fact]
    public void Undo_flies_back_from_what_was_found_and_redo_there_again() => Journey.Run(user =>
    {
        const string Biceps = "400631";
        user.CloseEyes();
        user.OpenView("knee_tour");
        string knee = Orbit.GetCameraString();
        Orvalis.Search.StructureVisit.Add(Biceps, GenderController.Male);
        Orvalis.Search.StructureVisit.GoTo(Biceps, GenderController.Male);
        user.Settle();
        string arm = Orbit.GetCameraString();
        Assert.NotEqual(knee, arm);
        user.Press(Key.Z);
        Assert.Equal(knee, Orbit.GetCameraString());
        user.Press(Key.Z);
        Assert.Equal((knee, 0), (Orbit.GetCameraString(), SelectedIDs().Length));
        PressRedo(user);
        PressRedo(user);
        Assert.Equal((arm, 1), (Orbit.GetCameraString(), SelectedIDs().Length));
    });

    private static void PressRedo(User user)
    {
        SyntheticInput.Press(Key.LeftShift);
        user.Frames(2);
        user.Press(Key.Z);
        SyntheticInput.Release(Key.LeftShift);
        user.Settle();
    }
}
