namespace Quorvane.EventSystem.Events;

/// <summary>The way a finger was flicked across the screen.</summary>
public enum SwipeDirection
{
    None,
    Left,
    Right,
    Up,
    Down,
}
