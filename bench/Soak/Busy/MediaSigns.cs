/*
 * Looks at movie playback, the player's exit and downloads. Without a movie player the first two
 * patterns fail on null and count as rest.
 */
namespace Orvalis.Bench.Soak;

internal sealed class MediaSigns : IBusySigns
{
    public IEnumerable<(bool Holds, string Text)> Signs() =>
    [
        (MoviePlayer.Instance is { m_videoPlayer.IsSeeking: true }, "a movie is still seeking"),
        (MoviePlayer.Instance is { IsActive: false, Owner.IsActive: true }, "the movie player has not flown out"),
        (AnimationsLoader.instance.animationsList.Exists(movie => movie.IsDownloading()), "a movie is still being downloaded"),
    ];
}
