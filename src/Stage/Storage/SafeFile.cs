namespace Stage.Storage;

/// <summary>Writes a file so that a crash at any moment leaves either the old content or the new, never a part.</summary>
public static class SafeFile
{
    private const string DraftEnding = ".tmp";

    /// <summary>Far longer than any write takes. The program may be running twice.</summary>
    private static readonly TimeSpan LongestWrite = TimeSpan.FromHours(1);

    /// <summary>
    /// Creates the folder if need be. The former content is kept at <paramref name="backupPath"/>, if one is given.
    /// </summary>
    public static void Write(string path, ReadOnlySpan<byte> content, string? backupPath = null)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);

        // A name of this process's own: the program may be running twice.
        string draft = $"{path}.{Environment.ProcessId}{DraftEnding}";
        try
        {
            using (var stream = new FileStream(draft, FileMode.Create, FileAccess.Write))
            {
                stream.Write(content);
                stream.Flush(flushToDisk: true);
            }

            if (backupPath is not null && File.Exists(path))
            {
                File.Replace(draft, path, backupPath);
            }
            else
            {
                File.Move(draft, path, overwrite: true);
            }
        }
        finally
        {
            File.Delete(draft);
        }
    }

    /// <summary>Removes what writes that were cut short by a kill have left in a folder. What cannot be removed stays.</summary>
    public static void RemoveDrafts(string folder)
    {
        try
        {
            foreach (string draft in Directory.EnumerateFiles(folder, "*" + DraftEnding)
                .Where(file => DateTime.UtcNow - File.GetLastWriteTimeUtc(file) > LongestWrite))
            {
                File.Delete(draft);
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Info($"The drafts in {folder} stay: {error.Message}");
        }
    }
}
