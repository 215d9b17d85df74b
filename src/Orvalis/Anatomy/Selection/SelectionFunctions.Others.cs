using Orvalis.InfoPanel;
using Orvalis.Views;

namespace Orvalis.Anatomy;

// The commands on "the others": the structures of the body on screen that are visible and not selected.
public sealed partial class SelectionFunctions
{
    private const float AlertSeconds = 4;

    /// <summary>The undo step that hid the others. Its index alone may by now be another step's, even in another view.</summary>
    private object? hideOthersStep;

    /// <summary>The IDs that the last hiding of the others took away, joined by "|"; empty once reversed.</summary>
    public string HideOthersStructureList { get; private set; } = "";

    public int HideOthersHistoryIndex { get; private set; } = -1;

    /// <summary>Those of them that were faded, and come back so.</summary>
    private string[] fadedOthers = [];

    /// <summary>Within the limits that the info box's options name.</summary>
    public void SelectOthers()
    {
        OptionsDropdownControl? options =
            OptionsDropdownTab.instance?.IsActive() == true ? OptionsDropdownControl.instance : null;
        SelectOthers(options?.IsSameSystemOnly() == true, options?.IsSameRegionOnly() == true);
    }

    /// <summary>Without a limit it turns the selection round; with one it adds the others that lie within it.</summary>
    public void SelectOthers(bool sameSystemOnly, bool sameRegionOnly)
    {
        SystemAndRegionManager index = SystemAndRegionManager.instance;
        string[]? systems = sameSystemOnly ? NamesOfSelection(index.GetSystemsForObject) : null;
        string[]? regions = sameRegionOnly ? NamesOfSelection(index.GetRegionsForObject) : null;
        bool turnsRound = systems is null && regions is null;

        List<SceneObject> others = FindOthers(systems, regions, sparesGroups: turnsRound);
        others.AddRange(KestruneSceneManager.instance.GetSelectableSceneObjectsInNonPermanentScenes()
            .Where(structure => !Looks.IsSelected(structure) && !Looks.IsHidden(structure)));
        using (BeginChange())
        {
            if (turnsRound)
            {
                deselectAll();
            }

            others.ForEach(AddToSelection);
            if (others.Count > 0)
            {
                setLastSelectedObject(others[^1]);
            }
        }

        HistoryManager.instance.RecordEvent(toSelect: JoinIDs(others), isDeselectAll: turnsRound);
        ViewNavigationController.UpdateViewNavigatorData();
        if (others.Count == 0)
        {
            AlertThatThereAreNoOthers();
        }
    }

    /// <summary>Hides the others; used again while that is still the current undo step, it brings the same ones back.</summary>
    public void ToggleOthersVisibility()
    {
        HistoryManager history = HistoryManager.instance;
        bool stillCounts = HideOthersHistoryIndex == history.CurrentHistoryIndex
            && hideOthersStep == history.currentHistory?.CurrentStep;
        string hidden = stillCounts ? HideOthersStructureList : "";
        (HideOthersStructureList, HideOthersHistoryIndex, hideOthersStep) = ("", -1, null);

        if (hidden != "")
        {
            string[] solid = [.. hidden.Split('|').Except(fadedOthers)];
            Array.ForEach(solid, id => VisibilityFunctions.instance.showObjectByID(id));
            Array.ForEach(fadedOthers, id => VisibilityFunctions.instance.transparentObjectByID(id));

            // In this order, since a solid whole may hold faded parts.
            history.RecordTogether(() =>
            {
                history.RecordEvent(toShow: string.Join('|', solid));
                history.RecordEvent(toFade: string.Join('|', fadedOthers));
            });
        }
        else if (FindOthers(systems: null, regions: null, sparesGroups: true) is { Count: > 0 } others)
        {
            fadedOthers =
            [
                .. others.Where(other => UtilityFunctions.findGroupVisibility(other) == UtilityFunctions.Faded)
                    .Select(UtilityFunctions.getID),
            ];
            others.ForEach(Hide);
            HideOthersStructureList = JoinIDs(others);
            history.RecordEvent(toHide: HideOthersStructureList);
            (HideOthersHistoryIndex, hideOthersStep) = (history.CurrentHistoryIndex, history.currentHistory?.CurrentStep);
        }

        ViewNavigationController.UpdateViewNavigatorData();
    }

