namespace Orvalis.ContentKit.Shapes;

/// <summary>Finds the nearest point on a mesh, and which side of it a point is on.</summary>
/// <param name="mesh">With normals, if the side of a point is going to matter.</param>
internal sealed class SurfaceIndex(ShapeMesh mesh)
{
    private const float Shallow = 1;

    private static readonly Vector3 SecondRay = new(0.021f, -0.013f, 0);

    private readonly TriangleTree tree = new(mesh);

    /// <returns>The distance, below zero inside a closed mesh, and the direction in which it grows.</returns>
    public (float Distance, Vector3 Outwards) Measure(Vector3 point)
    {
        int guess = 0;
        (Vector3 away, Vector3 normal) = Nearest(point, ref guess);
        float distance = MathF.CopySign(away.Length(), Vector3.Dot(away, normal));
        return (distance, MathF.Abs(distance) > 0.01f ? away / distance : normal.Unit());
    }

    /// <summary>The distance from a closed mesh, below zero inside; the side is right even beyond a sharp edge.</summary>
    /// <param name="guess">What the search for a point nearby has left in it, which shortens this one; or 0.</param>
    public float SignedDistance(Vector3 point, ref int guess)
    {
        (Vector3 away, Vector3 normal) = Nearest(point, ref guess);
        float distance = away.Length(), facing = Vector3.Dot(away, normal);

        // In a tight bend a tube folds over, and its back would pass for the inside from any distance.
        bool isPlain = MathF.Abs(facing) >= 0.9f * distance * normal.Length() && (facing > 0 || distance < Shallow);
        return (isPlain ? facing < 0 : IsInside(point, facing < 0)) ? -distance : distance;
    }

    /// <summary>The weights of the corners that give the point of a triangle nearest to p.</summary>
    private static Vector3 NearestWeights(Vector3 p, Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 ab = b - a, ac = c - a, ap = p - a, normal = Vector3.Cross(ab, ac);
        float area = normal.LengthSquared();
        float v = Vector3.Dot(Vector3.Cross(ap, ac), normal) / area, w = Vector3.Dot(Vector3.Cross(ab, ap), normal) / area;
        if (v > 0 && w > 0 && v + w < 1)
        {
            return new Vector3(1 - v - w, v, w);
        }

        (float onAb, float toAb) = NearestOnEdge(ap, ab);
        (float onAc, float toAc) = NearestOnEdge(ap, ac);
        (float onBc, float toBc) = NearestOnEdge(p - b, c - b);
        if (toAb <= toAc && toAb <= toBc)
        {
            return new Vector3(1 - onAb, onAb, 0);
        }

        return toAc <= toBc ? new Vector3(1 - onAc, 0, onAc) : new Vector3(0, 1 - onBc, onBc);
    }

    private static (float Share, float DistanceSquared) NearestOnEdge(Vector3 offset, Vector3 edge)
    {
        float share = Math.Clamp(Vector3.Dot(offset, edge) / (edge.LengthSquared() + 1e-20f), 0, 1);
        return (share, (offset - edge * share).LengthSquared());
    }

    private (Vector3 Away, Vector3 Normal) Nearest(Vector3 point, ref int guess)
    {
        int triangle = tree.NearestTriangle(point, ref guess);
        (Vector3 a, Vector3 b, Vector3 c) = mesh.Corners(triangle);
        Vector3 w = NearestWeights(point, a, b, c);
        return (point - a - (b - a) * w.Y - (c - a) * w.Z, w is { X: > 0, Y: > 0, Z: > 0 }
            ? Vector3.Cross(b - a, c - a)
            : NormalAt(triangle, 0) * w.X + NormalAt(triangle, 1) * w.Y + NormalAt(triangle, 2) * w.Z);
    }

    /// <summary>A ray can slip through where triangles meet, so what it says against all appearance a second one must confirm.</summary>
    private bool IsInside(Vector3 point, bool seemsInside) =>
        tree.Exits(point) > 0 == seemsInside ? seemsInside : tree.Exits(point + SecondRay) > 0;

    private Vector3 NormalAt(int triangle, int corner) => mesh.Vertices[mesh.Indices[3 * triangle + corner]].Normal;
}
