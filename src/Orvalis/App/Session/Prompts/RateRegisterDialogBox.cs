/*
 * Decides from counters in the settings when to ask for a rating, and carries out the answers.
 * OnCreate starts the timer, and from the first frame on each new view raises the view count and
 * checks whether the question is due. Rate and Decline store the running version, which silences
 * the question until the version changes, while Postpone starts the counting again. The class also
 * runs the sign-up for news as plain dialogs, whose reminder dates OnboardingManager keeps.
 */
using Orvalis.Views;

namespace Orvalis.App;

/// <summary>Counts use, and asks for a rating after three days and 25 views: once for each version, and only with a page for it.</summary>
public sealed class RateRegisterDialogBox : Component
{
    public const string rateCounterKey = "_RateCounter";
    public const string rateCounterAppOpenKey = "_RateCounterAppOpen";
    public const string rateTimerKey = "_RateTimer";

    /// <summary>The version for which the user has rated or declined.</summary>
    public const string rateCounterVersionKey = "_RateCounterVersion";

    /// <summary>
    /// Three days are 259,200 seconds: a timer started at 1,000,000 is due from 1,259,200 on. A
    /// missing timer reads as int.MaxValue, which keeps the question from being due.
    /// </summary>
    private const int FewestViews = 25, FewestSeconds = 3 * 24 * 60 * 60;

    private bool lastPauseStatus;

    /// <summary>
    /// After an answer in version 2.0 this stays false for as long as 2.0 runs, and is true again
    /// in 2.1.
    /// </summary>
    public static bool IsActive(string key) => Settings.GetText(key) != AssetStoreAnalytics.appVersion;

    public static bool IsRateActive() => IsActive(rateCounterVersionKey);

    /// <param name="now">In seconds since 1970.</param>
    public static bool IsDue(int now) => IsRateActive() && Settings.GetText(DialogManager.ReviewPageKey) != ""
        && (long)now - Settings.GetInt(rateTimerKey, int.MaxValue) >= FewestSeconds && Settings.GetInt(rateCounterKey) >= FewestViews;

    public static void IncrementRateCounter()
    {
        // Counting comes before the check, so the 25th view can itself bring up the question.
        Count(rateCounterKey);
        CheckRateCounter();
    }

    /// <summary>The views that the start itself opens are no moment to ask.</summary>
    public static void CheckRateCounter()
    {
        if (IsDue(AssetStoreAnalytics.getPOSIXTime()) && LoadingScreen.instance is null)
        {
            OrvalisPopupManager.instance?.OpenAndroidRateUsPopupWindow();
        }
    }

    public static void ResetRateCounter()
    {
        Settings.SetInt(rateCounterKey, 0);
        Settings.SetInt(rateCounterAppOpenKey, 0);
        Settings.SetInt(rateTimerKey, AssetStoreAnalytics.getPOSIXTime());
    }

    public static void DisableRateCounter()
    {
        Settings.SetText(rateCounterVersionKey, AssetStoreAnalytics.appVersion);
        // The timer has to go, not just be zeroed: OnCreate sets it only where it is missing, and
        // so gives the next version its full three days.
        Array.ForEach([rateCounterKey, rateCounterAppOpenKey, rateTimerKey], Settings.Delete);
    }

    /// <summary>
    /// Only the sign of the response counts: above zero is Rate, below is Ignore, and zero is
    /// Remind.
    /// </summary>
    public static void RateUsAnalytics(int response) =>
        KestruneAnalyticsWrapper.doEventHit("Rate Us pop-up", "Rate: " + (response > 0 ? "Rate" : response < 0 ? "Ignore" : "Remind"));

    public static void Rate()
    {
        DialogManager.OpenAppStoreReviewPage();
        DisableRateCounter();
        RateUsAnalytics(1);
    }

    public static void Decline()
    {
        DisableRateCounter();
        RateUsAnalytics(-1);
    }

    public static void Postpone()
    {
        ResetRateCounter();
        RateUsAnalytics(0);
    }

    public static void ResetRegisterCounter() => OnboardingManager.instance.SetRegisterReminderDate();

    public static void StopRegisterCounting() => OnboardingManager.instance.StopRegisterReminderDate();

    /// <summary>The sign-up for news as two plain dialogs.</summary>
    /// <param name="callback">Gets the words of the button that was pressed in the first.</param>
    [Promised]
    public static void LaunchRegisterDialog(Action<string>? callback)
    {
        // The callback is not called in this case.
        if (!MailingList.IsOffered)
        {
            return;
        }

        DialogManager.ShowRegisterDialog("", LocalizationManager.Text("register_email"), "", false, TakeAddress,
            (pressed, remind, _, accept) =>
            {
                // Accepting is passed over here, because TakeAddress stops the reminder and
                // reports for itself.
                if (pressed != accept)
                {
                    (pressed == remind ? (Action)ResetRegisterCounter : StopRegisterCounting)();
                    MailingList.Report(pressed == remind ? "Remind" : "Ignore");
                }

                callback?.Invoke(pressed);
            });
    }

    protected override void OnCreate()
    {
        // An existing timer is kept, or every restart would put the question off by another three
        // days.
        if (IsRateActive() && !Settings.Has(rateTimerKey))
        {
            Settings.SetInt(rateTimerKey, AssetStoreAnalytics.getPOSIXTime());
        }

        CountOpening();
    }

    protected override void OnFirstFrame() => ViewManager.instance.onPrepareForNewView += IncrementRateCounter;

    protected override void OnPauseChanged(bool paused)
    {
        // Must be set before CountOpening, which reads it: a start, a pause and a return count as
        // two, since the pause adds nothing.
        lastPauseStatus = paused;
        CountOpening();
    }

    protected override void OnQuit() => CountOpening();

    private static void Count(string key) => Settings.SetInt(key, Settings.GetInt(key) + 1);

    private static void TakeAddress(string text)
    {
        // An empty text or the bare word "Email" is taken as no address: nothing is posted, and
        // the reminder is set anew.
        if (text is "" or "Email")
        {
            ResetRegisterCounter();
            return;
        }

        MailingList.Post(text, "True", "orvalis_2017_ios", LocalizationManager.Text("englishsearch"));
        StopRegisterCounting();
        MailingList.Report("Register");
    }

    private void CountOpening()
    {
        if (!lastPauseStatus && IsRateActive())
        {
            Count(rateCounterAppOpenKey);
        }
    }
}
