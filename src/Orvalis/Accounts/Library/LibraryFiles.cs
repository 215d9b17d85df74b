namespace Orvalis.Accounts;

/// <summary>The library's dealings with a disk that may be full, read-only, or hold anything at all.</summary>
internal static class LibraryFiles
{
    /// <summary>Far above any real item or picture.</summary>
    private const long MostBytes = 128 << 20;

    /// <summary>Without any folder, in the notation of any system, so that a name from outside stays where it is put.</summary>
    public static string NameOnly(string? path)
    {
        string name = (path ?? "")[((path ?? "").LastIndexOfAny(['/', '\\', ':', '\0']) + 1)..];
        return name.Trim('.', ' ') == "" ? "" : name;
    }

    /// <summary>False, and a line in the log that begins with <paramref name="failure"/>, when the disk refuses.</summary>
    public static bool Try(string failure, Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(failure + "\nError: " + error.Message);
            return false;
        }
    }

    /// <summary>None for a file that is missing, cannot be read or is absurdly large.</summary>
    public static byte[]? Read(string path)
    {
        byte[]? bytes = null;
        if (new FileInfo(path) is { Exists: true, Length: > 0 and <= MostBytes })
        {
            Try($"Cannot read {path}:", () => bytes = File.ReadAllBytes(path));
        }

        return bytes;
    }

    public static Texture? ReadPicture(string path) => Read(path) is { } file ? Texture.TryDecode(file) : null;

    /// <summary>The files directly in a folder; none when it is missing or closed.</summary>
    public static string[] List(string folder)
    {
        string[] files = [];
        if (Directory.Exists(folder))
        {
            Try("Error Loading Shareable Content Data:", () => files = Directory.GetFiles(folder));
        }

        return files;
    }

    public static void DeleteAll(IEnumerable<string> paths)
    {
        foreach (string path in paths.Where(File.Exists))
        {
            File.Delete(path);
        }
    }
}
