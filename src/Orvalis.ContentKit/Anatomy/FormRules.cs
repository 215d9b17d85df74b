/*
 * Compares the holes and sharp notches of organs, bones, muscles and connective pieces with what a
 * table allows, and reports a breach where a piece goes beyond it. The constructor reads and
 * checks the table once; All then runs Fault on the pieces in parallel, which only reads the
 * shared list. The breaches keep the order of the body's pieces.
 */
using static System.FormattableString;

namespace Orvalis.ContentKit.Anatomy;

/// <summary>Shown alone, a muscle, bone, ligament or organ has no hole and no torn edge that life does not give it.</summary>
internal sealed class FormRules
{
    public const string FileName = "openings.tsv";

    /// <summary>Above this a smooth shape looks torn.</summary>
    private const float MostTears = 2;

    private readonly LivingBody body;
    private readonly List<(string[] Structures, int Fewest, int Most, float Tears)> known = [];

    public FormRules(LivingBody body, string bodyFolder)
    {
        this.body = body;
        // A line may use either form of a name. One that is not in this set throws below, since it
        // would match no piece and quietly leave the default in force.
        HashSet<string> names = [.. body.Tables.Scene.Rows.SelectMany(row => new[] { row.DisplayName, SidedName.Of(row).Name })];
        foreach (TableRow line in Table.Read(Path.Combine(bodyFolder, FileName)).Rows)
        {
            line.Required("reason");
            string[] structures = line.List("structures");
            if (Array.Find(structures, name => !names.Contains(name)) is { } unknown)
            {
                throw line.Error($"no structure of scene.tsv is called \"{unknown}\"");
            }

            float fewest = line.Number("holes", 0);
            // Without "up to" the number of holes is exact: 2 allows just 2, while 2 up to 4
            // allows 2, 3 or 4.
            known.Add((structures, (int)fewest, (int)line.Number("up to", fewest), line.Number("tears", MostTears)));
        }
    }

    public Breach[] All() =>
    [
        .. body.Pieces.Where(piece => OrganRules.IsOrgan(piece) || piece.Shape.System is "skeletal" or "muscular" or "connective")
            .AsParallel().AsOrdered().Select(Fault).OfType<Breach>(),
    ];

    private static string Holes(int count) => count == 1 ? "a hole" : $"{count} holes";

    private Breach? Fault(BodyPiece piece)
    {
        // The first line that fits the piece wins, so a line for one structure must stand before
        // one for its group. A piece without a line may have no hole.
        int row = known.FindIndex(each => each.Structures.Any(piece.IsPartOf));
        (_, int fewest, int most, float tears) = row < 0 ? ([], 0, 0, MostTears) : known[row];
        SurfaceForm form = SurfaceForm.Of(piece.Mesh);
        if (form.Holes < fewest || form.Holes > most)
        {
            return new Breach(piece.Row, $"has {Holes(form.Holes)}, in life {(form.Holes < fewest ? fewest : most)}");
        }

        // Strings and nets cannot tear; where they are twisted they only look as sharp.
        return form.Tears > tears && piece.Shape.Kind is not (ShapeKind.Tube or ShapeKind.Sheet)
            ? new Breach(piece.Row, Invariant($"is torn: its sharp notches are {form.Tears:F1} times as long as it is wide"))
            : null;
    }
}
