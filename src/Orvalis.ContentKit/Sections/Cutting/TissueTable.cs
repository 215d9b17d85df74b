using System.Globalization;

namespace Orvalis.ContentKit.Sections;

/// <summary>Says of each mesh of the body what it is made of.</summary>
internal sealed class TissueTable
{
    private const string TendonRow = "muscle's tendon";

    private readonly Dictionary<string, Look> looks = [];
    private readonly Dictionary<SceneRow, Tissue> tissues = [];
    private readonly Dictionary<string, Piece> fillers = [];
    private readonly HashSet<SceneRow> edges;
    private readonly Table lookTable;

    public TissueTable(Sources sources)
    {
        lookTable = sources.Read("sections/looks.tsv");
        foreach ((string name, TableRow row) in lookTable.By("look"))
        {
            looks[name] = new Look(row.Number("HU"), row.Number("MRI") / 100, ColourIn(row), row.Number("mottle") / 100,
                row.Number("grain", 1), row.Number("lobules", 0));
        }

        Table table = sources.Read("sections/tissues.tsv");
        var lines = table.Rows.Select((row, order) =>
            (Kinds: row.List("kinds"), Named: sources.Selections.In(row, "structures"), Tissue: TissueIn(row, order))).ToList();
        foreach (SceneRow mesh in sources.Body.Rows.Where(row => row.HasShape && row.Kind != SceneRowKind.Helper))
        {
            tissues[mesh] = lines.FindLast(line => line.Named.Contains(mesh)).Tissue
                ?? lines.Select(line => (line.Tissue, Fit: line.Kinds.Select(kind => Fit(kind, mesh)).DefaultIfEmpty().Max()))
                    .Where(line => line.Fit > 0).OrderByDescending(line => line.Fit).FirstOrDefault().Tissue
                ?? throw mesh.Source.Error($"no line of tissues.tsv is for the kind \"{mesh.MaterialKind}\"");
        }

        edges = [.. table.Rows.SelectMany(row => sources.Selections.In(row, "edges"))];
        MusclesTendon = lines.ElementAtOrDefault(table.Rows.ToList().FindIndex(row => row["tissue"] == TendonRow)).Tissue
            ?? throw new TableException(table.Path, 1, $"the row \"{TendonRow}\" is missing");

        Table fillerTable = sources.Read("sections/fillers.tsv");
        foreach ((string role, TableRow row) in fillerTable.By("fills"))
        {
            Look look = LookIn(row, "look");
            fillers[role] = new Piece(row.Word("ID"), null, new Tissue(-1, look, look, 0, 0, Traits.Joined),
                row["walls"] == "" ? null : sources.Selections.In(row, "walls"));
        }

        Piece Filler(string role) =>
            fillers.GetValueOrDefault(role) ?? throw new TableException(fillerTable.Path, 1, $"the row \"{role}\" is missing");
        (UnderSkin, Between, AroundBrain) = (Filler("skin"), Filler("body"), Filler("dura"));
        Key = ShapeCache.KeyOf(lookTable.Rows.Select(row => row.Text).Concat(table.Rows.Select(row => row.Text))
            .Concat(fillerTable.Rows.Select(row => row["fills"] + row["ID"] + row["look"] + row["walls"])));
    }

    public string Key { get; }

    /// <summary>Of a sinewy muscle, where the plane meets its tendon.</summary>
    public Tissue MusclesTendon { get; }

    public Piece UnderSkin { get; }

    public Piece Between { get; }

    public Piece AroundBrain { get; }

    public IEnumerable<Piece> Cavities => fillers.Values.Where(filler => filler.Walls is not null);

    public Look this[string name] =>
        looks.GetValueOrDefault(name) ?? throw new TableException(lookTable.Path, 1, $"the row \"{name}\" is missing");

    /// <summary>None for what no slice shows. Of a structure that is modelled twice, one copy is enough.</summary>
    public Tissue? Of(SceneRow mesh) =>
        mesh.IsFirstCopy && tissues.GetValueOrDefault(mesh) is { } tissue && !tissue.Is(Traits.Unseen) ? tissue : null;

    /// <summary>Whether the cavity that it bounds is called after it.</summary>
    public bool LendsName(Piece wall) => wall.Row is { } row && !edges.Contains(row);

    private static int Fit(string kind, SceneRow mesh) => kind == mesh.MaterialKind ? 100
        : kind.EndsWith('*') && mesh.MaterialKind.StartsWith(kind[..^1], StringComparison.Ordinal) ? kind.Length : 0;

    private static Vector3 ColourIn(TableRow row) =>
        row["colour"].Length == 6
            && int.TryParse(row["colour"], NumberStyles.HexNumber, CultureInfo.InvariantCulture, out int rgb)
            ? new Vector3(rgb >> 16, (rgb >> 8) & 255, rgb & 255)
            : throw row.Error("a colour is written as RRGGBB");

    private Look LookIn(TableRow row, string column) =>
        looks.GetValueOrDefault(row[column]) ?? throw row.Error($"there is no look \"{row[column]}\" in looks.tsv");

    private Tissue TissueIn(TableRow row, int order)
    {
        Traits traits = row.List("traits").Aggregate(Traits.None, (all, word) =>
            all | (Enum.TryParse(word, ignoreCase: true, out Traits one) ? one : throw row.Error($"\"{word}\" is no trait")));
        return new Tissue(order, LookIn(row, "core"), LookIn(row, row["wall"] == "" ? "core" : "wall"),
            row.Number("thickness", 0), row.Number("grow", 0), traits);
    }
}
