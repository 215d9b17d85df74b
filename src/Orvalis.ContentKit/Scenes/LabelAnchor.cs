namespace Orvalis.ContentKit.Scenes;

/// <summary>
/// Finds where a label points. The middle of a box will not do: that of a rib or a nerve lies in the air beside it, and that of a
/// muscle with a long tendon at the edge of its belly.
/// </summary>
internal static class LabelAnchor
{
    /// <summary>So many vertices are compared, and by so many triangles.</summary>
    private const int Samples = 400;

    /// <summary>Half way through the flesh, from the vertex to which all of the surface is nearest.</summary>
    public static Vector3 Of(ShapeMesh mesh)
    {
        (Vector3 Middle, float Area)[] patches = [.. Some(mesh.TriangleCount).Select(mesh.Corners).Select(corners =>
            ((corners.A + corners.B + corners.C) / 3, Vector3.Cross(corners.B - corners.A, corners.C - corners.A).Length()))];
        double WayToAll(Vector3 place)
        {
            double sum = 0;
            foreach ((Vector3 middle, float area) in patches)
            {
                sum += area * Vector3.Distance(middle, place);
            }

            return sum;
        }

        Vertex start = Some(mesh.Vertices.Length).Select(index => mesh.Vertices[index])
            .MinBy(vertex => WayToAll(vertex.Position));
        float thickness = Enumerable.Range(0, mesh.TriangleCount)
            .Select(triangle => WayOut(start.Position, -start.Normal, mesh.Corners(triangle)))
            .Where(way => way > 0.01f).DefaultIfEmpty().Min();
        return start.Position - start.Normal * thickness / 2;
    }

    private static IEnumerable<int> Some(int count) => Enumerable.Range(0, count).Where(index => index % (count / Samples + 1) == 0);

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
