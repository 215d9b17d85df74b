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
        : this(positions, new Corners(triangles, positions.Length), normals ?? MeshGeometry.NormalsOf(positions, triangles))
    {
    }

    /// <summary>With the triangles of another mesh, which fit as many vertices.</summary>
    internal Mesh(Vector3[] positions, Corners corners, Vector3[] normals)
    {
        (Positions, Corners) = (positions, corners);
        PackedNormals = VertexPacking.Pack(OnePerVertex(normals));
        TriangleCount = corners.Count / 3;
        Bounds = MeshGeometry.BoundsOf(positions);
    }

    public string Name { get; init; } = "";

    public Vector3[] Positions { get; }

    /// <summary>Linear light and opacity, multiplied with the material's colour. Asking for them makes a copy.</summary>
    public Vector4[]? Colors
    {
        get => PackedColors is null ? null : Array.ConvertAll(PackedColors, VertexPacking.Color);
        init => PackedColors = value is null ? null : VertexPacking.Pack(OnePerVertex(value));
    }

    /// <summary>
    /// Where a vertex lies in the texture, (0, 0) being its upper left corner; or, in millimetres, across the fibres.
    /// </summary>
    public Vector2[]? TextureCoordinates
    {
        get;
        init => field = value is null ? null : OnePerVertex(value);
    }

    public Bounds Bounds { get; }

    public int TriangleCount { get; }

    /// <summary>Tells a slow renderer what the mesh hides, and may stand in for it. A large mesh without one is given one.</summary>
    public Mesh? Coarse { get; set; }

    internal Corners Corners { get; }

    internal uint[] PackedNormals { get; }

    internal ulong[]? PackedColors { get; init; }

    internal MeshRange Uploaded { get; set; }

    internal bool IsOnGpu => Uploaded.Buffers is { IsUsable: true };

    internal TriangleRuns Runs => field ??= new TriangleRuns(this);

    /// <summary>The mean length of an edge, from a sample.</summary>
    internal float EdgeLength => field = field > 0 ? field : MeshGeometry.MeanEdgeLength(Positions, Corners);

    internal bool HasAlpha => hasAlpha ??= Array.Exists(PackedColors ?? [], color => VertexPacking.Color(color).W < 1);

    /// <summary>A box around the origin with flat sides.</summary>
    public static Mesh Box(Vector3 size) => MeshGeometry.Box(Bounds.Around(default, size));

    public static Mesh Sphere(float radius, int rings = 16) => MeshGeometry.Sphere(radius, rings);

    /// <summary>Three vertex numbers for each triangle, in a list of their own.</summary>
    public int[] GetTriangles() => Corners.ToArray();

    /// <summary>In a list of their own, and exact to a tenth of a degree.</summary>
    public Vector3[] GetNormals() => Array.ConvertAll(PackedNormals, VertexPacking.Normal);

    public Vector3 NormalAt(int vertex) => VertexPacking.Normal(PackedNormals[vertex]);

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

    private T[] OnePerVertex<T>(T[] values) => values.Length == Positions.Length
        ? values
        : throw new ArgumentException($"{values.Length} values were given for {Positions.Length} vertices");
}
