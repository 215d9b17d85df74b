namespace Orvalis.ContentKit.Shapes;

/// <summary>A solid with a second one added to it or carved out of it; the seam is rounded over the width of the blend.</summary>
internal sealed class Combination(Field solid, Field tool, float blend, bool carves) : Field
{
    public override Floats At(in Lanes points) => carves
        ? Lanes.SmoothMax(solid.At(points), -tool.At(points), blend)
        : -Lanes.SmoothMax(-solid.At(points), -tool.At(points), blend);

    public override Field Near(Vector3 centre, float radius)
    {
        Field nearSolid = solid.Near(centre, radius), nearTool = tool.Near(centre, radius);

        // Far out in empty space an added tool may be the nearest thing there is, and is what tells the distance.
        float toSolid = carves ? 0 : MathF.Max(nearSolid.At(centre), 0);
        bool isOutOfReach = nearTool.At(centre) > toSolid + 3 * radius + 2 * EllipsoidUnion.BlendReach * blend;
        return isOutOfReach ? nearSolid : new Combination(nearSolid, nearTool, blend, carves);
    }
}
