/*
 * Plays whole visits to the mode that shows the body in a camera picture, with synthetic input and
 * a simulated room, and checks body, camera, popups and selection on the way. Each test is one
 * long journey whose steps build on the state left by those before, so their order cannot be
 * changed freely. The shared helpers from Visitor, such as Table, Mode, Body and Bottom, give
 * access to the room and the running mode. Most journeys pass InRoom to Journey.Run; the one about
 * failing cameras does not, and sets a camera of its own as the source.
 */
using Stage.Tracking;
using static Journeys.Tests.AR.Visitor;

namespace Journeys.Tests.AR;

public sealed class RoomJourneys
{
    private const string Femur = "000854", Biceps = "400631";
    private const string Skeleton = "{0||enableRender|~" + Model.Skeleton + "}";

    [Fact]
    public void The_body_is_placed_adjusted_and_given_back_as_it_was() => Journey.Run(user =>
    {
        user.Open(Skeleton);
        user.Resize(1080, 1920);
        // Taken before the mode is entered and compared exactly at the end, so leaving must
        // restore both matrices and not merely come close.
        Matrix4x4 bodyBefore = user.Structure(Femur).LocalToWorld, cameraBefore = user.Camera.Owner.LocalToWorld;
        // With no sheet on the table nothing can be found, which leads to the popup awaited below.
        Table = Table with { HasSheet = false };
        Assert.Equal(SourceState.Closed, Mode.Source.State);

        user.PressAR();
        float began = Clock.Time;
        CanvasRect circling = ARScanningImage.instance!.Owner.Rect;
        Vector2 hint = circling.AnchoredPosition;
        user.Seconds(1);
        // After one second the image must be opposite its starting point, as on half a circle
        // around the origin: (3, 4) becomes (-3, -4), to within one unit.
        Assert.InRange(Vector2.Distance(-hint, circling.AnchoredPosition), 0, 1);
        user.PressAR();
        user.Seconds(10);
        user.Answer("cancel");
        user.Until(() => IsUp(PopupID.ARPlaneDetection), 20);
        // Counted from the first press, so the second press, the ten seconds and the cancelled
        // question all lie within this time and must not start the search anew.
        Assert.InRange(Clock.Time - began, 24.5f, 27.5f);

        // Finding the sheet must by itself close the popup, remove the scanning image and give the
        // square a target.
        user.Arrange(Table with { HasSheet = true });
        Assert.False(IsUp(PopupID.ARPlaneDetection));
        Assert.Null(ARScanningImage.instance);
        Assert.True(Mode.arFocusSquare!.IsTargetingFoundPlane());
        bool IsHintUp() => user.Read().Contains(LocalizationManager.Text("surfaces_detected"));
        Assert.True(IsHintUp());
        // The hint must give way while the main menu is in, and come back once it is out.
        MainMenuScreen.instance.AnimateIn();
        user.Settle();
        Assert.False(IsHintUp());
        MainMenuScreen.instance.AnimateOut();
        user.Settle();
        user.Settle();
        Assert.True(IsHintUp());
        // The two taps enclose the edge of the area that places the body: 231 pixels from the
        // middle is refused, about 230.5 is accepted.
        user.Tap(user.Middle + new Vector2(231, 0));
        Assert.True(Mode.isBodyInvisible);
        user.Tap(user.Middle + new Vector2(230.5f, 0.5f));
        Assert.False(Mode.isBodyInvisible);
        user.Answer("ok");
        // The foot point that the pinches, the wheel and the turning below must leave in place.
        Vector3 spot = Bottom;
        AssertNear(new Vector3(0, 0, 0.2f), spot, within: 0.02f);

        // Each pinch is done twice to run into the limit. If the scale follows the distance of the
        // fingers, one pinch from 0.02 gives 0.02 × 500 / 30, about 0.33, which is still short of
        // 0.4.
        foreach ((float from, float to, float limit) in (ReadOnlySpan<(float, float, float)>)[(500, 30, 0.02f), (30, 500, 0.4f)])
        {
            Pinch(user, from, to);
            Pinch(user, from, to);
            Assert.Equal(limit, Body.LocalScale.X, 1e-5f);
            AssertNear(spot, Bottom);
        }

        user.TurnWheel(user.Middle, -5);
        // Five notches of the wheel shrink the body from the upper limit of 0.4 just reached.
        Assert.InRange(Body.LocalScale.X, 0.25f, 0.35f);
        float turned = Mode.totalManualRotation.Y;
        user.Drag(user.Middle, user.Middle + new Vector2(200, 0));
        Assert.True(Mode.totalManualRotation.Y < turned, "the front follows the mouse");
        AssertNear(spot, Bottom);
        // The pointer is brought back first, because the drag before left it 200 pixels to the
        // right.
        SyntheticInput.MoveTo(user.Middle);
        user.Frames();
        SyntheticInput.Drag(user.Middle, user.Middle + new Vector2(200, 0), button: MouseButton.Right);
        user.Settle();
        // Dragging with the right button moves the body instead of turning it, by roughly the 200
        // pixels of the drag.
        Assert.InRange(OnScreen(Bottom).X - user.Middle.X, 120, 300);

        // The keys and the joystick of the camera that is switched off leave it where it is.
        Settings.SetInt(Joystick.SettingKey, 1);
        user.Press(Key.Digit2);
        Assert.False(Joystick.instance!.Enabled);

        // Repeating the call with the same arguments must change nothing, so its effect may not
        // add up.
        Mode.UpdateBodyConfiguration(false, 0);
        Matrix4x4 once = user.Structure(Femur).LocalToWorld;
        Mode.UpdateBodyConfiguration(false, 0);
        Assert.Equal(once, user.Structure(Femur).LocalToWorld);

        user.ChooseOption("reposition");
        guiMenu.instance.genderButton();
        user.Settle();
        // After "reposition" the camera draws the single layer ARLayer, while GetARCullingMask
        // already answers with the mask of the body just chosen.
        Assert.Equal(1 << Layers.ARLayer, Mode.GetARBodyCamera().CullingMask);
        Assert.Equal(Layers.FemaleCameraMask, Mode.GetARCullingMask());
        user.ChooseOption("exit_ar_mode");
        Assert.Equal((bodyBefore, cameraBefore), (user.Structure(Femur).LocalToWorld, user.Camera.Owner.LocalToWorld));
        Assert.Equal(SourceState.Closed, Mode.Source.State);
        Assert.True(user.Camera.IsRunning && !Mode.GetARBodyCamera().IsRunning && !ARButton.instance.arModeButton.IsOn());
    }, InRoom);

