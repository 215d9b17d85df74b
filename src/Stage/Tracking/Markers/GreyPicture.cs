/*
 * Holds one byte of brightness for each pixel of the latest frame. Take has to run first, and
 * writes over the same array while the pixel count stays the same, so Values must not be kept for
 * later. DarkShapes scans Values; MarkerReader tests its points with Contains and samples with At.
 */
using System.Runtime.CompilerServices;

namespace Stage.Tracking;

/// <summary>The brightness of a frame. Whole coordinates are the middles of pixels, and y runs down.</summary>
internal sealed class GreyPicture
{
    public int Width { get; private set; }

    public int Height { get; private set; }

    public byte[] Values { get; private set; } = [];

    public float Mean { get; private set; }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Take(CameraFrame frame)
    {
        (Width, Height) = (frame.Width, frame.Height);
        byte[] values = Values = Values.Length == Width * Height ? Values : new byte[Width * Height];
        long sum = 0;
        for (int y = 0; y < Height; y++)
        {
            ReadOnlySpan<uint> colours = frame.Row(y);
            Span<byte> row = values.AsSpan(y * Width, colours.Length);
            for (int x = 0; x < colours.Length; x++)
            {
                uint colour = colours[x];
                // The weights add up to 256, so white gives 255 * 256 >> 8 = 255 and the byte
                // cannot overflow.
                sum += row[x] = (byte)((77 * (colour & 255) + 150 * (colour >> 8 & 255) + 29 * (colour >> 16 & 255)) >> 8);
            }
        }

        Mean = (float)sum / values.Length;
    }

    public bool Contains(Vector2 point) => point.X >= 1 && point.Y >= 1 && point.X < Width - 2 && point.Y < Height - 2;

    /// <summary>Between pixels it is mixed; outside, the nearest edge counts.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public float At(Vector2 point)
    {
        // The limit leaves a right and a lower neighbour to mix: at a width of 640, x ends at
        // 638.99, between 638 and 639. NaN becomes 0.
        float x = point.X > 0 ? MathF.Min(point.X, Width - 1.01f) : 0, y = point.Y > 0 ? MathF.Min(point.Y, Height - 1.01f) : 0;
        int left = (int)x, top = (int)y, first = top * Width + left;
        float upper = float.Lerp(Values[first], Values[first + 1], x - left);
        return float.Lerp(upper, float.Lerp(Values[first + Width], Values[first + Width + 1], x - left), y - top);
    }
}
