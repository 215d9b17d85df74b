/*
 * Reads two busy flags, one for thumbnails and one for the library's synchronisation.
 */
namespace Orvalis.Bench.Soak;

internal sealed class LibrarySigns : IBusySigns
{
    public IEnumerable<(bool Holds, string Text)> Signs() =>
    [
        (ShareableContentManager.instance.IsTakingScreenshot, "a thumbnail is still being taken"),
        (ShareableContentDatabaseManager.Instance.IsBusy, "the library is still being synchronised"),
    ];
}