    [Fact]
    public void The_placed_body_is_studied_as_any_other() => Journey.Run(user =>
    {
        user.Open(Skeleton);
        user.EnterAndPlace();
        user.TurnWheel(user.Middle, 5);
        Vector3 spot = Bottom;
        // Tries every 97th vertex of the structure's meshes and takes the first whose screen point
        // hits the structure itself, so vertices covered by other parts are passed over. Points
        // are cut to whole pixels here and in the click below, so both ask about the same pixel.
        // If no vertex qualifies, First throws and the test fails.
        Vector2 PointOn(string id) => (
            from mesh in user.Structure(id).GetAllInChildren<MeshRenderer>()
            from vertex in mesh.Mesh!.Positions.Where((_, index) => index % 97 == 0)
            select OnScreen(mesh.Owner.PointToWorld(vertex)))
            .First(point => SelectionFunctions.instance.GetStructureAtScreenPoint(Vector2.Truncate(point)) == user.Structure(id));

        user.Click(Vector2.Truncate(PointOn(Femur)));
        Assert.Equal(user.Structure(Femur), SelectionFunctions.instance.LastSelectedObject);
        StructureTagManager.instance.CreateTag(Femur);
        user.Settle();
        user.Keep("ar-label");
        Assert.True(StructureTagManager.instance.Tags.Single().Owner.IsActiveInHierarchy);
        user.Press(Key.H);
        Assert.True(BodyHighlightManager.instance.IsHidden(user.Structure(Femur)));

        // Dims the room, then gives the measured brightness a second to follow.
        user.Arrange(Table with { Light = 0.4f });
        user.Seconds(1);
        // The camera's brightness is half plus half of the room's: a measured 0.4 gives 0.7 and
        // 0.6 gives 0.8, the two ends of the range on the next line.
        Assert.Equal(0.5f + Mode.Room!.Brightness!.Value / 2, Mode.GetARBodyCamera().Brightness, 0.001f);
        Assert.InRange(Mode.GetARBodyCamera().Brightness, 0.7f, 0.8f);

        user.Explore(Biceps);
        Assert.True(MusclePinsControl.instance.ArePinsOn());
        AssertNear(spot, Bottom);
        user.Keep("ar-pins");

        user.Launch(ViewManager.instance.GetViewByID("eye"));
        user.Settle();
        AssertNear(spot, Bottom);
        // A view of a small part must also fill the room, so its longest side is held to a range
        // and not to its true size.
        Assert.InRange(SizeInRoom(), 1.5f, 2.5f);

        // Picked by its kind, so the test does not depend on the id of one particular view.
        QuickviewJSON action =
            ViewManager.instance.AllViews.First(view => ViewManager.SearchKindOf(view) == AssetKind.MuscleAction);
        // The number is the expected value of -Body.Forward.Y: 1 when Forward points straight
        // down, -1 when it points straight up, 0 when it is level.
        foreach ((string view, float facesUp) in new[] { ("lab_body", 1f), ("lab_back", -1), (action.GetViewID()!, 0) })
        {
            user.Launch(ViewManager.instance.GetViewByID(view));
            user.Seconds(1);
            user.Keep("ar-" + view);
            // The tolerance is wider than elsewhere, since these views may lay the body down
            // around the spot.
            AssertNear(spot, Bottom, within: 0.4f);
            Assert.Equal(facesUp, -Body.Forward.Y, 0.02f);
            Assert.InRange(SizeInRoom(), 1, 3);
        }

        // The body lies under the pointer at once, and turns over about its own length.
        user.Launch(ViewManager.instance.GetViewByID("lab_body"));
        user.Seconds(2);
        user.ChooseOption("reposition");
        user.Click(user.Middle + new Vector2(0, 20));
        Assert.NotNull(SelectionFunctions.instance.GetStructureAtScreenPoint(user.Middle + new Vector2(0, 20)));
        // The click that places the body must not also select the structure under it.
        Assert.Empty(SelectionFunctions.instance.SelectedObjects);
        // Kept from before the turn, as the loop below compares each frame with it.
        Vector3 toHead = Body.Up;
        GrossAnatomyLabControl.instance!.ProneButton();
        user.Until(() => Mode.flippingBody);
        // Checked frame by frame, because a body turned end over end could finish in the same
        // pose. The loop ends only when the mode reports that the turn is over.
        while (Mode.flippingBody)
        {
            AssertNear(toHead, Body.Up, within: 0.1f);
            user.Frames();
        }

        user.Frames();
        // Forward pointed down for "lab_body" (-1) and must point up after the turn.
        Assert.Equal(1, Body.Forward.Y, 0.003f);

        // A quiz cannot be taken in this mode: launching one must leave it, switch its button off
        // and put the body back at the origin.
        user.Launch(ViewManager.instance.AllViews.First(view => view.IsQuiz()));
        Assert.False(Mode.arModeOn || ARButton.instance.isActive);
        Assert.Equal(Matrix4x4.Identity, Body.LocalToWorld);
    }, InRoom);

