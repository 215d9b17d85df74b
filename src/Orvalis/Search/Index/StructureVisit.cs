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

    /// <summary>From here, whoever draws back from a small structure sees what lies around it.</summary>
    private const float DistanceOfSurroundings = 2;

    private static SelectionFunctions Selection => SelectionFunctions.instance;

    private static CameraFunctions Move => CameraFunctions.instance;

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    /// <summary>The camera stays where it is.</summary>
    public static void Add(string id, string gender) => HistoryManager.instance.RecordTogether(() =>
    {
        ChangeBodyFor(id, gender);
        bool keepsSelection = Main_ZQ.instance is { MultiHideMode: true, MultiFadeMode: true };
        IEnumerable<SceneObject?> selected = keepsSelection ? [Selection.LastSelectedObject, .. Selection.SelectedObjects] : [];
        string before = string.Join('|', selected.OfType<SceneObject>().Select(UtilityFunctions.getID).Distinct());
        ShowAndSelect(id, before, isAlone: !keepsSelection);
    });

    /// <summary>
    /// Flies to it, and fades what would hide it there, with what lies on that. Of what is too much to look through, the smaller part goes.
    /// </summary>
    public static void GoTo(string id, string gender)
    {
        HistoryManager.instance.RecordTogether(() =>
        {
            ChangeBodyFor(id, gender);
            VisibilityFunctions.instance.showObjectByID("search|" + id);
            (string[] toFade, string[] toHide) = CoverOf(id);
            Cover.Lift([id], toFade, toHide);
            ShowAndSelect(id, "", isAlone: true, toFade, toHide);
        });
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
        if (PlaceBefore(id) is not { } place)
        {
            return;
        }

        Move.StartFromCurrentPose();
        (Move.aniX, Move.aniY, Move.newZoom) = (Orbit.X, Orbit.Y, false);
        (Move.aniPivotPosition, Move.aniDistance) = place;

        // A flight that is cut short never says that it has ended.
        Move.onCameraAnimationEnded -= ZoomFinished;
        Move.onCameraAnimationEnded += ZoomFinished;
        Move.DoAnimation(Move.defaultDuration);
    }

    /// <summary>Where a flight to it ends; none for what has no shape.</summary>
    private static (Vector3 Pivot, float Distance)? PlaceBefore(string id)
    {
        SceneObject? structure = KestruneSceneManager.instance.GetStructureByID(id);
        Bounds? shape = structure?.Get<MeshRenderer>()?.Bounds
            ?? (structure is null ? null : GroupBox.Widen(GroupBox.Empty, structure));
        if (shape is not { Size.X: >= 0 } box)
        {
            return null;
        }

        // In the lab it is the camera's rig that is turned, not the body.
        Vector3 pivot = Orbit.Owner.Parent!.PointToLocal(box.Center);
        float distance = Orbit.DistanceMax * Math.Max(box.Size.X, box.Size.Y) / HeightOfFullView;
        return (pivot, Math.Max(Orbit.DistanceMin, distance));
    }

    /// <summary>In the room people walk around it themselves, and no camera flies.</summary>
    private static (string[] ToFade, string[] ToHide) CoverOf(string id)
    {
        using var rest = BodyAtRest.Begin();
        if (ARModeController.instance is { arModeOn: true } || PlaceBefore(id) is not { } place)
        {
            return ([], []);
        }

        SceneObject structure = KestruneSceneManager.instance.GetStructureByID(id)!;
        (string[] toFade, string[] toHide) = Orbit.LookFrom(place.Distance, place.Pivot, () => Cover.Before([structure]));
        string[] resting = Orbit.LookFrom(
            MathF.Max(place.Distance, DistanceOfSurroundings), place.Pivot, () => Cover.RestingOn([.. toFade, .. toHide], structure));
        return ([.. toFade, .. resting], toHide);
    }

    private static void ZoomFinished()
    {
        Move.onCameraAnimationEnded -= ZoomFinished;
        ViewNavigationController.UpdateViewNavigatorData();
    }

    // It has to be in the step: without it, undo would play the steps before it on the wrong body.
    private static void ChangeBodyFor(string id, string gender)
    {
        if (gender == GenderController.instance.OtherGender && !GenderController.instance.IsUniqueToGender(id))
        {
            guiMenu.instance.genderButton();
            HistoryManager.instance.RecordGenderSwap();
        }
    }

    private static void ShowAndSelect(string id, string deselected, bool isAlone, string[]? faded = null, string[]? hidden = null)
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

        HistoryManager.instance.RecordEvent(
            toSelect: id, toDeselect: deselected, toFade: string.Join('|', faded ?? []), toShow: id, toHide: string.Join('|', hidden ?? []),
            isDeselectAll: isAlone);
        ViewNavigationController.UpdateViewNavigatorData();
    }
}
