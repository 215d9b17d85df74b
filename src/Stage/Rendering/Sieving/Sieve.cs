namespace Stage.Rendering;

/// <summary>
/// Makes a draft affordable without changing its shapes. A software renderer sets up triangles on one thread, and most
/// of a body's are hidden, face away or miss every pixel; so all cores sort those out first. If too many are left, the
/// things that look smallest give way to their coarse levels.
/// </summary>
internal sealed class Sieve : IDisposable
{
    private const int MostTriangles = 150_000;

    /// <summary>In pixels. With shorter edges a coarse level cannot be told from its mesh.</summary>
    private const float Unnoticed = 4;

    /// <summary>Nothing hides see-through things from each other, so beyond this they are not even tried.</summary>
    private const int MostSeeThrough = 3 * MostTriangles;

    /// <summary>By the age of the renderer, which a plan made anew for a patch still has.</summary>
    private readonly Dictionary<long, SievedMesh> results = [];
    private readonly SieveMemory memory = new();
    private CoverMap? map;
    private StreamedMesh? stream;

    /// <summary>The solid things that the last draft showed nothing of, by age, and how many it had in all.</summary>
    private (HashSet<long> Hidden, int Count) lastSolid = ([], 0);

    /// <summary>Sieves the solid and see-through things of a plan, in place of those of the plan before.</summary>
    /// <param name="size">Of the part of the layer that the plan's lens fills.</param>
    public void Run(CameraPlan plan, Vector2 size)
    {
        Lens lens = plan.Setup.Lens;
        SievedMesh Begin(DrawItem item) => new(item, new PixelSpace(item, lens, size));
        SievedMesh[] solid = [.. Gathered(plan.Solid).Select(Begin)], seeThrough = [.. plan.SeeThrough.Select(Begin)];
        SievedMesh[] all = [.. solid, .. seeThrough];

        CoverMap cover = map = map?.Size == size ? map : new CoverMap(size);
        cover.Clear();
        memory.Reset();
        memory.ForEach(LikelyToCover(solid), (mesh, bench) => mesh.Cover(cover, LevelOf(mesh), bench));
        cover.Close();

        bool isAllFaded = plan.SeeThrough.Sum(item => (long)item.Mesh.TriangleCount) > MostSeeThrough;
        HashSet<SievedMesh> faded = isAllFaded ? [.. seeThrough] : [];
        memory.ForEach(all, (mesh, bench) =>
            mesh.Sieve(cover, faded.Contains(mesh) && !IsMarked(mesh) ? CoarseOf(mesh) : LevelOf(mesh), bench, memory));
        memory.ForEach(OverTheLimit(all), (mesh, bench) => mesh.Sieve(cover, CoarseOf(mesh), bench, memory));
        lastSolid = ([.. solid.Where(mesh => mesh.TriangleCount == 0).Select(mesh => mesh.Item.Order.Age)], solid.Length);
        Send(all);
    }

    /// <summary>The order in which the solid things take the fewest calls.</summary>
    public static IEnumerable<DrawItem> Gathered(IEnumerable<DrawItem> items) => items
        .GroupBy(item => (item.Look, item.Mesh.PackedColors is null, item.Mesh.TextureCoordinates is null))
        .SelectMany(alike => alike);

    /// <summary>The level that was chosen for a thing, and what is left of it.</summary>
    public (Mesh Level, MeshRange Range) this[DrawItem item] =>
        results[item.Order.Age] is var mesh
            ? (mesh.Level, new MeshRange(stream!, mesh.Start.Triangle, mesh.TriangleCount))
            : default;

    public bool Has(DrawItem item) => results.ContainsKey(item.Order.Age);

    /// <summary>Gives back what only the next draft needs, and can make anew at once.</summary>
    public void ReleaseMap() => map = null;

    public void Dispose() => stream?.Dispose();

    private static Mesh CoarseOf(SievedMesh mesh) => mesh.Item.Mesh.Coarse ?? mesh.Item.Mesh;

    // The same for what a thing hides as for what is drawn of it. A coarse level spans the brain's furrows, whose floors would be
    // missing behind the true shape.
    private static Mesh LevelOf(SievedMesh mesh) =>
        mesh.Roughness < Unnoticed && !IsMarked(mesh) ? CoarseOf(mesh) : mesh.Item.Mesh;

    private static bool IsMarked(SievedMesh mesh) => mesh.Item.Look.Mark.W > 0;

    // What is hidden itself hides nothing more, and from draft to draft of a turn that hardly changes. When something has come or
    // gone, all count again: under the skin everything had been hidden.
    private SievedMesh[] LikelyToCover(SievedMesh[] solid) => solid.Length == lastSolid.Count
        ? Array.FindAll(solid, mesh => !lastSolid.Hidden.Contains(mesh.Item.Order.Age))
        : solid;

    private static SievedMesh[] OverTheLimit(SievedMesh[] all)
    {
        double excess = all.Sum(mesh => (long)mesh.TriangleCount) - MostTriangles;
        List<SievedMesh> giveWay = [];
        foreach (SievedMesh mesh in all.Where(mesh => excess > 0 && mesh.TriangleCount > 0 && mesh.Level != CoarseOf(mesh))
            .OrderBy(mesh => (IsMarked(mesh), mesh.Roughness)))
        {
            if (excess <= 0)
            {
                break;
            }

            // Larger triangles miss fewer pixels and are hidden less often: about twice their share is left.
            excess -= mesh.TriangleCount * Math.Max(0, 1 - 2.0 * CoarseOf(mesh).TriangleCount / mesh.Level.TriangleCount);
            giveWay.Add(mesh);
        }

        return [.. giveWay];
    }

    private void Send(SievedMesh[] all)
    {
        results.Clear();
        (int Vertex, int Triangle) end = default;
        foreach (SievedMesh mesh in all)
        {
            (results[mesh.Item.Order.Age], mesh.Start) = (mesh, end);
            end = (end.Vertex + mesh.VertexCount, end.Triangle + mesh.TriangleCount);
        }

        stream = stream is { IsUsable: true } ? stream : new StreamedMesh();
        stream.Fill(end.Vertex, end.Triangle, lists =>
            memory.ForEach(all, (mesh, _) => mesh.Write(lists.Vertices, lists.Triangles)));
    }
}
