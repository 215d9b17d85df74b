using Orvalis.Bench.Soak;

namespace Orvalis.Bench.Cross;

/// <summary>Brings the application from wherever a sequence has left it to the state in which the next one begins.</summary>
internal static class CleanSlate
{
    private const int MostEscapes = 12;

    private static OrvalisPopupManager Popups => OrvalisPopupManager.instance;

    private static bool IsMenuInFront => MainMenuScreen.instance.IsOpen() && !EndsWithEscape;

    /// <summary>Escape closes it, whether the menu is open behind it or not.</summary>
    private static bool EndsWithEscape => Popups.HasActivePopups() || OrvalisContentDrivenListManager.instance.IsScreenOpen()
        || MoviePlayer.IsOpen || SearchScreen.instance!.IsOpen()
        || OnboardingScreenController.instance!.IsOpen() || NotecardDisplayUIScreen.instance!.IsOpen();

    private static bool IsCovered =>
        EndsWithEscape || MainMenuScreen.instance.IsOpen() || AnatomySearchScreen.instance!.IsOpen();

    /// <summary>The step that leads from what is open towards the body; none when nothing is.</summary>
    public static string? WayToBody => IsMenuInFront ? PanelActions.CloseMenu
        : IsCovered ? PanelActions.Escape
        : ARModeController.instance is { arModeOn: true } ? RoomActions.Leave
        : !DrawManager.Instance.IsOff() ? OverlayActions.StopDrawing
        : null;

    /// <exception cref="SoakFailure">Escape does not lead back to the body.</exception>
    public static void Restore(PatientUser user, (int Width, int Height) size)
    {
        for (int presses = 0; presses < MostEscapes && IsCovered; presses++)
        {
            if (IsMenuInFront)
            {
                // There Escape would ask whether to quit.
                MainMenuScreen.instance.MenuButton();
            }
            else
            {
                user.Strike(Key.Escape);
            }

            user.Rest();
        }

        if (IsCovered)
        {
            string popups = string.Join(' ', Popups.openPopupIDs);
            Popups.Owner.SetActive(true);
            Popups.CloseAll();
            throw new SoakFailure($"Escape does not lead back to the body, which popups \"{popups}\" or another screen cover.");
        }

        ARModeController.instance?.TurnARModeOff();
        if (!DrawManager.Instance.IsOff())
        {
            BarActions.ToggleDrawing();
        }

        ShowMenus();
        SystemsTray.instance.Close();
        if (Main_ZQ.instance.MultiHideMode)
        {
            (UIBarManager.instance is { } bar ? bar.DissectButton : (Action)BottomBarIPhone.instance.MultiHideButton)();
        }

        if ((Screen.Width, Screen.Height) != size)
        {
            Screen.Resize(size.Width, size.Height);
        }

        RestoreChoices();
        SyntheticInput.MoveTo(Screen.Size / 2);
        user.Rest();

        // Twice, so that the way back does not lead into the sequence before.
        for (int launches = 0; launches < 2; launches++)
        {
            ViewManager.instance.LaunchQuickview(ViewManager.instance.GetViewByID(SystemLoader.DefaultViewID));
            user.Rest();
        }
    }

    private static void ShowMenus()
    {
        if (UIBarManager.instance is { fullScreenMode: true })
        {
            MainMenuScreen.instance.HideMenusButton();
        }
        else if (BottomBarIPhone.instance is { inFullScreenMode: true } bar)
        {
            bar.FullScreenToggle(fromButton: true);
        }
    }

    private static void RestoreChoices()
    {
        if (LocalizationManager.Language != Languages.English)
        {
            Preferences.SetLanguage(Languages.English);
        }

        if (Theme.Current != Theme.White)
        {
            Preferences.SetTheme(Theme.White);
        }

        UniversalAppMaster.SetFontSize(Preferences.TextSizes[0]);
        Preferences.SetGender(GenderController.Male);
        Settings.SetText(guiMenu.EmailLinkKey, "");
        ShareableContentManager.instance.GetAllContent().Where(item => !item.IsSample).ToList()
            .ForEach(ShareableContentManager.instance.DeleteElement);
    }
}
