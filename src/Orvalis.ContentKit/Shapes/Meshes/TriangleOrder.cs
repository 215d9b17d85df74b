namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// Orders triangles fan by fan so that a renderer finds most of their vertices still in its cache (after Sander, Nehab and
/// Barczak), and the vertices in the order of their use.
/// </summary>
internal static class TriangleOrder
{
    private const int CacheSize = 24;

    public static ShapeMesh ForDrawing(ShapeMesh mesh)
    {
        var fans = new TriangleFans(mesh.Vertices.Length, mesh.Indices);
        int[] trianglesLeft = [.. Enumerable.Range(0, mesh.Vertices.Length).Select(vertex => fans[vertex].Length)];
        var cachedAt = new int[trianglesLeft.Length];
        var isDone = new bool[mesh.TriangleCount];
        var ordered = new int[mesh.Indices.Length];
        var recent = new Stack<int>(Enumerable.Range(0, trianglesLeft.Length).Reverse());
        int count = 0, clock = CacheSize + 1;
        while (recent.TryPop(out int hub))
        {
            int start = count;
            foreach (int triangle in fans[hub])
            {
                for (int corner = 0; corner < 3 && !isDone[triangle]; corner++)
                {
                    int vertex = ordered[count++] = mesh.Indices[3 * triangle + corner];
                    trianglesLeft[vertex]--;
                    cachedAt[vertex] = clock - cachedAt[vertex] > CacheSize ? clock++ : cachedAt[vertex];
                }

                isDone[triangle] = true;
            }

            // The next hub is the oldest vertex whose whole fan can still be drawn before it drops out of the cache.
            int oldest = 0, next = -1;
            foreach (int vertex in ordered.AsSpan(start, count - start))
            {
                int age = clock - cachedAt[vertex];
                if (trianglesLeft[vertex] > 0)
                {
                    recent.Push(vertex);
                    (oldest, next) = age > oldest && age + 2 * trianglesLeft[vertex] <= CacheSize
                        ? (age, vertex)
                        : (oldest, next);
                }
            }

            if (next >= 0)
            {
                recent.Push(next);
            }
        }

        return ShapeMesh.Compact(mesh.Vertices, ordered);
    }
}
