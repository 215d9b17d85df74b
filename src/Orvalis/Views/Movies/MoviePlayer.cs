namespace Orvalis.Views;

/// <summary>Plays movies over the whole window.</summary>
[Placeholder]
public static class MoviePlayer
{
    public static SceneObject Template() => new("MoviePlayer", active: false);

    public static void LoadIAPAnimation(AnimationsObject animation) { }
}
