using SkiaSharp;

namespace Stage.Canvas;

/// <summary>A mark with what cuts it, and the pixels that it may then touch.</summary>
internal sealed record PlacedMark(SKRectI Bounds, Mark Mark, ClipArea? Clip)
{
    public bool Hides(SKRectI area) => Mark.Opaque.Contains(area) && (Clip?.Inside.Contains(area) ?? true);

    public void Draw(SKCanvas canvas, SKPaint paint)
    {
        canvas.Save();
        Clip?.Apply(canvas);
        canvas.Concat(Mark.Box.Matrix);
        paint.Reset();
        paint.IsAntialias = true;
        Mark.Draw(canvas, paint);
        canvas.Restore();
    }
}
