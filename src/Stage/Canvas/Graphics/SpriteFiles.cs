/*
 * Finds a sprite by its path, trying in turn a drawing of its own, a bitmap, and a symbol in the
 * sheet that the rest of the path names. Load goes through LoadSheet and LoadBitmap, each with its
 * own cache, and SvgReader turns the XML into shapes. Unreadable XML, art or bitmap data ends in
 * StandIn, so null from Load means that nothing was found.
 */
using System.Collections.Concurrent;
using System.Xml;
using System.Xml.Linq;

namespace Stage.Canvas;

/// <summary>Reads sprites from resources, on any thread. Sheets are kept for good, single pictures for as long as someone holds them.</summary>
internal static class SpriteFiles
{
    private static readonly ConcurrentDictionary<string, WeakReference<Sprite>> bitmaps = [];
    private static readonly Dictionary<string, Dictionary<string, Sprite>> sheets = [];

    /// <summary>
    /// Empties both caches when the world is cleared; sprites already handed out stay with their
    /// holders.
    /// </summary>
    static SpriteFiles() => World.Cleared += () =>
    {
        bitmaps.Clear();
        lock (sheets)
        {
            sheets.Clear();
        }
    };

    public static Sprite? Load(string path)
    {
        int slash = path.LastIndexOf('/');
        string name = path[(slash + 1)..];
        if (LoadSheet(path).GetValueOrDefault("") is { } drawing)
        {
            return drawing;
        }

        if (LoadBitmap(path, name) is { } bitmap)
        {
            return bitmap;
        }

        // A sheet that could not be read holds nothing but its stand-in.
        IReadOnlyDictionary<string, Sprite>? sheet = slash > 0 ? LoadSheet(path[..slash]) : null;
        return sheet?.GetValueOrDefault(name) ?? (sheet?.GetValueOrDefault("") is { IsVector: false } standIn ? standIn : null);
    }

    public static IReadOnlyDictionary<string, Sprite> LoadSheet(string path)
    {
        // Reading under the lock keeps two threads from parsing one sheet at once. A missing sheet
        // is not remembered, so it is looked up again on each call.
        lock (sheets)
        {
            if (sheets.TryGetValue(path, out Dictionary<string, Sprite>? known))
            {
                return known;
            }

            return Resources.LoadBytes(path, ".svg") is { } file ? sheets[path] = ReadSheet(file, path) : [];
        }
    }

    public static Sprite Decode(byte[] file, string name, string path) => Texture.TryDecode(file) is { } texture
        ? Sprite.FromPixels(texture.Width, texture.Height, texture.Pixels, name)
        : StandIn(name, path, "It is damaged, or no PNG or JPEG.");

    private static Sprite? LoadBitmap(string path, string name)
    {
        if (bitmaps.TryGetValue(path, out WeakReference<Sprite>? held) && held.TryGetTarget(out Sprite? known))
        {
            return known;
        }

        if (Resources.LoadBytes(path, ".png", ".jpg", ".jpeg") is not { } file)
        {
            return null;
        }

        Sprite sprite = Decode(file, name, path);
        // No lock guards this: two threads may both decode the same path, and the later entry
        // stays.
        bitmaps[path] = new WeakReference<Sprite>(sprite);
        return sprite;
    }

    private static Dictionary<string, Sprite> ReadSheet(byte[] file, string path)
    {
        try
        {
            // ReadArt catches the FormatException of a single picture, so a bad symbol costs only
            // itself; malformed XML or a symbol without id costs the whole sheet.
            return SvgReader.PicturesIn(new MemoryStream(file))
                .ToDictionary(entry => entry.Key, entry => ReadArt(entry.Value, entry.Key, path));
        }
        catch (Exception error) when (error is XmlException or FormatException)
        {
            return new() { [""] = StandIn(Path.GetFileName(path), path, error.Message) };
        }
    }

    private static Sprite ReadArt(XElement picture, string symbol, string sheet)
    {
        string path = symbol == "" ? sheet : $"{sheet}/{symbol}";
        try
        {
            return new Sprite(Path.GetFileName(path), SvgReader.Read(picture));
        }
        catch (FormatException error)
        {
            return StandIn(Path.GetFileName(path), path, error.Message);
        }
    }

    private static Sprite StandIn(string name, string path, string reason)
    {
        Log.Once(LogLevel.Error, $"The picture \"{path}\" cannot be read. {reason}");
        return Sprite.FromPixels(1, 1, [160, 160, 160, 160], name);
    }
}
