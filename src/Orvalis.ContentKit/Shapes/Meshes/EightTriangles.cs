using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>Up to eight triangles, one in each lane, ready for measuring; where there are fewer, the last one fills up.</summary>
internal readonly struct EightTriangles
{
    private readonly Lanes a, ab, ac;

    /// <summary>Their products with the way from a to a point are the weights of b and of c, and the height.</summary>
    private readonly Lanes towardsB, towardsC, up;

    /// <summary>One over the squared lengths.</summary>
    private readonly Floats perAb, perAc, perBc;

    public EightTriangles(ShapeMesh mesh, ReadOnlySpan<int> triangles)
    {
        Span<Vector3> corners = stackalloc Vector3[3 * Lanes.Count];
        for (int lane = 0; lane < Lanes.Count; lane++)
        {
            (corners[lane], corners[Lanes.Count + lane], corners[2 * Lanes.Count + lane]) =
                mesh.Corners(triangles[Math.Min(lane, triangles.Length - 1)]);
        }

        a = Lanes.Load(corners);
        (ab, ac) = (Lanes.Load(corners[Lanes.Count..]) - a, Lanes.Load(corners[(2 * Lanes.Count)..]) - a);
        (perAb, perAc, perBc) = (PerSquare(ab), PerSquare(ac), PerSquare(ac - ab));

        // Without an area these are no numbers, so no point is over the face and the edges decide.
        Lanes normal = ab.Cross(ac);
        Floats perArea = Floats.One / normal.LengthSquared();
        (towardsB, towardsC, up) = (ac.Cross(normal) * perArea, normal.Cross(ab) * perArea, normal * Vector256.Sqrt(perArea));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Floats DistanceSquared(in Lanes point)
    {
        Lanes ap = point - a;
        Floats v = ap.Dot(towardsB), w = ap.Dot(towardsC), height = ap.Dot(up);
        Floats isOverFace = Vector256.GreaterThan(v, Floats.Zero) & Vector256.GreaterThan(w, Floats.Zero)
            & Vector256.LessThan(v + w, Floats.One);
        Floats toEdges = Vector256.MinNative(
            Vector256.MinNative(ToEdge(ap, ab, perAb), ToEdge(ap, ac, perAc)), ToEdge(ap - ab, ac - ab, perBc));
        return Vector256.ConditionalSelect(isOverFace, height * height, toEdges);
    }

    private static Floats PerSquare(in Lanes edge) => Floats.One / (edge.LengthSquared() + Lanes.All(1e-20f));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Floats ToEdge(in Lanes offset, in Lanes edge, Floats perSquare) =>
        (offset - edge * Lanes.Clamp(offset.Dot(edge) * perSquare, 0, 1)).LengthSquared();
}
