namespace Stage.Canvas;

/// <summary>One of the two directions of layout; its number is the index into a vector.</summary>
public enum Axis
{
    Horizontal,
    Vertical,
}
