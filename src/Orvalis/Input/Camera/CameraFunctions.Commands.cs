using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.InfoPanel;
using Orvalis.Views;

namespace Orvalis.Input;

// The moves that can be asked for. A text holds fields separated by "|", the last being the time; one that cannot be
// read moves nothing.
public sealed partial class CameraFunctions
{
    /// <summary>Pivot x, y, z, yaw, pitch, command distance, time; or, keeping the pivot, only the last four.</summary>
    public void cameraMove(string inValue, bool isCustom = false)
    {
        string[] fields = inValue.Split('|');
        float[]? numbers = ReadNumbers(inValue, fields, fields.Length == 7 ? 7 : 4);
        if (numbers is not [.. var place, var yaw, var pitch, var distance, var t])
        {
            return;
        }

        Vector3 pivot = place.Length == 0 ? Orbit.PivotPosition : new Vector3(place);
        MoveTo(yaw, pitch, Orbit.FactorInUse * Orbit.ModifyDistanceForNewFieldOfView(distance), pivot, t);
    }

    /// <summary>Change of yaw, change of pitch, factor on the distance, time.</summary>
    public void CameraOrbit(string inValue)
    {
        if (ReadNumbers(inValue, inValue.Split('|'), 4) is [var dx, var dy, var ratio, var t])
        {
            MoveTo(Orbit.X + dx, Orbit.Y + dy, ratio * Orbit.DistanceFromPivot, Orbit.PivotPosition, t);
        }
    }

    /// <summary>Turns to this yaw and pitch.</summary>
    public void CameraOrbit(float xRot, float yRot, float t) =>
        MoveTo(xRot, yRot, Orbit.DistanceFromPivot, Orbit.PivotPosition, t);

    /// <summary>Structure ID, factor on the distance, time.</summary>
    public void cameraPanTo(string inValue)
    {
        string[] fields = inValue.Split('|');
        if (ReadNumbers(inValue, fields[1..], 2) is [var ratio, var t]
            && KestruneSceneManager.instance.GetStructureByID(fields[0]) is { } structure)
        {
            MoveTo(Orbit.X, Orbit.Y, ratio * Orbit.DistanceFromPivot, CentreInBody(structure) ?? CentreOfGroup(structure), t);
        }
    }

    /// <summary>Structure ID, time: looks at it from the front.</summary>
    public void cameraFocusTo(string inValue)
    {
        string[] fields = inValue.Split('|');
        if (ReadNumbers(inValue, fields[1..], 1) is [var t]
            && CentreInBody(KestruneSceneManager.instance.GetStructureByID(fields[0])) is { } centre)
        {
            MoveTo(0, 0, Orbit.DistanceFromPivot, centre, t);
        }
    }

    public void cameraStop(string inValue = "") => animating = false;

    /// <summary>With <paramref name="pullBack"/> the angles and the distance come from the object targets instead.</summary>
    public void doCameraAnimation(float xRot, float yRot, float camDist, Vector3 pivPos, float time, bool pullBack)
    {
        Log.Info($"doCameraAnimation - xRot: {xRot} yRot: {yRot} pivPos: {pivPos}");
        Aim(xRot, yRot, Orbit.ModifyDistanceForNewFieldOfView(camDist), pivPos);
        objAniPivotPosition = pivPos;
        newZoom = gainPerspective = pullBack;
        StartMove(time);
    }

    /// <summary>Frames a structure, or stops at a command distance other than 0. The flight is an undo step.</summary>
    public void CenterOnStructure(SceneObject structure, float distanceOverride = 0)
    {
        if (structure.Get<MeshRenderer>()?.Bounds is { } bounds)
        {
            CenterOn(bounds, distanceOverride);
        }
    }

    /// <inheritdoc cref="CenterOnStructure"/>
    public void CenterOn(Bounds bounds, float distanceOverride = 0)
    {
        float distance = distanceOverride != 0
            ? Orbit.ModifyDistanceForNewFieldOfView(distanceOverride)
            : Orbit.DistanceMax * MathF.Max(bounds.Size.X, bounds.Size.Y) / 6;
        HistoryManager.instance?.RecordFlight();
        onCameraAnimationEnded += cameraAnimationFinished;
        Aim(Orbit.X, Orbit.Y, distance, Orbit.Owner.Parent!.PointToLocal(bounds.Center));
        gainPerspective = false;
        KestruneAnalyticsWrapper.doEventHit("Gestures", "Double tap");
        StartMove(defaultDuration);
    }

    public void cameraAnimationFinished()
    {
        onCameraAnimationEnded -= cameraAnimationFinished;
        ViewNavigationController.UpdateViewNavigatorData();
    }

    public void KeyPressPanHandler(CameraAngle angle)
    {
        if (Main_ZQ.instance.SafeToHandleInput()
            && ARModeController.instance is not { arModeOn: true }
            && CameraData.GetOrbitValuesFromAngle(angle) is [var pitch, var yaw])
        {
            Orbit.TurnAboutWhatIsSeen();
            if (Framing.IsModelInSight((yaw, pitch)) || !Framing.CloseInOnModel((yaw, pitch)))
            {
                CameraOrbit(yaw, pitch, 1);
            }

            StartRoutine(ViewNavigationController.WaitToUpdateViewNavigatorData());
        }
    }

    private static float[]? ReadNumbers(string command, string[] fields, int count)
    {
        var numbers = new float[count];
        for (int i = 0; i < count; i++)
        {
            // In stored commands a comma groups digits; it is never the decimal sign.
            if (i >= fields.Length || !Numbers.TryParse(fields[i].Replace(",", ""), out numbers[i]))
            {
                Log.Warning($"The camera command \"{command}\" cannot be read.");
                return null;
            }
        }

        return numbers;
    }

    private static Vector3? CentreInBody(SceneObject? structure) =>
        structure?.Get<MeshRenderer>()?.Bounds.Center - Main_ZQ.instance.FullBody.Position;

    private Vector3 CentreOfGroup(SceneObject group)
    {
        groupMin = new Vector3(100);
        groupMax = new Vector3(-100);
        VisibilityFunctions.instance.calculateGroupCenter(group);
        return (groupMin + groupMax) / 2;
    }

    private void Aim(float yaw, float pitch, float distance, Vector3 pivot)
    {
        (aniX, aniY, aniDistance, aniPivotPosition) = (yaw, pitch, distance, pivot);
        StartFromCurrentPose();
    }

    private void MoveTo(float yaw, float pitch, float distance, Vector3 pivot, float seconds)
    {
        Aim(yaw, pitch, distance, pivot);
        DoAnimation(seconds);
    }
}
