using Orvalis.Input;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.Anatomy;

/// <summary>
/// Knows which structures are selected, and turns taps into changes of that. Only a tap records a step in the history:
/// whoever calls the other operations records its own.
/// </summary>
public sealed partial class SelectionFunctions : Manager<SelectionFunctions>
{
    /// <summary>In the order of selection. A group stands in it with all below it, and an object may stand in it twice.</summary>
    public List<SceneObject> SelectedObjects { get; } = [];

    /// <summary>What the info box speaks of.</summary>
    public SceneObject? LastSelectedObject
    {
        get => field.OrNull();
        private set;
    }

    private static BodyHighlightManager Looks => BodyHighlightManager.instance;

    public bool isSelected(SceneObject structure) => UtilityFunctions.Renders(structure)
        ? Looks.IsSelected(structure)
        : SelectedObjects.Exists(selected => selected.Name == structure.Name);

    /// <param name="mode">One of <see cref="ContentBoxMode"/>, or empty.</param>
    public void setLastSelectedObject(SceneObject? structure, string mode = "")
    {
        // A "^" part has no name of its own to show. It comes here when the selection falls back on it, or from a script.
        // Neither has a group whose parts all send a tap past it.
        bool isPassedOver = structure is { Children.Count: > 0 }
            && structure.Children.All(part => part.Name.StartsWith("^^", StringComparison.Ordinal));
        structure = structure is null ? null : Bubble(isPassedOver ? structure.Children[0] : structure);
        if (structure == LastSelectedObject)
        {
            return;
        }

        using Change change = BeginChange(mode);
        LastSelectedObject = structure;
        hasChanged = true;
    }

    /// <summary>Adds to the selection, and tells whether it was a group.</summary>
    /// <param name="mode">One of <see cref="ContentBoxMode"/>, or empty.</param>
    public bool selectObject(SceneObject structure, string mode = "", bool force = false)
    {
        using Change change = BeginChange(mode);
        Enlist(structure);
        bool isGroup = !UtilityFunctions.Renders(structure);
        if (isGroup)
        {
            SelectDescendants(structure, force);
        }
        else
        {
            Looks.SelectObject(structure, force);
        }

        if (!isGroup || ContentBoxMode.NamesGroups(mode))
        {
            setLastSelectedObject(structure, mode);
        }

        NoteInHash(structure, isSelected: true);
        return isGroup;
    }

    public void selectObjectByID(string id, string mode = "", bool force = false)
    {
        if (KestruneSceneManager.instance.GetStructureByID(id) is not { } structure)
        {
            Log.Info("Game Object not found");
        }
        else if (structure.Name != "Saved Views")
        {
            selectObject(VisibilityFunctions.CopyInUse(structure), mode, force);
        }
    }

    /// <summary>Selects a structure or a group in place of what is selected, and has the info box speak of it.</summary>
    public void SelectOnly(string id)
    {
        using Change change = BeginChange();
        ClearSelection();
        selectObjectByID(id, ContentBoxMode.BubbledUp);
    }

    /// <summary>Selects a group, or deselects it if it is selected, and tells whether it deselected.</summary>
    public bool selectParent(SceneObject group)
    {
        if (SelectedObjects.Contains(group) && !CameraFunctions.instance.animating)
        {
            deselectObject(group);
            return true;
        }

        using Change change = BeginChange();
        if (!m_multiSelect)
        {
            ClearSelection();
        }

        Enlist(group);
        NoteInHash(group, isSelected: true);
        addChildrenToHash(group);
        SelectDescendants(group, force: false);
        setLastSelectedObject(group);
        return false;
    }

    /// <summary>Selects all below an object, without noting it in the timeline's selection hash.</summary>
    [Promised]
    public void highlightChildren(SceneObject group, bool force = false)
    {
        using Change change = BeginChange();
        SelectDescendants(group, force);
    }

    public void addChildrenToHash(SceneObject group)
    {
        foreach (SceneObject descendant in group.SelfAndDescendants().Skip(1))
        {
            NoteInHash(descendant, isSelected: true);
        }
    }

