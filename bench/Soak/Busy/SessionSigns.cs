/*
 * Reads the menu's screenshot flag and the phone bar's movement; a missing bar counts as still.
 */
namespace Orvalis.Bench.Soak;

internal sealed class SessionSigns : IBusySigns
{
    public IEnumerable<(bool Holds, string Text)> Signs() =>
    [
        (guiMenu.instance.tookScreenshot, "a picture or an e-mail is still under way"),
        (BottomBarIPhone.instance is { IsMoving: true }, "the phone's bar still moves"),
    ];
}
