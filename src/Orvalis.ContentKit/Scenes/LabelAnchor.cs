namespace Orvalis.ContentKit.Scenes;

/// <summary>
/// Finds where a label points. The middle of a box will not do: that of a rib or a nerve lies in the air beside it.
/// </summary>
internal static class LabelAnchor
{
    /// <summary>Half way through the flesh, from the vertex that is nearest to the middle of the box.</summary>
    public static Vector3 Of(ShapeMesh mesh)
    {
        Vector3 middle = mesh.MeasureBounds().Center;
        Vertex start = mesh.Vertices.MinBy(vertex => Vector3.DistanceSquared(vertex.Position, middle));
        float thickness = Enumerable.Range(0, mesh.TriangleCount)
            .Select(triangle => WayOut(start.Position, -start.Normal, mesh.Corners(triangle)))
            .Where(way => way > 0.01f).DefaultIfEmpty().Min();
        return start.Position - start.Normal * thickness / 2;
    }

    /// <summary>How far a ray runs until it leaves the solid through this triangle; 0 when it does not.</summary>
    private static float WayOut(Vector3 from, Vector3 direction, (Vector3 A, Vector3 B, Vector3 C) triangle)
    {
        (Vector3 a, Vector3 b, Vector3 c) = (triangle.A - from, triangle.B - from, triangle.C - from);
        var shares = new Vector3(Vector3.Dot(direction, Vector3.Cross(b, c)), Vector3.Dot(direction, Vector3.Cross(c, a)),
            Vector3.Dot(direction, Vector3.Cross(a, b)));
        return Vector3.GreaterThanOrEqualAll(shares, Vector3.Zero) && Vector3.Sum(shares) > 0
            ? Vector3.Dot(a, Vector3.Cross(b, c)) / Vector3.Sum(shares)
            : 0;
    }
}
