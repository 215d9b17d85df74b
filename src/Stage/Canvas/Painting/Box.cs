using SkiaSharp;

namespace Stage.Canvas;

/// <summary>
/// A rounded rectangle in pixels, y down. One that stands upright lies in screen space and has no matrix of its own.
/// </summary>
internal readonly record struct Box(SKRect Area, CornerRadii Radii, SKMatrix Matrix)
{
    public SKRect Bounds => IsUpright ? Area : Matrix.MapRect(Area);

    public bool IsUpright => Matrix == SKMatrix.Identity;

    /// <summary>A part of the screen that it is sure to cover.</summary>
    public SKRect Inside => IsUpright ? SKRect.Inflate(Area, 0, -Radii.Largest) : SKRect.Empty;

    /// <summary>Larger on every side, or smaller for a negative distance. Sharp corners stay sharp.</summary>
    public Box Grown(float distance)
    {
        float Grow(float radius) => radius > 0 ? MathF.Max(0, radius + distance) : 0;
        var radii = new CornerRadii(Grow(Radii.TopLeft), Grow(Radii.TopRight), Grow(Radii.BottomRight), Grow(Radii.BottomLeft));
        return new Box(SKRect.Inflate(Area, distance, distance), radii, Matrix);
    }

    public Box Lowered(float distance) =>
        this with { Area = new SKRect(Area.Left, Area.Top + distance, Area.Right, Area.Bottom + distance) };

    public SKRoundRect ToRoundRect()
    {
        var shape = new SKRoundRect();
        SKPoint[] corners = [Round(Radii.TopLeft), Round(Radii.TopRight), Round(Radii.BottomRight), Round(Radii.BottomLeft)];
        shape.SetRectRadii(Area, corners);
        return shape;
    }

    private static SKPoint Round(float radius) => new(radius, radius);
}
