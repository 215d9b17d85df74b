using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.Search;

/// <summary>Shows and selects a structure that was found, as one step of the history.</summary>
public static class StructureVisit
{
    /// <summary>A structure of this height is seen from the camera's greatest distance.</summary>
    private const float HeightOfFullView = 6;

    private static SelectionFunctions Selection => SelectionFunctions.instance;

    private static CameraFunctions Move => CameraFunctions.instance;

    /// <summary>The camera stays where it is.</summary>
    public static void Add(string id, string gender)
    {
        ChangeBodyFor(id, gender);
        bool keepsSelection = Main_ZQ.instance is { MultiHideMode: true, MultiFadeMode: true };
        IEnumerable<SceneObject?> selected = keepsSelection ? [Selection.LastSelectedObject, .. Selection.SelectedObjects] : [];
        string before = string.Join('|', selected.OfType<SceneObject>().Select(UtilityFunctions.getID).Distinct());
        ShowAndSelect(id, before, isAlone: !keepsSelection);
    }

    public static void GoTo(string id, string gender)
    {
        ChangeBodyFor(id, gender);
        ShowAndSelect(id, "", isAlone: true);
        HistoryManager.instance.NoteFlight();
        Zoom(id);
        if (!DrawManager.Instance.IsOff())
        {
            DrawManager.Instance.EnterMoveBodyModeButton();
            SystemsTray.instance?.DetermineActiveState();
        }
    }

    /// <summary>Flies to it without turning. There is no flight to what has no shape.</summary>
    public static void Zoom(string id)
    {
        using var rest = BodyAtRest.Begin();
        SceneObject? structure = KestruneSceneManager.instance.GetStructureByID(id);
        Bounds? shape = structure?.Get<MeshRenderer>()?.Bounds
            ?? (structure is null ? null : GroupBox.Widen(GroupBox.Empty, structure));
        if (shape is not { Size.X: >= 0 } box)
        {
            return;
        }

        ObjectInspectionCamera orbit = ObjectInspectionCamera.instance;
        Move.StartFromCurrentPose();
        (Move.aniX, Move.aniY, Move.newZoom) = (orbit.X, orbit.Y, false);

        // In the lab it is the camera's rig that is turned, not the body.
        Move.aniPivotPosition = orbit.Owner.Parent!.PointToLocal(box.Center);
        Move.aniDistance = Math.Max(orbit.DistanceMin, orbit.DistanceMax * Math.Max(box.Size.X, box.Size.Y) / HeightOfFullView);

        // A flight that is cut short never says that it has ended.
        Move.onCameraAnimationEnded -= ZoomFinished;
        Move.onCameraAnimationEnded += ZoomFinished;
        Move.DoAnimation(Move.defaultDuration);
    }

    private static void ZoomFinished()
    {
        Move.onCameraAnimationEnded -= ZoomFinished;
        ViewNavigationController.UpdateViewNavigatorData();
    }

    // With a step of its own: without one, undo would play the steps before it on the wrong body.
    private static void ChangeBodyFor(string id, string gender)
    {
        if (gender == GenderController.instance.OtherGender && !GenderController.instance.IsUniqueToGender(id))
        {
            guiMenu.instance.genderButton();
            HistoryManager.instance.RecordGenderSwap();
        }
    }

    private static void ShowAndSelect(string id, string deselected, bool isAlone)
    {
        VisibilityFunctions.instance.showObjectByID("search|" + id);
        if (isAlone)
        {
            Selection.SelectOnly(id);
        }
        else
        {
            Selection.selectObjectByID(id, ContentBoxMode.BubbledUp);
        }

        HistoryManager.instance.RecordEvent(toSelect: id, toDeselect: deselected, toShow: id, isDeselectAll: isAlone);
        ViewNavigationController.UpdateViewNavigatorData();
    }
}
