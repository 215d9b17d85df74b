using System.Globalization;
using Orvalis.Accounts;
using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.App;

// Saving a picture and sending an e-mail. Both clear the screen, hand the work on, and put the screen back however it ends.
public sealed partial class guiMenu
{
    public const string CaptureNameKey = "_saveScreenString";
    public const string CaptureFinishedKey = "_saveScreenshotFinished";
    public const string CaptureFailedKey = "_saveScreenshotFailed";

    /// <summary>1 when pictures may be saved, -1 or missing while that is not known.</summary>
    public const string PhotoAccessKey = "_photoAuthorizedStatus";

    public const string EmailFinishedKey = "_emailFinished";

    /// <summary>The link that goes into the e-mail.</summary>
    public const string EmailLinkKey = "_shareLink";

    /// <summary>How long the server may take over the link for an e-mail before the controls come back without it.</summary>
    private const float EmailPatienceSeconds = 45;

    private string screenshotName = "";
    private bool acceptedScreenshotName;
    private bool isScreenCleared;
    private double emailBegan;

    /// <summary>A picture or an e-mail is under way.</summary>
    public bool tookScreenshot { get; private set; }

    public bool emailScreenshot { get; private set; }

    /// <summary>False when it does not start: pictures may not be saved, or one is under way.</summary>
    public bool SaveToPhotosButton()
    {
        if (Settings.GetText("_photoAuthorizedText") is { Length: > 0 } refusalID)
        {
            DialogManager.showAlertWithTitleMessageAndButtons(
                LocalizationManager.Text(Settings.GetText("_photoAuthorizedTitle")), LocalizationManager.Text(refusalID),
                [LocalizationManager.Text("ok")]);
            return false;
        }

        if (tookScreenshot)
        {
            return false;
        }

        if (ARModeController.instance is { arModeOn: true } room)
        {
            room.PauseAR();
        }

        Settings.SetInt(Spinner.MailboxKey, 1);
        (tookScreenshot, acceptedScreenshotName, screenshotName) = (true, true, "");
        ClearScreen(true);
        return true;
    }

    /// <summary>Has the server keep the view on screen, and then starts an e-mail with the link to it.</summary>
    public void EmailButton()
    {
        ViewNavigationController.UpdateViewNavigatorData();
        if (tookScreenshot || ViewNavigationController.instance?.GetCurrentViewSeriesQuickview() is not { } view)
        {
            return;
        }

        (tookScreenshot, emailScreenshot, emailBegan) = (true, true, Clock.RealTime);
        Settings.SetInt(EmailFinishedKey, 0);
        ClearScreen(true);
        EmailAndScreenshotFunctions.TakeEmailPicture();
        ShareableContentDatabaseManager.Instance.SaveShareLink(
            ShareableContent.ForLink(view),
            link =>
            {
                Settings.SetText(EmailLinkKey, link);
                EmailAndScreenshotFunctions.OpenEmailComposer();
            },
            () =>
            {
                Settings.SetInt(EmailFinishedKey, 1);
                OrvalisPopupManager.instance.TryAgainIfAskedToSignIn(EmailButton);
            });
    }

    /// <summary>Has the next frame announce a saved view of that name.</summary>
    [Promised]
    public void FavoritesSaved(string val) => (tookScreenshot, screenshotName) = (true, val);

    /// <summary>A window does not turn by itself, so there is nothing to lock.</summary>
    public void AdjustAutoRotate(bool shouldBlockScreenFlips) => Log.Info($"ADJUST AUTOROTATE! {shouldBlockScreenFlips}");

    private static void ForgetCapture()
    {
        Settings.SetText(CaptureNameKey, "");
        Settings.SetInt(CaptureFinishedKey, 0);
        Settings.SetInt(CaptureFailedKey, 0);
    }

    private void StepCapture()
    {
        if (Settings.GetInt(CaptureFinishedKey) == 1 || screenshotName != "")
        {
            FinishCapture();
        }
        else if (acceptedScreenshotName)
        {
            acceptedScreenshotName = false;
            string now = DateTime.Now.ToString(CultureInfo.InvariantCulture).Replace('/', '-').Replace(':', '.');
            Settings.SetText(CaptureNameKey, "Screen Shot " + now);
            EmailAndScreenshotFunctions.SaveScreenshotToDevice();
        }
    }

    private void FinishCapture()
    {
        bool isPicture = Settings.GetText(CaptureNameKey) != "";
        int access = Settings.GetInt(PhotoAccessKey, -1);
        if (isPicture && access == -1)
        {
            return;
        }

        SlidingAlertManager alerts = SlidingAlertManager.instance;
        alerts.StartRoutine(!isPicture ? alerts.FavoriteSavedAlert(screenshotName, null)
            : access == 1 && Settings.GetInt(CaptureFailedKey) == 0 ? alerts.ScreenshotSavedAlert()
            : alerts.GenericAlertFromBottomRight("message_image_not_saved", "alert_red"));
        if (ARModeController.instance is { arModeOn: true } room && DrawManager.Instance.IsOff())
        {
            room.ResumeAR();
        }

        Settings.SetInt(Spinner.MailboxKey, -1);
        ForgetCapture();
        (tookScreenshot, screenshotName) = (emailScreenshot, "");
        ClearScreen(emailScreenshot);
    }

    private void StepEmail()
    {
        bool isOverdue = Clock.RealTime - emailBegan > EmailPatienceSeconds;
        if (!emailScreenshot || (Settings.GetInt(EmailFinishedKey) != 1 && !isOverdue))
        {
            return;
        }

        Settings.SetInt(EmailFinishedKey, 0);
        tookScreenshot = emailScreenshot = shareLinkVersionFlag = false;
        ClearScreen(false);
        UpdateButtonAvailability();
    }

    // The dots count their hidings, so each must be ended exactly once.
    private void ClearScreen(bool isCleared)
    {
        if (isCleared != isScreenCleared)
        {
            isScreenCleared = isCleared;
            ShowTaps.instance?.DisableForScreenshot(isCleared);
            BottomBarIPhone.instance?.Owner.SetActive(!isCleared);
        }
    }
}
