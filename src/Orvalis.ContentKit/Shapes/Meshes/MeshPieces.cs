namespace Orvalis.ContentKit.Shapes;

/// <summary>Finds the pieces of a mesh that hang together.</summary>
internal static class MeshPieces
{
    /// <summary>Drops the pieces that have less than a share of the triangles: specks, and bubbles inside the solid.</summary>
    public static ShapeMesh WithoutCrumbs(ShapeMesh mesh, float share)
    {
        int[] piece = Label(mesh);
        var size = new int[piece.Length];
        foreach (int vertex in mesh.Indices)
        {
            size[piece[vertex]]++;
        }

        return ShapeMesh.Compact(mesh.Vertices,
            Array.FindAll(mesh.Indices, vertex => size[piece[vertex]] >= share * mesh.Indices.Length));
    }

    public static IEnumerable<ShapeMesh> Apart(ShapeMesh mesh)
    {
        int[] piece = Label(mesh);
        return mesh.Indices.GroupBy(vertex => piece[vertex]).Select(corners => ShapeMesh.Compact(mesh.Vertices, [.. corners]));
    }

    /// <summary>For every vertex, the lowest vertex of its piece.</summary>
    public static int[] Label(ShapeMesh mesh)
    {
        int[] leader = [.. Enumerable.Range(0, mesh.Vertices.Length)];
        for (int i = 0; i < mesh.Indices.Length; i++)
        {
            int a = Find(leader, mesh.Indices[i]), b = Find(leader, mesh.Indices[i - i % 3]);
            leader[Math.Max(a, b)] = Math.Min(a, b);
        }

        for (int vertex = 0; vertex < leader.Length; vertex++)
        {
            leader[vertex] = leader[leader[vertex]];
        }

        return leader;
    }

    private static int Find(int[] leader, int vertex)
    {
        while (leader[vertex] != vertex)
        {
            vertex = leader[vertex] = leader[leader[vertex]];
        }

        return vertex;
    }
}
