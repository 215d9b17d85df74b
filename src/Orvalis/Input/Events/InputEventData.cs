using Quorvane.EventSystem.Events;

namespace Quorvane.EventSystem.Data;

/// <summary>Where a touch gesture is, in pixels. Its input event keeps it current; the actions that hold it only read.</summary>
public sealed class InputEventData
{
    public Vector2 PreviousPosition { get; set; }

    /// <summary>The middle of the fingers; for a tap, of the places where they lifted.</summary>
    public Vector2 CurrentPosition { get; set; }

    public float PreviousFingerDistance { get; set; }

    public float CurrentFingerDistance { get; set; }

    public SwipeDirection SwipeDirection { get; set; }
}
