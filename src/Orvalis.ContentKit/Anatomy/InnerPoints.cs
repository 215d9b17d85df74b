/*
 * Samples the inside of a mesh with a grid of columns. Crossings finds where each column pierces
 * the surface; Of sorts these places by height, turns them into stretches of inside and sets about
 * 600 points at equal steps along all stretches laid end to end. The volume comes from the same
 * stretches, each column standing for one cell of the grid.
 */
namespace Orvalis.ContentKit.Anatomy;

/// <summary>Points spread evenly through a closed mesh, each standing for the same share of its volume.</summary>
/// <param name="Volume">In cubic millimetres.</param>
internal sealed record InnerPoints(Vector3[] Points, float Volume)
{
    private const int Count = 600, Columns = 96;

    /// <summary>Pierces the mesh with columns along z and strings the points out along the stretches that lie inside.</summary>
    public static InnerPoints Of(ShapeMesh mesh)
    {
        Bounds box = mesh.MeasureBounds();
        Vector2 step = box.Size.AsVector2() / Columns, first = box.Min.AsVector2() + step * new Vector2(0.493f, 0.517f);
        List<(Vector3 Start, float Length)> stretches = [];
        foreach (var column in Crossings(mesh, first, step).GroupBy(crossing => crossing.Point.AsVector2()))
        {
            (int depth, Vector3 last) = (0, default);
            // Depth counts the shells around the column, so that shells which overlap count once:
            // entering at 0 and 2 and leaving at 5 and 8 gives 2 + 3 + 3 = 8 mm.
            foreach ((Vector3 point, bool enters) in column.OrderBy(crossing => crossing.Point.Z))
            {
                if (depth > 0)
                {
                    stretches.Add((last, point.Z - last.Z));
                }

                (depth, last) = (depth + (enters ? 1 : -1), point);
            }
        }

        float total = stretches.Sum(stretch => stretch.Length), next = total / Count / 2;
        List<Vector3> points = [];
        foreach ((Vector3 start, float length) in stretches)
        {
            // The rest of a step carries over into the next stretch: with steps of 2 and lengths
            // of 3 and 5, points stand at 1 in the first and at 0, 2 and 4 in the second.
            for (; next < length; next += total / Count)
            {
                points.Add(start + Vector3.UnitZ * next);
            }

            next -= length;
        }

        return new InnerPoints([.. points], total * step.X * step.Y);
    }

    private static IEnumerable<(Vector3 Point, bool Enters)> Crossings(ShapeMesh mesh, Vector2 first, Vector2 step)
    {
        for (int triangle = 0; triangle < mesh.TriangleCount; triangle++)
        {
            (Vector3 a, Vector3 b, Vector3 c) = mesh.Corners(triangle);
            Vector2 low = (Vector3.Min(a, Vector3.Min(b, c)).AsVector2() - first) / step;
            Vector2 high = (Vector3.Max(a, Vector3.Max(b, c)).AsVector2() - first) / step;
            for (int x = (int)MathF.Ceiling(low.X); x <= high.X; x++)
            {
                for (int y = (int)MathF.Ceiling(low.Y); y <= high.Y; y++)
                {
                    // The place depends on x and y alone, so it is the same for every triangle; Of
                    // relies on this when it groups crossings by exact equality.
                    Vector2 at = first + step * new Vector2(x, y);
                    if (mesh.Crossing(triangle, at) is (true, float z, bool leaves))
                    {
                        yield return (new Vector3(at, z), !leaves);
                    }
                }
            }
        }
    }
}
