/*
 * Reads the live scene and writes it as script text, keeping no state of its own. GenerateTimeline
 * puts the camera, the body's turn and the AR setting first, then what is drawn, what is faded and
 * what is selected. For visibility, VisibilityItems has CheckObjectStatus fold each scene's tree
 * from the leaves up, so that a uniform group becomes one item instead of one for each structure.
 * Hidden structures get no item; they show only in that their group is split up into its drawn
 * parts.
 */
using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Input;

namespace Orvalis.Views;

/// <summary>Writes down what is on the screen as a script, by looking at the model rather than at its history.</summary>
public static partial class TimelineLinkFunctions
{
    /// <param name="includeAllScenes">Otherwise only the newest scene is looked at.</param>
    public static string GenerateTimeline(bool includeAllScenes)
    {
        ObjectInspectionCamera camera = ObjectInspectionCamera.instance;
        Vector3 turn = camera.GetParentRotation();
        string setting = camera.GetCameraString()
            + (turn == Vector3.Zero ? "" : TimelineScript.Item(TimelineScript.Rotate, Numbers.Format(Vector3.Round(turn))))
            + ARModeController.instance?.ActiveConfigString
            + camera.GetLimitRotationString();

        List<SceneObject?> roots = KestruneSceneManager.instance.GetAllRootObjects();
        // The newest scene is the last root. A root that is null is dropped after the choice, so a
        // null newest one yields no visibility items.
        IEnumerable<string> visible =
            roots.TakeLast(includeAllScenes ? roots.Count : 1).OfType<SceneObject>().SelectMany(VisibilityItems);
        // A structure inside a selected group is left out, because the group's own item stands for
        // it.
        IEnumerable<string> selected = SelectionFunctions.instance.SelectedObjects
            .Where(structure => structure.IsPresent() && !CheckParentSelection(structure))
            .Select(structure => TimelineScript.Item(TimelineScript.Select, TimelineScript.ArgumentFor(structure)));
        return setting + string.Concat(visible.Concat(selected).Distinct());
    }

    public static ObjectStatusResult CheckObjectStatus(SceneObject structure)
    {
        // An object with a renderer is a leaf here: its children are not looked at. It counts as
        // faded only while it is drawn.
        if (structure.Get<MeshRenderer>() is { } renderer)
        {
            return new ObjectStatusResult
            {
                allEnabled = renderer.Enabled,
                allTransparent = renderer.Enabled && BodyHighlightManager.instance.IsFaded(structure),
            };
        }

        List<SceneObject> enabled = [], faded = [];
        // Both start true, so a group without tagged children counts as wholly drawn and wholly
        // faded and does not break up its parent.
        bool allEnabled = true, allFaded = true;
        foreach (SceneObject child in structure.Children.Where(child => child.Name.Contains('#') && !child.Name.Contains("Pin")))
        {
            ObjectStatusResult status = CheckObjectStatus(child);
            // With A drawn, B hidden and a group C of which only c1 is drawn, the list becomes A,
            // c1 and allEnabled turns false.
            enabled.AddRange(status.allEnabled ? [child] : status.enabledObjects);
            faded.AddRange(status.allTransparent ? [child] : status.transparentObjects);
            allEnabled &= status.allEnabled;
            allFaded &= status.allTransparent;
        }

        return new ObjectStatusResult
        {
            allEnabled = allEnabled,
            allTransparent = allFaded,
            enabledObjects = allEnabled ? [] : enabled,
            transparentObjects = allFaded ? [] : faded,
        };
    }

    /// <summary>Whether the user has selected a group that holds the structure.</summary>
    public static bool CheckParentSelection(SceneObject structure)
    {
        SceneObject? root = KestruneSceneManager.instance.GetLatestSceneParent()?.Owner;
        // The walk begins above the structure and stops before the newest scene's root, so
        // neither's own selection counts.
        for (SceneObject? parent = structure.Parent; parent is not null && parent != root; parent = parent.Parent)
        {
            if (TimelineManagerFunctions.instance.selectionHash.GetValueOrDefault(UtilityFunctions.getID(parent)) == 1)
            {
                return true;
            }
        }

        return false;
    }

    private static IEnumerable<string> VisibilityItems(SceneObject root)
    {
        ObjectStatusResult status = CheckObjectStatus(root);
        GenderController gender = GenderController.instance;

        // A command reaches a structure's twin too, so one for the other body would undo what was done on this one.
        IEnumerable<string> Items(string command, IEnumerable<SceneObject> structures) => structures
            .Where(structure => !gender.IsObjectsGenderMismatchedWithCurrentGender(UtilityFunctions.getID(structure)))
            .Select(structure => TimelineScript.Item(command, TimelineScript.ArgumentFor(structure)));

        List<SceneObject> faded = status.allTransparent ? [root] : status.transparentObjects;
        // A faded structure is drawn too, so it can get both items, the enabling one first.
        return Items(TimelineScript.EnableRender, status.allEnabled ? [root] : status.enabledObjects.Where(IsAddressable))
            .Concat(Items(TimelineScript.Transparent, faded.Where(IsAddressable)));
    }

    /// <summary>A name with an ID has its tags before it.</summary>
    private static bool IsAddressable(SceneObject structure) =>
        structure.Name.IndexOf('~') is var id && (id < 0 || structure.Name.AsSpan(0, id).Contains('#'));
}
