using static Journeys.Tests.Drawing.Pen;

namespace Journeys.Tests.Drawing;

public sealed class DrawingJourneys
{
    private static List<DrawingData> Sheets => Drawings.GetCurrentDrawingSeries()!.drawingDataList;

    [Fact]
    public void A_line_stays_in_the_room_and_an_erasure_takes_only_what_was_there_before() => Journey.Run(user =>
    {
        user.Open(TimelineScript.Item(TimelineScript.EnableRender, "~" + Model.MaleFemur));
        ObjectInspectionCamera orbit = ObjectInspectionCamera.instance;

        // Turned on in the middle of a flight, the plane goes along.
        (float yaw, float pitch, Vector3 pivot) = (orbit.X, orbit.Y, orbit.PivotPosition);
        orbit.UpdateCamera(14, pivot, yaw + 60, pitch);
        CameraFunctions.instance.doCameraAnimation(
            yaw, pitch, orbit.ModifyDistanceForOldFieldOfView(10), pivot, time: 1, pullBack: false);
        user.Seconds(0.2f);
        user.Press("Draw");
        user.Seconds(1);
        DrawingPositionPlane plane = DrawingParent.instance.positionPlane;
        Vector3 eye = user.Camera.Owner.Position;
        Assert.Equal(1, Vector3.Dot(user.Camera.Owner.Rotation.Turn(Vector3.UnitZ), plane.Owner.Rotation.Turn(Vector3.UnitZ)), 4);
        Assert.Equal(5, Vector3.Distance(eye, plane.minPos), 2);
        Assert.Equal(17.5f, Vector3.Distance(eye, plane.maxPos), 2);
        Assert.Equal(0.4f, plane.currDragValue, 3);
        Assert.Contains(LocalizationManager.Text("adjust_3d_canvas_instructions"), user.Read());
        user.Keep("draw-plane");

        // A slow hand rests between its moves.
        SyntheticInput.MoveTo(new(300, 200));
        SyntheticInput.Press(MouseButton.Left);
        for (int y = 200; y <= 600; y += 8)
        {
            SyntheticInput.MoveTo(new(300, y));
            user.Frames(3);
        }

        SyntheticInput.Release(MouseButton.Left);
        user.Settle();
        Assert.InRange(plane.currDragValue, 0.43f, 0.4376f);
        Assert.Equal(eye, user.Camera.Owner.Position);
        user.ConfirmPlane();

        Vector2 left = new(200, 600), crossing = new(300, 600), right = new(400, 600);
        user.Drag(left, right);
        Assert.All([left, crossing, right], point => Assert.True(user.Look().IsInk(point, Color.Black)));

        // On its own colour the line is set off by a rim.
        Theme.Announce(Theme.Black);
        user.Settle();
        Assert.True(user.Look().IsInk(crossing, Color.Black));
        Assert.Contains(Enumerable.Range(8, 4), up => user.Look()[300, 600 + up].G is > 0.4f and < 0.7f);
        Theme.Announce(Theme.White);

        user.Press("Eraser Tool");
        user.Drag(crossing + new Vector2(0, 80), crossing - new Vector2(0, 80));
        Assert.True(user.Look().IsInk(crossing + new Vector2(28, 0), Color.White));
        Assert.True(user.Look().IsInk(crossing + new Vector2(38, 0), Color.Black));

        // Half see-through, and back over itself: one stroke is one coat.
        user.Press("Pencil Tool", "draw_blue", "50%");
        Stroke(user, crossing + new Vector2(0, 60), crossing - new Vector2(0, 60), crossing + new Vector2(0, 20));
        Screenshot coated = user.Look();
        Assert.False(coated.IsInk(crossing, Color.White));
        Assert.True(coated.IsInk(crossing, coated[300, 650]));
        user.Keep("draw-edit");

        user.Click(VisibilityButtonsControl.instance!.undoDraw.Owner);
        user.Press(Key.Z);
        Assert.True(user.Look().IsInk(crossing, Color.Black));
        Assert.True(Drawings.CanRedoDraw());
        user.Drag(new(200, 300), new(260, 300));
        Assert.False(Drawings.CanRedoDraw());
        Assert.Equal(2, Sheets[0].pieces.Count);

        // An impatient undo in the middle of a stroke must not cost the finished ones.
        SyntheticInput.MoveTo(new(200, 240));
        SyntheticInput.Press(MouseButton.Left);
        user.Frames();
        SyntheticInput.MoveTo(new(240, 240));
        user.Frames();
        user.Press(Key.Z);
        SyntheticInput.MoveTo(new(260, 240));
        SyntheticInput.Release(MouseButton.Left);
        user.Settle();
        Assert.Equal(3, Sheets[0].pieces.Count);
        user.Press(Key.Z);

        Vector3 inRoom = user.Camera.ScreenToWorldPoint(new Vector3(left, plane.GetDistanceFromCamera()));
        user.Press("Move Tool");
        user.Drag(new(500, 200), new(620, 200));
        Assert.NotEqual(eye, user.Camera.Owner.Position);
        Model.Orbit.UpdateCamera(12, Model.Orbit.PivotPosition, 35, 10);
        user.Seconds(3);
        Vector2 moved = user.Camera.WorldToScreenPoint(inRoom).AsVector2();
        Assert.True(Vector2.Distance(moved, left) > 20);
        Assert.True(user.Look().IsInk(moved, Color.Black));

        user.Press("Last Drawing");
        user.Seconds(3);
        Assert.False(Drawings.CanUndoDraw());
        user.Press("Eraser Tool");
        user.Drag(left, right);
        Assert.True(user.Look().IsInk(crossing, Color.White));
    });

