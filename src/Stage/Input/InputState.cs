namespace Stage.Input;

/// <summary>
/// What the user is doing in this frame; it stands still while the frame runs. Positions are pixels, origin lower left.
/// Events that would hide each other, such as a press and its release, are spread over successive frames.
/// </summary>
public static class InputState
{
    private static readonly Queue<InputEvent> waiting = [];
    private static InputSnapshot now = new();

    static InputState() => World.Cleared += Reset;

    /// <summary>Raised for each event as a frame takes it.</summary>
    internal static event Action<InputEvent>? Taken;

    public static Vector2 PointerPosition => now.Pointer;

    /// <summary>How far the mouse moved since the last frame. It is zero in a frame in which a button changes.</summary>
    public static Vector2 PointerDelta => now.PointerDelta;

    /// <summary>False until the mouse has been seen, and after it has left the window.</summary>
    public static bool IsPointerInside => now.IsPointerInside;

    /// <summary>
    /// Notches turned in this frame, fractions on a touch pad: y is positive away from the user, x to the right.
    /// </summary>
    public static Vector2 Wheel => now.Wheel;

    /// <summary>Fingers and pens in the order in which they came down. They never count as the mouse.</summary>
    public static IReadOnlyList<Touch> Touches => now.Touches;

    /// <summary>This frame's key presses (with repeats, without modifier keys) and typed text, in their order.</summary>
    public static IReadOnlyList<Keystroke> Keystrokes => now.Keystrokes;

    /// <summary>The text typed in this frame. The window delivers text only after <see cref="StartTextInput"/>.</summary>
    public static string TypedText => string.Concat(now.Keystrokes.Select(stroke => stroke.Text));

    /// <summary>What an input method is composing and has not yet committed; empty when nothing.</summary>
    public static string Composition => now.Composition;

    /// <summary>The caret's index within <see cref="Composition"/>.</summary>
    public static int CompositionCaret => now.CompositionCaret;

    public static bool IsTextInputActive { get; private set; }

    /// <summary>The window lost the focus in this frame: what went up was let go by that, and is no click.</summary>
    public static bool WasInterrupted => now.WasInterrupted;

    /// <summary>Whether this frame took any event at all.</summary>
    public static bool HadEvents => now.HadEvents;

    /// <summary>Whether events are still waiting for a later frame.</summary>
    public static bool HasWaitingEvents => waiting.Count > 0;

    /// <summary>Whether one of them is more than a movement: a button, key or finger going down or up, or typed text.</summary>
    internal static bool HasWaitingPress => waiting.Any(happened => happened
        is InputEvent.ButtonChanged or InputEvent.KeyChanged or InputEvent.TextTyped
        or InputEvent.TouchChanged { Phase: TouchPhase.Began or TouchPhase.Ended });

    public static bool AnyKeyHeld => now.Keys.Held.Count > 0;

    public static bool AnyKeyWentDown => now.Keys.WentDown.Count > 0;

    public static KeyModifiers Modifiers =>
        Either(Key.LeftShift, Key.RightShift, KeyModifiers.Shift)
        | Either(Key.LeftControl, Key.RightControl, KeyModifiers.Control)
        | Either(Key.LeftAlt, Key.RightAlt, KeyModifiers.Alt)
        | Either(Key.LeftCommand, Key.RightCommand, KeyModifiers.Command);

    /// <summary>The modifier of this system's shortcuts: Command on macOS, Control elsewhere.</summary>
    public static KeyModifiers ShortcutModifier => OperatingSystem.IsMacOS() ? KeyModifiers.Command : KeyModifiers.Control;

    public static bool IsHeld(Key key) => now.Keys.Held.Contains(key);

    public static bool WentDown(Key key) => now.Keys.WentDown.Contains(key);

    public static bool WentUp(Key key) => now.Keys.WentUp.Contains(key);

    public static bool WentDownOrRepeated(Key key) => WentDown(key) || now.Keystrokes.Contains(new Keystroke(key, "", true));

    public static bool IsHeld(MouseButton button) => now.Buttons.Held.Contains(button);

    public static bool WentDown(MouseButton button) => now.Buttons.WentDown.Contains(button);

    public static bool WentUp(MouseButton button) => now.Buttons.WentUp.Contains(button);

    /// <summary>Asks for typed text. Call it again when the caret moves: an input method shows its choices beside it.</summary>
    public static void StartTextInput(Rect caretPixels)
    {
        IsTextInputActive = true;
        Window.StartTextInput(caretPixels);
    }

    public static void StopTextInput()
    {
        IsTextInputActive = false;
        now.EndComposition();
        Window.StopTextInput();
    }

    /// <summary>Queues an event for the coming frames. Only the frame's thread may call it.</summary>
    public static void Enqueue(InputEvent happened) => waiting.Enqueue(happened);

    internal static void TakeSnapshot()
    {
        now.BeginFrame();
        InputRecording.FeedDueEvents();
        while (waiting.TryPeek(out InputEvent? next) && !now.MustWait(next))
        {
            now.Apply(waiting.Dequeue());
            Taken?.Invoke(next);
        }
    }

    private static KeyModifiers Either(Key left, Key right, KeyModifiers modifier) =>
        IsHeld(left) || IsHeld(right) ? modifier : KeyModifiers.None;

    private static void Reset()
    {
        waiting.Clear();
        now = new InputSnapshot();
        StopTextInput();
    }
}
