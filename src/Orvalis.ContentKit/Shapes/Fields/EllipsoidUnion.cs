using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>Ellipsoids that melt into each other over the width of the blend.</summary>
internal sealed class EllipsoidUnion(Ellipsoid[] ellipsoids, float blend) : Field
{
    /// <summary>Farther away than so many blends, an ellipsoid adds less than a thousandth to the sum.</summary>
    public const float BlendReach = 8;

    private const float Far = 1e5f;

    public override Floats At(in Lanes points)
    {
        // The sum of exp(-distance / blend) is kept relative to the nearest so far; by itself it would overflow.
        Floats nearest = Lanes.All(Far), sum = Floats.One;
        float sharpness = 1 / blend;
        foreach (ref readonly Ellipsoid ellipsoid in ellipsoids.AsSpan())
        {
            Floats distance = ellipsoid.Distance(points);
            Floats share = Lanes.Decay(Vector256.Abs(distance - nearest) * sharpness);
            sum = Vector256.ConditionalSelect(Vector256.LessThan(distance, nearest), sum * share + Floats.One, sum + share);
            nearest = Vector256.MinNative(nearest, distance);
        }

        return nearest - Lanes.Log(sum) * blend;
    }

    public override Field Near(Vector3 centre, float radius)
    {
        float limit = MathF.Max(At(centre), 0) + BlendReach * blend;
        Ellipsoid[] kept = Array.FindAll(ellipsoids, ellipsoid => ellipsoid.LeastDistance(centre, radius) < limit);
        return kept.Length == ellipsoids.Length ? this : new EllipsoidUnion(kept, blend);
    }
}
