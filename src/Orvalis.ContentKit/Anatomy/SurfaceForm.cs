namespace Orvalis.ContentKit.Anatomy;

/// <summary>What the eye notices first about a shape that is shown alone.</summary>
/// <param name="Holes">Tunnels through closed surfaces: one in a ring, three in a neck vertebra.</param>
/// <param name="Tears">The length of all sharp inward edges, as a share of the root of the surface.</param>
internal readonly record struct SurfaceForm(int Holes, float Tears)
{
    /// <summary>A piece with less of the surface is seen by nobody.</summary>
    private const float SmallestPiece = 0.002f;

    /// <summary>The most that the normals beside a sharp edge agree.</summary>
    private const float Sharp = 0.5f;

    public static SurfaceForm Of(ShapeMesh mesh)
    {
        int[] pieceOf = MeshPieces.Label(mesh);
        var pieces = mesh.Indices.Select(vertex => pieceOf[vertex]).Distinct().ToDictionary(piece => piece, _ => new Piece());
        foreach (int vertex in mesh.Indices.Distinct())
        {
            pieces[pieceOf[vertex]].Vertices++;
        }

        Vector3[] normals = [.. Enumerable.Range(0, mesh.TriangleCount).Select(mesh.Corners).Select(t => Vector3.Cross(t.B - t.A, t.C - t.A))];
        for (int triangle = 0; triangle < normals.Length; triangle++)
        {
            Piece piece = pieces[pieceOf[mesh.Indices[3 * triangle]]];
            (piece.Triangles, piece.Area) = (piece.Triangles + 1, piece.Area + normals[triangle].Length() / 2);
        }

        float tears = 0, area = pieces.Values.Sum(piece => piece.Area);
        foreach ((int from, int to, int[] triangles) in Edges(mesh))
        {
            Piece piece = pieces[pieceOf[from]];
            piece.Edges++;
            piece.IsOpen |= triangles.Length == 1;
            tears += triangles.Length == 2 && IsSharpInwards(mesh, normals, triangles[0], triangles[1])
                ? Vector3.Distance(mesh.Vertices[from].Position, mesh.Vertices[to].Position)
                : 0;
        }

        return new SurfaceForm(
            pieces.Values.Where(piece => !piece.IsOpen && piece.Area >= SmallestPiece * area).Sum(piece => piece.Holes),
            tears / MathF.Sqrt(area));
    }

    private static IEnumerable<(int From, int To, int[] Triangles)> Edges(ShapeMesh mesh) =>
        Enumerable.Range(0, mesh.Indices.Length)
            .Select(corner => (A: mesh.Indices[corner], B: mesh.Indices[corner % 3 == 2 ? corner - 2 : corner + 1], Triangle: corner / 3))
            .GroupBy(edge => (Math.Min(edge.A, edge.B), Math.Max(edge.A, edge.B)), edge => edge.Triangle)
            .Select(edge => (edge.Key.Item1, edge.Key.Item2, edge.ToArray()));

    private static bool IsSharpInwards(ShapeMesh mesh, Vector3[] normals, int a, int b)
    {
        Vector3 Middle(int triangle) => mesh.Corners(triangle) is var t ? (t.A + t.B + t.C) / 3 : default;

        return Vector3.Dot(Middle(b) - Middle(a), normals[a]) > 0 && Vector3.Dot(normals[a].Unit(), normals[b].Unit()) < Sharp;
    }

    private sealed class Piece
    {
        public int Vertices { get; set; }

        public int Edges { get; set; }

        public int Triangles { get; set; }

        public float Area { get; set; }

        public bool IsOpen { get; set; }

        /// <summary>By Euler's formula.</summary>
        public int Holes => Math.Max(0, (2 - Vertices + Edges - Triangles) / 2);
    }
}
