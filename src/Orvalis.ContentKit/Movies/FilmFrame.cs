using SkiaSharp;
using Stage.Rendering;

namespace Orvalis.ContentKit.Movies;

/// <summary>Finishes a drawn picture: dark margins for the labels to stand on, their lines, and the fades.</summary>
internal static class FilmFrame
{
    private static readonly Vector2 Size = new(Studio.Width, Studio.Height);

    /// <param name="lines">The opacity of the pointers.</param>
    /// <param name="brightness">0 leaves only the ground.</param>
    public static byte[] Finish(Texture picture, Moment moment, IEnumerable<Pointer> pointers, float lines, float brightness)
    {
        using var bitmap = new SKBitmap(Studio.Width, Studio.Height, SKColorType.Rgba8888, SKAlphaType.Opaque);
        picture.Pixels.CopyTo(bitmap.GetPixelSpan());
        using var canvas = new SKCanvas(bitmap);
        using SKShader shade = SKShader.CreateLinearGradient(default, new SKPoint(Size.X, 0),
            [Ground(1), Ground(0.85f), Ground(0), Ground(0), Ground(0.85f), Ground(1)], [0, 0.17f, 0.27f, 0.73f, 0.83f, 1],
            SKShaderTileMode.Clamp);
        using var margins = new SKPaint { Shader = shade };
        canvas.DrawPaint(margins);
        foreach (Pointer pointer in pointers)
        {
            Vector2 target = pointer.TargetAt(moment) * Size;
            Draw(canvas, pointer.Place, target, Ground(0.6f * lines), 4.5f);
            Draw(canvas, pointer.Place, target, SKColors.White.WithAlpha((byte)(255 * lines)), 2);
        }

        canvas.DrawColor(Ground(1 - brightness), SKBlendMode.SrcOver);
        return bitmap.Bytes;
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
        Vector2 right = (place + Cue.LabelBox) * Size;
        (float left, float y) = (place.X * Size.X, MathF.Round(right.Y) + 5);
        canvas.DrawLine(left, y, right.X, y, pen);
        canvas.DrawLine(target.X > left ? right.X : left, y, target.X, target.Y, pen);
        canvas.DrawCircle(target.X, target.Y, 3 + thickness / 2, pen);
    }
}
