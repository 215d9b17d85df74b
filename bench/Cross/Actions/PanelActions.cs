/*
 * Offers presses on whatever button a panel shows, along with the keys Escape and Return and some
 * typing. Each panel is looked up through a function when it is needed, so one that is missing
 * gives null rather than an error at the start. Where there is no UIBarManager, the phone's bottom
 * bar takes its place. Return needs an active popup and typing a text being edited, whereas Escape
 * is always possible.
 */
namespace Orvalis.Bench.Cross;

/// <summary>The buttons of all panels, whichever feature they belong to.</summary>
internal sealed class PanelActions : IActions
{
    /// <summary>
    /// CleanSlate.WayToBody answers with these names, so they have to stay the names of the actions
    /// below.
    /// </summary>
    public const string Escape = "press Escape", CloseMenu = "close the menu";

    public IEnumerable<UserAction> Actions(PatientUser user) =>
    [
        user.AnyButtonOf("press in the info box", () => InfoBoxPositioner.instance?.Owner, 2 * UserAction.Central),
        user.AnyButtonOf("press on the tool bar",
            () => UIBarManager.instance?.Owner ?? BottomBarIPhone.instance.Owner, UserAction.Central),
        user.AnyButtonOf("press in the tray", () => SystemsTray.instance.Owner, UserAction.Central),
        user.Button("press the tray's tab", () => SystemsTray.instance.tab),
        user.AnyButtonOf("press in the popup", () => OrvalisPopupManager.instance.FrontWindow?.Owner, UserAction.Central),
        user.AnyButtonOf("press in the alert", () => SlidingAlertManager.instance.currentAlert?.Owner, UserAction.Central),
        user.AnyButtonOf("press on the top bar", () => MainMenuScreen.instance.bottomBar.Owner),
        user.Button(CloseMenu, () => MainMenuScreen.instance.bottomBar.menuToggle.Owner),
        user.Button("press the button for the menus",
            () => (MainMenuScreen.instance.hideMenusButton ?? BottomBarIPhone.instance.fullScreenButton).Owner),
        new(Escape, () => true, () => user.Strike(Key.Escape)),
        new("press Return", () => OrvalisPopupManager.instance.HasActivePopups(), () => user.Strike(Key.Return)),
        new("type", () => Focus.IsEditingText ? ["femur", "Aorta and branches"] : [], user.Type),
    ];
}