    [Fact]
    public void What_is_found_and_revealed_in_the_room_is_as_it_would_be_on_the_screen() => Journey.Run(user =>
    {
        (Vector3 Pivot, float Distance, string[] Shown) Look()
        {
            // Opening the same text both times gives the two runs an equal start, with the femur
            // alone shown and selected.
            user.Open("{0||enableRender|~" + Femur + "}{0||select|~" + Femur + "}");
            Orvalis.Search.StructureVisit.Zoom(Femur);
            // The reset comes first, so that the three steps after it count from the beginning in
            // both runs.
            RadiusBlaster.ResetRadiusBlast();
            Array.ForEach([1, 2, 3], _ => RadiusBlaster.RadiusBlast(skipHistory: true));
            user.Seconds(3);
            IEnumerable<MeshRenderer> shown = KestruneSceneManager.instance.GetAllRenderers().Where(part => part.Enabled);
            // Pivot and distance are read from the orbit of the model, not from the room's camera,
            // which is why the two runs can be compared at all.
            return (Model.Orbit.PivotPosition, Model.Orbit.DistanceFromPivot, [.. shown.Select(part => part.Owner.Name)]);
        }

        user.CloseEyes();
        var onScreen = Look();
        user.EnterAndPlace();
        // Makes the body smaller than when placed, so a result that depended on its size in the
        // room would differ.
        user.TurnWheel(user.Middle, -8);
        var inRoom = Look();
        AssertNear(onScreen.Pivot, inRoom.Pivot);
        Assert.Equal(onScreen.Distance, inRoom.Distance, 0.001f);
        Assert.Equal(onScreen.Shown, inRoom.Shown);

        // While the window is minimised the camera is off, and the sheet is not missed.
        Vector3 eye = Mode.GetARBodyCamera().Owner.Position;
        Frame.AnnouncePause(true);
        Assert.Equal(SourceState.Closed, Mode.Source.State);
        user.Arrange(Table with { Bearing = 60 });
        user.Seconds(6);
        // Six seconds with the table turned by 60 must neither move the eye nor end the tracking.
        Assert.Equal((eye, true), (Mode.GetARBodyCamera().Owner.Position, Mode.Room!.IsTracking));
        Frame.AnnouncePause(false);
        // The turned table is noticed only now, which shows that the stillness before came from
        // the pause.
        user.Until(() => Vector3.Distance(eye, Mode.GetARBodyCamera().Owner.Position) > 1);
    }, InRoom);

