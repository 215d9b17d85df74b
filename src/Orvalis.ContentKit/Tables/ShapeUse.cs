namespace Orvalis.ContentKit.Tables;

/// <summary>A shape as another one names it: itself or its mirror image.</summary>
internal readonly record struct ShapeUse(ShapeRow Shape, bool IsMirrored)
{
    private const string MirrorSuffix = ":mirror";

    public static ShapeUse[] ReadAll(TableRow line, string column, BodyTables body) =>
        Array.ConvertAll(line.List(column), id => id.EndsWith(MirrorSuffix, StringComparison.Ordinal)
            ? new ShapeUse(body.Shape(id[..^MirrorSuffix.Length], line), true)
            : new ShapeUse(body.Shape(id, line), false));
}
