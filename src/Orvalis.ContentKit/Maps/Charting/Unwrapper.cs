namespace Orvalis.ContentKit.Maps;

/// <summary>Lays both levels of a shape flat, side by side, in a sheet of its own.</summary>
internal static class Unwrapper
{
    /// <summary>The coarse level shows only while the body moves, so its texels may be larger.</summary>
    private const float CoarseTexels = 2.5f;

    /// <returns>The same surfaces, split along the seams, with each vertex's place in texels as its "across".</returns>
    public static Levels Unwrap(Levels levels, float texel)
    {
        List<Chart> fine = Charter.Cut(levels.Fine, texel), coarse = Charter.Cut(levels.Coarse, texel * CoarseTexels);
        Vector2[] corners = Outline.Pack([.. fine.Concat(coarse).Select(chart => chart.Outline)]).Corners;
        return new Levels(Placed(levels.Fine, fine, corners[..fine.Count]), Placed(levels.Coarse, coarse, corners[fine.Count..]));
    }

    private static ShapeMesh Placed(ShapeMesh mesh, List<Chart> charts, Vector2[] corners) =>
        TriangleOrder.ForDrawing(ShapeMesh.Join(charts.Zip(corners, (chart, corner) =>
        {
            int[] indices = [.. chart.Triangles.SelectMany(triangle => mesh.Indices[(3 * triangle)..(3 * triangle + 3)])];
            ShapeMesh piece = ShapeMesh.Compact(mesh.Vertices, indices);
            foreach (ref Vertex vertex in piece.Vertices.AsSpan())
            {
                vertex.Across = corner + chart.Place(vertex.Position);
            }

            return piece;
        })));
}
