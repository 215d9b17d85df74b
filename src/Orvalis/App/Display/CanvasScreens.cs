namespace Orvalis.App;

public enum ShownOn
{
    Both,
    Tablet,
    Phone,
}

/// <summary>The screens that lie on the canvas from the start. Each feature adds its own while the main scene is built.</summary>
public static class CanvasScreens
{
    private static readonly List<CanvasScreen> screens = [];

    static CanvasScreens() => World.Cleared += screens.Clear;

    /// <summary>Registers a template and has it put on the canvas. Within one slot, what is added later lies in front.</summary>
    public static void Add(ScreenSlot slot, string path, Func<SceneObject> builder, ShownOn on = ShownOn.Both)
    {
        Templates.Register(path, builder);
        screens.Add(new CanvasScreen(slot, path, on));
    }

    /// <summary>From back to front.</summary>
    public static IReadOnlyList<string> PathsOn(ShownOn device) =>
    [
        .. screens.Where(screen => screen.On == ShownOn.Both || screen.On == device)
            .OrderBy(screen => screen.Slot)
            .Select(screen => screen.Path),
    ];

    private sealed record CanvasScreen(ScreenSlot Slot, string Path, ShownOn On);
}
