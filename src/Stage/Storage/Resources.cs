using System.Collections.Immutable;

namespace Stage.Storage;

/// <summary>
/// Finds the program's own files by a path such as "Texts/English/menu": slashes, no extension, any case. A missing
/// resource is null, a normal answer. No path and no link leads out of the roots. Any thread may ask.
/// </summary>
public static class Resources
{
    private static ImmutableList<string> roots = [];

    static Resources() => World.Cleared += () =>
    {
        roots = [];
        FolderIndex.ForgetAll();
    };

    /// <summary>Full paths, in the order in which they are searched.</summary>
    public static IReadOnlyList<string> Roots => roots;

    /// <summary>Adds a folder to search, after those that are there.</summary>
    public static void AddRoot(string folder)
    {
        string root = Path.GetFullPath(folder);
        ImmutableInterlocked.Update(ref roots, list => list.Contains(root) ? list : list.Add(root));
    }

    /// <summary>
    /// The full path of the resource's file. Extensions (".png") narrow the search; the first given is preferred.
    /// </summary>
    public static string? Locate(string path, params string[] extensions)
    {
        if (RelativePath.Split(path) is not [.. var folders, var name])
        {
            return null;
        }

        return FoldersAt(folders)
            .SelectMany(folder => Matching(folder.Files[name], extensions))
            .FirstOrDefault();
    }

    public static bool Exists(string path, params string[] extensions) => Locate(path, extensions) is not null;

    /// <summary>The file as UTF-8 text, without a byte-order mark.</summary>
    public static string? LoadText(string path, params string[] extensions) => Load(Locate(path, extensions), File.ReadAllText);

    public static byte[]? LoadBytes(string path, params string[] extensions) => Load(Locate(path, extensions), File.ReadAllBytes);

    /// <summary>
    /// The resource paths of the files directly in a folder, over all roots, sorted. Empty when there is no such folder.
    /// </summary>
    public static IReadOnlyList<string> List(string folder, params string[] extensions)
    {
        if (RelativePath.Split(folder) is not { } folders)
        {
            return [];
        }

        return [.. FoldersAt(folders)
            .SelectMany(index => index.Files)
            .Where(files => Matching(files, extensions).Any())
            .Select(files => files.Key)
            .Distinct(StringComparer.OrdinalIgnoreCase)
            .Order(StringComparer.Ordinal)
            .Select(name => string.Join('/', [.. folders, name]))];
    }

    private static IEnumerable<FolderIndex> FoldersAt(string[] names) => names.Aggregate(
        roots.Select(FolderIndex.Of),
        (outer, name) => outer.SelectMany(folder => folder.Folders[name]).Select(FolderIndex.Of));

    private static IEnumerable<string> Matching(IEnumerable<string> files, string[] extensions) => extensions.Length == 0
        ? files
        : extensions.SelectMany(extension => files.Where(file => file.EndsWith(extension, StringComparison.OrdinalIgnoreCase)));

    private static T? Load<T>(string? file, Func<string, T> read)
        where T : class
    {
        try
        {
            return file is null ? null : read(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{file} cannot be read: {error.Message}");
            return null;
        }
    }
}
