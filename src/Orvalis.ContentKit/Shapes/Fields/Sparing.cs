using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// A tool that draws back wherever it would leave less than a least thickness of the solid that it carves, or just break through.
/// Where it covers the solid by more than that, there is nothing left to spare.
/// </summary>
internal sealed class Sparing(Field tool, Field solid, float least) : Field
{
    /// <summary>Deeper in the tool than this many times the least thickness, nothing is spared.</summary>
    private const float Reach = 2.5f;

    public override Floats At(in Lanes points)
    {
        Floats distance = tool.At(points);
        if (Vector256.GreaterThanAll(Vector256.Abs(distance), Lanes.All(Reach * least)))
        {
            return distance;
        }

        Lanes slope = tool.SlopeAt(points, 0.1f * least);
        Lanes outwards = slope * (Floats.One / Vector256.Sqrt(slope.LengthSquared() + Lanes.All(1e-6f)));
        Lanes surface = points - outwards * Lanes.Clamp(distance, -Reach * least, Reach * least);

        // Measured from the tool's surface: above it the solid should still be there, and below it should soon end.
        Floats lacking = Vector256.MaxNative(solid.At(surface + outwards * Lanes.All(least)), Floats.Zero);
        Floats thinness = solid.At(surface - outwards * Lanes.All(2 * least));
        Floats spared = Vector256.MinNative(distance + lacking, Vector256.MinNative(Lanes.All(2 * least) - lacking, thinness));
        return Vector256.MaxNative(distance, spared);
    }

    public override Field Near(Vector3 centre, float radius)
    {
        Field near = tool.Near(centre, radius);
        return MathF.Abs(near.At(centre)) > 2 * radius + Reach * least
            ? near
            : new Sparing(near, solid.Near(centre, radius + (2 + Reach) * least), least);
    }
}
