using SkiaSharp;

namespace Orvalis.ContentKit.Sections;

/// <summary>The simulated scan and photograph of a slice, as seen on its bottom face.</summary>
internal sealed class SlicePictures
{
    private const int Quality = 86, ThumbnailSide = 320;

    /// <summary>A window for soft tissue that still tells lung from air and cortex from spongy bone.</summary>
    private static readonly (float Hounsfield, float Grey)[] Window =
        [(-1000, 0), (-200, 34), (-160, 38), (240, 225), (900, 255)];

    private readonly LabelPicture picture;
    private readonly Grid grid;
    private readonly float[] grey;
    private readonly float[][] colour;
    private readonly int seed;

    public SlicePictures(LabelPicture picture, Substances substances, bool isCT, int seed)
    {
        (this.picture, grid, this.seed) = (picture, picture.Grid, seed);
        grey = new float[grid.Count];
        colour = [new float[grid.Count], new float[grid.Count], new float[grid.Count]];
        int[] nearest = grid.Nearest(grid.Map(IsBody));
        for (int pixel = 0; pixel < grid.Count; pixel++)
        {
            if (IsBody(pixel))
            {
                Shade(pixel, substances, isCT);
            }
        }

        // The slab's rim takes its colour from the edge of the photograph, so the skin goes on beyond it.
        foreach (float[] channel in colour)
        {
            grid.Map(pixel => channel[nearest[pixel]]).CopyTo(channel, 0);
            grid.Blur(channel, 0.55f * grid.Step);
        }

        grid.Blur(grey, MathF.Max(0.35f, 0.8f * grid.Step));
    }

    public byte[] Scan() => Encode(pixel =>
        new Vector4(new Vector3(grey[pixel] + MathF.Min(grey[pixel], 30) / 6 * Noise.At(pixel, seed, 7)), 255));

    /// <summary>On black, like the scan.</summary>
    public byte[] Photograph()
    {
        float[] cover = Cover();
        return Encode(pixel => new Vector4(ColourAt(pixel) * cover[pixel], 255));
    }

    public byte[] SlabTexture() => Encode(pixel => new Vector4(ColourAt(pixel), 255));

    public byte[] Thumbnail(bool isMirrored)
    {
        using SKBitmap whole = Bitmap(pixel => new Vector4(ColourAt(pixel), IsBody(pixel) ? 255 : 0));
        using var image = SKImage.FromBitmap(whole);
        using var surface = SKSurface.Create(new SKImageInfo(ThumbnailSide, ThumbnailSide));
        float scale = 0.94f * ThumbnailSide / Math.Max(grid.Width, grid.Height);
        surface.Canvas.Translate(ThumbnailSide / 2, ThumbnailSide / 2);
        surface.Canvas.Scale(isMirrored ? -scale : scale, scale);
        surface.Canvas.DrawImage(image, -grid.Width / 2f, -grid.Height / 2f,
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using SKImage small = surface.Snapshot();
        using SKData file = small.Encode();
        return file.ToArray();
    }

    private static float GreyOf(float hounsfield)
    {
        int above = Math.Max(1,
            Array.FindIndex(Window, point => point.Hounsfield >= MathF.Min(hounsfield, Window[^1].Hounsfield)));
        (var low, var high) = (Window[above - 1], Window[above]);
        return float.Lerp(low.Grey, high.Grey,
            Math.Clamp((hounsfield - low.Hounsfield) / (high.Hounsfield - low.Hounsfield), 0, 1));
    }

    private bool IsBody(int pixel) => picture.Labels[pixel] != LabelPicture.Outside;

    private Vector3 ColourAt(int pixel) => new(colour[0][pixel], colour[1][pixel], colour[2][pixel]);

    private float[] Cover()
    {
        float[] cover = grid.Map(pixel => IsBody(pixel) ? 1f : 0);
        grid.Blur(cover, 0.7f * grid.Step);
        return cover;
    }

    private void Shade(int pixel, Substances substances, bool isCT)
    {
        Vector2 place = grid.PlaceOf(pixel);
        Look look = substances.At(pixel, place, seed);
        float mottle = look.Mottle * (Noise.Smooth(place, look.Grain, seed) + 0.5f * Noise.Smooth(place, 6 * look.Grain, ~seed));
        float septum = 0;
        if (look.Lobules > 0)
        {
            (float nearest, float second, float lot) = Noise.Cells(place, look.Lobules, seed + picture.Labels[pixel]);
            septum = MathF.Max(0, 1 - (second - nearest) / 0.7f) * (0.55f + 0.45f * Noise.Smooth(place, 7, seed));
            mottle += 0.025f * lot;
        }

        // Connective tissue is paler than flesh and darker than fat.
        Vector3 shade = Vector3.Lerp(look.Colour * (1 + mottle), new Vector3(200, 150, 120), 0.3f * septum);
        (colour[0][pixel], colour[1][pixel], colour[2][pixel]) = (shade.X, shade.Y, shade.Z);
        float plain = isCT ? GreyOf(look.Hounsfield) : 255 * look.Signal;
        grey[pixel] = float.Lerp(plain * (1 + 0.8f * mottle), isCT ? 100 : 140, 0.16f * septum);
    }

    private SKBitmap Bitmap(Func<int, Vector4> colourOf) =>
        new(new SKImageInfo(grid.Width, grid.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul))
        {
            Pixels = grid.Map(pixel => Vector4.Clamp(colourOf(pixel), Vector4.Zero, new Vector4(255)) is var shade
                ? new SKColor((byte)shade.X, (byte)shade.Y, (byte)shade.Z, (byte)shade.W)
                : default),
        };

    private byte[] Encode(Func<int, Vector4> colourOf)
    {
        using SKBitmap bitmap = Bitmap(colourOf);
        using SKData file = bitmap.Encode(SKEncodedImageFormat.Jpeg, Quality);
        return file.ToArray();
    }
}
