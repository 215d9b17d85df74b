/*
 * Picks the slideshow that is due at the start from the stored settings, opens slideshows on the
 * screen controller and carries out the action names that slides hand back. OnFirstFrame begins to
 * read the pictures of the due show, then waits for the screen and the texts before
 * ShowStartupPanel opens it. Other shows come in through activateOnboardingForTopic or
 * loadOnboardTopic. The screen calls PerformSlideAction when a slide has an action or the last
 * slide is passed, and that in turn pages or closes the screen.
 */
using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Input;
using Orvalis.Menus;

namespace Orvalis.App;

/// <summary>Decides when a slideshow shows, does what its slides ask for, and keeps the body from being drawn behind it.</summary>
public sealed class OnboardingManager : Manager<OnboardingManager>
{
    /// <summary>When to ask again about the mailing list, in seconds since 1970.</summary>
    public const string ReminderKey = "register_reminder_time_seconds";

    private const string SeenKey = "startup_onboarding", VersionKey = "last_onboarding_version";
    private const string SignUpOfferedKey = "onboarding_called_register_popup";
    /// <summary>
    /// A missing reminder date is read as NoReminder too, so "never set" and "stopped" are one and
    /// the same case.
    /// </summary>
    private const int NoReminder = int.MaxValue, SecondsInDay = 24 * 60 * 60;

    /// <summary>
    /// Set only while a popup opened by a slide awaits its answer, so that closing a reminder's
    /// popup turns no slide.
    /// </summary>
    private bool registrationFromOnboarding;

    /// <summary>Days from "remind me" to the reminder.</summary>
    public int registerReminderLength { get; set; } = 15;

    public bool initialized { get; private set; }

    public OnboardTopic? currentTopic { get; private set; }

    /// <summary>
    /// Read on first use and then kept, so a list that changes later is not seen.
    /// </summary>
    public IReadOnlyDictionary<string, TopicIndex> topicsByOnboardingID => field ??= ReadIndex();

    /// <summary>
    /// The screen must exist by the time this is used; WaitForScreen sees to that for the startup
    /// show.
    /// </summary>
    private static OnboardingScreenController Slides => OnboardingScreenController.instance!;

    /// <summary>
    /// A missing first-run setting reads as 1, so only a stored 0 counts as viewed.
    /// </summary>
    public static bool HasFirstTimeOnboardingBeenViewed() =>
        Settings.GetInt(SeenKey) == 1 || Settings.GetInt(Constants.FirstTimeRunningAppSettingKey, 1) == 0;

    /// <summary>The entry ID of the slideshow that is due; empty for none. A start that is sent to a view leaves it for the next.</summary>
    public static string GetOnboardingToLaunchAtStartup()
    {
        // The order matters: the first-time show is tested before the version, because a new user
        // has no stored version either and would otherwise get the new-version show.
        string due = UniversalAppMaster.instance is { Options.GoesStraightToView: true } ? ""
            : !HasFirstTimeOnboardingBeenViewed() ? AppDataRootManager.GetFirstTimeOnboardingStartupEntryID()
            : Settings.GetText(VersionKey) == AssetStoreAnalytics.appVersion ? ""
            : AppDataRootManager.GetNewVersionOnboardingStartupEntryID();
        // A show that cannot be read counts as not due, so closing a screen stores nothing for it
        // and the next start tries it again.
        if (due == "" || OnboardTopic.Load(due) is not null)
        {
            return due;
        }

        Log.Once(LogLevel.Warning, $"The slideshow {ContentPaths.Slideshow(due)} cannot be read; the start goes on without it.");
        return "";
    }

    /// <summary>
    /// Worked out anew from the settings on each call, so it turns false as soon as
    /// OnCloseStartupOnboarding has run.
    /// </summary>
    public static bool IsOnboardingRequiredAtStartup() => GetOnboardingToLaunchAtStartup() != "";

    public static void OnCloseStartupOnboarding()
    {
        // Both are stored whichever show was seen. With SeenKey alone, a new user who closed the
        // first-time show would get the new-version show at the next start.
        Settings.SetInt(SeenKey, 1);
        Settings.SetText(VersionKey, AssetStoreAnalytics.appVersion);
    }

    public static void linkToHelpSite()
    {
        Report("Support Forum");
        Browser.Open(Settings.GetText(OrvalisContentDrivenListManager.HelpSiteKey).TrimEnd('/') + "/hc/en-us/requests/new");
    }

    public bool IsInitialized() => initialized;

    public void ShowStartupPanel()
    {
        if (GetOnboardingToLaunchAtStartup() is { Length: > 0 } due)
        {
            loadOnboardTopic(due, skippable: false);
        }

        // Set even when no show was due: it means that the question is settled, not that a
        // slideshow is open.
        initialized = true;
    }

    /// <summary>An unknown topic opens nothing.</summary>
    public void activateOnboardingForTopic(string topicID, bool skippable)
    {
        if (topicsByOnboardingID.TryGetValue(topicID, out TopicIndex? topic))
        {
            loadOnboardTopic(topic.file, skippable);
        }
    }

