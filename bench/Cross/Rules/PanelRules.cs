using Orvalis.Bench.Soak;

namespace Orvalis.Bench.Cross;

internal sealed class PanelRules : IRules
{
    public static bool AreMenusHidden =>
        UIBarManager.instance?.fullScreenMode ?? BottomBarIPhone.instance.inFullScreenMode;

    /// <summary>Something lies over the body, the menu and the search among it.</summary>
    public static bool IsCovered =>
        MainMenuScreen.instance.IsOpen() || SearchScreen.instance!.IsOpen() || Itinerary.IsCovered;

    public IEnumerable<string> Breaches() =>
    [
        .. PopupBreaches(),
        .. IsCovered ? [] : BoxBreaches(),
        .. UIBarManager.instance is { } bar ? SwitchBreaches(bar) : [],
    ];

    private static IEnumerable<string> PopupBreaches()
    {
        OrvalisPopupManager popups = OrvalisPopupManager.instance;
        if (popups.HasActivePopups()
            && popups.FrontWindow?.bottomBarButtons.Exists(button => PatientUser.CanPress(button.Owner)) != true)
        {
            yield return $"the popup \"{string.Join(' ', popups.openPopupIDs)}\" has no button that can be pressed";
        }
    }

    private static IEnumerable<string> BoxBreaches()
    {
        InfoBoxPositioner box = InfoBoxPositioner.instance!;
        bool hasContent = SelectionFunctions.instance.LastSelectedObject is not null || InfoBox.IsAlwaysAvailable;
        if (!AreMenusHidden && (box.currentState is InfoBoxPositionerHideMenuState || (hasContent && !box.IsOnScreen)))
        {
            yield return "the info box stays away";
        }
        else if (AreMenusHidden && box.IsOnScreen)
        {
            yield return "the info box lies over the picture while the menus are hidden";
        }
    }

    private static IEnumerable<string> SwitchBreaches(UIBarManager bar)
    {
        (string Name, AnimatedButton Button, bool IsOn)[] switches =
        [
            ("Dissect", bar.dissectToggle, Main_ZQ.instance.MultiHideMode),
            ("Multi-select", bar.multiSelectToggle, SelectionFunctions.instance.ForceMultiSelect),
            ("Draw", bar.drawToggle, !DrawManager.Instance.IsOff()),
            ("Find", bar.searchToggle, AnatomySearchScreen.instance!.IsOpen()),
        ];
        foreach ((string name, AnimatedButton button, bool isOn) in switches.Where(entry => entry.Button.IsOn() != entry.IsOn))
        {
            yield return $"{name} is {(isOn ? "not " : "")}lit, which its mode contradicts";
        }

        HistoryManager history = HistoryManager.instance;
        if (MainMenuScreen.instance.bottomBar.undoButton is { } undo && !IsCovered && DrawManager.Instance.IsOff()
            && ViewSettings.IsFeatureOn(ViewSettings.HISTORY_ARROWS) && undo.IsActive() != history.ShouldUndoBeAvailable())
        {
            yield return $"Undo is {(undo.IsActive() ? "" : "not ")}offered, which the history contradicts";
        }
    }
}
