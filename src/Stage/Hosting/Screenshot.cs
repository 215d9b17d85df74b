using Silk.NET.OpenGL;
using SkiaSharp;

namespace Stage.Hosting;

/// <summary>A finished frame, 3D picture and interface together, as the user sees it.</summary>
public sealed class Screenshot
{
    private const int BytesPerPixel = 4;

    private Screenshot(int width, int height) =>
        (Width, Height, Pixels) = (width, height, new byte[width * height * BytesPerPixel]);

    public int Width { get; }

    public int Height { get; }

    /// <summary>Opaque RGBA bytes, bottom row first.</summary>
    public byte[] Pixels { get; }

    /// <summary>The colour of a pixel, origin lower left.</summary>
    public Color this[int x, int y]
    {
        get
        {
            ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual((uint)x, (uint)Width);
            int at = (y * Width + x) * BytesPerPixel;
            return Color.FromBytes(Pixels[at], Pixels[at + 1], Pixels[at + 2]);
        }
    }

    /// <summary>Reads the last frame: call it between frames, or in a routine after waiting for the end of the frame.</summary>
    /// <param name="asShown">Keeps a draft of the 3D picture as it is; otherwise that is finished first.</param>
    public static Screenshot Take(bool asShown = false)
    {
        GL gl = Gpu.GL;
        Presenter.CatchUp(finishScene: !asShown);
        var shot = new Screenshot(Screen.Width, Screen.Height);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, Gpu.Framebuffer);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        gl.PixelStore(PixelStoreParameter.PackAlignment, BytesPerPixel);
        gl.PixelStore(PixelStoreParameter.PackRowLength, 0);
        gl.ReadPixels(0, 0, (uint)shot.Width, (uint)shot.Height, PixelFormat.Rgba, PixelType.UnsignedByte, shot.Pixels.AsSpan());
        for (int alpha = 3; alpha < shot.Pixels.Length; alpha += BytesPerPixel)
        {
            shot.Pixels[alpha] = byte.MaxValue;
        }

        return shot;
    }

    /// <summary>A copy to crop, scale or encode; the caller disposes it.</summary>
    public SKBitmap ToBitmap()
    {
        var bitmap = new SKBitmap(Width, Height, SKColorType.Rgba8888, SKAlphaType.Opaque);
        Span<byte> target = bitmap.GetPixelSpan();
        int row = Width * BytesPerPixel;
        for (int y = 0; y < Height; y++)
        {
            Pixels.AsSpan(y * row, row).CopyTo(target[((Height - 1 - y) * bitmap.RowBytes)..]);
        }

        return bitmap;
    }

    public byte[] ToPng()
    {
        using SKBitmap bitmap = ToBitmap();
        using SKPixmap pixels = bitmap.PeekPixels();

        // Trying every filter at the usual level takes several times as long for a file a tenth smaller.
        using SKData png = pixels.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, zLibLevel: 3))!;
        return png.ToArray();
    }

    public void SavePng(string path) => SafeFile.Write(path, ToPng());
}