    [Fact]
    public void A_card_brings_an_arrow_that_makes_its_view_rise() => Journey.Run(user =>
    {
        Dictionary<int, string> cards = ARPrints.ReadCards();
        user.PressAR();
        user.Arrange(Table with { Cards = [.. cards.Keys], Distance = 0.75f, Tilt = 50, Bearing = 0 });
        // The arrows are keyed by the id of the view that each card stands for.
        Assert.Equal(cards.Values.Order(), Mode.arrowButtons.Keys.Order());
        Assert.True(cards.Values.Count(card => ViewManager.instance.GetViewByID(card)!.IsLabActivity()) >= 6);

        // Enumerating a stack starts with the last push, the order in which Escape leads back
        // through the views.
        Stack<(string Card, Vector3 Bottom, float Scale)> stances = [];
        foreach (string card in (string[])["activity_heart", "activity_lab_back", "activity_lab_axilla", "activity_skull"])
        {
            bool isFirst = Mode.currentLabActivity == "";
            // Must be read before the click, because the arrow of an opened view is taken out of
            // arrowButtons.
            Vector3 place = Mode.arrowButtons[card].Owner.Position;
            if (!isFirst)
            {
                // From the second card on, the next view is opened while something is selected.
                SelectionFunctions.instance.SelectEvent(Model.Drawn()[0]);
            }

            // The body of the previous view may cover the arrow. Three points 0.2 above the card
            // are tried, and the first with no structure under it is clicked, so that the click
            // does not meet the body.
            Vector2 free = new[] { 0, 0.3f, -0.3f }.Select(x => OnScreen(place + new Vector3(x, 0.2f, 0)))
                .First(point => SelectionFunctions.instance.GetStructureAtScreenPoint(point) is null);
            SyntheticInput.Click(free);
            user.Until(() => Mode.currentLabActivity == card && !Mode.isBodyInvisible);
            // The body is already visible but still starts below the table's height of 0, from
            // where it rises.
            Assert.InRange(Bottom.Y, -1, -0.02f);
            user.Seconds(0.25f);
            user.Keep(card + "-rising");
            user.Until(() => !Mode.IsOpeningLabActivity);
            // The popup about adjusting the model belongs to the first opening and must not return
            // for later cards.
            Assert.Equal(isFirst, IsUp(PopupID.ARAdjustModel));
            if (isFirst)
            {
                user.Answer("ok");
            }

            Assert.Equal(card, ViewManager.instance.GetCurrentRootView()!.GetViewID());
            // Views with "_lab_" in their id get a wider tolerance around the card than the
            // others.
            AssertNear(place, Bottom, within: card.Contains("_lab_") ? 0.5f : 0.11f);
            Assert.Equal(cards.Values.Except([card]).Order(), Mode.arrowButtons.Keys.Order());
            Assert.Contains("|arconfig|", TimelineLinkFunctions.GenerateTimeline(false));
            // The label for turning the body over must show for the lab cards and stay away for
            // the others.
            Assert.Equal(card.Contains("_lab_"), user.Read().Contains(LocalizationManager.Text("label_prone")));
            user.Keep(card);
            stances.Push((card, Bottom, Body.LocalScale.X));
        }

        // The newest entry is the view now open, so it is skipped. Three presses then lead from
        // "activity_skull" back to axilla, back and heart, each with the scale it was left with
        // and its foot within 0.02.
        foreach ((string card, Vector3 bottom, float scale) in stances.Skip(1))
        {
            user.Press(Key.Escape);
            user.Seconds(2);
            Assert.Equal((card, scale), (Mode.currentLabActivity, Body.LocalScale.X));
            AssertNear(bottom, Bottom, within: 0.02f);
            Assert.DoesNotContain(card, Mode.arrowButtons.Keys);
        }

        // One press more goes behind the first card, where the body stands at the origin again.
        user.Press(Key.Escape);
        user.Seconds(2);
        AssertNear(Vector3.Zero, Bottom);

        // The expected message is announced before the call with the unknown id that brings it
        // about.
        user.Expect("names no view");
        Mode.OpenLabActivity("nothing", default);
        user.Arrange(Table with { HasSheet = false });
        // The arrows stop as soon as the sheet is gone, while the alert is looked for two seconds
        // later and must vanish when the sheet returns.
        Assert.DoesNotContain(Mode.arrowButtons.Values, arrow => arrow.IsRunning);
        user.Seconds(2);
        Assert.Contains(LocalizationManager.Text("ar_sheet_lost"), user.Read());
        user.Arrange(Table with { HasSheet = true });
        Assert.Null(SlidingAlertManager.instance.currentAlert);

        user.Launch(ViewManager.instance.GetViewByID("skeleton"));
        // Launching an ordinary view ends the lab activity, so the timeline no longer carries the
        // mode's configuration.
        Assert.Equal("", Mode.currentLabActivity);
        Assert.DoesNotContain("|arconfig|", TimelineLinkFunctions.GenerateTimeline(false));
    }, InRoom);

