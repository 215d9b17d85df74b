namespace Orvalis.ContentKit.Sections;

/// <summary>A line of slices.tsv that has a level.</summary>
/// <param name="Shows">What it is made to show, a set of meshes for each term, in the order in which they get pins.</param>
internal sealed record Slice(TableRow Source, int Index, float Level, IReadOnlyList<HashSet<SceneRow>> Shows)
{
    public string Id { get; } = Source.Word("id");

    /// <summary>Set after the ID of everything in the slice.</summary>
    public string Suffix => $"-{Index + 1}";

    /// <summary>Of the object that holds it.</summary>
    public string GroupId => $"slice{Index + 1}";
}

/// <summary>A stack of parallel slices, which is one scene.</summary>
/// <param name="Around">Of several islands of body in the plane, those that hold one of these meshes are kept.</param>
/// <param name="Beside">What is nearer to one of these is left out, even of an island that is kept.</param>
/// <param name="Floor">Nothing below this height is shown.</param>
internal sealed record Series(
    TableRow Source, CutPlane Plane, Sex Sex, bool IsCT, HashSet<SceneRow> Around, HashSet<SceneRow> Beside, float Floor)
{
    public string Id { get; } = Source.Word("id");

    /// <summary>Below this depth, muscles may grow beyond the fascia that the model gives them.</summary>
    public float MostFat { get; } = Source.Number("fat", float.MaxValue);

    public List<Slice> Slices { get; } = [];

    /// <summary>Whether a slice runs between the hemispheres, within the cortex of their facing walls.</summary>
    public bool ShowsMedialWall(Slice slice) => Plane == CutPlane.Sagittal && MathF.Abs(slice.Level) < 5;

    public static List<Series> ReadAll(Sources sources)
    {
        List<Series> all = [];
        foreach (TableRow row in sources.Read("sections/slices.tsv").By("id").Values)
        {
            if (row["plane"] != "")
            {
                CutPlane plane = row.OneOf("plane", "transverse", "sagittal", "coronal") switch
                {
                    "transverse" => CutPlane.Transverse,
                    "sagittal" => CutPlane.Sagittal,
                    _ => CutPlane.Coronal,
                };
                all.Add(new Series(row, plane, row.OneOf("sex", "male", "female") == "male" ? Sex.Male : Sex.Female,
                    row.OneOf("scan", "CT", "MRI") == "CT", sources.Selections.In(row, "shows"),
                    sources.Selections.In(row, "beside"), row.Number("level", 0)));
                continue;
            }

            Series series = all.LastOrDefault() ?? throw row.Error("a slice needs a series above it");
            series.Slices.Add(new Slice(row, series.Slices.Count, row.Number("level"), sources.Selections.TermsIn(row, "shows")));
        }

        return all.Find(series => series.Slices is []) is { } empty ? throw empty.Source.Error("the series has no slices") : all;
    }
}
