namespace Orvalis.ContentKit.Pack;

/// <summary>
/// Makes a folder hold exactly the files of a pack, touching only what differs. The data root is what makes a folder a pack
/// to the application, so it goes first and comes back last: a build that is stopped halfway leaves no pack that looks whole.
/// </summary>
public static class PackFolder
{
    public const string DataRoot = ContentPaths.AppDataRoot + PackFiles.RecordExtension;

    /// <summary>Stands in for the data root meanwhile, so that the next build knows the folder as its own.</summary>
    private const string UnfinishedMark = "unfinished";

    /// <summary>What lies behind a link is none of the pack's.</summary>
    private static readonly EnumerationOptions Inside =
        new() { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint, IgnoreInaccessible = false };

    /// <returns>How many files were written or removed.</returns>
    /// <exception cref="IOException">The folder holds something other than a pack, or cannot be written.</exception>
    public static int Update(string folder, PackFiles files)
    {
        string[] present = FilesIn(folder);
        if (present.Length > 0 && !present.Contains(DataRoot) && !present.Contains(UnfinishedMark))
        {
            throw new IOException($"{folder} is neither empty nor a content pack; its files would be deleted.");
        }

        string[] stale = [.. present.Where(path => path != UnfinishedMark && !files.Contents.ContainsKey(path))];
        var written = files.Contents.AsParallel().Where(file => !Holds(Path.Combine(folder, file.Key), file.Value)).ToList();
        int changes = stale.Length + written.Count;
        if (changes > 0)
        {
            Directory.CreateDirectory(folder);
            File.WriteAllBytes(Path.Combine(folder, UnfinishedMark), []);
            Remove(folder, stale.Concat(present.Where(path => path == DataRoot)));
            Parallel.ForEach(written.Where(file => file.Key != DataRoot), file => Write(folder, file.Key, file.Value));
            Write(folder, DataRoot, files.Contents[DataRoot]);
        }

        File.Delete(Path.Combine(folder, UnfinishedMark));
        return changes;
    }

    /// <summary>Paths as in the pack, sorted.</summary>
    public static string[] FilesIn(string folder) => Directory.Exists(folder)
        ? [.. Directory.EnumerateFiles(folder, "*", Inside)
            .Select(file => Path.GetRelativePath(folder, file).Replace('\\', '/'))
            .Order(StringComparer.Ordinal)]
        : [];

    private static bool Holds(string file, byte[] bytes) =>
        new FileInfo(file) is { Exists: true } info && info.Length == bytes.Length
            && File.ReadAllBytes(file).SequenceEqual(bytes);

    // A program that is running from the pack sees the old file or the new one, never half of it.
    private static void Write(string folder, string path, byte[] bytes)
    {
        string target = Path.Combine(folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        File.WriteAllBytes(target + ".part", bytes);
        File.Move(target + ".part", target, overwrite: true);
    }

    private static void Remove(string folder, IEnumerable<string> paths)
    {
        foreach (string path in paths)
        {
            File.Delete(Path.Combine(folder, path));
        }

        foreach (string inner in Directory.GetDirectories(folder, "*", Inside).OrderDescending())
        {
            if (!Directory.EnumerateFileSystemEntries(inner).Any())
            {
                Directory.Delete(inner);
            }
        }
    }
}
