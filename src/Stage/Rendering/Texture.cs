using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Stage.Rendering;

/// <summary>A picture in memory, for materials, for the interface and for files.</summary>
public sealed class Texture : IDisposable
{
    /// <summary>Pictures that claim more pixels than this are taken for damaged.</summary>
    private const long MostPixels = 16384 * 8192;

    /// <summary>What every graphics card takes; a longer picture would be drawn black.</summary>
    private const int LongestSide = 16384;

    private readonly byte[] pixels;
    private readonly GpuTexture?[] onGpu = new GpuTexture?[2];

    /// <summary>A clear picture.</summary>
    public Texture(int width, int height)
        : this(width, height, new byte[checked(4 * width * height)]) { }

    /// <summary>Takes over the bytes, laid out as <see cref="Pixels"/> are.</summary>
    public Texture(int width, int height, byte[] pixels)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(width);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(height);
        ArgumentOutOfRangeException.ThrowIfNotEqual(pixels.Length, 4L * width * height);
        (Width, Height, this.pixels) = (width, height, pixels);
    }

    public string Name { get; set; } = "";

    public int Width { get; }

    public int Height { get; }

    /// <summary>Red, green, blue and alpha (not multiplied in) of each pixel, the top row first.</summary>
    public ReadOnlySpan<byte> Pixels => pixels;

    /// <summary>Grows with every change, so that whoever keeps a copy can tell that it is stale.</summary>
    public int Version { get; private set; }

    private SKImageInfo Layout => new(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);

    /// <summary>Reads a PNG or JPEG. A damaged one is logged with its path and gives a grey stand-in.</summary>
    public static Texture Decode(ReadOnlySpan<byte> file, string path)
    {
        Texture? texture = TryDecode(file);
        if (texture is null)
        {
            Log.Error($"{path}: the picture cannot be read");
            texture = new Texture(1, 1, [184, 184, 184, 255]);
        }

        texture.Name = path;
        return texture;
    }

    /// <summary>Reads a PNG or JPEG, or gives nothing.</summary>
    public static Texture? TryDecode(ReadOnlySpan<byte> file)
    {
        using SKData data = SKData.CreateCopy(file);
        using SKCodec? codec = SKCodec.Create(data);
        if (codec is null || !IsSensible(codec.Info))
        {
            return null;
        }

        var texture = new Texture(codec.Info.Width, codec.Info.Height);
        return codec.GetPixels(texture.Layout, texture.pixels) == SKCodecResult.Success ? texture : null;
    }

    /// <summary>Counted from the lower left corner, as on screen.</summary>
    public Color GetPixel(int x, int y)
    {
        Span<byte> pixel = PixelAt(x, y);
        return Color.FromBytes(pixel[0], pixel[1], pixel[2], pixel[3]);
    }

    /// <inheritdoc cref="GetPixel"/>
    public void SetPixel(int x, int y, Color color)
    {
        Span<byte> pixel = PixelAt(x, y);
        uint before = MemoryMarshal.Read<uint>(pixel);
        (pixel[0], pixel[1], pixel[2], pixel[3]) = color.ToBytes();
        if (MemoryMarshal.Read<uint>(pixel) != before)
        {
            Version++;
            Redraw.Scene();
            Redraw.Canvas();
        }
    }

    /// <summary>For a picture that only the interface shows, such as a movie's: the 3D picture is not told.</summary>
    internal void Overwrite(ReadOnlySpan<byte> newPixels)
    {
        newPixels.CopyTo(pixels);
        Version++;
        Redraw.Canvas();
    }

    public byte[] EncodePng() => Encode(map => map.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, zLibLevel: 3)));

    /// <param name="quality">From 0 to 100.</param>
    public byte[] EncodeJpeg(int quality) => Encode(map => map.Encode(SKEncodedImageFormat.Jpeg, quality));

    /// <summary>Gives back the graphics memory at once. Drawing with the texture again takes it again.</summary>
    public void Dispose() => Array.ForEach(onGpu, copy => copy?.Dispose());

    /// <summary>What <see cref="TryDecode"/> would take of memory for its pixels, told from the file's header.</summary>
    internal static long BytesClaimedBy(ReadOnlySpan<byte> file)
    {
        using SKData data = SKData.CreateCopy(file);
        using SKCodec? codec = SKCodec.Create(data);
        return codec is not null && IsSensible(codec.Info) ? 4L * codec.Info.Width * codec.Info.Height : 0;
    }

    /// <summary>From rows as the graphics card hands them back.</summary>
    internal static Texture FromBottomUp(int width, int height, byte[] rows, bool isPremultiplied = false)
    {
        var texture = new Texture(width, height);
        int rowLength = 4 * width;
        for (int y = 0; y < height; y++)
        {
            rows.AsSpan(y * rowLength, rowLength).CopyTo(texture.pixels.AsSpan((height - 1 - y) * rowLength));
        }

        if (isPremultiplied)
        {
            DivideByAlpha(texture.pixels);
        }

        return texture;
    }

    /// <inheritdoc cref="GpuTexture.CopyOf"/>
    internal GpuTexture OnGpu(bool exact)
    {
        ref GpuTexture? copy = ref onGpu[exact ? 1 : 0];
        if (copy is not { IsUsable: true } || copy.Version != Version)
        {
            copy?.Dispose();
            copy = GpuTexture.CopyOf(this, exact);
        }

        return copy;
    }

    private static bool IsSensible(SKImageInfo size) =>
        (long)size.Width * size.Height is > 0 and <= MostPixels && Math.Max(size.Width, size.Height) <= LongestSide;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void DivideByAlpha(byte[] bytes)
    {
        for (int i = 0; i < bytes.Length; i += 4)
        {
            int alpha = bytes[i + 3];
            for (int channel = i; alpha is > 0 and < 255 && channel < i + 3; channel++)
            {
                bytes[channel] = (byte)Math.Min(255, (bytes[channel] * 255 + alpha / 2) / alpha);
            }
        }
    }

    private Span<byte> PixelAt(int x, int y)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual((uint)x, (uint)Width, nameof(x));
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual((uint)y, (uint)Height, nameof(y));
        return pixels.AsSpan(4 * ((Height - 1 - y) * Width + x), 4);
    }

    private unsafe byte[] Encode(Func<SKPixmap, SKData?> encode)
    {
        fixed (byte* first = pixels)
        {
            using var map = new SKPixmap(Layout, (nint)first);
            using SKData data = encode(map) ?? throw new InvalidOperationException("The picture could not be encoded.");
            return data.ToArray();
        }
    }
}
