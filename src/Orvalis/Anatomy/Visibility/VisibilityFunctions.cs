using Orvalis.Views;

namespace Orvalis.Anatomy;

/// <summary>
/// Hides, shows and fades a structure together with all that belongs to it: its visibility group, what lies below it
/// and its counterparts in the other sex. It records no undo step; its callers do.
/// </summary>
public sealed partial class VisibilityFunctions : Manager<VisibilityFunctions>
{
    /// <summary>The mode of <see cref="HideAllObjects"/> that spares the scenes which bring their own state.</summary>
    public const string HideExceptionMode = "hide_exception";

    private static readonly string[] SparedScenes = ["xs_", "action_", "dental_arch_"];

    // An ID may say who sent it. Each command knows only some senders; any other marker stays, and finds nothing.
    private static readonly string[] HideMarkers = ["reverseKelto|", "kelto|"];
    private static readonly string[] ShowMarkers = ["reverseKelto|", "kelto|", "search|", "system|"];
    private static readonly string[] FadeMarkers = ["kelto|"];

    /// <summary>All that was shown by its ID since the timeline last set up a script, in that order.</summary>
    public OrderedDictionary<string, SceneObject> addedObjects { get; set; } = [];

    private static BodyHighlightManager Looks => BodyHighlightManager.instance;

    private static KestruneSceneManager Scenes => KestruneSceneManager.instance;

    /// <summary>A few structures are modelled twice, each time in another group. Of all others there is none.</summary>
    public static SceneObject? OtherCopy(SceneObject structure) =>
        SystemLoader.instance?.DuplicateStructures.GetValueOrDefault(UtilityFunctions.getID(structure));

    /// <summary>The other copy of a structure stands in for it as long as that one is drawn.</summary>
    public static SceneObject CopyInUse(SceneObject structure) =>
        OtherCopy(structure) is { } copy && copy.Get<MeshRenderer>() is { Enabled: true } ? copy : structure;

    /// <summary>A part belongs to the groups of both its copies.</summary>
    public static bool IsPartOf(SceneObject part, SceneObject whole) =>
        part.IsWithin(whole) || OtherCopy(part)?.Parent?.IsWithin(whole) is true;

    public void hideObjectByID(string id, bool force = false, bool fromOtherGender = false)
    {
        id = WithoutMarker(id, HideMarkers);
        if (Apply(id, force, HideSingleObject, hideChildren) is not null && !fromOtherGender)
        {
            CounterpartsOf(id).ForEach(counterpart => hideObjectByID(counterpart, force, fromOtherGender: true));
        }
    }

    public void showObjectByID(string id, bool force = false, bool fromOtherGender = false)
    {
        id = WithoutMarker(id, ShowMarkers);
        if (Apply(id, force, ShowSingleObject, showChildren) is not { } shown)
        {
            return;
        }

        addedObjects.TryAdd(UtilityFunctions.getID(shown), shown);
        if (!fromOtherGender)
        {
            CounterpartsOf(id).ForEach(counterpart => showObjectByID(counterpart, force, fromOtherGender: true));
        }
    }

    public void transparentObjectByID(string id, bool force = false, bool fromOtherGender = false)
    {
        id = WithoutMarker(id, FadeMarkers);
        if (Apply(id, force, TransparentSingleObject, transparentChildren) is not null && !fromOtherGender)
        {
            CounterpartsOf(id).ForEach(counterpart => transparentObjectByID(counterpart, force, fromOtherGender: true));
        }
    }

    public void HideSingleObject(SceneObject structure, bool force) => Looks.HideObject(structure, force);

    public void ShowSingleObject(SceneObject structure, bool force) => Looks.ShowObject(structure, force);

    public void TransparentSingleObject(SceneObject structure, bool force) => Looks.FadeObject(structure, force);

    public void hideChildren(SceneObject group, bool force) => ApplyBelow(group, force, HideSingleObject);

    public void showChildren(SceneObject group, bool force) => ApplyBelow(group, force, ShowSingleObject);

    /// <summary>Unlike hiding and showing, it reaches outlines too.</summary>
    public void transparentChildren(SceneObject group, bool force)
    {
        foreach (SceneObject child in group.Children.Select(CopyInUse))
        {
            if (UtilityFunctions.Renders(child) && !Looks.IsFaded(child))
            {
                Looks.FadeObject(child, force);
            }
            else
            {
                transparentChildren(child, force);
            }
        }
    }

