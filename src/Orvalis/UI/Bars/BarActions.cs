/*
 * Carries out button presses that both tool bars share, by passing them on to the popup, account,
 * drawing and notepad managers. SaveView and Email test their obstacles in a fixed order, and the
 * first that applies opens its popup and ends the press. Draw adds a report, a pause of a playing
 * animation and a refresh of the AR button and tray to ToggleDrawing, which the phone's bar also
 * calls by itself.
 */
using Orvalis.Accounts;
using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.UI;

/// <summary>What the same button does on the tablet's bar and on the phone's.</summary>
public static class BarActions
{
    private const string Category = "Anatomy screen Buttons";

    public static void Report(string action) => KestruneAnalyticsWrapper.doEventHit(Category, action);

    public static void Report(string action, bool isOn) =>
        KestruneAnalyticsWrapper.doEventHit(Category, action, isOn ? "On" : "Off");

    /// <summary>Opens the popup that suits where the view on screen came from.</summary>
    public static void SaveView()
    {
        OrvalisPopupManager popups = OrvalisPopupManager.instance;
        if (ARModeController.instance is { arModeOn: true })
        {
            popups.OpenARDisabledFeaturePopupWindow();
            return;
        }

        // The report comes after the AR test, so a press refused in AR mode is not counted, while
        // one that leads to the account prompt is.
        Report("Favorite (saving a Favorite)");
        if (Settings.GetInt(UserAccountManager.PromptedKey) == 0)
        {
            popups.OpenPromptUserAccountPopupWindow();
            return;
        }

        popups.OpenSavePopupForCurrentView();
    }

    /// <param name="offersLink">A link to copy takes the e-mail's place.</param>
    public static void Email(bool offersLink)
    {
        OrvalisPopupManager popups = OrvalisPopupManager.instance;
        if (ARModeController.instance is { arModeOn: true })
        {
            popups.OpenARDisabledFeaturePopupWindow();
        }
        else if (!ServerAddress.IsReachable)
        {
            popups.OpenNoConnectionPopup();
        }
        else if (offersLink)
        {
            // This case stands before the sign-in test because OfferLink makes its own, with a
            // different popup.
            OfferLink();
        }
        else if (!UserAccountManager.Instance.IsUserLoggedIn())
        {
            popups.OpenUserAccountsLogInRequiredForFeaturePopupWindow();
            // The whole method runs again after the sign-in, so AR mode and the connection are
            // tested afresh.
            popups.GoOnOnceSignedIn(() => Email(offersLink));
        }
        else
        {
            KestruneAnalyticsWrapper.doEventHit("Share", "Share: Email");
            guiMenu.instance.EmailButton();
            guiMenu.instance.UpdateButtonAvailability();
        }
    }

    public static void OfferLink()
    {
        if (UserAccountManager.Instance.IsUserLoggedIn())
        {
            SharePopups.CreateLinkToCopy();
        }
        else
        {
            OrvalisPopupManager.instance.OpenPromptUserAccountPopupWindow(skipSaveMessage: true);
        }
    }

    public static void Draw()
    {
        // The mode is read before it is toggled: drawing that is off now is reported as On.
        Report("Draw", isOn: DrawManager.Instance.IsOff());
        ToggleDrawing();
        // The scene is touched while it is playing and not otherwise, since playOrPauseAnimation
        // could start one that is paused.
        if (AnimatedSceneController.instance is { } scene && scene.isPlaying())
        {
            scene.togglePlayPauseButton(false);
            scene.playOrPauseAnimation();
        }

        ARButton.instance?.UpdateFromRotation(false);
        SystemsTray.instance.DetermineActiveState();
    }

    public static void ToggleDrawing()
    {
        DrawManager.Instance.DetermineDrawMode();
        guiMenu.instance.ActivateDrawButton(DrawManager.Instance.IsOff());
    }

    public static void AddNote(Action updateNotepadButton)
    {
        Report("Add Note");
        NotepadManager.instance?.CreateNotepadBox("");
        // Runs after the note is created, because the phone's callback looks for open notepads to
        // decide whether its button stays available.
        updateNotepadButton();
        SystemsTray.instance.DetermineActiveState();
    }
}
