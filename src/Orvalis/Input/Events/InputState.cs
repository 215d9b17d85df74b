namespace Quorvane.EventSystem.Events;

/// <summary>The state of a key, a button or some fingers that an input event waits for.</summary>
public enum InputState
{
    None,
    Up,
    Down,
    Hold,
    Move,
    DoublePress,
    Pinch,
    Tap,

    /// <summary>No input event detects it.</summary>
    LongPress,
    Drag,
    DoubleTap,
}
