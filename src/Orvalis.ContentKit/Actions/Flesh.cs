namespace Orvalis.ContentKit.Actions;

/// <summary>The muscles of an action as one net of points and edges, at rest.</summary>
internal sealed class Flesh
{
    private readonly List<(int A, int B)> edges = [];
    private readonly List<float> weights = [];

    public Flesh(SceneRow[] movers, ShapeMesh[] meshes)
    {
        Movers = movers;
        Mesh = ShapeMesh.Join(meshes);
        Rest = Array.ConvertAll(Mesh.Vertices, vertex => vertex.Position);
        MoverOf = [.. meshes.SelectMany((mesh, mover) => Enumerable.Repeat(mover, mesh.Vertices.Length))];
        PointsOf = [.. Enumerable.Range(0, Rest.Length).GroupBy(point => MoverOf[point]).Select(points => points.ToArray())];
        Tendon = [.. Mesh.Vertices.Select((vertex, point) => IsMuscle(MoverOf[point]) ? vertex.Tendon : 1)];
        (Areas, Slopes) = (new float[Rest.Length], new Vector3[Rest.Length]);
        Dictionary<(int, int), int> known = [];
        for (int triangle = 0; triangle < Mesh.TriangleCount; triangle++)
        {
            AddTriangle(Mesh.Indices.AsSpan(3 * triangle, 3), known);
        }

        // Where a mesh is split along a seam, the two sides must not part.
        foreach (var same in Enumerable.Range(0, Rest.Length).GroupBy(point => (MoverOf[point], Rest[point])))
        {
            same.Skip(1).ToList().ForEach(point => Tie(point, same.First(), 1000));
        }
    }

    public SceneRow[] Movers { get; }

    public ShapeMesh Mesh { get; }

    public Vector3[] Rest { get; }

    public int[] MoverOf { get; }

    public int[][] PointsOf { get; }

    /// <summary>0 on flesh, 1 on tendons and ligaments.</summary>
    public float[] Tendon { get; }

    /// <summary>The share of the surface that each point stands for, in square millimetres.</summary>
    public float[] Areas { get; }

    /// <summary>The direction in which each point's fibre runs on the surface; zero where there are no fibres.</summary>
    public Vector3[] Slopes { get; }

    public IReadOnlyList<(int A, int B)> Edges => edges;

    /// <summary>Make the net as stiff where its triangles are small as where they are large.</summary>
    public IReadOnlyList<float> Weights => weights;

    public bool IsMuscle(int mover) => Movers[mover].MaterialKind == "muscle";

    public void Tie(int a, int b, float weight)
    {
        edges.Add((a, b));
        weights.Add(weight);
    }

    /// <summary>Evens values out over about that many millimetres. Those of pinned points stay as they are.</summary>
    public SpringSolver Smoother(float reach, Func<int, bool> isPinned) => new(
        [.. edges], [.. weights], [.. Areas.Select((area, point) => isPinned(point) ? 1000 : (area + 0.01f) / (reach * reach))]);

    private void AddTriangle(ReadOnlySpan<int> corners, Dictionary<(int, int), int> known)
    {
        Vector3 normal = Vector3.Cross(Rest[corners[1]] - Rest[corners[0]], Rest[corners[2]] - Rest[corners[0]]), slope = default;
        float twiceArea = MathF.Max(normal.Length(), 1e-6f);
        for (int i = 0; i < 3; i++)
        {
            (int own, int a, int b) = (corners[i], corners[(i + 1) % 3], corners[(i + 2) % 3]);
            slope += Vector3.Cross(normal, Rest[b] - Rest[a]) * (Mesh.Vertices[own].Along - Mesh.Vertices[corners[0]].Along);
            if (known.TryAdd((Math.Min(a, b), Math.Max(a, b)), edges.Count))
            {
                Tie(a, b, 0);
            }

            float cotangent = Vector3.Dot(Rest[a] - Rest[own], Rest[b] - Rest[own]) / twiceArea;
            weights[known[(Math.Min(a, b), Math.Max(a, b))]] += Math.Clamp(cotangent, 0.02f, 30) / 2;
        }

        foreach (int corner in corners)
        {
            Areas[corner] += twiceArea / 6;
            Slopes[corner] += slope == default ? default : slope.Unit() * twiceArea;
        }
    }
}
