namespace Orvalis.ContentKit.Tables;

/// <summary>Finds the same structure on the body's other side.</summary>
internal sealed class Sides(SceneTable body)
{
    private readonly ILookup<(SidedName, Sex), SceneRow> byName =
        body.Rows.Where(row => row.Id.Length > 0).ToLookup(row => (SidedName.Of(row), row.Sex));

    public static bool IsLeft(SceneRow row) => SidedName.Of(row).Side == "left";

    public static bool IsRight(SceneRow row) => SidedName.Of(row).Side == "right";

    /// <summary>A structure of the midline is its own; so is one that the other side lacks.</summary>
    public SceneRow Opposite(SceneRow row) => SidedName.Of(row) is { Side.Length: > 0 } name
        ? byName[(name with { Side = IsLeft(row) ? "right" : "left" }, row.Sex)]
            .FirstOrDefault(other => other.Kind == row.Kind && other.Systems.SequenceEqual(row.Systems)) ?? row
        : row;

    /// <summary>The objects whose IDs a cell lists.</summary>
    public SceneRow[] In(TableRow line, string column) =>
        Array.ConvertAll(line.List(column), id => body.Find(id) ?? throw line.Error($"scene.tsv has no object {id}"));
}
