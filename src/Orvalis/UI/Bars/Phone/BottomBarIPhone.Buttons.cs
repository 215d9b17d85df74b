/*
 * Handles the presses on the phone bar's buttons. Most go through Press, which drops them during a
 * move, reports them, closes the structure search and then runs the action. Share, the way back
 * from More, Settings and Full Screen test TakesPressWhileSliding instead, and the first two may
 * be kept in waitingState until the slide ends. The switches for selecting and hiding several
 * structures skip both tests, so they work at any time. Changes of sub-bar end in AnimateToState.
 */
using Orvalis.Anatomy;
using Orvalis.Menus;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.UI;

// What a press on each button does. Most are ignored while the bar moves.
public sealed partial class BottomBarIPhone
{
    private const float SpinSeconds = 0.5f;

    /// <summary>A few buttons are taken while the bar slides out or in, as long as no other press waits for that.</summary>
    private bool TakesPressWhileSliding => !IsMoving || (animatingForHideMenus && waitingState is null);

    /// <summary>
    /// A search screen that does not exist counts as closed.
    /// </summary>
    private static bool IsSearchOpen => AnatomySearchScreen.instance?.IsOpen() == true;

    public void MenuButton() => Press("Menu", ToggleMenu);

    /// <summary>The menu brings its content up to date as it opens.</summary>
    public void ToggleMenu()
    {
        MainMenuScreen.instance.AnimateIn();
        // Still closed after the call means that this press closed the menu, so the bar is
        // refreshed and goes back to the view's mode.
        if (!MainMenuScreen.instance.IsOpen())
        {
            UpdateButtonAvailability();
            ActivateExitMode();
        }
    }

    /// <summary>Opens the window that finds structures, or closes it.</summary>
    public void AnatomySearchButton() => Press("Index", IsSearchOpen ? CloseSearch : () => AnatomySearchScreen.instance?.Open());

    public void ContentSearchButton() => Press("Search", () => SearchScreen.instance?.AnimateIn());

    public void ToolsButton() => Press("Tools", () => AnimateToState(BarState.Tools));

    public void HistoryButton() => Press("History", () => AnimateToState(BarState.History));

    public void MoreButton() => Press("More", () => AnimateToState(BarState.More));

    public void ToolsBackButton() => Press(null, () =>
    {
        if (SelectionFunctions.instance.MultiSelect)
        {
            Main_ZQ.instance.MultiHideMode = Main_ZQ.instance.MultiFadeMode = false;
            // Has to follow the change of modes, because the switches are set from them.
            UpdateMultiSelectToggles();
        }

        AnimateToState(BarState.Main);
    });

    public void AnnotateButton() => Press("Annotate", () =>
    {
        AssetStoreAnalytics.changeScreen("Annotate Mode");

        // An open tray would lie over a new note.
        if (SystemsTray.instance.IsOpen())
        {
            SystemsTray.instance.Toggle();
        }

        AnimateToState(BarState.Annotate);
    });

    public void AnnotateBackButton() => Press(null, () =>
    {
        // AnnotateButton reported the screen as Annotate Mode, so the way back reports a screen
        // again, unless the open menu is what the user sees.
        if (!MainMenuScreen.instance.IsOpen())
        {
            guiMenu.instance.GoToScreenAnalytics();
        }

        FinishAnnotateBackButton();
    });

    public void FinishAnnotateBackButton() => AnimateToState(BarState.Tools);

    public void ShareButton()
    {
        // Press would refuse this during a slide, so the test and the report are made here.
        if (TakesPressWhileSliding)
        {
            BarActions.Report("Share");
            MoveAfterSlide(BarState.Share);
        }
    }

    /// <summary>
    /// Drawing survives this step, because AnimateToState ends it just for a move out of the pair
    /// Annotate and Share.
    /// </summary>
    public void ShareBackButton() => Press(null, () => AnimateToState(BarState.Annotate));

    public void HistoryBackButton() => Press(null, () => AnimateToState(BarState.More));

    public void MoreBackButton()
    {
        if (TakesPressWhileSliding)
        {
            MoveAfterSlide(BarState.Main);
        }
    }

    /// <summary>
    /// Passes no report, since SaveView makes its own once it knows that AR mode is off.
    /// </summary>
    public void SaveViewButton() => Press(null, BarActions.SaveView);

    public void MultiSelectButton()
    {
        // The switch still shows the old state here, so its opposite is what the press brings
        // about.
        BarActions.Report("Multi Select", isOn: !multiSelectButton.IsActive());
        Main_ZQ.instance.MultiHideMode = false;
        // Flips the setting: false becomes true and true becomes false.
        SelectionFunctions.instance.ForceMultiSelect ^= true;
        UpdateMultiSelectToggles();
    }

