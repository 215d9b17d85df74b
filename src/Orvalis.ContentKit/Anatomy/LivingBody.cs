namespace Orvalis.ContentKit.Anatomy;

/// <summary>All that lies under the skin of one sex, as the scene shows it. Of a structure in two systems only one is here.</summary>
internal sealed class LivingBody
{
    private readonly ShapeLibrary library;

    public LivingBody(BodyTables tables, ShapeCache cache, Sex sex)
    {
        library = new ShapeLibrary(tables.Shapes, cache);
        var mesher = new ObjectMesher(tables, library, cache);
        (Tables, Sex) = (tables, sex);
        Pieces = [.. tables.Scene.Rows
            .Where(row => row.HasShape && row.Id.Length > 0 && (row.Sex == Sex.Both || row.Sex == sex))
            .Where(row => row.TwinId.Length == 0 || row.Source.Line < tables.Scene.Find(row.TwinId)!.Source.Line)
            .Select(row => (Row: row, Shape: mesher.ShapeOf(row, Treatment.None)))
            .Where(each => each.Shape.System != "integumentary")
            .AsParallel().AsOrdered()
            .Select(each => new BodyPiece(each.Row, each.Shape, mesher.MeshOf(each.Row, Treatment.None)!.Levels.Fine))];
    }

    public BodyTables Tables { get; }

    public Sex Sex { get; }

    public IReadOnlyList<BodyPiece> Pieces { get; }

    /// <summary>The whole skin, all regions in one.</summary>
    public BodyPiece Skin => Mould("skin-" + Sex.ToString().ToLowerInvariant(), Tables.Scene.Root.Source);

    /// <summary>The pieces of a structure or group, by its name in the scene, with or without the side.</summary>
    public BodyPiece[] Called(string name) => [.. Pieces.Where(piece => piece.IsPartOf(name))];

    /// <summary>A shape that no object shows, for measuring against.</summary>
    public BodyPiece Mould(string id, TableRow naming)
    {
        ShapeRow shape = Tables.Shape(id, naming);
        return new BodyPiece(Tables.Scene.Root, shape, library.Finished(shape, grow: 0).Fine);
    }
}
