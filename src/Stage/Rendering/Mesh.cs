namespace Stage.Rendering;

/// <summary>
/// Triangles whose corners run clockwise when seen from the front. A mesh never changes: to show another shape, give
/// the renderer a new one. The graphics card gets its copy when it is first drawn.
/// </summary>
public sealed class Mesh : IDisposable
{
    private bool? hasAlpha;

    /// <summary>Normals that are not given are made from the triangles.</summary>
    /// <exception cref="ArgumentException">The figures do not describe triangles.</exception>
    public Mesh(Vector3[] positions, int[] triangles, Vector3[]? normals = null)
    {
        MeshGeometry.CheckTriangles(triangles, positions.Length);
        Positions = positions;
        Triangles = triangles;
        TriangleCount = triangles.Length / 3;
        Bounds = MeshGeometry.BoundsOf(positions);
        Normals = OnePerVertex(normals) ?? MeshGeometry.NormalsOf(positions, triangles);
    }

    public string Name { get; init; } = "";

    public Vector3[] Positions { get; }

    /// <summary>Three vertex numbers for each triangle.</summary>
    public int[] Triangles { get; }

    public Vector3[] Normals { get; }

    /// <summary>Linear light and opacity, multiplied with the material's colour.</summary>
    public Vector4[]? Colors
    {
        get;
        init => field = OnePerVertex(value);
    }

    /// <summary>
    /// Where a vertex lies in the texture, (0, 0) being its upper left corner; or, in millimetres, across the fibres.
    /// </summary>
    public Vector2[]? TextureCoordinates
    {
        get;
        init => field = OnePerVertex(value);
    }

    public Bounds Bounds { get; }

    public int TriangleCount { get; }

    /// <summary>Tells a slow renderer what the mesh hides, and may stand in for it. A large mesh without one is given one.</summary>
    public Mesh? Coarse { get; set; }

    internal MeshRange Uploaded { get; set; }

    internal bool IsOnGpu => Uploaded.Buffers is { IsUsable: true };

    internal TriangleRuns Runs => field ??= new TriangleRuns(this);

    /// <summary>The mean length of an edge, from a sample.</summary>
    internal float EdgeLength => field = field > 0 ? field : MeshGeometry.MeanEdgeLength(Positions, Triangles);

    internal bool HasAlpha => hasAlpha ??= Colors is not null && Array.Exists(Colors, color => color.W < 1);

    /// <summary>A box around the origin with flat sides.</summary>
    public static Mesh Box(Vector3 size) => MeshGeometry.Box(Bounds.Around(default, size));

    public static Mesh Sphere(float radius, int rings = 16) => MeshGeometry.Sphere(radius, rings);

    /// <summary>Gives back the graphics memory at once. Drawing the mesh again takes it again.</summary>
    public void Dispose()
    {
        Uploaded.Buffers?.Dispose();
        Coarse?.Uploaded.Buffers?.Dispose();
    }

    internal MeshRange OnGpu()
    {
        if (!IsOnGpu)
        {
            Uploaded = GpuMesh.Upload(this);
        }

        return Uploaded;
    }

    private T[]? OnePerVertex<T>(T[]? values) => values is null || values.Length == Positions.Length
        ? values
        : throw new ArgumentException($"{values.Length} values were given for {Positions.Length} vertices");
}