    /// <summary>While it is on, a tap on a structure hides it.</summary>
    public void MultiHideButton()
    {
        BarActions.Report("Multi Hide", isOn: !multiHideButton.IsActive());
        Main_ZQ.instance.MultiHideMode ^= true;
        // Fading ends whether hiding was just turned on or off, so the two modes are not on
        // together after a press.
        Main_ZQ.instance.MultiFadeMode = false;
        UpdateMultiSelectToggles();
    }

    public void DrawButton()
    {
        Press(null, BarActions.Draw);
        // Runs even when Press has ignored the press, so that the switch shows the real drawing
        // mode.
        UpdateDrawButton();
    }

    /// <summary>
    /// Leaves out the report and the pause of a playing scene that BarActions.Draw adds, which
    /// suits ExitAnnotateState, where no button was pressed.
    /// </summary>
    public void Draw() => BarActions.ToggleDrawing();

    public void AddNoteButton() => Press(null, () => BarActions.AddNote(UpdateNotepadButton));

    public void UndoButton() => PressInHistory("History: Undo", HistoryManager.instance.Undo);

    public void RedoButton() => PressInHistory("History: Redo", HistoryManager.instance.Redo);

    public void RefreshButton() => PressInHistory("History: Refresh", () =>
    {
        guiMenu.instance.refreshButton();
        SceneObject icon = refreshButton.image!.Owner;
        // One even turn in half a second: after 0.25 seconds the angle is 180 and the icon stands
        // at -180. At the end 360 % 360 gives 0, so the icon finishes upright.
        UniversalAppMaster.instance.StartRoutine(Easing.Move(
            0, 360, SpinSeconds, share => share, angle => icon.LocalEulerAngles = new Vector3(0, 0, -(angle % 360))));
    });

    public void SettingsButton()
    {
        if (TakesPressWhileSliding)
        {
            MainMenuScreen.instance.SettingsButton();
        }
    }

    public void FullScreenButton()
    {
        if (TakesPressWhileSliding)
        {
            BarActions.Report("Full Screen", isOn: inFullScreenMode);
            FullScreenToggle(fromButton: true);
        }

        // Runs for a refused press too, so the button's state and label match whether the menus
        // are hidden.
        ShowHideMenusButton();
    }

    public void SaveToPhotosButton() => Press(null, () =>
    {
        KestruneAnalyticsWrapper.doEventHit("Share", "Share: Save to Photos");
        guiMenu.instance.SaveToPhotosButton();
    });

    public void EmailButton() => Press(null, () => BarActions.Email(offersLink: UniversalAppMaster.isChromebook));

    [Promised]
    public void EnterIAPMode(bool val) => ReturnToMain(val);

    [Promised]
    public void EnterTourMode(bool val) => ReturnToMain(val);

    [Promised]
    public void EnterCrossSectionMode(bool val) => ReturnToMain(val);

    /// <summary>Leaves the special modes and shows hidden menus, before a link opens its view.</summary>
    public void EnterSpotlight()
    {
        CloseSearch();
        // From any sub-bar but Share the bar heads for Main. If the menus are hidden, the toggle
        // below starts a slide, which finishes that move at once.
        ReturnToMain(currState != BarState.Share);
        if (inFullScreenMode)
        {
            FullScreenToggle();
        }
    }

    /// <summary>A warning about drawings was cancelled: the bar shows the drawing state as it is.</summary>
    public void ShouldSavePromptResponseCancel() => UpdateDrawButton();

    private static void CloseSearch()
    {
        if (IsSearchOpen)
        {
            AnatomySearchScreen.instance!.Close();
        }
    }

    /// <summary>
    /// With false the target is the present one, and AnimateToState returns without a move.
    /// </summary>
    private void ReturnToMain(bool shouldReturn) => AnimateToState(shouldReturn ? BarState.Main : targetState);

    private void Press(string? report, Action action)
    {
        // Stands before the report, so ignored presses are not counted.
        if (IsMoving)
        {
            return;
        }

        if (report is not null)
        {
            BarActions.Report(report);
        }

        // The window that finds structures covers all but the bar, and would hide what the press does.
        CloseSearch();
        // AnatomySearchButton chose between opening and closing before the search was closed
        // above, so a press on an open search does not open it again.
        action();
    }

    /// <summary>
    /// Passes null to Press because history events are reported under a category of their own.
    /// </summary>
    private void PressInHistory(string report, Action action) => Press(null, () =>
    {
        KestruneAnalyticsWrapper.doEventHit("History", report);
        action();
    });

    private void MoveAfterSlide(BarState state)
    {
        if (animatingForHideMenus)
        {
            // The callers let a press through during a slide just when none is waiting, so the
            // first one is kept. WatchMove carries it out when the slide ends.
            waitingState = state;
        }
        else
        {
            AnimateToState(state);
        }
    }
}