    /// <summary>Fades what is visible below an object; what is hidden stays hidden.</summary>
    public void zoomTransparentChildren(SceneObject group, bool force)
    {
        foreach (SceneObject child in group.Children)
        {
            if (!UtilityFunctions.Renders(child))
            {
                zoomTransparentChildren(child, force);
            }
            else if (Looks.IsVisible(child))
            {
                Looks.FadeObject(child, force);
            }
        }
    }

    /// <summary>Shown or faded; a group only when all of it is.</summary>
    public bool IsObjectVisible(SceneObject structure) =>
        UtilityFunctions.Renders(structure) ? Looks.IsVisible(structure) : structure.Children.All(IsObjectVisible);

    /// <summary>Whether all below an object is drawn right now. What is still fading out counts as drawn.</summary>
    public bool IsFullParentVisible(SceneObject group) =>
        group.Children.All(child => child.Get<MeshRenderer>()?.Enabled ?? IsFullParentVisible(child));

    /// <summary>Hides the loaded scenes at once: all of them, unless the mode is <see cref="HideExceptionMode"/>.</summary>
    public void HideAllObjects(string mode)
    {
        foreach (string scene in Scenes.GetLoadedSceneNames())
        {
            bool isSpared = mode == HideExceptionMode && Array.Exists(SparedScenes, scene.Contains);
            if (!isSpared && Scenes.GetRootObjectForScene(scene) is { } root)
            {
                hideChildren(root, force: true);
            }
        }
    }

    [Promised]
    public void hideOthersByID(string id, bool force)
    {
        Scenes.GetAllRenderers().ForEach(renderer => Looks.HideObject(renderer.Owner, force));
        showObjectByID(id, force);
    }

    /// <summary>Plays the view's script again, from where the camera is, with all solid that it or the user added.</summary>
    public void ShowAllInCurrentView()
    {
        if (ViewManager.instance.GetCurrentActiveView()?.GetTimeline()?.Split('}', 2) is not [_, var items])
        {
            return;
        }

        // Without a camera item the player would wait a frame with the model hidden, and act after our caller has.
        string script = string.Concat(
        [
            Orbit.GetCameraString(),
            items.Replace(TimelineScript.Transparent, TimelineScript.EnableForShowAll),
            .. addedObjects.Keys.Select(id => TimelineScript.Item(TimelineScript.EnableForShowAll, "~" + id)),
            .. SelectionFunctions.instance.SelectedObjects.Select(selected => TimelineScript.Item(TimelineScript.Select, selected.Name)),
        ]);
        TimelineManagerFunctions.instance.initTimeline(script, false);
    }

    private static string WithoutMarker(string id, string[] markers) => id[(Array.Find(markers, id.Contains)?.Length ?? 0)..];

    private static SceneObject? Find(string id)
    {
        SceneObject? structure = Scenes.GetStructureByID(id);
        if (structure is null)
        {
            Log.Error("We are referencing an Object ID that no longer exists: " + id);
        }

        return structure;
    }

    private static List<string> CounterpartsOf(string id) => GenderController.instance.CounterpartsOf(id);

    /// <returns>The object that stood for the ID; none when no scene has it.</returns>
    private static SceneObject? Apply(
        string id, bool force, Action<SceneObject, bool> toOne, Action<SceneObject, bool> toChildren)
    {
        if (Find(id) is not { } structure)
        {
            return null;
        }

        SceneObject target = CopyInUse(structure);
        if (Scenes.IsObjectInAVisibilityGroup(target))
        {
            Scenes.HandleVisibilityGroups(target, member => toOne(member, force));
        }
        else if (UtilityFunctions.Renders(target))
        {
            toOne(target, force);
        }
        else
        {
            toChildren(target, force);
        }

        return target;
    }

    private static void ApplyBelow(SceneObject group, bool force, Action<SceneObject, bool> toOne)
    {
        foreach (SceneObject child in group.Children.Where(child => child.Layer != Layers.Outline).Select(CopyInUse))
        {
            if (UtilityFunctions.Renders(child))
            {
                toOne(child, force);
            }
            else
            {
                ApplyBelow(child, force, toOne);
            }
        }
    }
}
