namespace Stage.Storage;

/// <summary>Tells one version of a file from the next without reading it.</summary>
public sealed record FileStamp(string FullPath, long Length, DateTime WrittenAt)
{
    /// <summary>None when there is no such file.</summary>
    public static FileStamp? Of(string path) =>
        new FileInfo(path) is { Exists: true } file ? new FileStamp(file.FullName, file.Length, file.LastWriteTimeUtc) : null;
}
