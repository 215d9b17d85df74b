/*
 * Registers the canvas screens, each with its slot, template path and builder, and then connects
 * them to the rest of the program. The hooks for clean pictures, keyboard input and links look up
 * their singletons when they run, so Build does not need the screens to exist yet. The two
 * back-key handlers return true when they have used the key and false when there was nothing for
 * them to do.
 */
using Orvalis.Accounts;
using Orvalis.Input;
using Orvalis.Menus;

namespace Orvalis.UI;

/// <summary>Puts the tool bar, the popups and the alerts on the canvas.</summary>
public static class InterfaceSetup
{
    public static void Build(SceneObject managers)
    {
        CanvasScreens.Add(ScreenSlot.TemporaryParent, TemporaryUIParent.TemplatePath, TemporaryUIParent.Template);
        CanvasScreens.Add(ScreenSlot.LeftUnsafeArea, LeftUnsafeAreaManager.TemplatePath, LeftUnsafeAreaManager.Template);
        CanvasScreens.Add(ScreenSlot.ToolBar, ToolBarTemplate.Path, ToolBarTemplate.Build, ShownOn.Tablet);
        CanvasScreens.Add(ScreenSlot.Popups, OrvalisPopupManager.TemplatePath, OrvalisPopupManager.Template);
        CanvasScreens.Add(ScreenSlot.Alerts, SlidingAlertManager.TemplatePath, SlidingAlertManager.Template);
        CanvasScreens.Add(ScreenSlot.Tooltips, TooltipManager.TemplatePath, TooltipManager.Template);
        CanvasScreens.Add(ScreenSlot.BorderIndicator, BorderIndicator.TemplatePath, BorderIndicator.Template);
        CanvasScreens.Add(ScreenSlot.Spinner, Spinner.TemplatePath, Spinner.Template);
        // The switch sits on the managers object, because the spinner's own object is inactive
        // while hidden and could not wake itself.
        managers.Add<SpinnerSwitch>();
        CleanPicture.LeaveOut(() =>
        [
            UIBarManager.instance?.Owner, OrvalisPopupManager.instance?.Owner, SlidingAlertManager.instance?.Owner,
            Spinner.instance?.Owner, BorderIndicator.instance?.Owner,
        ]);
        UIDetection.KeepKeysFor(() => OrvalisPopupManager.instance is { IsCoveringScreen: true });
        // FindAll returns a new list, so a window may leave activePopupWindows while it is being
        // cancelled without upsetting the loop.
        guiMenu.LeaveForLink(() => OrvalisPopupManager.instance.activePopupWindows
            .FindAll(window => window.AsksAboutView).ForEach(window => window.Cancel()));
        guiMenu.LeaveForLink(() => UIBarManager.instance?.EnterSpotlight());
        AndroidBackButtonManager.Add(BackKeyRule.Popups, CancelFrontPopup);
        AndroidBackButtonManager.Add(BackKeyRule.HiddenMenus, ShowMenus);
    }

    /// <summary>
    /// Asks the tablet's bar first and then the phone's, and brings the menus back through the
    /// button handler of whichever has hidden them.
    /// </summary>
    private static bool ShowMenus()
    {
        if (UIBarManager.instance is { fullScreenMode: true })
        {
            MainMenuScreen.instance.HideMenusButton();
            return true;
        }

        if (BottomBarIPhone.instance is { inFullScreenMode: true } bar)
        {
            bar.FullScreenButton();
            return true;
        }

        return false;
    }

    private static bool CancelFrontPopup()
    {
        if (OrvalisPopupManager.instance is not { } popups || !popups.HasActivePopups())
        {
            return false;
        }

        if (popups.FrontWindow is { ControlTookTheKeys: false } front)
        {
            front.Cancel();
        }

        // The key counts as used even when the front window was not cancelled because one of its
        // controls had taken the keys.
        return true;
    }
}
