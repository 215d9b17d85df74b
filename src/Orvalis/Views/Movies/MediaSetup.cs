/*
 * Adds the managers for the store, movies and spoken names to the scene, registers the player's
 * template, and ties the player to keys, links and the back button.
 */
using Orvalis.Input;

namespace Orvalis.Views;

/// <summary>Joins movies and spoken names to the main scene.</summary>
public static class MediaSetup
{
    public static void Build(SceneObject managers)
    {
        managers.Add<StoreManager>();
        managers.Add<AnimationsLoader>();
        managers.Add<PronunciationManager>();
        Templates.Register(CanvasInitializer.MoviePlayerPath, MoviePlayerTemplate.Build);
        UIDetection.KeepKeysFor(() => MoviePlayer.IsOpen);
        guiMenu.LeaveForLink(() => MoviePlayer.Instance?.Exit());
        AndroidBackButtonManager.Add(BackKeyRule.Movie, () =>
        {
            // Read before Exit, so that the answer tells how things stood when the key was
            // pressed.
            bool wasOpen = MoviePlayer.IsOpen;
            MoviePlayer.Instance?.Exit();
            return wasOpen;
        });
    }
}
