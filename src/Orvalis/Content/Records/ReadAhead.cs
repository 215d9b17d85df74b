using System.Collections.Concurrent;

namespace Orvalis.Content;

/// <summary>
/// Has other threads read what the start is sure to ask for, while the window opens. Each reading is handed out once, and only
/// if its file is still the same.
/// </summary>
public static class ReadAhead
{
    private static readonly ConcurrentDictionary<string, (FileStamp? File, Task<object?> Reading)> readings = [];

    static ReadAhead() => World.Cleared += readings.Clear;

    /// <param name="path">Of the resource that tells whether the reading still holds.</param>
    /// <param name="read">It must not touch scene objects.</param>
    public static void Begin(string path, Func<object?> read) => readings[path] = (StampOf(path), Task.Run(read));

    /// <summary>What was read ahead, waiting for it if need be; otherwise it is read now.</summary>
    public static T? Take<T>(string path, Func<T?> read)
        where T : class =>
        readings.TryRemove(path, out var ahead) && ahead.File == StampOf(path) ? (T?)ahead.Reading.GetAwaiter().GetResult() : read();

    private static FileStamp? StampOf(string path) => Resources.Locate(path) is { } file ? FileStamp.Of(file) : null;
}
