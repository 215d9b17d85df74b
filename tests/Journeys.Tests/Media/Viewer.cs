/*
 * Helpers that let a test start a movie from the menu and work the player's controls with
 * simulated mouse input, each waiting on the player's state before it returns.
 */
using Stage.Video;

namespace Journeys.Tests.Media;

/// <summary>What the journeys about movies do and read.</summary>
internal static class Viewer
{
    public static MoviePlayer Player => MoviePlayer.Instance!;

    public static VideoPlayer Video => Player.m_videoPlayer;

    public static AssetContainerContentElement CellOf(string movie) => MenuUser.Cells.Single(cell => cell.content.id == movie);

    public static void Watch(this User user, string movie)
    {
        user.Click(CellOf(movie).Owner);
        user.Until(() => Video.IsPlaying);
    }

    /// <summary>Moves the mouse until the controls are there, then clicks one.</summary>
    public static void Work(this User user, string control, float along = 0.5f)
    {
        Rect area = user.Find(control).Rect.ScreenRect;
        // An along of 0 is the left edge and 1 the right: on a control 200 wide at X 100, 0.25
        // gives 150.
        var point = new Vector2(area.X + along * area.Width, area.Center.Y);
        SyntheticInput.MoveTo(point + Vector2.One);
        user.Frames(2);
        user.Until(() => Player.Interactable);
        SyntheticInput.Click(point);
        SyntheticInput.RunUntilTaken();
        user.Until(() => !Video.IsSeeking);
    }
}
