namespace Stage.Hosting;

/// <summary>How the program wants its window.</summary>
public sealed record HostOptions
{
    /// <summary>The program's name: it stands in the title bar and over messages.</summary>
    public string Title { get; init; } = "Stage";

    /// <summary>In points, as <see cref="Window.Size"/>; without a window, in pixels.</summary>
    public int Width { get; init; } = 1280;

    public int Height { get; init; } = 800;

    public int MinimumWidth { get; init; } = 640;

    public int MinimumHeight { get; init; } = 480;

    /// <summary>Draws without showing anything, needs no display, and makes no sound.</summary>
    public bool Windowless { get; init; }
}