    /// <summary>Leaves the timeline's selection hash alone.</summary>
    public void deselectAll(string mode = "", bool force = false)
    {
        using Change change = BeginChange(mode);
        SelectedObjects.ForEach(structure => Looks.DeselectObject(structure, force));
        Strike(_ => true);
        setLastSelectedObject(null);
    }

    public void deselectObject(SceneObject structure, bool ignoreChildren = false, bool force = false)
    {
        using Change change = BeginChange();
        Deselect(structure, ignoreChildren, force);
        NoteInHash(structure, isSelected: false);
        FallBackToEarlierSelection();
    }

    /// <summary>Unlike <see cref="deselectObject"/> it does not note the object itself in the selection hash.</summary>
    public void deselectObjectByID(string id, bool force = false)
    {
        if (KestruneSceneManager.instance.GetStructureByID(id) is not { } structure)
        {
            return;
        }

        using Change change = BeginChange();
        if (Deselect(VisibilityFunctions.CopyInUse(structure), ignoreChildren: false, force))
        {
            FallBackToEarlierSelection();
        }
    }

    /// <summary>Takes the highlight off all below an object. The entries of its children stay in the list.</summary>
    public void deselectChildren(SceneObject group, bool force = false)
    {
        using Change change = BeginChange();
        foreach (SceneObject child in group.Children)
        {
            if (UtilityFunctions.Renders(child))
            {
                RemoveHighlight(child, force);
                ReleaseStandIn(child, force);
            }
            else
            {
                deselectChildren(child);
            }

            NoteInHash(child, isSelected: false);
        }
    }

    private static void NoteInHash(SceneObject structure, bool isSelected) =>
        TimelineManagerFunctions.instance.selectionHash[UtilityFunctions.getID(structure)] = isSelected ? 1 : 0;

    private static void RemoveHighlight(SceneObject structure, bool force)
    {
        Looks.DeselectObject(structure, force);
        MusclePinsControl pins = MusclePinsControl.instance;
        if (pins.ArePinsOn() && pins.doesObjectHavePaint(UtilityFunctions.getID(structure)))
        {
            pins.enablePaintForObject(structure, enable: true, isBone: false, deselect: true);
        }
    }

    private void SelectDescendants(SceneObject group, bool force)
    {
        foreach (SceneObject child in group.Children.Select(VisibilityFunctions.CopyInUse))
        {
            if (UtilityFunctions.Renders(child))
            {
                Looks.SelectObject(child, force);
            }
            else
            {
                SelectDescendants(child, force);
            }

            Enlist(child);
        }
    }

    // The copy that was selected in a child's place hangs in another system, where deselecting the group would miss it.
    private void ReleaseStandIn(SceneObject child, bool force)
    {
        if (VisibilityFunctions.OtherCopy(child) is { } duplicate
            && !enlisted.Contains(child) && enlisted.Contains(child.Parent!))
        {
            Looks.DeselectObject(duplicate, force);
            Strike(entry => entry == duplicate);
        }
    }

    /// <summary>Tells whether anything left the list.</summary>
    private bool Deselect(SceneObject structure, bool ignoreChildren, bool force)
    {
        if (UtilityFunctions.Renders(structure))
        {
            RemoveHighlight(structure, force);

            // It may have been selected as its other copy before, which was hidden since.
            if (VisibilityFunctions.OtherCopy(structure) is { } duplicate && Strike(entry => entry == duplicate))
            {
                RemoveHighlight(duplicate, force);
            }
        }
        else if (!ignoreChildren)
        {
            deselectChildren(structure);
        }

        return ignoreChildren || structure.Children.Count == 0
            ? Strike(entry => entry == structure)
            : Strike(entry => entry.IsWithin(structure));
    }

    // A group may hold meshes of both bodies.
    private void FallBackToEarlierSelection() => setLastSelectedObject(SelectedObjects.FindLast(earlier =>
        UtilityFunctions.Renders(earlier)
        && !GenderController.instance.IsObjectsGenderMismatchedWithCurrentGender(UtilityFunctions.getID(earlier))));

    private void ClearSelection(string mode = "")
    {
        deselectAll(mode);
        TimelineManagerFunctions.instance.selectionHash.Clear();
    }
}
