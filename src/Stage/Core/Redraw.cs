namespace Stage;

/// <summary>Remembers what has changed since the last picture, so that a program at rest draws nothing.</summary>
public static class Redraw
{
    public static bool SceneChanged { get; internal set; } = true;

    public static bool CanvasChanged { get; internal set; } = true;

    /// <summary>Counts the changes of the interface, for whoever looks less often than it is drawn.</summary>
    internal static long CanvasVersion { get; private set; }

    /// <summary>The 3D picture must be drawn again.</summary>
    public static void Scene() => SceneChanged = true;

    /// <summary>The interface must be laid out and drawn again.</summary>
    public static void Canvas()
    {
        CanvasChanged = true;
        CanvasVersion++;
    }
}
