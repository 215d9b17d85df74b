namespace Orvalis.Accounts;

/// <summary>How accounts, syncs and links tell the user of an outcome.</summary>
internal static class AccountNotices
{
    /// <summary>Nothing interrupts the question that a start may open with.</summary>
    public static bool IsStartUndecided => SaveStateManager.instance is { loaded: false };

    public static void Report(string action, string? label = null) =>
        KestruneAnalyticsWrapper.doEventHit("User Accounts", action, label);

    public static void Alert(string textID, string colorID, string icon = "alert_profile", bool isAboveMenus = true) =>
        Alert(alerts => alerts.GenericAlertFromBottomRight(textID, colorID, icon, canExistAboveMenus: isAboveMenus));

    public static void Alert(Func<SlidingAlertManager, IEnumerator> alert)
    {
        if (SlidingAlertManager.instance is { } alerts)
        {
            alerts.StartRoutine(alert(alerts));
        }
    }

    /// <summary>The server on this computer sends no mail, so the user is shown where it has put it.</summary>
    public static void ShowOwnMail()
    {
        if (ServerAddress.IsOwn)
        {
            Browser.OpenOwnFile(ServerAddress.OwnOutbox);
        }
    }

    /// <summary>Slides the window out and then opens the next.</summary>
    public static void HandOver(this PopupWindow window, Action open) =>
        UniversalAppMaster.instance.StartRoutine(OrvalisPopupManager.instance.CloseAndOpenWindow(window, openEvent: open));

    /// <summary>As <see cref="HandOver"/>, unless the user has left the form while the server was asked.</summary>
    public static void GoOn(this PopupWindow window, Action open)
    {
        if (window.IsPresent() && !window.IsClosing)
        {
            window.HandOver(open);
        }
    }

    /// <summary>True, and the window gives way to the popup that says so, when the server is out of reach.</summary>
    public static bool GivesWayOffline(this PopupWindow window)
    {
        bool isOffline = !ServerAddress.IsReachable;
        if (isOffline)
        {
            window.GoOn(OrvalisPopupManager.instance.OpenNoConnectionPopup);
        }

        return isOffline;
    }

    /// <summary>Shows an error on one field, which gets the caret, and takes it off the other. The popup may be gone by now.</summary>
    public static void Blame(this PopupInputField? field, string errorID, PopupInputField? other = null)
    {
        other.OrNull()?.HideInputFieldError();
        field.OrNull()?.ShowInputFieldError(errorID);
        field.OrNull()?.BeginEditing();
    }

    public static void Clear(params PopupInputField[] fields) =>
        Array.ForEach(fields, field => field.OrNull()?.HideInputFieldError());
}
