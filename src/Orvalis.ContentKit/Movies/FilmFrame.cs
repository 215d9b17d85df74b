/*
 * Turns a drawn picture into the raw RGBA bytes of one film frame or still. Finish works on a copy
 * in layers: the side margins sink towards the studio's ground, the pointers are drawn over them,
 * and the fade covers both. It expects a picture of the studio's full size.
 */
using SkiaSharp;
using Stage;
using Stage.Rendering;

namespace Orvalis.ContentKit.Movies;

/// <summary>Finishes a drawn picture: dark margins for the labels to stand on, their lines, and the fades.</summary>
internal static class FilmFrame
{
    /// <summary>
    /// Must stand before Clearness, which divides by it: static fields are set in the order of the
    /// text.
    /// </summary>
    private static readonly Vector2 Size = new(Studio.Width, Studio.Height);

    /// <summary>How much of the picture is left in each column.</summary>
    private static readonly float[] Clearness =
    [
        .. Enumerable.Range(0, Studio.Width).Select(x => Math.Min(x, Studio.Width - 1 - x) / Size.X)
            .Select(inwards => 0.15f * Maths.InverseLerp(0, 0.17f, inwards) + 0.85f * Maths.InverseLerp(0.17f, 0.27f, inwards)),
    ];

    /// <param name="lines">The opacity of the pointers.</param>
    /// <param name="brightness">0 leaves only the ground.</param>
    public static byte[] Finish(Texture picture, Moment moment, IEnumerable<Pointer> pointers, float lines, float brightness)
    {
        using var bitmap = new SKBitmap(Studio.Width, Studio.Height, SKColorType.Rgba8888, SKAlphaType.Opaque);
        picture.Pixels.CopyTo(bitmap.GetPixelSpan());
        DarkenMargins(bitmap.GetPixelSpan());
        using var canvas = new SKCanvas(bitmap);
        foreach (Pointer pointer in pointers)
        {
            Vector2 target = pointer.TargetAt(moment) * Size;
            // The wider stroke goes first, so 1.25 pixels of the ground's colour edge the white
            // line on each side.
            Draw(canvas, pointer.Place, target, Ground(0.6f * lines), 4.5f);
            Draw(canvas, pointer.Place, target, SKColors.White.WithAlpha((byte)(255 * lines)), 2);
        }

        // Comes last so that the pointers fade too; at brightness 1 the layer is wholly
        // transparent.
        canvas.DrawColor(Ground(1 - brightness), SKBlendMode.SrcOver);
        return bitmap.Bytes;
    }

    // Not with a gradient of the canvas: its rounding leaves stripes on the bare ground.
    private static void DarkenMargins(Span<byte> pixels)
    {
        (byte red, byte green, byte blue, byte alpha) = Studio.Ground.ToBytes();
        byte[] ground = [red, green, blue, alpha];
        for (int row = 0; row < pixels.Length; row += 4 * Studio.Width)
        {
            for (int i = 0; i < 4 * Studio.Width; i++)
            {
                // Blends towards the ground and rounds: ground 20, pixel 200 and clearness 0.15
                // give 47.5, stored as 47.
                pixels[row + i] = (byte)(ground[i % 4] + (pixels[row + i] - ground[i % 4]) * Clearness[i / 4] + 0.5f);
            }
        }
    }

    private static SKColor Ground(float opacity)
    {
        (byte red, byte green, byte blue, byte alpha) = Studio.Ground.WithAlpha(opacity).ToBytes();
        return new SKColor(red, green, blue, alpha);
    }

    private static void Draw(SKCanvas canvas, Vector2 place, Vector2 target, SKColor colour, float thickness)
    {
        using var pen =
            new SKPaint { Color = colour, StrokeWidth = thickness, IsAntialias = true, StrokeCap = SKStrokeCap.Round };
        // Rounding keeps a stroke of 2 on two whole rows of pixels.
        Vector2 right = (place + Cue.LabelBox) * Size;
        (float left, float y) = (place.X * Size.X, MathF.Round(right.Y) + 5);
        canvas.DrawLine(left, y, right.X, y, pen);
        // The slanted part leaves from the right end even for a target beneath the box; only one
        // at or beyond the left edge gets the left end.
        canvas.DrawLine(target.X > left ? right.X : left, y, target.X, target.Y, pen);
        canvas.DrawCircle(target.X, target.Y, 3 + thickness / 2, pen);
    }
}
