namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// Fills a flat outline with triangles. It may have holes and several islands; the inside lies left of every edge.
/// </summary>
internal static class OutlineFiller
{
    public static bool IsHole(Vector2[] points, IEnumerable<(int From, int To)> outline) =>
        outline.Sum(edge => Turn(Vector2.Zero, points[edge.From], points[edge.To])) < 0;

    public static List<int> Fill(Vector2[] points, IEnumerable<(int From, int To)> outline)
    {
        List<(int From, int To)> front = [.. outline];
        List<(int From, int To)> stuck = [];
        List<int> indices = [];
        for (int budget = 3 * front.Count; front.Count > 0 && budget > 0; budget--)
        {
            (int a, int b) = front[^1];
            front.RemoveAt(front.Count - 1);
            if (Apex(points, a, b, front) is not { } c)
            {
                stuck.Add((a, b));
                continue;
            }

            indices.AddRange([a, b, c]);
            foreach ((int from, int to) in (ReadOnlySpan<(int, int)>)[(b, c), (c, a)])
            {
                if (!front.Remove((from, to)) && !stuck.Remove((from, to)))
                {
                    front.Add((to, from));
                }
            }
        }

        CloseWithFans([.. stuck, .. front], indices);
        return indices;
    }

    /// <summary>Where the two sides of a very thin wall cross, small loops are left that no proper triangle fits into.</summary>
    private static void CloseWithFans(List<(int From, int To)> edges, List<int> indices)
    {
        while (edges.Count > 0)
        {
            (int hub, int at) = edges[^1];
            edges.RemoveAt(edges.Count - 1);
            while (at != hub)
            {
                (int From, int To) next = edges.First(edge => edge.From == at);
                edges.Remove(next);
                indices.AddRange(next.To == hub ? [] : [hub, at, next.To]);
                at = next.To;
            }
        }
    }

    /// <summary>
    /// Of the points that an edge can see, the one that sees the edge under the widest angle: no other lies in that triangle.
    /// </summary>
    private static int? Apex(Vector2[] points, int a, int b, List<(int From, int To)> front) => front
        .Select(edge => edge.From)
        .Where(c => Turn(points[a], points[b], points[c]) > 0)
        .OrderBy(c => Vector2.Dot(points[a] - points[c], points[b] - points[c]) / Turn(points[a], points[b], points[c]))
        .Where(c => !front.Exists(edge => Cross(points, a, c, edge) || Cross(points, b, c, edge)))
        .Select(c => (int?)c)
        .FirstOrDefault();

    private static bool Cross(Vector2[] points, int from, int to, (int From, int To) edge)
    {
        Vector2 p = points[from], q = points[to], r = points[edge.From], s = points[edge.To];
        return Turn(p, q, r) * Turn(p, q, s) < 0 && Turn(r, s, p) * Turn(r, s, q) < 0;
    }

    private static double Turn(Vector2 a, Vector2 b, Vector2 c) =>
        ((double)b.X - a.X) * ((double)c.Y - a.Y) - ((double)b.Y - a.Y) * ((double)c.X - a.X);
}
