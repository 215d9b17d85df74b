using Stage.Rendering;

namespace Orvalis.ContentKit.Tests.Body;

/// <summary>What the tests want to know about a mesh.</summary>
internal static class MeshFacts
{
    /// <summary>Edges that no other triangle runs along the other way. Vertices in the same place count as one.</summary>
    public static int OpenEdges(this ShapeMesh mesh)
    {
        Dictionary<Vector3, int> places = [];
        int[] place = Array.ConvertAll(mesh.Vertices, vertex =>
            places.TryAdd(vertex.Position, places.Count) ? places.Count - 1 : places[vertex.Position]);
        Dictionary<(int, int), int> balance = [];
        for (int i = 0; i < mesh.Indices.Length; i++)
        {
            int from = place[mesh.Indices[i]], to = place[mesh.Indices[i % 3 == 2 ? i - 2 : i + 1]];
            (int, int) edge = (Math.Min(from, to), Math.Max(from, to));
            balance[edge] = balance.GetValueOrDefault(edge) + Math.Sign(to - from);
        }

        return balance.Values.Count(count => count != 0);
    }

    /// <summary>A mesh as the application loads it, for measuring.</summary>
    public static ShapeMesh InMillimetres(Mesh mesh) => new(
        [.. mesh.Positions.Zip(mesh.GetNormals(), (position, normal) =>
            new Vertex { Position = position * SceneFrame.MillimetresPerUnit, Normal = normal })],
        mesh.GetTriangles());
}
