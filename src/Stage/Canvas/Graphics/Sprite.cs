using SkiaSharp;

namespace Stage.Canvas;

/// <summary>A picture for an <see cref="Image"/>: a bitmap, perhaps sliced, or vector art. It never changes.</summary>
public sealed class Sprite
{
    public const float UsualPixelsPerUnit = 100;

    internal Sprite(string name, SKImage bitmap)
    {
        Name = name;
        Bitmap = bitmap;
    }

    internal Sprite(string name, VectorArt art)
    {
        Name = name;
        Art = art;
    }

    public string Name { get; }

    /// <summary>In pixels of the bitmap, or in units of the vector art's grid.</summary>
    public Vector2 Size => Art?.Size ?? new Vector2(Bitmap!.Width, Bitmap.Height);

    /// <summary>The margins of a sliced bitmap, in its pixels: only what lies between them is stretched.</summary>
    public Edges Border { get; private init; }

    /// <inheritdoc cref="CanvasRoot.ReferencePixelsPerUnit"/>
    public float PixelsPerUnit { get; private init; } = UsualPixelsPerUnit;

    public bool IsVector => Art is not null;

    public bool IsSliced => Border != default;

    internal SKImage? Bitmap { get; }

    internal VectorArt? Art { get; }

    /// <summary>
    /// A .svg, .png or .jpg resource by its path without extension, or "sheet/name" for one sprite of a sheet.
    /// None when it is missing; a grey stand-in and a line in the log when it is broken.
    /// </summary>
    public static Sprite? Load(string path) => SpriteFiles.Load(path);

    /// <summary>The symbols of a .svg resource by name; empty when there is no such sheet.</summary>
    public static IReadOnlyDictionary<string, Sprite> LoadSheet(string path) => SpriteFiles.LoadSheet(path);

    /// <summary>
    /// From the bytes of a PNG or JPEG file. Broken ones give a stand-in and a line in the log. Any thread may call it.
    /// </summary>
    public static Sprite Decode(byte[] file, string name) => SpriteFiles.Decode(file, name, name);

    /// <summary>Copies four bytes a pixel (red, green, blue, alpha), top row first.</summary>
    public static Sprite FromPixels(int width, int height, ReadOnlySpan<byte> pixels, string name = "")
    {
        Housekeeping.NotePixels(pixels.Length);
        return Unweighed(width, height, pixels, name);
    }

    /// <summary>For one who disposes the bitmap himself, so that the collector need not know of it.</summary>
    internal static unsafe Sprite Unweighed(int width, int height, ReadOnlySpan<byte> pixels, string name)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(Math.Min(width, height), 1);
        ArgumentOutOfRangeException.ThrowIfNotEqual(pixels.Length, width * height * 4);
        using var bitmap = new SKBitmap(width, height, SKImageInfo.PlatformColorType, SKAlphaType.Premul);
        fixed (byte* first = pixels)
        {
            var layout = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
            using var given = new SKPixmap(layout, (nint)first);
            given.ReadPixels(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes);
        }

        bitmap.SetImmutable();
        return new Sprite(name, SKImage.FromBitmap(bitmap));
    }

    /// <summary>A copy of the texture as it is now. A <see cref="RawImage"/> follows one that changes.</summary>
    public static Sprite FromTexture(Texture texture) => FromPixels(texture.Width, texture.Height, texture.Pixels, texture.Name);

    /// <summary>The pixels of a bitmap, in the order that <see cref="FromPixels"/> takes.</summary>
    public unsafe byte[] ReadPixels()
    {
        SKImage bitmap = Bitmap ?? throw new InvalidOperationException($"\"{Name}\" is vector art and has no pixels.");
        var layout = new SKImageInfo(bitmap.Width, bitmap.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        byte[] pixels = new byte[layout.BytesSize];
        fixed (byte* first = pixels)
        {
            bitmap.ReadPixels(layout, (nint)first);
        }

        return pixels;
    }

    /// <summary>The same bitmap with margins that keep their size.</summary>
    public Sprite Sliced(Edges border, float pixelsPerUnit = UsualPixelsPerUnit) =>
        new(Name, Bitmap ?? throw new InvalidOperationException($"\"{Name}\" is vector art and cannot be sliced."))
        {
            Border = border,
            PixelsPerUnit = pixelsPerUnit,
        };

    /// <summary>The sprite at a size, in the form that <see cref="FromPixels"/> takes.</summary>
    public byte[] ToPixels(int width, int height)
    {
        using var bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { IsAntialias = true };
        canvas.Clear();
        if (Art is null)
        {
            canvas.DrawImage(Bitmap, SKRect.Create(width, height), new SKSamplingOptions(SKCubicResampler.Mitchell));
        }
        else
        {
            Art.Draw(canvas, paint, SKRect.Create(width, height), Color.White, Color.White);
        }

        return bitmap.Bytes;
    }

    public override string ToString() => Name;
}
