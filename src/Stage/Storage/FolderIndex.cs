using System.Collections.Concurrent;

namespace Stage.Storage;

/// <summary>The entries of one folder, found by name whatever its case, so that content behaves alike on every system.</summary>
internal sealed class FolderIndex
{
    /// <summary>File systems stamp time coarsely: a folder changed this recently may change again under the same stamp.</summary>
    private static readonly TimeSpan settlingTime = TimeSpan.FromSeconds(2);
    private static readonly ConcurrentDictionary<string, FolderIndex> known = new();

    private readonly DateTime stamp;
    private readonly bool hadSettled;

    private FolderIndex(string folder, DateTime stamp)
    {
        this.stamp = stamp;
        hadSettled = (DateTime.UtcNow - stamp).Duration() > settlingTime;

        // Links are left out, so nothing reached from here lies outside the folder.
        var options = new EnumerationOptions { AttributesToSkip = FileAttributes.ReparsePoint | FileAttributes.Hidden };
        bool exists = Directory.Exists(folder);
        Files = Index(exists ? Directory.GetFiles(folder, "*", options) : [], file => Path.GetFileNameWithoutExtension(file));
        Folders = Index(exists ? Directory.GetDirectories(folder, "*", options) : [], inner => Path.GetFileName(inner));
    }

    /// <summary>Full paths by name without extension.</summary>
    public ILookup<string, string> Files { get; }

    /// <summary>Full paths by name.</summary>
    public ILookup<string, string> Folders { get; }

    public static FolderIndex Of(string folder)
    {
        DateTime stamp = Directory.GetLastWriteTimeUtc(folder);
        if (known.TryGetValue(folder, out FolderIndex? index) && index.hadSettled && index.stamp == stamp)
        {
            return index;
        }

        return known[folder] = new FolderIndex(folder, stamp);
    }

    public static void ForgetAll() => known.Clear();

    private static ILookup<string, string> Index(string[] paths, Func<string, string> nameOf) =>
        paths.Order(StringComparer.Ordinal).ToLookup(nameOf, StringComparer.OrdinalIgnoreCase);
}
