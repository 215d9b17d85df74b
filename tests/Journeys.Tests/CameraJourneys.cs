namespace Journeys.Tests;

public sealed class CameraJourneys
{
    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    [Fact]
    public void TheBodyTurnsSlidesAndComesCloserUnderTheHand() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Orbit.resetCamera();
        Rect front = BodyOnScreen(user);

        // So short a drag is a click: beside the body, or the info box would come and the body make room for it.
        user.Drag(user.Middle - new Vector2(400, 0), user.Middle - new Vector2(400 - 24, 0));
        Assert.Equal(0, Orbit.X);
        SyntheticInput.Drag(user.Middle, user.Middle + new Vector2(180, 0), steps: 6);
        Assert.Equal(90, Orbit.X, 0.01f);
        user.Settle();
        Assert.InRange(BodyOnScreen(user).Width / front.Width, 0.2f, 0.7f);

        user.Press(Key.Digit2);
        Assert.Equal("{0|1|cameraMove|0|0|0|180|0|50.704}", Orbit.GetCameraString());

        SyntheticInput.Press(Key.Space);
        user.Drag(user.Middle, user.Middle + new Vector2(120, 0));
        SyntheticInput.Release(Key.Space);
        user.Settle();
        Assert.Equal(front.Center.X + 120, BodyOnScreen(user).Center.X, 8f);

        SyntheticInput.Scroll(1);
        user.Settle();
        Assert.Equal(11 - 0.3375f, Orbit.DistanceFromPivot, 1e-4f);
    });

    [Fact]
    public void TheJoystickTurnsTheBodyAndStaysWithinAResizedWindow() => Journey.Run(user =>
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

    /// <summary>The box around all that is drawn in 3D on the white background.</summary>
    private static Rect BodyOnScreen(User user)
    {
        SceneObject screens = user.Find("GUI");
        screens.SetActive(false);
        Screenshot picture = user.Look();
        screens.SetActive(true);

        Vector2 min = Screen.Size, max = Vector2.Zero;
        for (int y = 0; y < picture.Height; y += 2)
        {
            for (int x = 0; x < picture.Width; x += 2)
            {
                if (picture[x, y].B < 0.8f)
                {
                    (min, max) = (Vector2.Min(min, new(x, y)), Vector2.Max(max, new(x, y)));
                }
            }
        }

        return Rect.Between(min, max);
    }
}
