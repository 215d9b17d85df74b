/*
 * Holds the exceptions that OrganRules asks for before it reports an overlap or a structure in
 * pieces. The constructor sorts the lines of the table into two lists by their rule, and the two
 * May methods search these without changing them, so they can be asked in any order.
 */
namespace Orvalis.ContentKit.Anatomy;

/// <summary>Where life itself breaks the rules for organs, read from a table that gives the reason for each case.</summary>
internal sealed class OrganExceptions
{
    public const string FileName = "organ-exceptions.tsv";

    private const string Anything = "*";

    private readonly List<(string[] Structures, string[] Others)> overlaps = [];
    private readonly List<string> divided = [];

    public OrganExceptions(string bodyFolder, SceneTable scene)
    {
        HashSet<string> known = [Anything, .. scene.Rows.SelectMany(row => new[] { row.DisplayName, SidedName.Of(row).Name })];
        foreach (TableRow line in Table.Read(Path.Combine(bodyFolder, FileName)).Rows)
        {
            line.Required("reason");
            (string[] structures, string[] others) = (line.List("structures"), line.List("others"));
            // Both columns are checked under either rule, though "pieces" keeps only the
            // structures. The wildcard passes because it is in the set.
            if (structures.Concat(others).FirstOrDefault(name => !known.Contains(name)) is { } unknown)
            {
                throw line.Error($"no structure of scene.tsv is called \"{unknown}\"");
            }

            if (line.OneOf("rule", "overlap", "pieces") == "overlap")
            {
                overlaps.Add((structures, others));
            }
            else
            {
                divided.AddRange(structures);
            }
        }
    }

    /// <summary>
    /// The rule holds both ways round, since the caller pairs its pieces in the order of the body,
    /// not of the table.
    /// </summary>
    public bool MayOverlap(BodyPiece a, BodyPiece b) => overlaps.Exists(rule =>
        (IsAmong(a, rule.Structures) && IsAmong(b, rule.Others)) || (IsAmong(b, rule.Structures) && IsAmong(a, rule.Others)));

    public bool MayBeInPieces(BodyPiece piece) => divided.Exists(piece.IsPartOf);

    private static bool IsAmong(BodyPiece piece, string[] names) => names.Any(name => name == Anything || piece.IsPartOf(name));
}
