namespace Orvalis.App;

/// <summary>Closes or undoes the last thing when the back key, Escape, is pressed. One press does one thing.</summary>
public sealed class AndroidBackButtonManager
{
    private static readonly AndroidBackButtonManager instance = new();

    /// <summary>In order of precedence. Each answers whether the press was its own.</summary>
    private static readonly Func<bool>[] Rules = [CancelPopups, LeaveScreenOrMode, Undo, AskToQuitFromMenu, GoToPreviousView];

    public static AndroidBackButtonManager Instance() => instance;

    public void ActivateBackButton()
    {
        KestruneAnalyticsWrapper.doEventHit("Android", "Hardware Back Button");
        if (!Array.Exists(Rules, rule => rule()))
        {
            OpenMenu();
        }
    }

    private static bool CancelPopups()
    {
        if (OrvalisPopupManager.instance is not { } popups || !popups.HasActivePopups())
        {
            return false;
        }

        if (popups.FrontWindow is not { ControlTookTheKeys: true })
        {
            popups.CancelAll();
        }

        return true;
    }

    /// <summary>
    /// In this order: slideshow, list screen, notecard, movie, store, content search, anatomy search, drawing on a phone, quiz.
    /// </summary>
    [Placeholder]
    private static bool LeaveScreenOrMode() => false;

    private static bool Undo()
    {
        if (!HistoryManager.instance.ShouldUndoBeAvailable())
        {
            return false;
        }

        HistoryManager.instance.Undo();
        return true;
    }

    [Placeholder]
    private static bool AskToQuitFromMenu() => MainMenuScreen.instance.IsOpen();

    private static bool GoToPreviousView()
    {
        if (ViewNavigationController.instance is not { } navigation || !navigation.HasPreviousView())
        {
            return false;
        }

        navigation.GoToPreviousView();
        return true;
    }

    [Placeholder]
    private static void OpenMenu() { }
}
