/*
 * Carries out the presses on the main menu's bar and decides which of its buttons can be used.
 * ListenToButtons joins the buttons to the handlers, most of which pass the work to another
 * manager and report an analytics event. Availability is not watched here:
 * UpdateButtonAvailability has to be called after a change in the menu, the drawing mode or the
 * view settings. The event names depend on isOpen, as the same buttons serve the open menu and the
 * bar.
 */
using Orvalis.Accounts;
using Orvalis.Drawing;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.Menus;

// What the bar's buttons do, and when they can be used.
public sealed partial class MainMenuScreen
{
    private const float SpinSeconds = 0.5f;

    /// <summary>Whether this bar offers undo, redo and refresh.</summary>
    public bool HasHistoryButtons => IsTablet;

    /// <summary>None on a phone.</summary>
    public AnimatedButton? hideMenusButton => bottomBar.hideMenusButton;

    /// <summary>
    /// Shared by undo, redo and refresh, so that they go out of use together while the menu is open
    /// or drawing is on.
    /// </summary>
    private bool MayChangeModel => !isOpen && DrawManager.Instance.IsOff();

    public void UpdateButtonAvailability()
    {
        UpdateHistoryButtons();
        bottomBar.refreshButton?.Offer(MayChangeModel && ViewSettings.IsFeatureOn(ViewSettings.REFRESH));
        // Does not use MayChangeModel: drawing alone leaves this button on offer, and just the
        // position plane mode takes it away.
        hideMenusButton?.Offer(
            !isOpen && ViewSettings.IsFeatureOn(ViewSettings.HIDE_MENU_BUTTON) && !DrawManager.Instance.IsInPositionPlaneMode());
    }

    public void UpdateHistoryButtons()
    {
        // Two levels: when history is barred or the feature is off, both buttons are turned off
        // completely; otherwise each follows whether there is a step to take.
        if (MayChangeModel && ViewSettings.IsFeatureOn(ViewSettings.HISTORY_ARROWS))
        {
            bottomBar.undoButton?.Offer(HistoryManager.instance.ShouldUndoBeAvailable());
            bottomBar.redoButton?.Offer(HistoryManager.instance.ShouldRedoBeAvailable());
        }
        else
        {
            bottomBar.undoButton?.TurnCompletelyOff();
            bottomBar.redoButton?.TurnCompletelyOff();
        }
    }

    public void AnimateRefreshButton()
    {
        // Does nothing on a bar without a refresh button.
        if (bottomBar.refreshButton?.image?.Owner is { } icon)
        {
            // One even turn in half a second, clockwise because of the minus sign: 90 becomes -90,
            // and the final 360 becomes 0, so the icon ends upright. The routine belongs to
            // UniversalAppMaster and not to this screen.
            UniversalAppMaster.instance.StartRoutine(Easing.Move(
                0, 360, SpinSeconds, share => share, angle => icon.LocalEulerAngles = new Vector3(0, 0, -(angle % 360))));
        }
    }

    public void HideMenusButton([Promised] bool fromDeepLink = false)
    {
        // An open anatomy search is closed before the bars are switched.
        if (AnatomySearchScreen.instance is { } search && search.IsOpen())
        {
            search.Close();
        }

        UIBarManager.instance?.FullScreenButton(fromDeepLink);
    }

    public void SearchButton()
    {
        SearchScreen.instance?.AnimateIn();
        KestruneAnalyticsWrapper.doEventHit(isOpen ? "Main screen controls" : "Top bar", isOpen ? "Search" : "Content Search");
    }

    public void RefreshButton()
    {
        // The model is refreshed before the open search, which has its own Refresh.
        guiMenu.instance.refreshButton();
        AnimateRefreshButton();
        AnatomySearchScreen.instance?.Refresh();
        KestruneAnalyticsWrapper.doEventHit("Top bar", "Refresh: Top bar");
    }

    public void SettingsButton()
    {
        OrvalisContentDrivenListManager.instance.OpenSettingsWindow();
        SettingsAnalytics();
    }

    public void SettingsAnalytics() =>
        KestruneAnalyticsWrapper.doEventHit(isOpen ? "Menu screen controls" : "Top bar", "Settings");

    public void HelpButton()
    {
        OrvalisContentDrivenListManager.instance.OpenHelpWindow();
        KestruneAnalyticsWrapper.doEventHit(isOpen ? "Menu screen controls" : "Top bar", isOpen ? "Help Center" : "Help");
    }

    public void LeaveHelp() => bottomBar.helpToggle.TurnOff();

    public void ShareLinkButton() => OrvalisPopupManager.instance.OpenLaunchShareLinkPopup();

    public void UI_Undo()
    {
        HistoryManager.instance.Undo();
        KestruneAnalyticsWrapper.doEventHit("History", "History: Undo");
    }

    public void UI_Redo()
    {
        HistoryManager.instance.Redo();
        KestruneAnalyticsWrapper.doEventHit("History", "History: Redo");
    }

    /// <summary>
    /// The buttons reached with "?." can be missing from a bar, while the others must exist or this
    /// throws.
    /// </summary>
    private void ListenToButtons()
    {
        bottomBar.menuButton?.OnClick(() => UIBarManager.instance?.UI_MenuButton());
        bottomBar.menuToggle.OnClick(() => MenuButton());
        bottomBar.searchButton.OnClick(SearchButton);
        bottomBar.undoButton?.OnClick(UI_Undo);
        bottomBar.refreshButton?.OnClick(RefreshButton);
        bottomBar.redoButton?.OnClick(UI_Redo);
        bottomBar.sharelinkButton.OnClick(ShareLinkButton);
        bottomBar.settingsButton.OnClick(SettingsButton);
        bottomBar.helpToggle.OnClick(HelpButton);
        // Wrapped in a lambda because a method with an optional parameter does not convert to a
        // plain Action; a press thus counts as not coming from a deep link.
        hideMenusButton?.OnClick(() => HideMenusButton());
    }
}