    [Fact]
    public void Without_a_sound_camera_there_is_a_popup_and_the_body_as_it_was() => Journey.Run(user =>
    {
        Assert.False(ARButton.instance.isActive);
        ListCallbacks.Send("OpenARSheet");
        // A PDF file begins with these characters, so this shows that a real document was opened
        // and not just any path.
        Assert.StartsWith("%PDF", File.ReadAllText(new Uri(Browser.LastOpened!).LocalPath));

        var camera = new MoodyCamera();
        Mode.Source = camera;
        // The first mishap strikes before the camera has run, the others after the body could be
        // positioned. All must end alike: popup shown, mode off, camera closed, body at the
        // origin.
        Action[] mishaps =
        [
            () => camera.State = SourceState.Failed,
            () => Enter(() => camera.State = SourceState.Failed),
            () => Enter(() => camera.SendsGarbage = true),
            () => Enter(() => camera.SendsNoise = true),
        ];
        foreach (Action mishap in mishaps)
        {
            user.PressAR();
            // Pressing the button only asks for the camera; the mode may not count as on before
            // frames arrive.
            Assert.False(Mode.arModeOn);
            mishap();
            user.Until(() => IsUp(PopupID.ARCameraRequired));
            user.Settle();
            Assert.False(Mode.arModeOn || ARButton.instance.arModeButton.IsOn());
            Assert.Equal((SourceState.Closed, Matrix4x4.Identity), (camera.State, Body.LocalToWorld));
            user.Answer("ok");
        }

        var sessions = Templates.Instantiate(ARSharedSessionSearchScreen.Template, ARButton.instance.Owner)
            .Require<ARSharedSessionSearchScreen>();
        var hosting = Templates.Instantiate(ARHostingIndicator.Template, ARButton.instance.Owner);
        user.Frames(2);
        // Both must start hidden when created, without being told to.
        Assert.False(sessions.IsOpen() || hosting.IsActive);
        sessions.Owner.SetActive(true);
        user.Frames(2);
        // Integer division gives each name twice, "Room 0", "Room 0", "Room 1" and so on, so 200
        // results hold 100 different names.
        sessions.PopulateResults(Enumerable.Range(0, 200).Select(number => $"Room {number / 2}"));
        // Rows are made only as far as they are needed; scrolling to the end then brings 100, one
        // for each name and not for each result.
        Assert.InRange(sessions.Rows.Count, 10, 20);
        user.Frames(2);
        Assert.Contains("Room 3", user.Read());
        user.Keep("ar-sessions");
        user.TurnWheel(user.Middle, -200);
        Assert.Equal(100, sessions.Rows.Count);

        // Its pictures are mirrored, which must not keep the sheet from being found.
        void Enter(Action thenHappens)
        {
            // Lets the camera run until the body can be positioned, so that the mishap hits a mode
            // already entered.
            camera.State = SourceState.Running;
            user.Until(() => Mode.repositionModeOn);
            thenHappens();
        }
    });