    public void loadOnboardTopic(string fileName, bool skippable)
    {
        if (OnboardTopic.Load(fileName) is { } topic)
        {
            // The topic stays in currentTopic after the screen has closed, until another one
            // replaces it.
            Slides.OpenWithTopic(currentTopic = topic, skippable);
        }
    }

    /// <summary>The camera starts out drawing nothing; this is what first lets the body show.</summary>
    public void checkModelRendering() => enabledModelRendering(OnboardingScreenController.instance is not { IsCovering: true });

    public void enabledModelRendering(bool render)
    {
        bool isMale = GenderController.instance.IsGenderMale();
        // A mask of 0 draws no layer at all; otherwise the present gender picks the layers. The
        // light gets the same mask without the glass body's bit.
        int cameraMask = !render ? 0 : isMale ? Layers.MaleCameraMask : Layers.FemaleCameraMask;
        ObjectInspectionCamera.instance.mainCamera.CullingMask = cameraMask;
        ObjectInspectionCamera.instance.mainLight.CullingMask = cameraMask & ~(1 << Layers.GlassBody);
        ARModeController.instance?.SetARCullingMask(cameraMask);
    }

    /// <summary>A reminder that is due comes once, when the start has no question of its own left.</summary>
    public void CheckRegisterReminder()
    {
        int due = Settings.GetInt(ReminderKey, NoReminder);
        if (due != NoReminder && AssetStoreAnalytics.getPOSIXTime() >= due && MailingList.IsOffered)
        {
            StartRoutine(Remind());
        }
    }

    /// <summary>
    /// With the default of 15 days this adds 15 * 86400 = 1,296,000 seconds to the present time.
    /// </summary>
    public void SetRegisterReminderDate() =>
        Settings.SetInt(ReminderKey, AssetStoreAnalytics.getPOSIXTime() + registerReminderLength * SecondsInDay);

    public void StopRegisterReminderDate() => Settings.SetInt(ReminderKey, NoReminder);

    public void FinishFromRegistrationPopup()
    {
        if (registrationFromOnboarding)
        {
            registrationFromOnboarding = false;
            Slides.StopWaitingForRegistrationCallback();
        }
    }

    /// <summary>An unknown action leaves the slideshow where it is.</summary>
    public void PerformSlideAction(string callback)
    {
        Log.Info("PerformSlideAction: " + callback);
        switch (callback)
        {
            // These guarded cases must stand before the plain ones below. A startup show goes on
            // where another would end, and the sign-up is passed over once it has been offered.
            case "end_if_not_startup" when IsOnboardingRequiredAtStartup():
            case "newsletter_popup" when Settings.GetInt(SignUpOfferedKey) != 0 || !MailingList.IsOffered:
                // Without ignoreCallback the screen would read the same slide's action and call
                // back here without end. On the last slide it comes back as "end" instead.
                Slides.GoToNextSlide(ignoreCallback: true);
                break;
            case "newsletter_popup":
                // The flag lets FinishFromRegistrationPopup tell this popup from a reminder's, and
                // the wait keeps the slides from turning until then.
                registrationFromOnboarding = true;
                Settings.SetInt(SignUpOfferedKey, 1);
                OrvalisPopupManager.instance.OpenRegistrationPopupWindow();
                Slides.StartWaitingForRegistrationCallback();
                break;
            case "end" or "end_if_not_startup":
                Report("Got it");
                Slides.Close(animate: true);
                break;
        }
    }

    internal static void Report(string action) =>
        KestruneAnalyticsWrapper.doEventHit("Onboarding", "Onboarding Screen", action + " (Onboarding)");

    protected override void OnFirstFrame()
    {
        if (GetOnboardingToLaunchAtStartup() is { Length: > 0 } due && OnboardTopic.Load(due) is { } topic)
        {
            OnboardingSlideController.ReadPicturesAhead(topic);
        }

        StartRoutine(WaitForScreen());
    }

    private static Dictionary<string, TopicIndex> ReadIndex()
    {
        Dictionary<string, TopicIndex> index = [];
        foreach (string file in ContentfulReferenceLinkJSON.EntryIDs(OnboardingListJSON.Load(ContentPaths.OnboardingList)?.fields.slideshows))
        {
            if (OnboardingSlideshowJSON.Load(ContentPaths.Slideshow(file))?.fields is { id: { } id } record)
            {
                /// <summary>
                /// Where two records share an ID, the first in the list wins.
                /// </summary>
                index.TryAdd(id, new TopicIndex(id, record.helpTitleLink ?? "", file, record.hiddenFromHelpMenu));
            }
        }

        return index;
    }

    private IEnumerator WaitForScreen()
    {
        yield return Wait.Until(() => OnboardingScreenController.instance is { doneLoading: true } && LocalizationManager.instance.uiReady);
        ShowStartupPanel();
    }

    private IEnumerator Remind()
    {
        yield return Wait.Until(() => LoadingScreen.instance is null);
        // Cleared before the popup opens, so that a new date stored from then on is not wiped out.
        StopRegisterReminderDate();
        OrvalisPopupManager.instance.OpenRegistrationPopupWindow();
    }
}
