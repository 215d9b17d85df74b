namespace Orvalis.App;

/// <summary>Fills the canvas with its screens and says when that is done. Whoever looks a screen up waits for it.</summary>
public sealed class CanvasInitializer : Component
{
    public const string TabletPath = "universal_assets/prefabs/CanvasPrefabs/iPadCanvas/iPad Canvas";
    public const string PhonePath = "universal_assets/prefabs/CanvasPrefabs/iPhoneCanvas/iPhone Canvas";
    public const string MoviePlayerPath = "universal_assets/prefabs/CanvasPrefabs/Shared/MoviePlayer";

    public static CanvasInitializer? instance
    {
        get => field.OrNull();
        private set;
    }

    public required SceneObject parentObject { get; init; }

    /// <summary>The paths of the screens' templates, from back to front.</summary>
    public required IReadOnlyList<string> prefabs { get; init; }

    public bool initialized { get; private set; }

    protected override void OnCreate() => instance = this;

    protected override void OnFirstFrame()
    {
        foreach (string path in prefabs)
        {
            if (Templates.Instantiate(path, parentObject) is null)
            {
                Log.Error($"{path} was not found!");
            }
        }

        if (Templates.Instantiate(MoviePlayerPath, parentObject) is null)
        {
            Log.Error($"{MoviePlayerPath} was not found! No movies will be able to be played.");
        }

        initialized = true;
    }
}
