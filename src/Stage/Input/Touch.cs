namespace Stage.Input;

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Canceled,
}

/// <summary>
/// A finger or pen on the screen in this frame. Pixels, origin lower left; ids count from 0 and are used again.
/// </summary>
public readonly record struct Touch(int Id, TouchPhase Phase, Vector2 Position, Vector2 Delta, bool IsPen, float Pressure)
{
    /// <summary>A lifted finger is still listed in the frame in which it ends.</summary>
    public bool IsOver => Phase is TouchPhase.Ended or TouchPhase.Canceled;
}
