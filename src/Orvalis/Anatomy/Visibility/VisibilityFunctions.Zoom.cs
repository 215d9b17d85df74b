using Orvalis.AR;
using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.Anatomy;

// Framing the camera on a structure, a group or the whole body.
public sealed partial class VisibilityFunctions
{
    private const string SavedViewsName = "Saved Views";

    /// <summary>What is so many times deeper than wide is looked at from the side.</summary>
    private const float SideViewRatio = 1.375f;

    private const float Front = 0, Back = 180, Side = 90;

    /// <summary>Turned so far from the front, a view shows something from the side.</summary>
    private const float LeastOfSide = 60, MostOfSide = 110;

    /// <summary>Four centimetres behind the middle of the body, between the humerus and triceps, the femur and the sciatic nerve.</summary>
    private const float BackFrom = 0.195f;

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
            AimAt(renderer.Bounds, Main_ZQ.instance.FullBody.Position, structure);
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

    private static void AimAt(Bounds box, Vector3 body, SceneObject structure)
    {
        // On the lab table the camera's rig is turned, and the sides of a standing body mean nothing.
        bool isLying = Orbit.GetParentRotation() != Vector3.Zero;
        (Move.objAniX, Move.objAniY) = isLying ? (Orbit.X, Orbit.Y) : (BestYaw(box.Size, box.Center - body, structure), 0);
        float width = !isLying && MathF.Abs(Move.objAniX) == Side ? box.Size.Z : box.Size.X;
        Move.objAniDistance = Orbit.DistanceMax * MathF.Max(width, box.Size.Y) / 6;
        Move.objAniPivotPosition = Orbit.Owner.Parent!.PointToLocal(box.Center);
    }

    private static float BestYaw(Vector3 size, Vector3 place, SceneObject structure)
    {
        string name = UtilityFunctions.Renders(structure) ? structure.Name : "";
        float? ownYaw = YawOfOwnView(structure);
        if (size.X * SideViewRatio < size.Z && (ownYaw is null || size.Y < size.Z))
        {
            bool fromLowX = name.Contains("left") || (!name.Contains("right") && place.X <= 0);
            return fromLowX ? Side : -Side;
        }

        if (ownYaw is { } yaw)
        {
            return MathF.Abs(yaw) switch
            {
                < LeastOfSide => Front,
                > MostOfSide => Back,
                _ => MathF.CopySign(Side, yaw),
            };
        }

        bool fromBehind = name.Contains("posterior") || (!name.Contains("anterior") && place.Z > BackFrom);
        return fromBehind ? Back : Front;
    }

    /// <summary>None for what has no view but that of an organ around it.</summary>
    private static float? YawOfOwnView(SceneObject structure)
    {
        if (StructureManager.GetStructureExploreView(UtilityFunctions.getID(structure)) is not { } view
            || Scenes.GetStructureByID(view.GetTrackedStructureObjectID()) is not { } shown
            || (shown != structure && structure.IsWithin(shown)))
        {
            return null;
        }

        string? script = (view.GetSubviewAtIndex(0) ?? view).GetTimeline();
        TimelineItem? camera = TimelineScript.Items(script).FirstOrDefault(item => item.Command == TimelineScript.CameraMove);
        return camera is { Arguments: [_, _, _, var yaw, ..] } && Numbers.TryParse(yaw, out float angle) ? angle : null;
    }

    private void AimAtGroup(SceneObject group, float? askedDistance)
    {
        (Move.groupMin, Move.groupMax) = (GroupBox.Empty.Min, GroupBox.Empty.Max);
        calculateGroupCenter(group);
        AimAt(new Bounds(Move.groupMin, Move.groupMax), Main_ZQ.instance.InitBodyPosition with { Y = 0 }, group);
        if (SelectionFunctions.instance.ParentSelect)
        {
            (Move.aniX, Move.aniY) = (Orbit.X, Orbit.Y);
            Move.aniDistance = askedDistance ?? Move.objAniDistance;
            Move.aniPivotPosition = Move.objAniPivotPosition;
            SelectionFunctions.instance.ParentSelect = false;
        }
    }
}
