using System.Collections.Concurrent;

namespace Orvalis.ContentKit.Maps;

/// <summary>
/// The meshes of the default scene in millimetres, for what is derived from them. Nothing is loaded before it is asked for.
/// </summary>
internal sealed class BodyMeshes(BodyTables body, ShapeLibrary library, ShapeCache cache)
{
    private readonly ObjectMesher mesher = new(body, library, cache);
    private readonly ConcurrentDictionary<string, Lazy<Atlas>> atlases = [];
    private readonly ConcurrentDictionary<SceneRow, Lazy<SurfaceIndex>> surfaces = [];

    public BodyMeshes(BodyTables body, ShapeCache cache)
        : this(body, new ShapeLibrary(body.Shapes, cache), cache) { }

    public ShapeCache Cache => cache;

    public IEnumerable<SceneRow> RowsIn(string atlas) => body.Scene.Rows.Where(row => Atlas.NameFor(row) == atlas);

    /// <summary>Changes whenever one of these meshes could, and costs no look at them.</summary>
    public string KeyOf(IEnumerable<SceneRow> rows) =>
        ShapeCache.KeyOf(rows.Select(row => $"{row.Id} {row.IsMirrored} {ShapeKeyOf(row)}"));

    public Atlas AtlasOf(string name) => atlases.GetOrAdd(name, new Lazy<Atlas>(() => new Atlas(name,
        [.. RowsIn(name).DistinctBy(row => row.Shape).Select(row =>
            (row.Shape, ShapeKeyOf(row), (Func<Levels>)(() => library.Finished(ShapeOf(row), row.Grow))))],
        cache))).Value;

    /// <summary>Of the fine level of all meshes at or below the object.</summary>
    public SurfaceIndex SurfaceOf(SceneRow structure) => surfaces.GetOrAdd(structure, new Lazy<SurfaceIndex>(() =>
        new SurfaceIndex(ShapeMesh.Join(structure.Subtree().Where(row => row.HasShape).Select(FineOf))))).Value;

    public ShapeMesh FineOf(SceneRow row) => mesher.MeshOf(row, Treatment.None)!.Levels.Fine;

    public ShapeMesh CoarseOf(SceneRow row) => mesher.MeshOf(row, Treatment.None)!.Levels.Coarse;

    private ShapeRow ShapeOf(SceneRow row) => mesher.ShapeOf(row, Treatment.None);

    private string ShapeKeyOf(SceneRow row) => library.KeyOf(ShapeOf(row), row.Grow);
}