    [Fact]
    public void Mouse_finger_and_pen_draw_every_shape_and_the_list_shows_each_drawing_alone() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.BeginDrawing();
        user.Press("Rectangle Tool", "draw_red");

        // The mouse rests on the way, and the shape goes on.
        Stroke(user, new(150, 300), new(200, 400), new(300, 450));
        user.Press("Ellipse Tool");
        Touch(user, isPen: false, new(500, 300), new(560, 340));
        user.Press("Arrow Tool");
        Touch(user, isPen: true, new(450, 600), new(650, 560));
        Assert.Equal(
            [("Rectangle", new(150, 300), new(300, 450)), ("Ellipse", new(500, 300), new(560, 340)),
                ("Arrow", new Vector2(450, 600), new Vector2(650, 560))],
            Sheets[0].pieces.Select(piece => (piece.settings.drawType, piece.mousePoints[0], piece.mousePoints[1])));

        user.Press("Move Tool", "Add Drawing");
        user.ConfirmPlane();
        user.Press("Pencil Tool", "draw_green");
        user.Drag(new(300, 200), new(600, 200));
        user.Camera.CullingMask = Layers.MaleCameraMask;
        user.Keep("draw-shapes");
        user.Camera.CullingMask = 1 << Layers.Default;
        Array.ForEach([.. KestruneSceneManager.instance.GetAllRenderers()], renderer => renderer.Enabled = false);
        user.Press("Move Tool");
        user.Keep("draw-move");
        user.Press("Edit Drawing");
        user.Keep("draw-list");
        bool Shows(int row, string colorID)
        {
            Texture picture = user.Find("editDrawing" + row).Require<OrvalisEditDrawingContentDrivenListElement>().image.Texture!;
            string ink = ColorManager.instance.GetColor(colorID).ToHex();
            return Enumerable.Range(0, picture.Width * picture.Height).Any(i =>
                picture.GetPixel(i % picture.Width, i / picture.Width).ToHex() == ink);
        }

        Assert.Equal([true, false, false, true],
            [Shows(0, "draw_red"), Shows(0, "draw_green"), Shows(1, "draw_red"), Shows(1, "draw_green")]);

        user.Click(user.Find("editDrawing0").Require<OrvalisEditDrawingContentDrivenListElement>().deleteButton.Owner);
        user.Press(Key.Return);
        Assert.True(Shows(0, "draw_green"));
        user.Press("editDrawing0");
        Assert.True(Drawings.IsInEditMode());
        Assert.Same(Assert.Single(Sheets), Drawings.GetCurrentDrawing());

