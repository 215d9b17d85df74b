/*
 * Moves the orbiting camera by mouse, wheel, keys, fingers, joystick and command strings, and
 * checks its angles, pivot and distance or what is then to be seen. The tests share the static
 * Orbit, and let frames pass before they judge a movement that takes time. Whether a structure is
 * in sight is asked of a grid of screen points. BodyOnScreen instead measures the drawn body from
 * a picture, and ControlsOnScreen gathers the controls in the window for the test that resizes it.
 */
using Journeys.Tests.Visibility;

namespace Journeys.Tests;

public sealed class CameraJourneys
{
    private const string Femur = "000854", Skeleton = "000755";

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    [Fact]
    public void The_body_turns_slides_and_comes_closer_under_the_hand() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Orbit.resetCamera();
        Rect front = BodyOnScreen();

        // So short a drag is a click.
        user.Drag(user.Middle - new Vector2(400, 0), user.Middle - new Vector2(400 - 12, 0));
        Assert.Equal(0, Orbit.X);
        // 180 pixels to the right turn by 90 degrees, half a degree for each pixel.
        SyntheticInput.Drag(user.Middle, user.Middle + new Vector2(180, 0), steps: 6);
        Assert.Equal(90, Orbit.X, 0.01f);
        user.Settle();
        Assert.InRange(BodyOnScreen().Width / front.Width, 0.2f, 0.7f);

        user.Press(Key.Digit2);
        Assert.Equal("{0|1|cameraMove|0|0|0|180|0|50.704}", Orbit.GetCameraString());

        // While Space is held a drag slides the body instead of turning it, so its middle must
        // move by the 120 pixels of the drag, give or take 8.
        SyntheticInput.Press(Key.Space);
        user.Drag(user.Middle, user.Middle + new Vector2(120, 0));
        SyntheticInput.Release(Key.Space);
        user.Settle();
        Assert.Equal(front.Center.X + 120, BodyOnScreen().Center.X, 8f);

        SyntheticInput.Scroll(1);
        user.Settle();
        Assert.Equal(11 - 2.025f, Orbit.DistanceFromPivot, 1e-4f);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_wheel_comes_close_to_a_small_organ_without_flying_through_it(bool amongAllNerves) => Journey.Run(user =>
    {
        if (amongAllNerves)
        {
            user.OpenSearch();
            user.Retype("ear, left");
            user.Click(Seeker.Content.elements[0].contents[0].Owner);
            user.Until(() => !ViewManager.instance.IsLaunching);
            Assert.Contains("Ear, left", user.Read());
            user.Settle();
            user.Click(new Vector2(120, 400));
            Assert.Empty(SelectionFunctions.instance.SelectedObjects);
        }
        else
        {
            user.Launch(StructureManager.GetStructureExploreView("401581"));
        }

        user.Settle();
        float before = Orbit.DistanceFromPivot;
        SyntheticInput.MoveTo(user.Middle);
        SyntheticInput.Scroll(5);
        user.Settle();
        // The share of the old distance counts here: from 10, five notches must end between 1 and
        // 5, nearer but not through the organ.
        Assert.InRange(Orbit.DistanceFromPivot / before, 0.1f, 0.5f);
        Assert.NotEqual(new Rect(), BodyOnScreen());
    });

    [Fact]
    public void The_wheel_the_keys_and_the_joystick_end_before_the_model() => Journey.Run(user =>
    {
        // Launches the view, goes nearer 40 times with four frames for each, and then wants a
        // structure at more than 5 of 63 points. The points are fixed in pixels, up to (1152,
        // 700), so the window must not be smaller.
        void ComeAsNearAsPossible(string view, Action comeNearer)
        {
            user.Launch(ViewManager.instance.GetViewByID(view));
            user.Settle();
            for (int time = 0; time < 40; time++)
            {
                comeNearer();
                user.Frames(4);
            }

            IEnumerable<Vector2> points = from x in Enumerable.Range(1, 9) from y in Enumerable.Range(1, 7) select new Vector2(128 * x, 100 * y);
            Assert.True(SecretColorManager.instance.GetStructuresAtScreenPoints(points, user.Camera, ignoreFadedObjects: false)
                .Count(shown => shown is not null) > 5, $"\"{view}\" is out of sight.");
        }

        foreach (Vector2 place in new[] { new Vector2(0.45f, 0.6f), new Vector2(0.1f, 0.2f) })
        {
            SyntheticInput.MoveTo(Screen.Size * place);
            Array.ForEach(["human_body", "tarsal_bones", "heart"], view => ComeAsNearAsPossible(view, () => SyntheticInput.Scroll(1)));
        }

        ComeAsNearAsPossible("tarsal_bones", () => Orbit.ZoomStraight(0.5f));
        Settings.SetInt(Joystick.SettingKey, 1);
        ComeAsNearAsPossible("heart", () => Joystick.instance!.zoomSlider.Value = 1);
    });

