/*
 * Opens the popups of AR mode as extensions of the popup manager. The larger ones pass a function
 * that fills the window and returns its answers; the plain ones only ask with a title, a text and
 * an OK. Choices lead back to ARModeController and ARButton. The options popup also holds the
 * controller's timer while it exists.
 */
namespace Orvalis.AR;

/// <summary>The popups of AR mode.</summary>
public static class ARPopups
{
    public const string AdjustHintIgnoredKey = "adjustModelPopupIgnored";

    public static void OpenARSettingsPopupWindow(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.ARSettings, "augmented_reality_options", window =>
        {
            // Tied to the window's own object, so the timer resumes when that object is destroyed,
            // whichever choice or answer ended the popup.
            window.Owner.Add<TimerPause>();
            PopupDisplayButton Choice(string textID, string icon, bool isColoured, Action action) => window.CreateDisplayButton(
                textID: textID, imgID: icon, imgColorID: isColoured ? "white" : "popup_icons", selectedColor: isColoured,
                linkEvent: () =>
                {
                    // Closes before acting, so that the action does not start beneath its own
                    // popup. ScenePress, for one, ignores presses while a popup is active.
                    window.Close();
                    action();
                });
            // The exit is kept as the window's chief choice and also placed in the row below.
            window.ChiefChoice = Choice("exit_ar_mode", "ar_button_android_white", isColoured: true, Exit);
            AddRow(window, 0, window.ChiefChoice,
                Choice("reposition", "ar_reposition_button", isColoured: false, () => ARModeController.instance?.Reposition()));
            return [PopupAnswer.Cancel with { IsColoured = false }];
        });

    public static void OpenARAdjustModelPopupWindow(this OrvalisPopupManager popups)
    {
        // Nothing is opened over the startup popup, nor once the user has declined the hint for
        // good.
        if (popups.IsOpen(PopupID.Startup) || Settings.GetInt(AdjustHintIgnoredKey) != 0)
        {
            return;
        }

        popups.Open(PopupID.ARAdjustModel, "adjust_the_model", window =>
        {
            // These cells only illustrate the gestures, so they take no presses and have no
            // action.
            PopupDisplayButton Hint(string textID, string icon) =>
                window.CreateDisplayButton(textID: textID, imgID: icon, imgColorID: "popup_icons", interactable: false);
            AddRow(window, 20, Hint("rotate", "finger_rotate"), Hint("scale", "finger_zoom"), Hint("reposition", "finger_pan"));
            window.AddTextElement("ar_adjust_with_mouse", TextStyle.Caption.Size);
            // Only the first answer stores the 1 that the check above looks for. After a plain OK
            // the hint can appear again.
            return [new("dont_show_again", () => Settings.SetInt(AdjustHintIgnoredKey, 1)), PopupAnswer.Ok];
        });
    }

    public static void OpenARCameraRequiredPopupWindow(this OrvalisPopupManager popups) =>
        popups.Ask(PopupID.ARCameraRequired, "ar_camera_required_title", "ar_camera_required_text_android", PopupAnswer.Ok);

    /// <summary>Without a veil, so that the user sees where the camera points.</summary>
    public static void OpenARPlaneDetectionPopupWindow(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.ARPlaneDetection, "having_trouble", window =>
        {
            window.SetBackground("white_zero", interactable: false);
            window.AddTextElement("ar_plane_detection_description");
            window.AddLinkTextElement("help_ar_sheet", ARPrints.OpenARSheet);
            return [PopupAnswer.Ok];
        });

    public static void OpenARDisabledFeaturePopupWindow(this OrvalisPopupManager popups) =>
        popups.Ask(PopupID.ARDisabledFeature, "augmented_reality", "disabled_feature_ar", PopupAnswer.Ok);

    [Promised]
    public static void OpenARIncompatiblePopupWindow(this OrvalisPopupManager popups) =>
        popups.Ask(PopupID.ARIncompatible, "augmented_reality", "augmented_reality_disabled", PopupAnswer.Ok);

    /// <summary>
    /// The padding and the spacing are set on the window's layouts, so they apply to everything in
    /// it and not just to this row.
    /// </summary>
    private static void AddRow(PopupWindow window, float padding, params PopupDisplayButton[] buttons)
    {
        (window.middleAreaLayout.Padding, window.displayBoxVerticalLayout.Spacing) = (new Edges(0, padding), 0);
        window.AddDisplayButtonRow(showLine: false, buttons);
    }

    // The camera may have been lost while the popup was up; then there is nothing to leave.
    private static void Exit()
    {
        KestruneAnalyticsWrapper.doEventHit("AR Options menu", "Exit AR button");
        // ToggleARMode works in both directions, so without this check it could start AR mode
        // again instead of leaving it.
        if (ARModeController.instance is { arModeOn: true })
        {
            ARButton.instance.ToggleARMode();
        }
    }

    /// <summary>Holds the wait for a surface as long as its popup exists, however that is closed.</summary>
    private sealed class TimerPause : Component
    {
        /// <summary>
        /// Pause and resume come in a pair, on creation and on destruction. Each does nothing if
        /// there is no controller at that moment.
        /// </summary>
        protected override void OnCreate() => ARModeController.instance?.PauseTimer();

        protected override void OnDestroy() => ARModeController.instance?.ResumeTimer();
    }
}
