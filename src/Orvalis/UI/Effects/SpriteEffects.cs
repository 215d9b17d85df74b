using System.Runtime.InteropServices;

namespace Orvalis.UI;

/// <summary>Makes new sprites from old ones.</summary>
public static class SpriteEffects
{
    /// <summary>The left-to-right mirror image of a bitmap sprite. Vector art is mirrored by the scale of its object.</summary>
    public static Sprite FlipTextureOverY(Sprite sprite)
    {
        (int width, int height) = ((int)sprite.Size.X, (int)sprite.Size.Y);
        byte[] bytes = sprite.ReadPixels();
        Span<uint> pixels = MemoryMarshal.Cast<byte, uint>(bytes.AsSpan());
        for (int y = 0; y < height; y++)
        {
            pixels.Slice(y * width, width).Reverse();
        }

        Edges border = sprite.Border with { Left = sprite.Border.Right, Right = sprite.Border.Left };
        return Sprite.FromPixels(width, height, bytes, sprite.Name).Sliced(border, sprite.PixelsPerUnit);
    }
}
