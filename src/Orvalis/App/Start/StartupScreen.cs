namespace Orvalis.App;

/// <summary>Asks whether to resume the last session.</summary>
[Placeholder]
public sealed class StartupScreen
{
    public static StartupScreen instance { get; } = new();

    /// <summary>While its question is open, brings it and its popup in front of the loading screen.</summary>
    public void RiseAbove(SceneObject loadingScreen) { }
}
