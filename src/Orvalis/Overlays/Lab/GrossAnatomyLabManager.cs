using Orvalis.AR;
using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.Overlays;

/// <summary>
/// The lab, in which the body lies on a table. The body never moves: it is the camera's rig that is laid on its side.
/// </summary>
public sealed class GrossAnatomyLabManager : ComponentSingleton<GrossAnatomyLabManager>
{
    /// <summary>A view that rises no more than this is level: the body lies two degrees aslant.</summary>
    private const float TableTilt = 0.05f;

    private Routine? turning;

    public bool inGrossAnatomyLabMode { get; set; }

    /// <summary>The body lies face up.</summary>
    public bool isFlippedUp { get; set; }

    public bool isFacingUpToStart { get; private set; }

    /// <summary>The rig's Euler angles.</summary>
    public static Vector3 OrientationOf(bool isFaceUp) => isFaceUp ? new Vector3(0, 90, 268) : new Vector3(0, 270, 272);

    /// <summary>Where the rig has a place of the body that it had there while the body lay on its other side.</summary>
    public static Vector3 FromOtherSide(Vector3 place, bool isFaceUp) =>
        OnTable(Rotations.FromEuler(OrientationOf(!isFaceUp)).Turn(place), isFaceUp);

    [Promised]
    public bool IsModeOn() => inGrossAnatomyLabMode;

    [Promised]
    public bool IsControlAllowed() => inGrossAnatomyLabMode;

    public bool isFaceUp() => isFlippedUp;

    [Promised]
    public bool IsFacingUpToStart() => isFacingUpToStart;

    public void EnterGrossAnatomyLabMode(string script, bool resetFlip)
    {
        StopTurning();
        inGrossAnatomyLabMode = true;
        isFacingUpToStart = isFlippedUp = script.Contains("|r|0|90|268") || script.Contains("|rotate|0|90|268");
        GrossAnatomyLabControl.instance?.UpdateButtons();
        TableObject.instance?.UpdateVisibility();
        TableObject.instance?.Flip(OrientationOf(isFlippedUp), isFlippedUp);
        if (GrossAnatomyLabControl.instance is { } control)
        {
            StartRoutine(control.UpdateOnceCameraRests());
        }
    }

    /// <summary>The body stays lying until the next script stands it up.</summary>
    public void ExitGrossAnatomyLabMode()
    {
        StopTurning();
        inGrossAnatomyLabMode = false;
        TableObject.instance?.UpdateVisibility();
    }

    public void Flip(bool skipAnimation)
    {
        StopTurning();
        isFlippedUp = !isFlippedUp;
        if (skipAnimation)
        {
            TableObject.instance?.Flip(OrientationOf(isFlippedUp), isFlippedUp);
        }
        else if (TableObject.instance is { } table)
        {
            turning = StartRoutine(table.TurnOver(OrientationOf(isFlippedUp), isFlippedUp));
        }
    }

    /// <summary>Makes an explore view keep the lying body, and the camera its direction and distance.</summary>
    public string TranslateExploreViewTimelineForGAL(SceneObject? target, string script)
    {
        if (string.IsNullOrEmpty(script) || !inGrossAnatomyLabMode)
        {
            return script;
        }

        string marker = script.Contains("|c|") ? "{0|1|c|" : "{0|1|cameraMove|";
        int start = script.IndexOf(marker, StringComparison.Ordinal), end = start < 0 ? -1 : script.IndexOf('}', start);
        if (end >= 0)
        {
            using var rest = BodyAtRest.Begin();
            ObjectInspectionCamera orbit = ObjectInspectionCamera.instance;
            Vector3 centre = target.OrNull()?.GetInChildren<MeshRenderer>()?.Bounds.Center ?? Vector3.Zero;
            float distance = orbit.StoredDistance(orbit.DistanceFromPivot);
            var pose = new Vector3(orbit.X, orbit.Y, distance);
            script = script.Replace(
                script[start..end], $"{marker}{Numbers.Format(orbit.Owner.Parent!.PointToLocal(centre))}|{Numbers.Format(pose)}");
        }

        return TimelineScript.LabRotation(isFlippedUp) + script;
    }

    /// <summary>
    /// If the script selects a landmark: the camera item that shows the lying body from where the script's own shows an upright one, and
    /// the side on which the body has to lie for that. Nobody sees it through the table.
    /// </summary>
    public (string Camera, bool IsFaceUp)? LandmarkIn(string script)
    {
        TimelineItem[] items = [.. TimelineScript.Items(script)];
        string[] camera = items.FirstOrDefault(item => item.Command == TimelineScript.CameraMove)?.Arguments ?? [];
        if (!items.Any(item => item.Command == TimelineScript.SelectLandmark)
            || !Numbers.TryParse(camera, out Vector3 target) || !Numbers.TryParse(camera.AsSpan(3), out Vector3 pose))
        {
            return null;
        }

        Vector3 view = Rotations.FromEuler(pose.Y, pose.X, 0).Turn(Vector3.UnitZ);
        bool isFaceUp = OnTable(view, isFlippedUp).Y > TableTilt ? !isFlippedUp : isFlippedUp;
        Vector3 turn = Rotations.Looking(OnTable(view, isFaceUp), Vector3.UnitY).ToEuler();
        var lying = new Vector3(turn.Y, MathF.IEEERemainder(turn.X, 360), pose.Z);
        return ($"{{0|1|{TimelineScript.CameraMove}|{Numbers.Format(OnTable(target, isFaceUp))}|{Numbers.Format(lying)}}}", isFaceUp);
    }

    /// <summary>Where the rig of the lying body has a place or a direction of the upright one.</summary>
    private static Vector3 OnTable(Vector3 place, bool isFaceUp) =>
        Quaternion.Inverse(Rotations.FromEuler(OrientationOf(isFaceUp))).Turn(place);

    /// <summary>A view or an undo that comes in mid-turn must not find its rig turned on afterwards.</summary>
    private void StopTurning()
    {
        turning?.Stop();
        turning = null;
        TableObject.instance?.AbandonTurn();
    }
}
