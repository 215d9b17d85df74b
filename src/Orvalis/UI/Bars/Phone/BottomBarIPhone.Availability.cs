/*
 * Decides which of the phone bar's buttons can be used, from the features of the current view and
 * the state of drawing, notes and history. UpdateButtonAvailability is the full refresh and calls
 * the narrower updates, which other code also calls when just their part has changed. The states
 * shown on the switches are read from the managers, so a mode must be changed before its button is
 * updated.
 */
using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.UI;

// Which buttons the view and the drawing state allow.
public sealed partial class BottomBarIPhone
{
    /// <summary>
    /// The tools button is offered as long as at least one of these features is on.
    /// </summary>
    private static readonly string[] ToolFeatures =
    [
        ViewSettings.SAVE_VIEW, ViewSettings.SAVE_NOTECARD, ViewSettings.MULTISELECT, ViewSettings.DRAW, ViewSettings.NOTEPAD,
        ViewSettings.GENDER_TOGGLE,
    ];

    private static bool IsPlacingPlane => DrawManager.Instance.IsInPositionPlaneMode();

    public void UpdateButtonAvailability(bool force = false)
    {
        SystemsTray.instance.DetermineActiveState();
        anatomySearchButton.Offer(Has(ViewSettings.ANATOMY_SEARCH), force);
        multiSelectButton.Offer(Has(ViewSettings.MULTISELECT), force);
        multiHideButton.Offer(Has(ViewSettings.DISSECT), force);
        // This can end hiding but not start it: a view without the feature turns true into false,
        // and false stays false. It comes before UpdateMultiSelectToggles, which shows the result.
        Main_ZQ.instance.MultiHideMode &= Has(ViewSettings.DISSECT);
        annotateButton.Offer(Has(ViewSettings.DRAW) || Has(ViewSettings.NOTEPAD), force);
        historyButton.Offer(Has(ViewSettings.HISTORY_ARROWS) || Has(ViewSettings.REFRESH), force);
        refreshButton.Offer(Has(ViewSettings.REFRESH), force);
        toolsButton.Offer(ToolFeatures.Any(Has), force);
        saveViewButton.Offer(Has(ViewSettings.SAVE_VIEW) && !IsPlacingPlane, force);
        saveNoteButton.Offer(Has(ViewSettings.SAVE_VIEW) && !IsPlacingPlane, force);
        shareButton.Offer(Has(ViewSettings.EMAIL_OR_SHARE) && !IsPlacingPlane, force);
        emailButton.Offer(Has(ViewSettings.EMAIL_OR_SHARE), force);
        emailButton2.Offer(Has(ViewSettings.EMAIL_OR_SHARE), force);
        fullScreenButton.Offer(Has(ViewSettings.HIDE_MENU_BUTTON), force);
        UpdateHistoryButtons();
        UpdateMultiSelectToggles();
        UpdateDrawButton();
        UpdateNotepadButton();

        // Without that button there would be no way back to the menus.
        if (inFullScreenMode && !Has(ViewSettings.HIDE_MENU_BUTTON))
        {
            // The toggle clears inFullScreenMode as its slide begins, so another refresh during
            // the slide does not toggle again.
            FullScreenToggle();
        }
    }

    public void UpdateHistoryButtons()
    {
        // These two depend on the history and not on a feature of the view.
        undoButton.Offer(HistoryManager.instance.ShouldUndoBeAvailable());
        redoButton.Offer(HistoryManager.instance.ShouldRedoBeAvailable());
    }

    public void UpdateDrawButton()
    {
        bool isInRoom = ARModeController.arSupported && ARModeController.instance is { arModeOn: true };
        // Drawing is not offered in AR mode, even when the view has the feature.
        drawButton.Offer(Has(ViewSettings.DRAW) && !isInRoom);
        drawButton.ShowState(!DrawManager.Instance.IsOff());
    }

    [Promised]
    public void TurnOnDrawButton() => drawButton.TurnOn();

    /// <summary>
    /// Changes the look of the button and leaves the drawing mode alone.
    /// </summary>
    public void TurnOffDrawButton() => drawButton.ShowState(isOn: false);

    [Promised]
    public void DisableDrawButton() => drawButton.Disable();

    /// <summary>
    /// Comparing with true lets a missing notepad manager count as having no open notes, so the
    /// button can still be offered.
    /// </summary>
    public void UpdateNotepadButton() => addNotepadButton.Offer(
        Has(ViewSettings.NOTEPAD) && NotepadManager.instance?.HasOpenNotepads() != true && !IsPlacingPlane);

    /// <summary>
    /// The mode passed in is not read; the refresh asks the DrawManager itself.
    /// </summary>
    public void UpdateFromDrawingChange(DrawingMode mode) => UpdateButtonAvailability();

    /// <summary>The switches are set from the modes, so the two cannot disagree.</summary>
    public void UpdateMultiSelectToggles()
    {
        multiSelectButton.ShowState(SelectionFunctions.instance.MultiSelect);
        multiHideButton.ShowState(Main_ZQ.instance.MultiHideMode);
    }

    /// <summary>Ends drawing.</summary>
    public void ExitAnnotateState()
    {
        if (!DrawManager.Instance.IsOff())
        {
            // Draw toggles, so it may run here just because drawing is on; without the test above,
            // leaving the sub-bar would start drawing. AnimateToState calls this method when it
            // leaves Annotate and Share for another sub-bar.
            Draw();
            TurnOffDrawButton();
            guiMenu.instance.ActivateDrawButton(false);
        }

        SystemsTray.instance.DetermineActiveState();
        ARButton.instance?.UpdateFromRotation(false);
    }

    private static bool Has(string feature) => ViewSettings.IsFeatureOn(feature);
}