        // With the last drawing gone, the panel asks where to put a new one. One whose lines were all undone is none.
        user.Press("Move Tool", "Clear All");
        user.Press(Key.Return);
        Assert.Empty(Sheets);
        Assert.Contains(LocalizationManager.Text("adjust_3d_canvas_instructions"), user.Read());
        user.ConfirmPlane();
        user.Drag(new(300, 200), new(600, 200));
        user.Press(Key.Z);
        user.Press("Move Tool");
        Assert.False(VisibilityButtonsControl.instance!.ClearAllDraw.IsActive());
        user.Press("Draw");
        Assert.True(Drawings.IsOff());
    });

    [Fact]
    public void Return_confirms_the_place_of_a_drawing_unless_it_is_meant_for_something_else() => Journey.Run(user =>
    {
        user.Press("Draw");
        MainMenuScreen.instance.AnimateIn();
        user.Settle();
        user.Press(Key.Return);
        MainMenuScreen.instance.AnimateOut();
        user.Settle();
        DialogManager.MultiButtonDialog("Notice", "A film could not be loaded.", ["OK"], _ => { });
        user.Settle();
        user.Press(Key.Return);
        Assert.Equal((false, true), (OrvalisPopupManager.instance.HasActivePopups(), Drawings.IsInPositionPlaneMode()));

        user.Press(Key.Return);
        Assert.True(Drawings.IsInEditMode());
        user.Drag(new(300, 600), new(420, 600));
        Assert.Single(Sheets[0].pieces);

        // The Return that deletes the last drawing does not also place the next one.
        user.Press("Move Tool", "Clear All");
        user.Press(Key.Return);
        Assert.True(Drawings.IsInPositionPlaneMode());
    });

    [Fact]
    public void The_panel_and_the_note_are_whole_in_every_language_and_theme() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Press("Add Note", "Size Picker");
        user.Drag(Note.parts.Close.Owner.Rect.ScreenRect.Center - new Vector2(120, 0), new(300, 600));
        user.BeginDrawing();
        user.Drag(user.Find("Note Text").Rect.ScreenRect.Center, new(700, 200));
        Assert.Empty(Sheets[0].pieces);
        foreach ((int index, string language) in Languages.All.Index())
        {
            LocalizationManager.instance.ChangeLanguage(language);
            Settings.SetText(Theme.SettingKey, Theme.All[index % 3]);
            guiMenu.instance.SpreadTheme(Theme.Current);
            user.Settle();
            Legibility.AssertWhole(InfoBox.instance!.Panel.Owner);
            Legibility.AssertWhole(Note.Owner);
            user.Keep("draw-" + language);
            Drawings.EnterMoveBodyModeButton();
            user.Settle();
            Legibility.AssertWhole(InfoBox.instance.Panel.Owner);
            Drawings.ReturnToLastDrawing();
        }
    });

    private static void Stroke(User user, params Vector2[] corners)
    {
        SyntheticInput.MoveTo(corners[0]);
        user.Frames(2);
        SyntheticInput.Press();
        user.Frames(2);
        foreach ((Vector2 from, Vector2 to) in corners.Zip(corners[1..]))
        {
            for (int step = 1; step <= 8; step++)
            {
                SyntheticInput.MoveTo(Vector2.Lerp(from, to, step / 8f));
                user.Frames();
            }

            user.Frames(5);
        }

        SyntheticInput.Release();
        user.Settle();
    }

    private static void Touch(User user, bool isPen, Vector2 from, Vector2 to)
    {
        SyntheticInput.TouchDown(1, from, isPen);
        user.Frames();
        for (int step = 1; step <= 8; step++)
        {
            SyntheticInput.TouchMove(1, Vector2.Lerp(from, to, step / 8f));
            user.Frames(3);
        }

        SyntheticInput.TouchUp(1, to);
        user.Settle();
    }
}
