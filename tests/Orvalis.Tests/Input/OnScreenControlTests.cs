using Orvalis.Drawing;

namespace Orvalis.Tests.Input;

public sealed class OnScreenControlTests : InputTest
{
    private readonly Joystick joystick;
    private readonly SceneObject taps;

    public OnScreenControlTests()
    {
        Ship(ColorManager.TablePath, "id\trgba\nerror\tFF00FFFF\n");
        Start<ColorManager>();
        ShipTexts(Languages.English, ("settings_joystick", "Joystick"));
        StartLocalization();
        Canvas.Add<ScalingManager>();
        Canvas.Add<SetCanvasBounds>();
        Canvas.Add<OrientationManager>();
        Settings.SetInt(Joystick.SettingKey, 0);
        joystick = Templates.Instantiate(JoystickTemplate.Build, Canvas).Require<Joystick>();
        taps = Templates.Instantiate(ShowTaps.Template, Canvas);
        RunFrames();
    }

    private List<Vector2> Dots => [.. taps.GetAllInChildren<TapDot>().Select(dot => dot.Owner.Rect.ScreenRect.Center)];

    [Fact]
    public void The_joystick_shows_in_the_next_frame_can_be_moved_and_closed()
    {
        Assert.False(joystick.Enabled);
        SwitchOn();
        Assert.True(joystick.Enabled);
        Assert.Equal(1.5f / 14, joystick.zoomSlider.Value, 1e-5f);

        Vector2 start = joystick.Rect.AnchoredPosition;
        Play($"{At("Title")}; +L; {At("Title", 300, 200)}; -L");
        Assert.Equal(start + new Vector2(300, 200), joystick.Rect.AnchoredPosition);
        AssertPose(0, 0, 11);

        Play($"{At("Close")}; +L; -L; -");
        Assert.Null(World.Find("Knob"));
        SwitchOn();
        Assert.Equal(start, joystick.Rect.AnchoredPosition);
    }

    [Fact]
    public void The_knob_stops_at_its_rim_and_turns_the_body_until_it_is_let_go_or_hidden()
    {
        const float DegreesPerFrame = 50 / (1.5f * 17 / 55 + 10);
        SwitchOn();
        Play($"{At("Knob")}; +L; {At("Knob", 300)}; wait 4");
        Assert.Equal(new Vector2(100, 0), joystick.joystickTrans.AnchoredPosition);
        Play("-L; wait 5");
        AssertPose(5 * DegreesPerFrame, 0, 11);

        Play($"{At("Knob")}; +L; {At("Knob", 0, 300)}");
        joystick.CloseJoystick();
        Play("-; -L");
        SwitchOn();
        RunFrames(5);
        AssertPose(5 * DegreesPerFrame, -DegreesPerFrame, 11);
    }

    [Fact]
    public void Held_arrows_pan_and_opposite_ones_cancel()
    {
        SwitchOn();
        Play($"{At("Pan left", by: "f0")}; wait 3; {At("Pan right", by: "f1")}; wait 9; lift 0; lift 1; wait 5");
        Assert.Equal(1024 - 4 * 2.5f + 2.5f, Orbit.mainCamera.WorldToScreenPoint(Vector3.Zero).X, 0.5f);
    }

    [Fact]
    public void A_fine_zoom_button_steps_once_and_then_repeats()
    {
        SwitchOn();
        Play($"{At("Zoom in")}; +RM; -RM; +L; wait 13");
        AssertPose(0, 0, 11 - 0.14f);
        Play("wait 46; -L; wait 5");
        Assert.InRange((11 - Orbit.DistanceFromPivot) / 0.14f, 44.9f, 46.1f);

        Orbit.UpdateCamera(5.5f);
        Assert.Equal(0.5f, joystick.zoomSlider.Value, 1e-5f);
    }

    [Fact]
    public void Dots_follow_the_fingers_and_go_with_them()
    {
        Play("f0 100,100 & f1 300,100; f1 320,150");
        Assert.Equal([new(100, 100), new(320, 150)], Dots.Select(Vector2.Round));
        Play("lift 0 & lift 1; -");
        Assert.Equal(2, Dots.Count);
        RunFrames(15);
        Assert.Empty(Dots);

        ShowTaps.instance!.shouldShowDots = false;
        Play("f0 100,100");
        Assert.Empty(Dots);
    }

