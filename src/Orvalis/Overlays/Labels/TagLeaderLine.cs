using Orvalis.Anatomy;

namespace Orvalis.Overlays;

/// <summary>
/// The line from a label to its structure: a slanted stretch, a level one and a dot. It is black on white, to show on anything.
/// </summary>
public sealed class TagLeaderLine : Component
{
    private const float LevelShare = 0.33f;

    public required CanvasRect targetPoint { get; init; }

    public required CanvasRect horizontalLine { get; init; }

    public required CanvasRect angledLine { get; init; }

    public required IReadOnlyList<Image> WhiteLayers { get; init; }

    public required IReadOnlyList<Image> BlackLayers { get; init; }

    public StructureTag parentTag { get; private set; } = null!;

    /// <summary>Where the structure shows, in canvas units.</summary>
    public Vector2 Target => targetPoint.AnchoredPosition;

    public bool IsTargetBehindCamera { get; private set; }

    /// <summary>What it points at while the structure's usual anchor is out of sight.</summary>
    internal TagSpot? Spot { get; set; }

    public void InitializeWithStructure(StructureTag tag) => parentTag = tag;

    public void UpdatePoint()
    {
        Vector3 point = StructureTagManager.BodyCamera.WorldToScreenPoint(
            Spot?.Position
            ?? StructureManager.GetStructureMeshWorldCenterPosition(parentTag.fixedStructureID, parentTag.originalStructureID));
        IsTargetBehindCamera = !(point.Z > 0);
        if (!IsTargetBehindCamera)
        {
            targetPoint.AnchoredPosition = point.AsVector2() / ScalingManager.ScaleFactor;
        }
    }

    /// <summary>From the card over the elbow to the target.</summary>
    public static Vector2[] PathFrom(Vector2 start, Vector2 target) =>
        [start, target with { X = target.X + LevelShare * (start.X - target.X) }, target];

    public void UpdateLine()
    {
        Vector2 start = parentTag.GetLeaderLineAttachmentPoint(), elbow = PathFrom(start, Target)[1];
        horizontalLine.AnchoredPosition = Vector2.Min(elbow, Target);
        horizontalLine.Width = Math.Abs(elbow.X - Target.X);

        Vector2 way = elbow - start;
        angledLine.AnchoredPosition = start;
        angledLine.Width = way.Length() + 1;
        angledLine.Owner.LocalRotation = Rotations.FromEuler(0, 0, float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)));
    }
}
