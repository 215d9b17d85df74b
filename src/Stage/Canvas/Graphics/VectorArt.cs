using SkiaSharp;

namespace Stage.Canvas;

/// <summary>One filled or stroked path of a vector sprite.</summary>
/// <param name="OwnColor">None where it takes the colour of the image.</param>
/// <param name="StrokeWidth">Zero for a filled path.</param>
internal sealed record VectorShape(SKPath Path, Color? OwnColor, float Opacity, float StrokeWidth = 0)
{
    public SKStrokeCap Cap { get; init; }

    public SKStrokeJoin Join { get; init; }

    public SKPathEffect? Dashes { get; init; }
}

/// <summary>The paths of a vector sprite, drawn sharp at any size.</summary>
internal sealed class VectorArt(SKRect viewBox, List<VectorShape> shapes)
{
    private const int LargestStencil = 256;

    private static readonly RecentCache<(VectorArt, SKSizeI), SKImage> stencils = new(400);

    private readonly bool hasOwnColors = shapes.Exists(shape => shape.OwnColor is not null);

    public Vector2 Size => new(viewBox.Width, viewBox.Height);

    /// <summary>
    /// Its alpha at a size in whole pixels, kept for the next time; none for art that is large or has colours of its own.
    /// </summary>
    public SKImage? StencilOf(SKSize size) => hasOwnColors || MathF.Max(size.Width, size.Height) > LargestStencil
        ? null
        : stencils.Get((this, size.ToSizeI()), key => key.Item1.DrawStencil(key.Item2));

    public void Draw(SKCanvas canvas, SKPaint paint, SKRect area, Color color, Color tint)
    {
        canvas.ClipRect(area);
        canvas.Translate(area.Location);
        canvas.Scale(area.Width / viewBox.Width, area.Height / viewBox.Height);
        canvas.Translate(-viewBox.Left, -viewBox.Top);
        foreach (VectorShape shape in shapes)
        {
            Color shown = (shape.OwnColor ?? color).WithAlpha(color.A * shape.Opacity) * tint;
            paint.Color = shown.ToSkia();
            paint.IsStroke = shape.StrokeWidth > 0;
            paint.StrokeWidth = shape.StrokeWidth;
            paint.StrokeCap = shape.Cap;
            paint.StrokeJoin = shape.Join;
            paint.PathEffect = shape.Dashes;
            canvas.DrawPath(shape.Path, paint);
        }
    }

    private SKImage DrawStencil(SKSizeI size)
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height, SKColorType.Alpha8));
        using var paint = new SKPaint { IsAntialias = true };
        Draw(surface.Canvas, paint, SKRect.Create(size), Color.White, Color.White);
        return surface.Snapshot();
    }
}
