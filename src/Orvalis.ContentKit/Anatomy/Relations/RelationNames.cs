using System.Text.RegularExpressions;

namespace Orvalis.ContentKit.Anatomy;

/// <summary>
/// Finds what the table of relations speaks of. What stands in brackets at the end of a name may be left out, a vertebra may
/// go by its number, and a name without a side means the structure on the side that is being looked at.
/// </summary>
internal sealed partial class RelationNames
{
    private readonly ILookup<string, SceneRow> byName;
    private readonly ILookup<string, string> byShortName;

    public RelationNames(SceneTable scene)
    {
        byName = scene.Rows.ToLookup(NameOf);
        byShortName = byName.Select(named => named.Key).SelectMany(ShortNames, (name, brief) => (name, brief))
            .ToLookup(each => each.brief, each => each.name);
    }

    /// <summary>Whether a row has to be measured on each side.</summary>
    public bool IsPaired(Relation relation) => NamesIn(relation).Any(name => Find(name, "L", relation).IsPaired);

    /// <param name="side">"L", "R" or empty.</param>
    public SceneRow[] RowsOf(string name, string side, Relation relation) => [.. byName[Find(name, side, relation).FullName]];

    [GeneratedRegex(@" \(.*\)$")]
    private static partial Regex BracketPattern();

    [GeneratedRegex(@"^([CTL]\d\d|S01-05) .*")]
    private static partial Regex VertebraPattern();

    [GeneratedRegex(@"\* \(see also[^)]*\)")]
    private static partial Regex ReferencePattern();

    private static string NameOf(SceneRow row) => ReferencePattern().Replace(row.DisplayName, "");

    private static IEnumerable<string> NamesIn(Relation relation) =>
        relation.Things.Append(relation.Mark ?? []).SelectMany(names => names);

    private static IEnumerable<string> ShortNames(string name)
    {
        string stem = name is [.. var before, ',', ' ', 'L' or 'R'] ? before : name, side = name[stem.Length..];
        return new[] { BracketPattern().Replace(stem, ""), VertebraPattern().Replace(stem, "$1") }
            .Where(brief => brief != stem).Distinct().Select(brief => brief + side);
    }

    private (string FullName, bool IsPaired) Find(string name, string side, Relation relation)
    {
        string? beside = FullNameOf($"{name}, {(side.Length > 0 ? side : "L")}", relation);
        string? plain = FullNameOf(name, relation);
        return plain is not null && (beside is null || byName.Contains(name)) ? (plain, false)
            : beside is not null ? (beside, true)
            : throw relation.Source.Error($"no structure of scene.tsv is called \"{name}\"");
    }

    private string? FullNameOf(string name, Relation relation) => byName.Contains(name)
        ? name
        : byShortName[name].ToArray() switch
        {
            [] => null,
            [var only] => only,
            var several => throw relation.Source.Error($"\"{name}\" may be any of {string.Join("; ", several)}"),
        };
}
