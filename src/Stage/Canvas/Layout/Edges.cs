namespace Stage.Canvas;

/// <summary>A distance for each side of a rectangle, as for padding.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public Edges(float all)
        : this(all, all, all, all) { }

    public Edges(float horizontal, float vertical)
        : this(horizontal, vertical, horizontal, vertical) { }

    /// <summary>Left or top: the side at which layout begins.</summary>
    public float Start(Axis axis) => axis == Axis.Horizontal ? Left : Top;

    public float Sum(Axis axis) => axis == Axis.Horizontal ? Left + Right : Top + Bottom;
}
