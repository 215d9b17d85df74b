using System.Globalization;

namespace Orvalis.Tests.Input;

/// <summary>A 2048 × 1536 window with the camera, the controls and an empty canvas, and a way to play frames of input.</summary>
public abstract class InputTest : LogicTest
{
    private readonly Dictionary<int, Vector2> fingers = [];

    protected InputTest()
    {
        Screen.Resize(2048, 1536);
        SceneObject.Build(() =>
        {
            var managers = new SceneObject("Body");
            managers.Add<Main_ZQ>();
            managers.Add<ViewManager>();
            managers.Add<guiMenu>();
            managers.Add<GUIFunctions>();
            CameraRig.Build();
            return InputSetup.Build();
        });
        Canvas = new SceneObject("Canvas");
        Canvas.Add<CanvasRoot>();
        Play("mouse 1000,700; -");
    }

    protected static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    protected static CameraFunctions Moves => CameraFunctions.instance;

    protected SceneObject Canvas { get; }

    public override void Dispose()
    {
        base.Dispose();
        GC.SuppressFinalize(this);
        Assert.DoesNotContain(Logged, entry => entry.Exception is not null);
    }

    protected static void AssertNear(Vector3 expected, Vector3 actual, float tolerance = 1e-3f) =>
        Assert.True(Vector3.Distance(expected, actual) <= tolerance, $"Expected {expected}, but it is {actual}.");

    protected static void AssertPose(float yaw, float pitch, float distance) =>
        AssertNear(new Vector3(yaw, pitch, distance), new Vector3(Orbit.X, Orbit.Y, Orbit.DistanceFromPivot));

    /// <summary>A panel over the left 500 pixels.</summary>
    protected SceneObject AddPanel()
    {
        var panel = new SceneObject("Panel", Canvas);
        panel.Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(500, 1536));
        panel.Add<Image>();
        return panel;
    }

    /// <summary>
    /// Plays frames separated by ";", each a list of happenings joined by "&amp;": "+Z" and "-Z" for a key, "+L", "+RM" and
    /// "+MM" for the mouse buttons, "mouse x,y", "wheel n", "f0 x,y" for a finger that lands or moves, "pen x,y",
    /// "lift 0" and "blur". A frame "-" is empty, and "wait n" stands for n of those.
    /// </summary>
    protected void Play(string script)
    {
        foreach (string frame in script.Split(';', StringSplitOptions.TrimEntries))
        {
            if (frame.Split(' ') is ["wait", var count])
            {
                RunFrames(int.Parse(count));
                continue;
            }

            Array.ForEach(frame.Split('&', StringSplitOptions.TrimEntries), Act);
            RunFrames();
            Assert.False(InputState.HasWaitingEvents, $"\"{frame}\" does not fit into one frame.");
        }
    }

    private static Vector2 Point(string text) =>
        new([.. text.Split(',').Select(number => float.Parse(number, CultureInfo.InvariantCulture))]);

    private static void Switch(string name, bool isDown)
    {
        int button = Array.IndexOf(["L", "RM", "MM"], name);
        InputState.Enqueue(button >= 0
            ? new InputEvent.ButtonChanged((MouseButton)button, isDown)
            : new InputEvent.KeyChanged(Enum.Parse<Key>(name), isDown));
    }

    private void Act(string happening)
    {
        switch (happening.Split(' '))
        {
            case ["-"]:
                break;
            case ["blur"]:
                SyntheticInput.LoseFocus();
                break;
            case ["mouse", var place]:
                SyntheticInput.MoveTo(Point(place));
                break;
            case ["wheel", var notches]:
                SyntheticInput.Scroll(int.Parse(notches));
                break;
            case ["lift", var id]:
                fingers.Remove(int.Parse(id), out Vector2 last);
                SyntheticInput.TouchUp(int.Parse(id), last);
                break;
            case [var finger, var place]:
                Touch(finger == "pen" ? 0 : finger[1] - '0', Point(place), isPen: finger == "pen");
                break;
            default:
                Switch(happening[1..], isDown: happening[0] == '+');
                break;
        }
    }

    private void Touch(int id, Vector2 place, bool isPen)
    {
        if (fingers.ContainsKey(id))
        {
            SyntheticInput.TouchMove(id, place);
        }
        else
        {
            SyntheticInput.TouchDown(id, place, isPen);
        }

        fingers[id] = place;
    }
}
