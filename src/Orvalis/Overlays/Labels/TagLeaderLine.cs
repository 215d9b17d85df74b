using Orvalis.Anatomy;

namespace Orvalis.Overlays;

/// <summary>
/// The line from a label to its structure: a level stretch out of the card, a slanted one and a dot. It is black on white, to show on
/// anything.
/// </summary>
public sealed class TagLeaderLine : Component
{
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

    public void UpdateLine()
    {
        TagPath path = parentTag.Path;
        horizontalLine.AnchoredPosition = Vector2.Min(path.Start, path.Elbow);
        horizontalLine.Width = Math.Abs(path.Elbow.X - path.Start.X);

        Vector2 way = path.Target - path.Elbow;
        angledLine.AnchoredPosition = path.Elbow;
        angledLine.Width = way.Length();
        angledLine.Owner.LocalRotation = Rotations.FromEuler(0, 0, float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)));
    }
}
