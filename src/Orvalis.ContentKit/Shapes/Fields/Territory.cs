using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>The space that lies nearer to one of its own seeds than to any of the others.</summary>
/// <param name="waviness">How far the border wanders to and fro, as the sutures of the skull do.</param>
internal sealed class Territory(Vector3[] own, Vector3[] others, float waviness = 0) : Field
{
    public override Floats At(in Lanes points)
    {
        Lanes at = waviness > 0 ? points + Wave(points) * Lanes.All(waviness) : points;
        return (Nearest(own, at) - Nearest(others, at)) * 0.5f;
    }

    /// <summary>How far away the next seeds are, its own and the others'.</summary>
    public (Floats Own, Floats Others) DistancesAt(in Lanes points) => (Nearest(own, points), Nearest(others, points));

    public override Territory Near(Vector3 centre, float radius)
    {
        float slack = 2 * (radius + 2 * waviness);
        return new Territory(Contenders(own, centre, slack), Contenders(others, centre, slack), waviness);
    }

    private static Vector3[] Contenders(Vector3[] seeds, Vector3 centre, float slack)
    {
        float limit = Nearest(seeds, Lanes.All(centre))[0] + slack;
        return Array.FindAll(seeds, seed => Vector3.Distance(seed, centre) <= limit);
    }

    private static Floats Nearest(Vector3[] seeds, in Lanes points)
    {
        Floats nearest = Lanes.All(1e10f);
        foreach (Vector3 seed in seeds)
        {
            nearest = Vector256.MinNative(nearest, (points - Lanes.All(seed)).LengthSquared());
        }

        return Vector256.Sqrt(nearest);
    }

    private static Lanes Wave(in Lanes p)
    {
        // Still in the middle plane, or a part would not meet its own mirror image there.
        Floats sideways = Lanes.Clamp(Vector256.Abs(p.X) / 12 - Lanes.All(0.15f), 0, 1);
        Floats x = Vector256.Abs(p.X);
        return new Lanes(Ripple(p.Y, p.Z) * Vector256.CopySign(sideways, p.X), Ripple(p.Z, x), Ripple(x, p.Y));
    }

    private static Floats Ripple(Floats slow, Floats quick) =>
        Vector256.Sin(slow * 0.9f) * 0.62f + Vector256.Sin(quick * 1.5f) * 0.38f;
}
