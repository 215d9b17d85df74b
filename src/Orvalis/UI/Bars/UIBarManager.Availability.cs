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

    public bool ShouldNotepadButtonBeActive() =>
        IsOffered(ViewSettings.NOTEPAD) && NotepadManager.instance?.HasOpenNotepads() != true;

    public void UpdateButtonAvailability()
    {
        SystemsTray.instance.DetermineActiveState();
        ShowAvailability(force: !Owner.IsActive);
        if (!fullScreenMode)
        {
            UniversalAppMaster.instance.StartRoutine(WaitToMoveInForHideMenus(animate: false));
        }
        else if (!ViewSettings.IsFeatureOn(ViewSettings.HIDE_MENU_BUTTON))
        {
            // Without that button there would be no way back to the menus.
            ShowMenusByButton(fromDeepLink: false);
        }
    }

    public void UpdateDrawButton() => ShowDrawAvailability(force: false);

    public void UpdateNotepadButton() => Offer(notepadToggle, ShouldNotepadButtonBeActive(), force: false);

    public void UpdateNotesAndDraw()
    {
        UpdateNotepadButton();
        UpdateDrawButton();
    }

    private static bool IsOffered(string feature) => ViewSettings.IsFeatureOn(feature) && !IsPlacingPlane;

    private static bool IsTapModeOffered(string feature) => ViewSettings.IsFeatureOn(feature) && DrawManager.Instance.IsOff();

    private static void Offer(AnimatedButton button, bool isAvailable, bool force) => button.Offer(isAvailable, force);

    /// <summary>Leaves a disabled switch alone.</summary>
    private void Show(AnimatedButton toggle, bool isOn)
    {
        if (!toggle.IsActive())
        {
            return;
        }

        if (isOn)
        {
            toggle.TurnOn(force: !Owner.IsActive);
        }
        else
        {
            toggle.TurnOff(force: !Owner.IsActive);
        }
    }

    private void ShowAvailability(bool force)
    {
        ShowDrawAvailability(force);
        Offer(notepadToggle, ShouldNotepadButtonBeActive(), force);

        bool canSearch = IsOffered(ViewSettings.ANATOMY_SEARCH);
        if (!canSearch)
        {
            CloseSearch();
        }

        Offer(searchToggle, canSearch, force);

        bool canMultiSelect = IsTapModeOffered(ViewSettings.MULTISELECT);
        if (!canMultiSelect || !multiSelectToggle.IsActive())
        {
            SelectionFunctions.instance.ForceMultiSelect = false;
        }

        Offer(multiSelectToggle, canMultiSelect, force);

        bool canDissect = IsTapModeOffered(ViewSettings.DISSECT);
        Main_ZQ.instance.MultiHideMode &= canDissect;
        Offer(dissectToggle, canDissect, force);

        Offer(favoritesToggle, IsOffered(ViewSettings.SAVE_VIEW), force);
        Offer(saveToPhotosButton.Require<AnimatedButton>(), IsOffered(ViewSettings.SAVE_NOTECARD), force);
        Offer(shareToggle, IsOffered(ViewSettings.EMAIL_OR_SHARE), force);
    }

    private void ShowDrawAvailability(bool force)
    {
        if (!ShouldDrawButtonBeActive())
        {
            drawToggle.Disable(force);
        }
        else if (DrawManager.Instance.IsOff())
        {
            drawToggle.TurnOff(force);
        }
        else
        {
            drawToggle.TurnOn(force);
        }
    }
}