    [Fact]
    public void Who_has_come_near_still_sees_something_from_another_side_and_in_another_layer() => Journey.Run(user =>
    {
        void ComeNear(string view)
        {
            user.OpenView(view);
            user.Seconds(2);
            SyntheticInput.MoveTo(Screen.Size * new Vector2(0.15f, 0.3f));
            for (int notch = 0; notch < 30; notch++)
            {
                SyntheticInput.Scroll(1);
                user.Frames();
            }

            user.Seconds(2);
        }

        void ExpectToSeeSomething()
        {
            user.Seconds(3);
            // These 361 points lie 5% of the screen apart, from 5% to 95% both ways, and one with
            // a structure is enough.
            IEnumerable<Vector2> points = from x in Enumerable.Range(1, 19) from y in Enumerable.Range(1, 19) select Screen.Size * new Vector2(x, y) / 20;
            Assert.Contains(SecretColorManager.instance.GetStructuresAtScreenPoints(points, user.Camera, ignoreFadedObjects: false), shown => shown is not null);
        }

        ComeNear("pathology_herniated_disc");
        user.Press(Key.Digit3);
        ExpectToSeeSomething();

        ComeNear("arm_layers");
        ViewManager.instance.LaunchSubview(ViewManager.instance.GetActiveSubviewParent(), 3);
        ExpectToSeeSomething();
    }, PhoneUser.OnPhone);

    [Fact]
    public void The_joystick_turns_the_body_and_stays_within_a_resized_window() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Orbit.resetCamera();
        Settings.SetInt(Joystick.SettingKey, 1);
        user.Frames();
        Assert.Contains("On-screen joystick", user.Read());

        SyntheticInput.MoveTo(user.Find("Knob").Rect.ScreenRect.Center);
        SyntheticInput.Press();
        SyntheticInput.MoveTo(user.Find("Knob").Rect.ScreenRect.Center + new Vector2(300, 0));
        SyntheticInput.RunUntilTaken();
        user.Frames(5);
        // The pointer went 300 to the right, but the knob stops at 100.
        Assert.Equal(new Vector2(100, 0), Joystick.instance!.joystickTrans.AnchoredPosition);
        SyntheticInput.Release();
        user.Settle();
        Assert.Equal(28.67f, Orbit.X, 0.01f);

        user.Click(user.Find("Zoom Slider"));
        user.Click(user.Find("Zoom in"));
        Assert.Equal(5.36f, Orbit.DistanceFromPivot, 0.1f);
        SyntheticInput.TouchDown(0, user.Middle);
        user.Settle();
        user.Keep("joystick");

