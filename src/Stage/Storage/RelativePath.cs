namespace Stage.Storage;

/// <summary>Checks paths that may have come from outside, such as those built from a shared link.</summary>
internal static class RelativePath
{
    /// <summary>
    /// The names between the slashes, or null (and a log line) if the path could lead out of a folder on any system.
    /// </summary>
    public static string[]? Split(string path)
    {
        string[] names = path.Split('/', StringSplitOptions.RemoveEmptyEntries);

        // Windows drops dots and blanks at the end of a name, so ".. " climbs as well.
        bool climbs = names.Any(name => name.AsSpan().Trim(". ").IsEmpty);
        if (climbs || path.StartsWith('/') || path.AsSpan().ContainsAny('\\', ':', '\0'))
        {
            Log.Once(LogLevel.Warning, $"The path \"{path}\" was refused: it could lead out of its folder.");
            return null;
        }

        return names;
    }
}
