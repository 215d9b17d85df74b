using SkiaSharp;

namespace Stage.Canvas;

/// <summary>
/// One thing drawn on the screen, as a value: equal marks give equal pixels, which is how unchanged areas are told.
/// Marks are drawn on several threads at once, so they refer to nothing that changes.
/// </summary>
internal abstract record Mark(Box Box)
{
    /// <summary>What it may touch, before clipping.</summary>
    public virtual Box Reach => Box;

    /// <summary>Pixels where nothing shows through it, before clipping.</summary>
    public virtual SKRect Opaque => SKRect.Empty;

    /// <summary>Pixels within its reach that it leaves alone.</summary>
    public virtual SKRect Hollow => SKRect.Empty;

    /// <summary>The canvas is in the space of <see cref="Box"/> and is put back afterwards; the paint is fresh.</summary>
    public abstract void Draw(SKCanvas canvas, SKPaint paint);
}

internal sealed record FillMark(Box Box, SKColor Color) : Mark(Box)
{
    public override SKRect Opaque => Color.Alpha == byte.MaxValue ? Box.Inside : SKRect.Empty;

    public override void Draw(SKCanvas canvas, SKPaint paint)
    {
        paint.Color = Color;
        using SKRoundRect shape = Box.ToRoundRect();
        canvas.DrawRoundRect(shape, paint);
    }
}

internal sealed record BorderMark(Box Box, SKColor Color, float Width) : Mark(Box)
{
    public override SKRect Hollow => Box.Grown(-Width).Inside;

    public override void Draw(SKCanvas canvas, SKPaint paint)
    {
        paint.Color = Color;
        using SKRoundRect outer = Box.ToRoundRect();
        if (2 * Width >= MathF.Min(Box.Area.Width, Box.Area.Height))
        {
            canvas.DrawRoundRect(outer, paint);
            return;
        }

        using SKRoundRect inner = Box.Grown(-Width).ToRoundRect();
        canvas.DrawRoundRectDifference(outer, inner, paint);
    }
}

/// <summary>
/// Skia blurs one small corner piece, keeps it and stretches it, so a large shadow costs no more than its area.
/// </summary>
internal sealed record ShadowMark(Box Box, SKColor Color, float Drop, float Sigma, float Spread) : Mark(Box)
{
    public override Box Reach => Box.Lowered(Drop).Grown(Spread + 3 * Sigma);

    public override SKRect Hollow => Box.Grown(-1).Inside;

    public override void Draw(SKCanvas canvas, SKPaint paint)
    {
        // The shadow reaches one pixel under the panel, so that no seam shows along its soft corners.
        using SKRoundRect panel = Box.Grown(-1).ToRoundRect();
        using SKRoundRect shape = Box.Lowered(Drop).Grown(Spread).ToRoundRect();
        using SKMaskFilter? blur = Sigma > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Sigma) : null;
        canvas.ClipRoundRect(panel, SKClipOperation.Difference, antialias: false);
        paint.Color = Color;
        paint.MaskFilter = blur;
        canvas.DrawRoundRect(shape, paint);
    }
}

internal sealed record VectorMark(Box Box, VectorArt Art, Color Color, Color Tint) : Mark(Box)
{
    public override void Draw(SKCanvas canvas, SKPaint paint) => Art.Draw(canvas, paint, Box.Area, Color, Tint);
}

/// <param name="Border">In pixels of the bitmap: what is not stretched.</param>
/// <param name="BorderScale">Screen pixels to one of those.</param>
internal sealed record BitmapMark(Box Box, SKImage Bitmap, SKColor Color, Edges Border = default, float BorderScale = 1)
    : Mark(Box)
{
    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear, SKMipmapMode.Nearest);

    public override void Draw(SKCanvas canvas, SKPaint paint)
    {
        if (Box.Radii != default)
        {
            using SKRoundRect shape = Box.ToRoundRect();
            canvas.ClipRoundRect(shape, antialias: true);
        }

        // A bitmap of nothing but alpha takes the paint's colour by itself.
        SKColor opaque = Color.WithAlpha(byte.MaxValue);
        bool needsFilter = opaque != SKColors.White && !Bitmap.IsAlphaOnly;
        using SKColorFilter? filter = needsFilter ? SKColorFilter.CreateBlendMode(opaque, SKBlendMode.Modulate) : null;
        paint.Color = Color;
        paint.ColorFilter = filter;
        if (Border == default)
        {
            canvas.DrawImage(Bitmap, Box.Area, Smooth, paint);
            return;
        }

        var middle = new SKRectI(
            (int)Border.Left, (int)Border.Top, Bitmap.Width - (int)Border.Right, Bitmap.Height - (int)Border.Bottom);
        canvas.Translate(Box.Area.Location);
        canvas.Scale(BorderScale);
        var area = SKRect.Create(Box.Area.Width / BorderScale, Box.Area.Height / BorderScale);
        canvas.DrawImageNinePatch(Bitmap, middle, area, SKFilterMode.Linear, paint);
    }
}