    public void HideChildren(SceneObject group) => VisibilityFunctions.instance.hideChildren(group, false);

    [Promised]
    public void ShowChildren(SceneObject group) => VisibilityFunctions.instance.showChildren(group, false);

    private static string JoinIDs(List<SceneObject> structures) => string.Join('|', structures.Select(UtilityFunctions.getID));

    // Each copy of a structure that is modelled twice answers for itself, or a selected copy's twin would be another.
    private static bool IsOnScreen(SceneObject structure)
    {
        int ownLayer = GenderController.instance.IsGenderMale() ? Layers.Male : Layers.Female;
        bool isVisible = UtilityFunctions.Renders(structure)
            ? Looks.IsVisible(structure)
            : UtilityFunctions.findSystemVisibility(structure) >= UtilityFunctions.Faded;
        return isVisible && (structure.Layer == Layers.Default || structure.Layer == ownLayer);
    }

    /// <summary>
    /// A group is listed for the sake of its "^" parts, but may hold structures in their own right too, as a cerebral
    /// hemisphere does its gyri. Taking it whole would then take along those that are selected or hidden.
    /// </summary>
    private static IEnumerable<SceneObject> WholeOrOwnParts(SceneObject structure)
    {
        bool isMixed = !UtilityFunctions.Renders(structure)
            && !KestruneSceneManager.instance.IsObjectInAVisibilityGroup(structure)
            && structure.SelfAndDescendants().Any(part => Looks.IsSelected(part) || Looks.IsHidden(part));
        return isMixed ? structure.Children.Where(child => child.Name.StartsWith('^')) : [structure];
    }

    /// <param name="systems">None for all systems.</param>
    /// <param name="regions">None for the whole body.</param>
    /// <param name="sparesGroups">Leaves out what is shown and hidden together with something selected.</param>
    private List<SceneObject> FindOthers(string[]? systems, string[]? regions, bool sparesGroups)
    {
        KestruneSceneManager scenes = KestruneSceneManager.instance;
        SceneObject[] heads = sparesGroups ? [.. scenes.GetVisiblityParentSceneObjects(SelectedObjects).Distinct()] : [];
        bool GoesWithSelection(SceneObject structure) => scenes.GetVisibilityGroupParentObject(structure) is { } own
            && Array.Exists(heads, head => head == own || scenes.IsObjectIncludedInVisiblityGroup(own, head));

        return
        [
            .. from system in systems ?? [SystemAndRegionManager.AllSystems]
               from region in regions ?? [SystemAndRegionManager.FullBody]
               from listed in SystemAndRegionManager.instance.GetObjects(system, region)
               where !isSelected(listed) && !GoesWithSelection(listed)
               from other in WholeOrOwnParts(listed)
               where IsOnScreen(other) && !Looks.IsSelected(other)
               select other,
        ];
    }

    private string[] NamesOfSelection(Func<SceneObject, IEnumerable<string>?> namesOf) =>
        [.. SelectedObjects.SelectMany(structure => namesOf(structure) ?? []).Distinct()];

    private void AddToSelection(SceneObject structure)
    {
        Enlist(structure);
        if (UtilityFunctions.Renders(structure))
        {
            Looks.SelectObject(structure, false);
        }
        else
        {
            SelectDescendants(structure, force: false);
        }
    }

    private void Hide(SceneObject structure)
    {
        if (UtilityFunctions.Renders(structure))
        {
            Looks.HideObject(structure, false);
        }
        else
        {
            HideChildren(structure);
        }
    }

    private void AlertThatThereAreNoOthers()
    {
        Log.Info("No new objects are being selected!");
        if (SlidingAlertManager.instance is { } alerts)
        {
            StartRoutine(alerts.GenericAlertFromBottomRight("alert_selectothers", "alert_select_others", "", AlertSeconds));
        }
    }
}
