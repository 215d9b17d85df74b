using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.Anatomy;

/// <summary>
/// Commands that act on many structures at once, and the pan of the whole body. Only <see cref="showAll"/> records an undo
/// step. The texts that some commands take are there for the controls that pass one.
/// </summary>
public sealed partial class GUIFunctions : Manager<GUIFunctions>
{
    private static BodyHighlightManager Looks => BodyHighlightManager.instance;

    private static KestruneSceneManager Scenes => KestruneSceneManager.instance;

    private static TimelineManagerFunctions Player => TimelineManagerFunctions.instance;

    private static List<SceneObject> Selection => SelectionFunctions.instance.SelectedObjects;

    public void ShowAllHandler() => showAll("placeholder");

    /// <summary>Shows all but what the view's script took out; in the mode "initTimeline" that too, unrecorded.</summary>
    public void showAll(string mode)
    {
        Scenes.GetAllRenderers().ForEach(renderer => SetAndRecord(renderer.Owner, RecordedVisibility.Shown));
        if (mode == "initTimeline")
        {
            return;
        }

        HideWhatTheScriptTookOut();
        HistoryManager.instance.RecordShowAll();
        ViewNavigationController.UpdateViewNavigatorData();
    }

    /// <summary>Shows, solid, all that belongs to the current view or has been added to it.</summary>
    public void showAllActive(string unused = "")
    {
        VisibilityFunctions visibility = VisibilityFunctions.instance;
        OrderedDictionary<string, SceneObject> added = visibility.addedObjects;
        visibility.ShowAllInCurrentView();
        visibility.addedObjects = added;

        foreach (SceneObject structure in Scenes.GetAllPermanentlyTransparentObjects())
        {
            structure.Tag = RadiusBlaster.TransparentTag;
            Player.visibilityHash.Remove(UtilityFunctions.getID(structure));
        }

        HideWhatTheScriptTookOut();
        ShowGroupsOfSelection();
    }

    [Promised]
    public void HideOthersHandler()
    {
        if (VisibilityButtonsControl.instance?.CanHide() == true)
        {
            hideOthers();
        }
    }

    /// <summary>Without a selection it hides nothing. The answer is always true.</summary>
    public bool hideOthers(string unused = "")
    {
        if (Selection.Count > 0)
        {
            SetOthers(RecordedVisibility.Hidden);
        }

        return true;
    }

    [Promised]
    public void showOthers(string unused = "") => SetOthers(RecordedVisibility.Shown);

    public void transparentOthers(string unused = "") => SetOthers(RecordedVisibility.Faded);

    /// <summary>Puts the camera back where the view began, at once.</summary>
    [Promised]
    public void resetView(string unused = "")
    {
        CameraFunctions.instance.animating = false;
        Player.executeKeyframeCamera(0);
    }

    private static void SetOthers(RecordedVisibility look)
    {
        foreach (MeshRenderer renderer in Scenes.GetAllRenderers())
        {
            bool isSelected = Looks.IsSelected(renderer.Owner) || Looks.IsSelected(VisibilityFunctions.CopyInUse(renderer.Owner));
            SetAndRecord(renderer.Owner, isSelected ? RecordedVisibility.Shown : look);
        }

        ShowGroupsOfSelection();
    }

    private static void SetAndRecord(SceneObject structure, RecordedVisibility look)
    {
        Set(structure, look);
        Player.visibilityHash[UtilityFunctions.getID(structure)] = look;
    }

    private static void Set(SceneObject structure, RecordedVisibility look)
    {
        structure = VisibilityFunctions.CopyInUse(structure);
        switch (look)
        {
            case RecordedVisibility.Shown:
                Looks.ShowObject(structure, false);
                break;
            case RecordedVisibility.Faded:
                Looks.FadeObject(structure, false);
                break;
            default:
                Looks.HideObject(structure, false);
                break;
        }
    }

    private static void ShowGroupsOfSelection() => Selection
        .FindAll(Scenes.IsObjectInAVisibilityGroup)
        .ForEach(structure => VisibilityFunctions.instance.showObjectByID(UtilityFunctions.getID(structure)));

    private static void HideWhatTheScriptTookOut()
    {
        foreach ((string id, _) in Player.disabledObjects.ElementAtOrDefault(Player.lastExecutedFrame) ?? [])
        {
            VisibilityFunctions.instance.hideObjectByID(id);
            Player.visibilityHash.Remove(id);
        }
    }
}
