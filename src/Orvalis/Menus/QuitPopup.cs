namespace Orvalis.Menus;

/// <summary>The question that the back key asks when there is nothing left to go back from.</summary>
public static class QuitPopup
{
    public static void OpenQuitAppWarningPopupWindow(this OrvalisPopupManager popups) => popups.Ask(
        PopupID.QuitAppWarning, "exit", "are_you_sure_you_want_to_quit_orvalis",
        new PopupAnswer("no"), new PopupAnswer("yes", () => Host.Quit()));
}
