/*
 * Turns a Color into Skia's byte colour through ToBytes, alpha included, for marks.
 */
using SkiaSharp;

namespace Stage.Canvas;

internal static class SkiaColors
{
    public static SKColor ToSkia(this Color color)
    {
        (byte red, byte green, byte blue, byte alpha) = color.ToBytes();
        return new SKColor(red, green, blue, alpha);
    }
}
