using Orvalis.Menus;

namespace Orvalis.App;

/// <summary>Decides whether the start resumes the last session, and asks when the user has not said so for good.</summary>
public sealed class StartupScreen : Manager<StartupScreen>
{
    /// <summary>The setting that holds <see cref="Resume"/>, <see cref="StartAnew"/> or, as anything else does, <see cref="Ask"/>.</summary>
    public const string ChoiceKey = "settings_on_startup";

    public const string Resume = "resume_last_session", StartAnew = "start_new_session", Ask = "settings_ask_at_startup";

    private const string RememberKey = "startup_choice_remembered";

    /// <summary>It waits for the user's answer.</summary>
    public bool IsAsking { get; private set; }

    /// <summary>The start stands still until the user has answered, or has paged through the slides before the question.</summary>
    public bool AwaitsUser { get; private set; }

    /// <summary>On a machine with little memory the last session is never resumed unasked.</summary>
    private static bool MustAsk => Settings.GetInt("limitResumeLastSessionForMemory") == 1;

    private static SaveStateManager Saved => SaveStateManager.instance;

    public bool IsOpen() => Owner.IsActive;

    public void YesButton() => Answer(Resume, "Yes button", Saved.Load);

    public void NoButton() => Answer(StartAnew, "No button", Saved.ResetAndLoad);

    public void RememberMyChoiceToggle(bool val) => Settings.SetInt(RememberKey, val ? 1 : 0);

    public void Close()
    {
        OrvalisPopupManager.instance.CloseWindow(PopupID.Startup, forceClose: true);
        IsAsking = AwaitsUser = false;
        Owner.SetActive(false);
    }

    protected override void OnFirstFrame() => StartRoutine(Decide());

    private IEnumerator Decide()
    {
        yield return Wait.Until(() => MainMenuScreen.instance is { doneLoading: true });
        bool isSentToView = UniversalAppMaster.instance.Options.GoesStraightToView;
        bool hasSlides = OnboardingManager.IsOnboardingRequiredAtStartup();
        if (Settings.GetText(ChoiceKey) == "" || (hasSlides && !OnboardingManager.HasFirstTimeOnboardingBeenViewed()))
        {
            Settings.SetText(ChoiceKey, Ask);
        }

        string choice = MustAsk ? Ask : Settings.GetText(ChoiceKey);
        if (isSentToView || Settings.GetText(guiMenu.LinkKey) != "" || Settings.GetInt(guiMenu.LoadingLinkKey) == 1)
        {
            // The user has said what to see, and is not asked. The last session waits behind it, and if a link opens nothing,
            // is what the start shows.
            Settings.SetInt(guiMenu.LoadingLinkKey, 0);
            Action begin = choice == StartAnew ? Saved.ResetAndSkipLoad : isSentToView || MustAsk ? Saved.LoadBehind : Saved.Load;
            begin();
            MainMenuScreen.instance.SetToOutState();
        }
        else if (choice == Resume)
        {
            Saved.Load();
        }
        else if (choice == StartAnew || !SaveStateManager.HasSavedState)
        {
            Saved.ResetAndLoad();
        }
        else
        {
            if (hasSlides)
            {
                yield return PageThroughSlides();
            }

            OpenStartupPopupWindow();
            yield break;
        }

        Close();
    }

    /// <summary>The question follows the slides. Until it is answered the loading screen stays, below them.</summary>
    private IEnumerator PageThroughSlides()
    {
        yield return Wait.Until(() => SystemLoader.instance.finishedLoading && OnboardingManager.instance.initialized);
        OnboardingScreenController slides = OnboardingScreenController.instance!;
        LoadingScreen.instance?.SinkBelow(slides.Owner);
        AwaitsUser = true;
        yield return Wait.While(slides.IsOpen);
    }

    // It can be answered while the body is still loading.
    private void OpenStartupPopupWindow()
    {
        OrvalisPopupManager popups = OrvalisPopupManager.instance;
        IsAsking = AwaitsUser = true;
        RememberMyChoiceToggle(false);
        LoadingScreen.instance?.SinkBelow(popups.Owner);
        popups.Open(PopupID.Startup, "on_startup", window =>
        {
            window.SetBackground(OrvalisPopupManager.VeilColorID);
            window.AddTextElement("continue_last_session");
            window.AddSpacerElement(10);
            if (!MustAsk)
            {
                window.AddToggleElement(leftToggle: false, "remember_my_choice", RememberMyChoiceToggle);
            }

            return [new("no", NoButton) { Then = AfterAnswer.StayOpen, ByEscape = Escape }, new("yes", YesButton) { Then = AfterAnswer.StayOpen }];
        }, force: true);
    }

    // It says no as well. But who pressed it in a hurry still finds the last session behind the back arrow.
    private void Escape() => Answer(StartAnew, "No button", Saved.LoadBehind);

    private void Answer(string choice, string report, Action load)
    {
        if (Settings.GetInt(RememberKey) == 1)
        {
            Settings.SetText(ChoiceKey, choice);
        }

        KestruneAnalyticsWrapper.doEventHit("Restore Session Popup", report);
        Close();
        load();
    }
}
