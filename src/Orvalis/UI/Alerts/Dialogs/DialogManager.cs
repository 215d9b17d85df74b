namespace Orvalis.UI;

/// <summary>
/// Plain notices and one-line questions, from texts that are translated already. They are shown one after the other, each
/// with its own callback, and frames go on meanwhile. Escape dismisses one without an answer.
/// </summary>
public static class DialogManager
{
    public const int defaultRegisterCallCount = 1;

    /// <summary>The setting that holds the address of the application's review page. There is none unless it is set.</summary>
    public const string ReviewPageKey = "review_page_url";

    private const string RegisterCounterKey = "_RegisterCounterAppOpen";

    private static readonly Queue<(string Message, Action<PopupWindow> Fill)> waiting = [];

    static DialogManager() => World.Cleared += waiting.Clear;

    /// <param name="buttons">The positive button first, and perhaps a negative one.</param>
    /// <param name="callback">Gets the words of the button that was pressed.</param>
    public static void MultiButtonDialog(string title, string message, string[] buttons, Action<string>? callback)
    {
        Log.Info($"MultiButtonDialog - title: {title} message: {message}");
        Show(title, message, [.. buttons.Take(2).Reverse()], _ => pressed => callback?.Invoke(pressed));
    }

    /// <summary>What is already being said is not said again, as when several downloads fail together.</summary>
    /// <param name="buttons">Of two, the second is the positive one. Neither calls anything.</param>
    public static void showAlertWithTitleMessageAndButtons(string title, string message, string[] buttons)
    {
        if (!waiting.Any(dialog => dialog.Message == message))
        {
            Show(title, message, [.. buttons.Take(2)], _ => null);
        }
    }

    public static void PromptDialog(string title, string message, string placeholder, bool autocomplete, Action<string>? callback) =>
        PromptDialogWithText(title, message, "", placeholder, autocomplete, callback);

    /// <param name="callback">Gets what was typed, unless the question is cancelled.</param>
    public static void PromptDialogWithText(
        string title, string message, string text, string placeholder, bool autocomplete, Action<string>? callback)
    {
        string ok = LocalizationManager.Text("ok");
        Show(title, message, [LocalizationManager.Text("cancel"), ok], window =>
        {
            PopupInputField field = window.activeInputField = window.AddInputFieldElement();
            field.Text = text;
            field.Placeholder?.Owner.Require<UITextCS>().ShowWords(placeholder);
            return pressed => (pressed == ok ? callback : null)?.Invoke(field.Text);
        });
    }

    /// <summary>Offers the mailing list at one opening of the application, the <paramref name="launchCount"/>th.</summary>
    /// <param name="buttonCallback">Gets the pressed button's words, then those for "remind", "decline" and "accept".</param>
    public static void ShowRegisterDialog(string title, string message, string placeholder, bool autocomplete,
        Action<string>? textCallback, Action<string, string, string, string>? buttonCallback, bool localize = true,
        int launchCount = defaultRegisterCallCount, string decline = "no_thanks", string accept = "register")
    {
        int counter = Settings.GetInt(RegisterCounterKey, 1);
        if (counter != launchCount)
        {
            Settings.SetInt(RegisterCounterKey, counter < launchCount ? counter + 1 : counter);
            return;
        }

        string declineText = LocalizationManager.Text(decline), acceptText = LocalizationManager.Text(accept);
        MultiButtonDialog(title, message, [acceptText, declineText], pressed =>
        {
            buttonCallback?.Invoke(pressed, "", declineText, acceptText);
            if (pressed == acceptText)
            {
                PromptDialog(title, message, placeholder, autocomplete, textCallback);
            }
            else
            {
                Settings.SetInt(RegisterCounterKey, launchCount + 1);
            }
        });
    }

    /// <summary>Whatever leads here is shown only while <see cref="ReviewPageKey"/> is set.</summary>
    public static void OpenAppStoreReviewPage() => Browser.Open(Settings.GetText(ReviewPageKey));

    /// <param name="buttons">From left to right; the last is the positive one.</param>
    /// <param name="finish">Adds what else the dialog holds, and names who hears the answer.</param>
    private static void Show(string title, string message, string[] buttons, Func<PopupWindow, Action<string>?> finish)
    {
        void Fill(PopupWindow window)
        {
            window.SetBackground(OrvalisPopupManager.VeilColorID);
            window.topBar.SetActive(title != "");
            window.topBarUITitleText.ShowWords(title);
            PopupText words = window.AddTextElement();
            words.textCS.Owner.Require<Text>().RichText = false;
            words.SetText(message);
            Action<string>? answer = finish(window);
            window.UpdateAndOpen(() => AddButtons(window, buttons is [] ? [LocalizationManager.Text("ok")] : buttons, answer));
        }

        waiting.Enqueue((message, Fill));
        if (waiting.Count == 1)
        {
            UniversalAppMaster.instance.StartRoutine(ShowInTurn());
        }
    }

    private static void AddButtons(PopupWindow window, string[] buttons, Action<string>? answer)
    {
        window.SetAnswers([.. buttons.Select(words => new PopupAnswer("ok", () => answer?.Invoke(words)))]);
        window.SetCancelCallback(() => window.Close());
        foreach ((PopupBottomButton button, string words) in window.bottomBarButtons.Zip(buttons))
        {
            button.Owner.GetInChildren<UITextCS>()!.ShowWords(words);
        }
    }

    private static IEnumerator ShowInTurn()
    {
        yield return Wait.Until(() => OrvalisPopupManager.instance is not null);
        for (; waiting.Count > 0; waiting.Dequeue())
        {
            PopupWindow window = OrvalisPopupManager.instance!.CreatePopupWindowWithID(PopupID.Dialog);
            waiting.Peek().Fill(window);
            yield return Wait.While(() => window.IsPresent());
        }
    }
}
