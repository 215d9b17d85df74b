using Orvalis.Anatomy;
using Orvalis.Input;
using Selection = Orvalis.Views.actionObject.Selection;
using Visibility = Orvalis.Views.actionObject.Visibility;

namespace Orvalis.Views;

// Plays a keyframe: the camera first, then the structures in the order of the script.
public sealed partial class TimelineManagerFunctions
{
    private const string SourceMarker = "kelto|";

    public void executeKeyframe(int index, bool isCustom = false) => StartRoutine(PlayKeyframe(index, isCustom));

    /// <summary>Puts the camera at once where the keyframe's move begins.</summary>
    public void executeKeyframeCamera(int index)
    {
        if (keyframes.ElementAtOrDefault(index)?.cameraData is not { } way)
        {
            return;
        }

        (float x, float y, float distance, Vector3 pivot) = way.OpeningPose();
        if (way.fn == cameraAniObject.Move)
        {
            MoveCamera(pivot, x, y, distance, 0, isCustom: false);
            return;
        }

        OrbitCamera(x, y, distance, 0);
        ObjectInspectionCamera.instance.UpdateCamera(way.toPivot);
    }

    private static string Fields(params float[] numbers) => string.Join('|', numbers.Select(number => Numbers.Format(number)));

    private static void MoveCamera(Vector3 pivot, float x, float y, float distance, float seconds, bool isCustom) =>
        CameraFunctions.instance.cameraMove(Fields(pivot.X, pivot.Y, pivot.Z, x, y, distance, seconds), isCustom);

    private static void OrbitCamera(float x, float y, float distance, float seconds)
    {
        ObjectInspectionCamera camera = ObjectInspectionCamera.instance;
        float ratio = camera.DistanceFromPivot == 0 ? 1 : distance / camera.DistanceFromPivot;
        CameraFunctions.instance.CameraOrbit(Fields(x - camera.X, y - camera.Y, ratio, seconds));
    }

    private static void NoteDisabled(actionObject action, Dictionary<string, SceneObject> disabled)
    {
        if (action.visibility == Visibility.Disable)
        {
            disabled[UtilityFunctions.getID(action.obj)] = action.obj;
        }
        else if (action.visibility == Visibility.Enable)
        {
            disabled.Remove(UtilityFunctions.getID(action.obj));
        }
    }

    // The root of a scene has no ID by which it could be looked up again.
    private static void SetVisibility(SceneObject structure, string id, RecordedVisibility look)
    {
        VisibilityFunctions visibility = VisibilityFunctions.instance;
        if (id == "")
        {
            Action<SceneObject, bool> onChildren = look switch
            {
                RecordedVisibility.Shown => visibility.showChildren,
                RecordedVisibility.Faded => visibility.transparentChildren,
                _ => visibility.hideChildren,
            };
            onChildren(structure, true);
            return;
        }

        Action<string, bool, bool> byID = look switch
        {
            RecordedVisibility.Shown => visibility.showObjectByID,
            RecordedVisibility.Faded => visibility.transparentObjectByID,
            _ => visibility.hideObjectByID,
        };
        byID(SourceMarker + id, true, false);
    }

    private static void SetSelected(SceneObject structure, string id, bool selected, bool force)
    {
        SelectionFunctions selection = SelectionFunctions.instance;
        if (selected && id == "")
        {
            selection.selectObject(structure, ContentBoxMode.DoNotUpdate, force);
        }
        else if (selected)
        {
            selection.selectObjectByID(id, ContentBoxMode.DoNotUpdate, force);
        }
        else if (id == "")
        {
            selection.deselectObject(structure, ignoreChildren: false, force);
        }
        else
        {
            selection.deselectObjectByID(id, force);
        }
    }

    /// <summary>Of a structure that is modelled twice, only one copy may be drawn.</summary>
    private static void HideSecondCopies()
    {
        if (SystemLoader.instance?.DuplicateStructures is not { } duplicates)
        {
            return;
        }

        foreach (SceneObject copy in duplicates.Values)
        {
            string id = UtilityFunctions.getID(copy);
            if (copy.Get<MeshRenderer>() is { Enabled: true }
                && duplicates.GetValueOrDefault(id)?.Get<MeshRenderer>() is { Enabled: true })
            {
                SetVisibility(copy, id, RecordedVisibility.Hidden);
            }
        }
    }

    private IEnumerator PlayKeyframe(int index, bool isCustom)
    {
        if (keyframes.ElementAtOrDefault(index) is { } keyframe)
        {
            lastExecutedFrame = index;
            Dictionary<string, SceneObject> disabled = disabledObjects[index];
            if (keyframe.cameraData is { fn: cameraAniObject.Move } move)
            {
                MoveCamera(move.toPivot, move.toX, move.toY, move.toD, move.EndTime, isCustom);
            }
            else if (keyframe.cameraData is { } orbit)
            {
                executeKeyframeCamera(index);
                yield return null;
                OrbitCamera(orbit.toX, orbit.toY, orbit.toD, orbit.EndTime);
            }

            PerformAll(keyframe.actions, disabled);
        }

        HideSecondCopies();
    }

    private void PerformAll(List<actionObject> actions, Dictionary<string, SceneObject> disabled)
    {
        using SelectionFunctions.Change change = SelectionFunctions.instance.BeginChange(ContentBoxMode.DoNotUpdate);
        foreach (actionObject action in actions.TakeWhile(action => action.obj.IsPresent()))
        {
            Perform(action, disabled);
        }
    }

    private void Perform(actionObject action, Dictionary<string, SceneObject> disabled)
    {
        string id = UtilityFunctions.getID(action.obj);
        if (action.selected != Selection.Unchanged)
        {
            bool selects = action.selected == Selection.Select;
            SetSelected(action.obj, id, selects, force: selects);
            selectionHash.Remove(id);
        }

        NoteDisabled(action, disabled);
        bool isDisabled = disabled.ContainsKey(id);
        RecordedVisibility? look = action.visibility switch
        {
            Visibility.Show or Visibility.Enable => RecordedVisibility.Shown,
            Visibility.Fade when !isDisabled => RecordedVisibility.Faded,
            Visibility.Disable => RecordedVisibility.Hidden,
            _ => null,
        };
        if (look is not null)
        {
            SetVisibility(action.obj, id, look.Value);
        }

        if (!isDisabled)
        {
            RestoreUsersChoices(action.obj, id);
        }
    }

    private void RestoreUsersChoices(SceneObject structure, string id)
    {
        if (visibilityHash.TryGetValue(id, out RecordedVisibility look))
        {
            SetVisibility(structure, id, look);
        }

        if (selectionHash.TryGetValue(id, out int selected))
        {
            SetSelected(structure, id, selected == 1, force: true);
        }
    }
}
