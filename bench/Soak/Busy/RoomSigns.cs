/*
 * Watches a card's view rising; without a controller nothing holds.
 */
namespace Orvalis.Bench.Soak;

internal sealed class RoomSigns : IBusySigns
{
    public IEnumerable<(bool Holds, string Text)> Signs() =>
        [(ARModeController.instance is { IsOpeningLabActivity: true }, "a card's view is still rising")];
}
