using System.Runtime.InteropServices;

namespace Stage.Tracking;

/// <summary>One picture of a camera. Its memory is used again for later ones.</summary>
public sealed class CameraFrame
{
    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>Red, green, blue and alpha of each pixel, the top row first.</summary>
    public byte[] Pixels { get; private set; } = [];

    public void Resize(int width, int height)
    {
        if ((width, height) != (Width, Height))
        {
            (Width, Height, Pixels) = (width, height, new byte[checked(4 * width * height)]);
        }
    }

    public Span<uint> Row(int y) => MemoryMarshal.Cast<byte, uint>(Pixels.AsSpan(4 * Width * y, 4 * Width));

    public void Mirror()
    {
        for (int y = 0; y < Height; y++)
        {
            Row(y).Reverse();
        }
    }

    /// <summary>Any bytes make an uncompressed frame, but in no picture are neighbours strangers all over.</summary>
    public bool IsNoise()
    {
        const int Step = 13, MostDifference = 40;
        (long sum, int count) = (0, 0);
        for (int green = 1; green + 4 < Pixels.Length; green += 4 * Step, count++)
        {
            sum += Math.Abs(Pixels[green] - Pixels[green + 4]);
        }

        return sum > (long)MostDifference * count;
    }

    /// <summary>How much it is enlarged to fill a window of that size; what sticks out is cut off evenly.</summary>
    public float ScaleToFill(Vector2 window) => MathF.Max(window.X / Width, window.Y / Height);
}