    /// <summary>The longest side of all that shows.</summary>
    private static float SizeInRoom()
    {
        // Counts only bodies that are visible and whose layer is in the mask: shifting the mask
        // right by the layer brings that layer's bit to the lowest place. Aggregate has no start
        // value and throws if nothing shows.
        Vector3 size = (
            from look in ARModeController.GetTargetConfig()!.sceneObject.GetAllInChildren<BodyAppearanceController>()
            where look.IsVisible() && (Mode.GetARCullingMask() >> look.Owner.Layer & 1) != 0
            select look.Renderer.Bounds).Aggregate((all, one) => all.Including(one)).Size;
        return MathF.Max(size.X, MathF.Max(size.Y, size.Z));
    }

    /// <summary>
    /// Moves two fingers on a level line, each the given distance from the middle, so they lie
    /// twice that far apart. Closing them makes the body smaller, spreading them makes it larger.
    /// </summary>
    private static void Pinch(User user, float from, float to)
    {
        Vector2 Finger(int id, float reach) => user.Middle + new Vector2(id == 0 ? -reach : reach, 0);
        Array.ForEach([0, 1], id => SyntheticInput.TouchDown(id, Finger(id, from)));
        // The 21 moves run from the starting point to the end point, both included.
        for (int step = 0; step <= 20; step++)
        {
            Array.ForEach([0, 1], id => SyntheticInput.TouchMove(id, Finger(id, float.Lerp(from, to, step / 20f))));
            // Each pair of moves is taken in before the next is sent, so the gesture arrives as a
            // gradual one.
            SyntheticInput.RunUntilTaken();
        }

        Array.ForEach([0, 1], id => SyntheticInput.TouchUp(id, Finger(id, to)));
        user.Settle();
    }

    /// <summary>
    /// A camera whose state and faults the test sets from outside. It shows one still, mirrored
    /// picture of the simulated room for as long as it is used.
    /// </summary>
    private sealed class MoodyCamera : IFrameSource
    {
        private readonly CameraFrame mirrored = new();

        public MoodyCamera()
        {
            // Take hands back a function that fills a frame; calling it once here fetches the
            // picture that is shown from then on.
            new SimulatedRoom().Take()!(mirrored);
            mirrored.Mirror();
        }

        public bool IsAvailable => true;

        public SourceState State { get; set; }

        public bool SendsGarbage { get; set; }

        public bool SendsNoise { get; set; }

        /// <summary>
        /// Clears the faults of the last mishap, so each new entry begins with a working camera
        /// that waits for consent.
        /// </summary>
        public void Open() => (State, SendsGarbage, SendsNoise) = (SourceState.Asking, false, false);

        /// <summary>
        /// The frame is first brought to the picture's size, as the pixels are copied whole.
        /// Garbage is reported by the answer false, while noise overwrites the pixels but still
        /// answers true.
        /// </summary>
        public Exposure? Take() => frame =>
        {
            frame.Resize(mirrored.Width, mirrored.Height);
            mirrored.Pixels.CopyTo(frame.Pixels, 0);
            // The fixed seed gives the same noise each time; without noise an empty array is
            // filled, which leaves the picture alone.
            new Random(1).NextBytes(SendsNoise ? frame.Pixels : []);
            return !SendsGarbage;
        };

        public void Close() => State = SourceState.Closed;
    }
}
