namespace Stage.Scenes;

/// <summary>Brings scene files into the world. Loading only adds: it never destroys anything that is there.</summary>
public static class SceneLoader
{
    private static (FileStamp Stamp, Task<SceneFile> Reading)? ahead;

    static SceneLoader() => World.Cleared += () => ahead = null;

    public static bool CanLoad(string name) => PathOf(name) is not null;

    /// <summary>
    /// Reads the resource "scenes/NAME" on other threads. Its objects appear in a later frame, all at once, and then get
    /// their creation callbacks. A file that cannot be read is logged and ends in <see cref="Pending{T}.Error"/>.
    /// </summary>
    public static Pending<LoadedScene> Load(string name)
    {
        string? path = PathOf(name);
        Task<SceneFile>? reading = path is not null && ahead?.Stamp == FileStamp.Of(path) ? ahead?.Reading : null;
        ahead = null;
        return Background.Run(
            () => reading?.GetAwaiter().GetResult() ?? SceneFile.Read(path ?? throw Missing(name)),
            file => file.Instantiate());
    }

    /// <summary>
    /// Begins to read a file that the next <see cref="Load"/> is expected to ask for; no host need be open yet. The work
    /// is thrown away if that asks for another, or if the file has changed meanwhile.
    /// </summary>
    public static void ReadAhead(string path) =>
        ahead = FileStamp.Of(path) is { } stamp ? (stamp, Task.Run(() => SceneFile.Read(path))) : null;

    /// <summary>As <see cref="Load"/>, for a .glb file anywhere.</summary>
    public static Pending<LoadedScene> LoadFile(string path) =>
        Background.Run(() => SceneFile.Read(path), file => file.Instantiate());

    private static string? PathOf(string name) => Resources.Locate($"scenes/{name}", ".glb");

    private static SceneFileException Missing(string name)
    {
        var error = new SceneFileException($"scenes/{name}", "there is no such scene");
        Log.Error(error.Message);
        return error;
    }
}
