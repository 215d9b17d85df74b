namespace Orvalis.Accounts;

/// <summary>The pieces that the account popups are made of.</summary>
internal static class AccountForm
{
    private const int HeadlineSize = 30, NoteSize = 22, FormHeight = 900;

    /// <summary>A popup that a tap beside it does not close.</summary>
    public static void Insist(this PopupWindow window) => window.SetBackground(OrvalisPopupManager.VeilColorID);

    public static void AddHeadline(this PopupWindow window, string textID) =>
        window.AddTextElement(textID, HeadlineSize).SetBold(true);

    /// <summary>Small print that shows only while the server is the one on this computer.</summary>
    public static void AddOwnServerNote(this PopupWindow window, string textID)
    {
        if (ServerAddress.IsOwn)
        {
            window.AddTextElement(textID, NoteSize);
        }
    }

    /// <summary>The first field of a form gets the focus.</summary>
    public static PopupInputField AddField(
        this PopupWindow window, string placeholderID, string errorID, float above, float below)
    {
        // Fields never touch, and there is room for the errors below them before anything scrolls out of sight.
        PopupInputField field = window.AddInputFieldElement(placeholderID, errorID, above, Math.Max(below, Space.Small));
        window.maxHeight = FormHeight;
        window.activeInputField ??= field;
        return field;
    }

    public static PopupInputField AddPasswordField(
        this PopupWindow window, string placeholderID, string errorID, float above, float below)
    {
        PopupInputField field = window.AddField(placeholderID, errorID, above, below);
        field.IsPassword = true;
        return field;
    }

    public static void AddForgottenLink(this PopupWindow window) => window.AddLinkTextElement(
        "i_forgot_my_password", () => window.GoOn(OrvalisPopupManager.instance.OpenUserAccountsForgotPasswordPopupWindow));

    public static bool HasAddress(string settingKey) => Settings.GetText(settingKey) != "";

    /// <summary>
    /// The button that sends a form. While the server is asked the spinner turns, and a second press does nothing.
    /// </summary>
    public static PopupAnswer Submit(string textID, Func<IEnumerator> flow, string? report = null)
    {
        Routine? running = null;
        return new PopupAnswer(textID, () =>
        {
            if (running is not { IsRunning: true })
            {
                Report(report);
                running = UniversalAppMaster.instance.StartRoutine(WithSpinner(flow()));
            }
        })
        {
            Then = AfterAnswer.StayOpen,
        };
    }

    /// <summary>A button that leads to the next popup or, if that needs the server and it is out of reach, says so.</summary>
    public static PopupAnswer LeadTo(string textID, Action open, string? report = null, bool needsServer = false) =>
        new(textID, () =>
        {
            Report(report);
            (needsServer && !ServerAddress.IsReachable ? OrvalisPopupManager.instance.OpenNoConnectionPopup : open)();
        })
        {
            Then = AfterAnswer.HandOver,
        };

    public static IEnumerator WithSpinner(IEnumerator work)
    {
        Settings.SetInt(Spinner.MailboxKey, 1);
        try
        {
            yield return work;
        }
        finally
        {
            Settings.SetInt(Spinner.MailboxKey, -1);
        }
    }

    private static void Report(string? action)
    {
        if (action is not null)
        {
            AccountNotices.Report(action);
        }
    }
}