        user.Resize(390, 844);
        Rect panel = Joystick.instance.Rect.ScreenRect;
        Assert.True(panel is { X: >= 0, Y: >= 0, Max: { X: <= 390, Y: <= 844 } }, $"The panel lies at {panel}.");
    });

    [Fact]
    public void Commands_aim_at_a_structure_or_a_group_and_an_unknown_one_moves_nothing() => Journey.Run(user =>
    {
        user.CloseEyes();
        CameraFunctions moves = CameraFunctions.instance;
        Vector3 femur = user.Structure(Femur).Require<MeshRenderer>().Bounds.Center;
        Orbit.UpdateCamera(8, Vector3.Zero, 40, 10);

        moves.cameraPanTo($"{Femur}|0.5|1");
        user.Settle();
        // Panning moves the pivot to the femur, keeps both angles and multiplies the distance by
        // the second part of the command: 8 × 0.5 = 4.
        Assert.Equal((femur, 40, 10, 4), (Orbit.PivotPosition, Orbit.X, Orbit.Y, Orbit.DistanceFromPivot));

        // The last part is the time, so with 0 the result can be read at once. The factor 1 leaves
        // the distance at 4, on which the last check of the test relies.
        moves.cameraPanTo($"{Skeleton}|1|0");
        Assert.InRange(Orbit.PivotPosition.Length(), 0, 0.3f);

        // Neither an unknown name nor a focus on a group may start a movement; with a time of one
        // second, either would still be under way at the check.
        moves.cameraPanTo("nothing|0.5|1");
        moves.cameraFocusTo($"{Skeleton}|1");
        Assert.False(moves.animating);

        moves.cameraFocusTo($"{Femur}|0");
        // Unlike panning, focusing turns both angles back to 0.
        Assert.Equal((femur, 0, 0, 4), (Orbit.PivotPosition, Orbit.X, Orbit.Y, Orbit.DistanceFromPivot));
    });

    [Theory]
    [InlineData(1)]
    [InlineData(45)]
    public void Two_fingers_quick_or_slow_step_the_selection_once_and_each_step_can_be_undone(int framesHeld) => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Choose(Femur);
        user.Settle();
        List<string> looks = [user.LookOf(Femur)];
        for (int step = 0; step < 3; step++)
        {
            Vector2 first = user.Middle - new Vector2(300, 0), second = first + new Vector2(80, 0);
            SyntheticInput.TouchDown(0, first);
            SyntheticInput.TouchDown(1, second);
            user.Frames(framesHeld);
            SyntheticInput.TouchUp(0, first);
            SyntheticInput.TouchUp(1, second);
            user.Settle();
            looks.Add(user.LookOf(Femur));
        }

        Assert.Equal(["shown", "faded", "hidden", "shown"], looks);
        // looks[3] is the present look, so the first undo must bring back looks[2], the next
        // looks[1] and the last looks[0].
        for (int step = 2; step >= 0; step--)
        {
            user.Press(Key.Z);
            Assert.Equal(looks[step], user.LookOf(Femur));
        }
    });

    [Fact]
    public void The_limits_of_one_view_do_not_bend_the_next() => Journey.Run(user =>
    {
        user.CloseEyes();
        var limited = QuickviewJSON.Create("{0|0|cameraMove|0|0|0|0|0|50}", "male", "");
        limited.AddCustomDataKeyVal(ViewSettings.LIMIT_ROTATION, true);
        user.Launch(limited);
        user.Open("{0|0|cameraMove|0|0|0|180|0|50}");
        Assert.Equal(180, Orbit.X);
    });

    [Fact]
    public void While_brain_orbit_and_pelvis_turn_no_background_shows_through_them() => Journey.Run(user =>
    {
        foreach (string view in (string[])["brain", "orbit", "pelvis_and_hip"])
        {
            user.Launch(ViewManager.instance.GetViewByID(view));
            user.Settle();
            // Read once, before either round, because the first round leaves the camera at start +
            // 345 and both must use the same angles to be compared in pairs.
            float start = Orbit.X;
            List<Screenshot> drafts = Turn(PictureQuality.Draft), allTriangles = Turn(PictureQuality.Plain);
            Assert.All(drafts.Zip(allTriangles), pair => Assert.Equal((view, 0), (view, Holes(pair.First, pair.Second))));

            List<Screenshot> Turn(PictureQuality quality)
            {
                SceneRenderer.Quality = quality;
                // The list is filled at once, so that each picture is taken in the quality set
                // above; a lazy query would run only after it had changed. 24 steps of 15 degrees
                // make a full turn.
                return [.. Enumerable.Range(0, 24).Select(step =>
                {
                    Orbit.setCameraView(Orbit.Y, start + 15 * step);
                    user.Frames();
                    return Screenshot.Take(asShown: true);
                })];
            }
        }

        // A hole is a pixel with all four bytes at 255 in the draft where the other picture has
        // something darker: (255, 255, 255, 255) against (200, 180, 170, 255) counts, against
        // (250, 250, 250, 255) it does not.
        static int Holes(Screenshot draft, Screenshot whole) => draft.Pixels.Chunk(4).Zip(whole.Pixels.Chunk(4))
            .Count(pixel => pixel.First.Min() == 255 && pixel.Second.Min() < 240);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void From_a_phones_shape_to_a_wide_screen_the_body_stays_framed_and_the_interface_in_place(bool phone) => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        // Keyed by window size. Only 390 × 844 comes twice, first and last, so there the controls
        // are compared with those seen before; at a new size they are compared with themselves.
        Dictionary<(int, int), Dictionary<Selectable, Rect>> seen = [];
        (int, int)[] sizes = [(390, 844), (480, 854), (800, 800), (844, 390), (1280, 800), (2560, 800), (390, 844)];
        foreach ((int width, int height) in sizes)
        {
            user.Resize(width, height);
            user.Keep($"resized-{(phone ? "phone" : "tablet")}-{width}x{height}");
            Rect body = BodyOnScreen();
            string where = $"At {width}x{height} the body lies at {body}.";
            Assert.True(body is { X: > 2, Y: > 2 } && body.Max.X < width - 4 && body.Max.Y < height - 4, where);
            // On a tablet a narrow window is judged by its width: at 390 × 844 the limit is 0.7 ×
            // 624, about 437 pixels, at 1280 × 800 it is 560.
            Assert.True(body.Height > (phone ? 0.4f * height : 0.7f * Math.Min(height, 1.6f * width)), where);
            float besideBar = width - InfoBoxMargins.Right * ScalingManager.ScaleFactor;
            Assert.True(MathF.Abs(body.Center.X - besideBar / 2) < 0.05f * width, where);

            var controls = ControlsOnScreen();
            Assert.True(phone || controls.Count > 3, "The tool bar has gone.");
            // A control passes if it lies in the window to within a pixel and if what is topmost
            // at its middle belongs to it, be it only its icon or text.
            Assert.All(controls, control => Assert.True(
                control.Value is { X: > -1, Y: > -1 } area && area.Max.X < width + 1 && area.Max.Y < height + 1
                    && HitTest.TopmostAt(area.Center)?.Owner.GetInParents<Selectable>() == control.Key,
                $"At {width}x{height} \"{control.Key.Owner.Name}\" is cut off or covered: {control.Value}."));
            Assert.Equal(seen.GetValueOrDefault((width, height), controls), controls);
            seen[(width, height)] = controls;
        }
    }, new StartOptions { Phone = phone, View = "skeleton" });

    /// <summary>
    /// The window is shrunk by a pixel on each side, so controls parked just outside are left out,
    /// while one that reaches further in is kept and must then pass the check for being cut off.
    /// </summary>
    private static Dictionary<Selectable, Rect> ControlsOnScreen() => World.FindAll<Selectable>()
        .Where(control => control.IsRunning)
        .Where(control => control.Rect.ScreenRect.Overlaps(new Rect(1, 1, Screen.Width - 2, Screen.Height - 2)))
        .ToDictionary(control => control, control => control.Rect.ScreenRect);

    /// <summary>The box around all that is drawn in 3D on the white background.</summary>
    private static Rect BodyOnScreen()
    {
        Texture picture = SceneRenderer.Photograph(Screen.Width, Screen.Height);
        Vector2 min = Screen.Size, max = Vector2.Zero;
        for (int y = 0; y < picture.Height; y += 2)
        {
            for (int x = 0; x < picture.Width; x += 2)
            {
                // Blue alone decides: white has 1, a warm tone such as (0.95, 0.85, 0.7) falls
                // below 0.8, and a pale grey of 0.85 counts as ground. With every second pixel
                // read, the box is right to about two pixels.
                if (picture.GetPixel(x, y).B < 0.8f)
                {
                    (min, max) = (Vector2.Min(min, new(x, y)), Vector2.Max(max, new(x, y)));
                }
            }
        }

        return Rect.Between(min, max);
    }
}
