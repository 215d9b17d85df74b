using Orvalis.AR;
using Orvalis.Input;

namespace Orvalis.Anatomy;

// Framing the camera on a structure, a group or the whole body.
public sealed partial class VisibilityFunctions
{
    private const string SavedViewsName = "Saved Views";

    /// <summary>What is so many times deeper than wide is looked at from the side.</summary>
    private const float SideViewRatio = 1.375f;

    private const float Front = 0, Back = 180, Side = 90;

    private static CameraFunctions Move => CameraFunctions.instance;

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    /// <summary>Makes the structure the only selected one and frames it.</summary>
    [Promised]
    public void dblClickByID(string id)
    {
        if (Find(id) is { Name: not SavedViewsName })
        {
            SelectionFunctions.instance.SelectOnly(id);
            zoomObjectByID(id);
        }
    }

    public void zoomObjectByID(string id)
    {
        if (Find(id) is { Name: not SavedViewsName } structure)
        {
            Move.newZoom = true;
            Move.animationStartTime = Clock.Time;
            ZoomToSceneObject(structure, 0, 0);
        }
    }

    /// <summary>
    /// Starts a camera move; an override of 0 means the default. The pose found for a structure or a group is used only
    /// if the caller has set <see cref="CameraFunctions.newZoom"/>.
    /// </summary>
    public void ZoomToSceneObject(SceneObject structure, float zoomDistanceOverride, float durationOverride)
    {
        using var rest = BodyAtRest.Begin();
        float? askedDistance = zoomDistanceOverride != 0 ? Orbit.ModifyDistanceForNewFieldOfView(zoomDistanceOverride) : null;
        if (structure.Get<MeshRenderer>() is { } renderer)
        {
            AimAt(renderer.Bounds, Main_ZQ.instance.FullBody.Position, structure.Name);
        }
        else if (structure == Scenes.Owner)
        {
            (Move.aniX, Move.aniY, Move.aniDistance, Move.aniPivotPosition) = (0, 0, askedDistance ?? Orbit.DistanceMax, default);
        }
        else
        {
            AimAtGroup(structure, askedDistance);
        }

        Move.gainPerspective = false;
        Move.animating = true;
        Move.StartFromCurrentPose();
        Move.animationDuration = durationOverride != 0 ? durationOverride : Move.defaultDuration;
        Move.animationID = "myAnimation";
        StartRoutine(Move.animateCamera());
    }

    /// <summary>Widens the camera's group box, which is relative to the body, by all below an object, hidden or not.</summary>
    public void calculateGroupCenter(SceneObject group)
    {
        Bounds box = GroupBox.Widen(new Bounds(Move.groupMin, Move.groupMax), group);
        (Move.groupMin, Move.groupMax) = (box.Min, box.Max);
    }

    private static void AimAt(Bounds box, Vector3 body, string name)
    {
        // On the lab table the camera's rig is turned, and the sides of a standing body mean nothing.
        bool isLying = Orbit.GetParentRotation() != Vector3.Zero;
        (Move.objAniX, Move.objAniY) = isLying ? (Orbit.X, Orbit.Y) : (BestYaw(box.Size, box.Center - body, name), 0);
        Move.objAniDistance = Orbit.DistanceMax * MathF.Max(box.Size.X, box.Size.Y) / 6;
        Move.objAniPivotPosition = Orbit.Owner.Parent!.PointToLocal(box.Center);
    }

    private static float BestYaw(Vector3 size, Vector3 place, string name)
    {
        if (size.X * SideViewRatio < size.Z)
        {
            bool fromLowX = name.Contains("left") || (!name.Contains("right") && place.X <= 0);
            return fromLowX ? Side : -Side;
        }

        // Where the back begins, by height: the head stands further forward than the trunk.
        float backFrom = place.Y >= 3 ? -0.3825f * place.Y + 1.2f : (place.Y - 4) / -17;
        bool fromBehind = name.Contains("posterior") || (!name.Contains("anterior") && place.Z > backFrom);
        return fromBehind ? Back : Front;
    }

    private void AimAtGroup(SceneObject group, float? askedDistance)
    {
        (Move.groupMin, Move.groupMax) = (GroupBox.Empty.Min, GroupBox.Empty.Max);
        calculateGroupCenter(group);
        AimAt(new Bounds(Move.groupMin, Move.groupMax), Main_ZQ.instance.InitBodyPosition with { Y = 0 }, name: "");
        if (SelectionFunctions.instance.ParentSelect)
        {
            (Move.aniX, Move.aniY) = (Orbit.X, Orbit.Y);
            Move.aniDistance = askedDistance ?? Move.objAniDistance;
            Move.aniPivotPosition = Move.objAniPivotPosition;
            SelectionFunctions.instance.ParentSelect = false;
        }
    }
}
