/*
 * Gives a test a temporary directory of its own, which Dispose deletes with all its contents. File
 * names are relative to it and resolved by the indexer, which the constructor and Replace both
 * use.
 */
namespace Testing;

/// <summary>A folder that goes with its test, empty or a copy of another.</summary>
public sealed class ScratchFolder : IDisposable
{
    public ScratchFolder(string? original = null)
    {
        foreach (string source in original is null ? [] : Directory.GetFiles(original, "*", SearchOption.AllDirectories))
        {
            string file = System.IO.Path.GetRelativePath(original!, source);
            // File.Copy does not create missing directories.
            Directory.CreateDirectory(System.IO.Path.GetDirectoryName(this[file])!);
            File.Copy(source, this[file]);
        }
    }

    /// <summary>
    /// Set before the constructor body runs, so the indexer works there. It hides the type of the
    /// same name, hence System.IO.Path in full.
    /// </summary>
    public string Path { get; } = Directory.CreateTempSubdirectory("orvalis-").FullName;

    public string this[string file] => System.IO.Path.GetFullPath(System.IO.Path.Combine(Path, file));

    /// <summary>Replaces the first occurrence, and says in which line it stood.</summary>
    public int Replace(string file, string oldText, string newText)
    {
        string text = File.ReadAllText(this[file]);
        int at = text.IndexOf(oldText, StringComparison.Ordinal);
        Assert.True(at >= 0, $"{file} no longer holds \"{oldText}\".");
        File.WriteAllText(this[file], text[..at] + newText + text[(at + oldText.Length)..]);
        return text.AsSpan(0, at).Count('\n') + 1;
    }

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
