/*
 * Works out from the view's settings, the drawing state, AR and open notepads which buttons to
 * offer, and passes the answers to the buttons. UpdateButtonAvailability refreshes the whole bar
 * and then settles its position; the narrower Update methods refresh just the drawing and notepad
 * buttons. Modes are switched off along the way, so a refresh can change selection and search as
 * well as looks.
 */
using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.Search;

namespace Orvalis.UI;

// Which buttons the view and the drawing state allow. A mode ends when its button is taken away.
public sealed partial class UIBarManager
{
    private static bool IsPlacingPlane => DrawManager.Instance.IsInPositionPlaneMode();

    public bool ShouldDrawButtonBeActive() =>
        ViewSettings.IsFeatureOn(ViewSettings.DRAW)
        && !(ARModeController.arSupported && ARModeController.instance is { arModeOn: true });

    /// <summary>
    /// A missing manager gives null, which counts as having no open notepads.
    /// </summary>
    public bool ShouldNotepadButtonBeActive() =>
        IsOffered(ViewSettings.NOTEPAD) && NotepadManager.instance?.HasOpenNotepads() != true;

    public void UpdateButtonAvailability()
    {
        SystemsTray.instance.DetermineActiveState();
        ShowAvailability(force: !Owner.IsActive);
        if (!fullScreenMode)
        {
            // Without animation this jumps to 0, cutting short a slide under way.
            UniversalAppMaster.instance.StartRoutine(WaitToMoveInForHideMenus(animate: false));
        }
        else if (!ViewSettings.IsFeatureOn(ViewSettings.HIDE_MENU_BUTTON))
        {
            // Without that button there would be no way back to the menus.
            ShowMenusByButton();
        }
    }

    public void UpdateDrawButton() => ShowDrawAvailability(force: false);

    public void UpdateNotepadButton() => notepadToggle.Offer(ShouldNotepadButtonBeActive(), force: false);

    public void UpdateNotesAndDraw()
    {
        UpdateNotepadButton();
        UpdateDrawButton();
    }

    private static bool IsOffered(string feature) => ViewSettings.IsFeatureOn(feature) && !IsPlacingPlane;

    /// <summary>
    /// Stricter than IsOffered: drawing must be off altogether, not merely past the placing of its
    /// plane.
    /// </summary>
    private static bool IsTapModeOffered(string feature) => ViewSettings.IsFeatureOn(feature) && DrawManager.Instance.IsOff();

    private void ShowAvailability(bool force)
    {
        ShowDrawAvailability(force);
        notepadToggle.Offer(ShouldNotepadButtonBeActive(), force);

        bool canSearch = IsOffered(ViewSettings.ANATOMY_SEARCH);
        if (!canSearch)
        {
            CloseSearch();
        }

        searchToggle.Offer(canSearch, force);

        bool canMultiSelect = IsTapModeOffered(ViewSettings.MULTISELECT);
        // The button is asked before Offer changes it, so this sees its state from before the
        // refresh.
        if (!canMultiSelect || !multiSelectToggle.IsActive())
        {
            SelectionFunctions.instance.ForceMultiSelect = false;
        }

        multiSelectToggle.Offer(canMultiSelect, force);

        bool canDissect = IsTapModeOffered(ViewSettings.DISSECT);
        // Can only end the mode: false stays false even when dissecting is allowed.
        Main_ZQ.instance.MultiHideMode &= canDissect;
        dissectToggle.Offer(canDissect, force);

        favoritesToggle.Offer(IsOffered(ViewSettings.SAVE_VIEW), force);
        saveToPhotosButton.Require<AnimatedButton>().Offer(IsOffered(ViewSettings.SAVE_NOTECARD), force);
        shareToggle.Offer(IsOffered(ViewSettings.EMAIL_OR_SHARE), force);
    }

    private void ShowDrawAvailability(bool force)
    {
        // Unlike the other buttons, this one does not depend on IsPlacingPlane, so placing a plane
        // does not withdraw it.
        drawToggle.Offer(ShouldDrawButtonBeActive(), force);
        drawToggle.ShowState(!DrawManager.Instance.IsOff(), force);
    }
}