    [Fact]
    public void Nested_screenshots_hide_the_dots_and_leave_the_setting_alone()
    {
        Play("f0 100,100");
        ShowTaps.instance!.DisableForScreenshot(true);
        ShowTaps.instance.DisableForScreenshot(true);
        ShowTaps.instance.DisableForScreenshot(false);
        Play("lift 0; f0 200,200");
        Assert.Empty(Dots);
        Assert.Equal(1, Settings.GetInt(ShowTaps.SettingKey));

        ShowTaps.instance.DisableForScreenshot(false);
        Play("lift 0; f0 200,200");
        Assert.Single(Dots);
    }

    [Fact]
    public void A_pen_brings_its_buttons_whose_mode_says_what_its_drag_does()
    {
        PencilManager pencil = Templates.Instantiate(PencilManager.Template, Canvas).Require<PencilManager>();
        void Tap(string button) => Play($"{At(button, by: "pen")}; lift 0; -");
        Play("f0 1000,700; lift 0; -");
        Assert.Null(World.Find("Pencil"));

        Play("pen 1000,700; lift 0; -");
        Tap("Pencil");
        Tap("Zoom");
        Play("pen 1024,748; pen 1024,768; pen 1024,788; lift 0; -");
        AssertPose(0, 0, 9);

        Tap("Pan");
        Play("pen 1000,700; pen 1100,700; lift 0; -");
        Assert.Equal(1124, Orbit.mainCamera.WorldToScreenPoint(Vector3.Zero).X, 2f);
        Play("f0 1000,700; f0 1020,700; lift 0; -");
        AssertPose(10, 0, 9);

        Tap("Pencil");
        Assert.False(pencil.panButton.IsActive);
        Play("pen 1000,700; pen 1020,700; lift 0; -");
        AssertPose(15, 0, 9);
    }

    [Theory]
    [InlineData("f0 1000,500 & f1 1200,500; lift 0 & lift 1", 1, "")]
    [InlineData("f0 1000,500 & f1 1200,500; wait 40; lift 0 & lift 1", 0, "hidden")]
    [InlineData("f0 1000,500 & f1 1200,500; wait 40; blur", 0, "")]
    [InlineData("f0 1000,500 & f1 1200,500; wait 40; f2 900,500; lift 0 & lift 1 & lift 2", 0, "")]
    [InlineData("f0 1000,500 & f1 1200,500; f0 1000,520 & f1 1200,520; f0 1000,540 & f1 1200,540; lift 0 & lift 1", 0, "")]
    public void Two_fingers_make_at_most_one_visibility_step(string frames, int tapsRaised, string stateFoundByTheWatch)
    {
        Ship(ContentPaths.ViewSettings(ViewSettings.DefaultEntryID), """{"fields":{"fade":true}}""");
        Start<SelectionFunctions>().setLastSelectedObject(new SceneObject("Femur#~1"));
        int raised = 0;
        Controls.OnVisibilityCycle += () => raised++;
        Play(frames + "; wait 3");
        Assert.Equal((tapsRaised, stateFoundByTheWatch), (raised, mobileControlFunctions.instance.currentState));
    }

    [Fact]
    public void A_pen_and_the_hand_that_holds_it_leave_the_structure_behind_the_drawing_alone()
    {
        Ship(ContentPaths.ViewSettings(ViewSettings.DefaultEntryID), """{"fields":{"fade":true}}""");
        Start<SelectionFunctions>().setLastSelectedObject(new SceneObject("Femur#~1"));
        new SceneObject("Drawings").Add(new DrawingParent { positionPlane = DrawingPositionPlane.Build() });
        UniversalAppMaster.activeVersion = "IPHONE";
        DrawManager.Instance.EnterEditMode(null);

        Play("pen 1000,500 & f1 1200,500; wait 40; lift 0 & lift 1; wait 3");

        Assert.Equal("", mobileControlFunctions.instance.currentState);
    }

    private static string At(string control, float right = 0, float up = 0, string by = "mouse")
    {
        Vector2 place = World.Find(control)!.Rect.ScreenRect.Center;
        return $"{by} {Numbers.Format(place.X + right)},{Numbers.Format(place.Y + up)}";
    }

    private static void SwitchOn()
    {
        Settings.SetInt(Joystick.SettingKey, 1);
        RunFrames();
    }
}
