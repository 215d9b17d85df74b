using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.Anatomy;

// The commands on the selected structures and their visibility groups. They do not reach a structure's twin in the
// other sex. Each notes the IDs that it has handled, so that what is reached twice changes once.
public sealed partial class GUIFunctions
{
    private readonly OrderedDictionary<string, SceneObject> objectsToHide = [];
    private readonly OrderedDictionary<string, SceneObject> objectsToFade = [];
    private readonly OrderedDictionary<string, SceneObject> objectsToShow = [];

    /// <summary>
    /// What somebody had hidden of the selected groups before the last command on them. No command on the whole brings it back.
    /// </summary>
    private HashSet<SceneObject> takenOut = [];

    /// <summary>
    /// The fewest objects through which an undo step reaches just what these commands change. A group stands for its
    /// members only while none of them has been deselected.
    /// </summary>
    public static IEnumerable<SceneObject> NameSelection()
    {
        List<SceneObject> selected =
            [.. Selection.Where(structure => structure.IsPresent() && IsOfCurrentBody(structure)).Distinct()];
        HashSet<SceneObject> takenOut = instance.takenOut;
        HashSet<SceneObject> whole =
        [
            .. selected.Where(structure => IsWhollySelected(structure)
                && (takenOut.Count == 0 || !structure.SelfAndDescendants().Any(takenOut.Contains))),
        ];
        return selected.Where(structure =>
            Scenes.IsObjectInAVisibilityGroup(structure) || (whole.Contains(structure) && !whole.Contains(structure.Parent!)));
    }

    /// <summary>The pins follow at the end of the frame, when the history knows with which step they went.</summary>
    public void hideSelectedObjects() => SetSelection(RecordedVisibility.Hidden, removesPins: false);

    public void transparentSelectedObjects() => SetSelection(RecordedVisibility.Faded, removesPins: false);

    [Promised]
    public void showSelectedObjects() => SetSelection(RecordedVisibility.Shown, removesPins: true);

    /// <summary>As <see cref="showSelectedObjects"/>, but muscle pins stay.</summary>
    public void solidSelectedObjects() => SetSelection(RecordedVisibility.Shown, removesPins: false);

    [Promised]
    public void TrackAndHideObject(string id, SceneObject structure) => Track(id, structure, RecordedVisibility.Hidden);

    [Promised]
    public void TrackAndFadeObject(string id, SceneObject structure) => Track(id, structure, RecordedVisibility.Faded);

    [Promised]
    public void TrackAndShowObject(string id, SceneObject structure) => Track(id, structure, RecordedVisibility.Shown);

    [Promised]
    public void TrackAndHideChildren(string id, SceneObject parent) => TrackChildren(id, parent, RecordedVisibility.Hidden);

    [Promised]
    public void TrackAndFadeChildren(string id, SceneObject parent) => TrackChildren(id, parent, RecordedVisibility.Faded);

    [Promised]
    public void TrackAndShowChildren(string id, SceneObject parent) => TrackChildren(id, parent, RecordedVisibility.Shown);

    /// <summary>Whether it or, of a group, every member of the current body is selected.</summary>
    internal static bool IsWhollySelected(SceneObject structure) => UtilityFunctions.Renders(structure)
        ? Looks.IsSelected(structure) || Looks.IsSelected(VisibilityFunctions.CopyInUse(structure))
        : structure.Children.Where(IsOfCurrentBody).All(IsWhollySelected);

    private static bool IsOfCurrentBody(SceneObject structure) =>
        structure.Layer != (GenderController.instance.IsGenderMale() ? Layers.Female : Layers.Male);

    private OrderedDictionary<string, SceneObject> Handled(RecordedVisibility look) => look switch
    {
        RecordedVisibility.Hidden => objectsToHide,
        RecordedVisibility.Faded => objectsToFade,
        _ => objectsToShow,
    };

    private void SetSelection(RecordedVisibility look, bool removesPins)
    {
        void TrackMember(SceneObject member)
        {
            if (!takenOut.Contains(member))
            {
                Track(UtilityFunctions.getID(member), member, look);
            }
        }

        NoteWhatIsTakenOut();
        Handled(look).Clear();
        foreach (SceneObject structure in Selection.Where(selected => selected.IsPresent()))
        {
            if (UtilityFunctions.Renders(structure))
            {
                TrackMember(structure);
            }

            if (IsOfCurrentBody(structure) && Scenes.IsObjectInAVisibilityGroup(structure))
            {
                Scenes.HandleVisibilityGroups(structure, TrackMember);
            }
        }

        if (removesPins)
        {
            foreach (string id in Handled(look).Keys)
            {
                MusclePinsControl.instance.HidePinsForID(id, true);
            }
        }
    }

    private void NoteWhatIsTakenOut()
    {
        List<SceneObject> parts = Selection.FindAll(selected => selected.IsPresent() && UtilityFunctions.Renders(selected));
        List<SceneObject> hidden = parts.FindAll(part => Looks.IsHidden(VisibilityFunctions.CopyInUse(part)));
        if (hidden.Count < parts.Count)
        {
            // What was selected by itself is meant, hidden or not; and what goes together is not hidden in part.
            HashSet<SceneObject> selected = [.. Selection];
            takenOut = [.. hidden.Where(part => selected.Contains(part.Parent!) && !Scenes.IsObjectInAVisibilityGroup(part))];
        }
        else if (parts.TrueForAll(takenOut.Contains))
        {
            takenOut = [];
        }
    }

    private void Track(string id, SceneObject structure, RecordedVisibility look)
    {
        if (!UtilityFunctions.Renders(structure))
        {
            TrackChildren(id, structure, look);
        }
        else if (Handled(look).TryAdd(id, structure))
        {
            Set(structure, look);
        }
    }

    private void TrackChildren(string id, SceneObject parent, RecordedVisibility look)
    {
        if (!Handled(look).TryAdd(id, parent))
        {
            return;
        }

        foreach (SceneObject child in parent.Children)
        {
            Track(UtilityFunctions.getID(child), child, look);
        }
    }
}
