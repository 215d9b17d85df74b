namespace Orvalis.ContentKit.Maps;

/// <summary>
/// The sheets of all bones that share their maps, put together. A bone and its mirror image use the same texels.
/// </summary>
internal sealed class Atlas
{
    public const string Teeth = "Teeth";

    private static readonly string Method = ShapeCache.HashOfSources("charting/");

    private readonly Dictionary<string, Sheet> sheets = [];

    /// <param name="shapes">By their ids; each with the key that the shape cache knows it by.</param>
    public Atlas(string name, IReadOnlyList<(string Id, string Key, Func<Levels> Levels)> shapes, ShapeCache cache)
    {
        Texel = TexelOf(name);
        Levels[] flat = [.. shapes.AsParallel().AsOrdered().Select(shape => cache.Get(
            ShapeCache.KeyOf(shape.Key, Method, Numbers.Format(Texel)), () => Unwrapper.Unwrap(shape.Levels(), Texel)))];
        Outline[] boxes = Array.ConvertAll(flat, BoxAround);
        (Vector2[] corners, Width, Height) = Outline.Pack(boxes);
        for (int i = 0; i < flat.Length; i++)
        {
            sheets[shapes[i].Id] = new Sheet(flat[i], corners[i], boxes[i].Width, boxes[i].Height);
        }
    }

    /// <summary>Its side on the fine level, in millimetres.</summary>
    public float Texel { get; }

    public int Width { get; }

    public int Height { get; }

    /// <summary>The atlas that an object's mesh lies in; null for one that is never painted.</summary>
    public static string? NameFor(SceneRow row) =>
        !row.HasShape ? null : row.MaterialName == Teeth ? Teeth : PaintGroups.Of(row.MaterialName);

    public Sheet SheetOf(string shape) => sheets[shape];

    /// <summary>The object's meshes, with their places in the atlas from 0 to 1.</summary>
    public Levels LevelsOf(SceneRow row) => sheets[row.Shape].Levels.Map(level =>
    {
        ShapeMesh placed = row.IsMirrored ? level.Mirrored() : level.Copy();
        foreach (ref Vertex vertex in placed.Vertices.AsSpan())
        {
            vertex.Across = (sheets[row.Shape].Corner + vertex.Across) / new Vector2(Width, Height);
        }

        return placed;
    });

    private static float TexelOf(string name) =>
        name == Teeth ? 0.14f : name.StartsWith("Skull", StringComparison.Ordinal) || name == "Hand_Bones" ? 0.35f : 0.5f;

    private static Outline BoxAround(Levels flat)
    {
        Vector2 far = flat.Fine.Vertices.Concat(flat.Coarse.Vertices).Select(vertex => vertex.Across).Aggregate(Vector2.Max);
        return Outline.Box((int)(far.X + Raster.Border) + 2, (int)(far.Y + Raster.Border) + 2);
    }

    /// <param name="Levels">With places in texels from the sheet's corner.</param>
    public sealed record Sheet(Levels Levels, Vector2 Corner, int Width, int Height);
}
