using static Stage.Input.InputEvent;

namespace Stage.Input;

/// <summary>
/// Acts as a user would, through the same queue as the window. Nothing happens until frames run: a click takes two,
/// and <see cref="RunUntilTaken"/> runs as many as are needed.
/// </summary>
public static class SyntheticInput
{
    public static void MoveTo(Vector2 position) => InputState.Enqueue(new PointerMoved(position));

    public static void LeaveWindow() => InputState.Enqueue(new PointerLeft());

    public static void Press(MouseButton button = MouseButton.Left) => InputState.Enqueue(new ButtonChanged(button, true));

    public static void Release(MouseButton button = MouseButton.Left) => InputState.Enqueue(new ButtonChanged(button, false));

    public static void Click(Vector2 position, MouseButton button = MouseButton.Left)
    {
        MoveTo(position);
        Press(button);
        Release(button);
    }

    /// <summary>
    /// Presses, moves in even steps and lets go. Unlike the others it runs the frames itself, one for each step.
    /// </summary>
    public static void Drag(Vector2 from, Vector2 to, int steps = 10, MouseButton button = MouseButton.Left)
    {
        MoveTo(from);
        Press(button);
        RunUntilTaken();
        for (int step = 1; step <= steps; step++)
        {
            MoveTo(Vector2.Lerp(from, to, (float)step / steps));
            RunUntilTaken();
        }

        Release(button);
        RunUntilTaken();
    }

    public static void Scroll(float notchesUp, float notchesRight = 0) =>
        InputState.Enqueue(new WheelTurned(new Vector2(notchesRight, notchesUp)));

    /// <summary>Pressing a key that is held repeats it.</summary>
    public static void Press(Key key) => InputState.Enqueue(new KeyChanged(key, true));

    public static void Release(Key key) => InputState.Enqueue(new KeyChanged(key, false));

    /// <summary>Presses the keys in their order and lets them go in reverse: <c>Strike(Key.LeftControl, Key.Z)</c>.</summary>
    public static void Strike(params Key[] keys)
    {
        Array.ForEach(keys, Press);
        Array.ForEach([.. Enumerable.Reverse(keys)], Release);
    }

    /// <summary>Delivers text without any key going down, as an input method does.</summary>
    public static void Type(string text) => InputState.Enqueue(new TextTyped(text));

    public static void Compose(string text) => InputState.Enqueue(new CompositionChanged(text, text.Length));

    public static void TouchDown(int id, Vector2 position, bool isPen = false, float pressure = 1) =>
        InputState.Enqueue(new TouchChanged(id, TouchPhase.Began, position, isPen, pressure));

    public static void TouchMove(int id, Vector2 position, float pressure = 1) =>
        InputState.Enqueue(new TouchChanged(id, TouchPhase.Moved, position, Pressure: pressure));

    public static void TouchUp(int id, Vector2 position) =>
        InputState.Enqueue(new TouchChanged(id, TouchPhase.Ended, position, Pressure: 0));

    public static void Tap(Vector2 position, int id = 0)
    {
        TouchDown(id, position);
        TouchUp(id, position);
    }

    public static void LoseFocus() => InputState.Enqueue(new FocusLost());

    /// <summary>Runs frames, 60 to a second of the clock, until the last queued or replayed event has been seen.</summary>
    public static void RunUntilTaken()
    {
        while (InputState.HasWaitingEvents || InputRecording.IsReplaying)
        {
            Frame.Run(1 / 60.0);
        }
    }
}
