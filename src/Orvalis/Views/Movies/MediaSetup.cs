namespace Orvalis.Views;

/// <summary>Joins movies and spoken names to the main scene.</summary>
[Placeholder]
public static class MediaSetup
{
    public static void Build(SceneObject managers)
    {
        Templates.Register(CanvasInitializer.MoviePlayerPath, MoviePlayer.Template);
    }
}
