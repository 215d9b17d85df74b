namespace Stage.Storage;

/// <summary>Writes a file so that a crash at any moment leaves either the old content or the new, never a part.</summary>
public static class SafeFile
{
    /// <summary>
    /// Creates the folder if need be. The former content is kept at <paramref name="backupPath"/>, if one is given.
    /// </summary>
    public static void Write(string path, ReadOnlySpan<byte> content, string? backupPath = null)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);

        // A name of this process's own: the program may be running twice.
        string draft = $"{path}.{Environment.ProcessId}.tmp";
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
}
