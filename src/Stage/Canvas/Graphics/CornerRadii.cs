namespace Stage.Canvas;

/// <summary>How round each corner of a rectangle is, in canvas units. A plain number stands for all four.</summary>
public readonly record struct CornerRadii(float TopLeft, float TopRight, float BottomRight, float BottomLeft)
{
    /// <summary>As round as the rectangle allows: a chip or a disc.</summary>
    public static readonly CornerRadii Full = 100_000;

    public static implicit operator CornerRadii(float all) => new(all, all, all, all);

    internal float Largest => MathF.Max(MathF.Max(TopLeft, TopRight), MathF.Max(BottomRight, BottomLeft));

    internal CornerRadii Scaled(float factor) =>
        new(TopLeft * factor, TopRight * factor, BottomRight * factor, BottomLeft * factor);

    /// <summary>Shrinks all alike until no two corners overlap.</summary>
    internal CornerRadii FittedTo(float width, float height)
    {
        float across = MathF.Max(TopLeft + TopRight, BottomLeft + BottomRight);
        float down = MathF.Max(TopLeft + BottomLeft, TopRight + BottomRight);
        return Largest > 0 ? Scaled(MathF.Min(1, MathF.Min(width / across, height / down))) : default;
    }

    internal bool Contains(Rect area, Vector2 point)
    {
        CornerRadii fitted = FittedTo(area.Width, area.Height);
        Vector2 fromMin = point - area.Min;
        Vector2 fromMax = area.Max - point;
        return area.Contains(point)
            && IsInside(fitted.TopLeft, fromMin.X, fromMax.Y)
            && IsInside(fitted.TopRight, fromMax.X, fromMax.Y)
            && IsInside(fitted.BottomRight, fromMax.X, fromMin.Y)
            && IsInside(fitted.BottomLeft, fromMin.X, fromMin.Y);
    }

    private static bool IsInside(float radius, float x, float y) =>
        x >= radius || y >= radius || new Vector2(radius - x, radius - y).Length() <= radius;
}
