using Orvalis.Input;

namespace Orvalis.Accounts;

// Thumbnails: one for a view or a notecard, one for each stop of a tour.
public sealed partial class ShareableContent
{
    public const int thumbWidth = 256;
    public const int thumbHeight = 256;

    private Texture? m_thumb;
    private Pending<Sprite?>? thumbReading;
    private WeakReference<Sprite>? thumbSprite;

    private int StopCount => View?.GetSubviews()?.Count ?? 0;

    private string[] ThumbPaths => IsTour ? [GetThumbPath(), GetThumbPath(View?.GetFirstSubviewIndex() ?? 0)] : [GetThumbPath()];

    /// <summary>The file is replaced as a whole or not at all, whatever <paramref name="overwrite"/> says.</summary>
    public static bool CreateImageFileFromBytes(byte[] bytes, string path, bool overwrite = true) =>
        LibraryFiles.Try(SaveFailure, () => SafeFile.Write(path, bytes));

    /// <summary>Each pixel of the result is the mean of the four source pixels at its place, and opaque.</summary>
    [Promised]
    public static Texture ResizeScreenshotOne(Texture source, int width, int height) =>
        Reduce(source.GetPixel, source.Width, source.Height, width, height);

    /// <summary>The centred square of a picture as a thumbnail's PNG file.</summary>
    internal static byte[] ThumbnailOf(Func<int, int, Color> pixelAt, int width, int height)
    {
        int side = Math.Min(width, height), left = (width - side) / 2, bottom = (height - side) / 2;
        static Color OnWhite(Color pixel) => Color.Lerp(Color.White, pixel, pixel.A);
        return Reduce((x, y) => OnWhite(pixelAt(left + x, bottom + y)), side, side, thumbWidth, thumbHeight).EncodePng();
    }

    public string GetThumbPath() => GetSavePath() + "_thumb.png";

    /// <summary>The thumbnail of one stop of a tour.</summary>
    public string GetThumbPath(int stop) => $"{GetSavePath()}_thumb_subview_{Numbers.Format(stop)}.png";

    /// <summary>Of a tour, the stop that it opens on. A missing or damaged file gives a neutral picture.</summary>
    public Texture LoadThumbTex() => m_thumb ??= ReadFirst(ThumbPaths) ?? NeutralPicture();

    /// <summary>The same for a list, read on another thread unless a cell still holds it. A missing picture gives no answer.</summary>
    public void LoadThumbSprite(Action<Sprite>? show)
    {
        IEnumerator ShowWhenRead(Pending<Sprite?> reading)
        {
            yield return reading;
            if (reading.Result is { } picture)
            {
                if (thumbReading == reading)
                {
                    (thumbReading, thumbSprite) = (null, new WeakReference<Sprite>(picture));
                }

                show?.Invoke(picture);
            }
        }

        if (thumbSprite is not null && thumbSprite.TryGetTarget(out Sprite? held))
        {
            show?.Invoke(held);
            return;
        }

        string[] paths = ThumbPaths;
        thumbReading ??= Background.RunInTurn(() => ReadFirst(paths) is { } picture ? Sprite.FromTexture(picture) : null);
        UniversalAppMaster.instance.StartRoutine(ShowWhenRead(thumbReading));
    }

    public void InvalidateThumbTexture() => (m_thumb, thumbReading, thumbSprite) = (null, null, null);

    /// <summary>Copies the thumbnails of another item of its kind. False when the disk refuses.</summary>
    internal bool TakePictures(ShareableContent other)
    {
        static bool Copy(string from, string to) => LibraryFiles.Read(from) is not { } file || CreateImageFileFromBytes(file, to);
        return Copy(other.GetThumbPath(), GetThumbPath())
            && Enumerable.Range(0, StopCount).All(stop => Copy(other.GetThumbPath(stop), GetThumbPath(stop)));
    }

    /// <summary>Makes the window's centred square the thumbnail. Whoever calls has sent the panels away.</summary>
    /// <param name="tourStop">Below 0 for all stops of a tour.</param>
    public IEnumerator TakeScreenshot(int tourStop) =>
        CleanPicture.Take(screen => WriteThumbnail(ThumbnailOf((x, y) => screen[x, y], screen.Width, screen.Height), tourStop));

    /// <summary>As <see cref="TakeScreenshot"/>, but at once, whatever lies over the body, and without the labels.</summary>
    internal void PictureBody(int tourStop)
    {
        if (SceneRenderer.Shown() is { } scene)
        {
            // The body may have moved aside for a panel.
            Vector2 aside = ObjectInspectionCamera.instance.mainCamera.LensShift, last = new(scene.Width - 1, scene.Height - 1);
            Color At(int x, int y)
            {
                var pixel = Vector2.Clamp(new Vector2(x, y) + aside, Vector2.Zero, last);
                return scene.GetPixel((int)pixel.X, (int)pixel.Y);
            }

            WriteThumbnail(ThumbnailOf(At, scene.Width, scene.Height), tourStop);
        }
    }

    private static Texture? ReadFirst(string[] paths) =>
        paths.Select(LibraryFiles.ReadPicture).OfType<Texture>().FirstOrDefault();

    private static Texture NeutralPicture() => new(1, 1, [222, 222, 222, 255]);

    private static Texture Reduce(Func<int, int, Color> pixelAt, int sourceWidth, int sourceHeight, int width, int height)
    {
        byte[] pixels = new byte[4 * width * height];
        for (int y = 0; y < height; y++)
        {
            int low = (int)((float)sourceHeight / height * y), high = Math.Min(low + 1, sourceHeight - 1);
            for (int x = 0; x < width; x++)
            {
                int left = (int)((float)sourceWidth / width * x), right = Math.Min(left + 1, sourceWidth - 1);
                Color lower = Color.Lerp(pixelAt(left, low), pixelAt(right, low), 0.5f);
                Color upper = Color.Lerp(pixelAt(left, high), pixelAt(right, high), 0.5f);
                int at = 4 * ((height - 1 - y) * width + x);
                (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]) =
                    Color.Lerp(lower, upper, 0.5f).WithAlpha(1).ToBytes();
            }
        }

        return new Texture(width, height, pixels);
    }

    private bool WriteThumbnail(byte[] png, int tourStop)
    {
        InvalidateThumbTexture();
        IEnumerable<int> stops = tourStop < 0 ? Enumerable.Range(0, StopCount) : [tourStop];
        return (IsTour ? stops.Select(GetThumbPath) : [GetThumbPath()]).All(path => CreateImageFileFromBytes(png, path));
    }
}
