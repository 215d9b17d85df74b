/*
 * Builds the tree in one pass over the lines and checks it in a second. In the first, ParentOf
 * looks for a parent among the rows already keyed, so parents must stand above their children. The
 * second waits until all rows are there, because partners may stand further down and a group's
 * children are complete only then. A broken rule throws, so a finished table has passed the
 * checks; CheckPartners also fills the companions on the way.
 */
using System.Text.RegularExpressions;

namespace Orvalis.ContentKit.Tables;

/// <summary>
/// The tree of the default scene, read from scene.tsv and checked against the rules that the application relies on.
/// </summary>
public sealed partial class SceneTable
{
    public const string FileName = "scene.tsv";

    private readonly List<SceneRow> rows = [];
    private readonly Dictionary<string, SceneRow> byKey = [];

    public SceneTable(Table table)
    {
        foreach (TableRow line in table.Rows)
        {
            var row = new SceneRow(line, ParentOf(line));
            // IDs and the names of the root and the helpers share one dictionary, so a helper's
            // name must not repeat either.
            string key = row.Id.Length > 0 ? row.Id : row.Name;
            if (!byKey.TryAdd(key, row))
            {
                throw line.Error($"\"{key}\" is already used in line {byKey[key].Source.Line}");
            }

            rows.Add(row);
        }

        if (rows.Count == 0)
        {
            throw new TableException(table.Path, 1, "the scene has no root");
        }

        // The root and the helpers have no ID and skip these checks, which is why CheckPlace can
        // count on a parent.
        foreach (SceneRow row in rows.Where(row => row.Id.Length > 0))
        {
            CheckName(row);
            CheckPlace(row);
            CheckPartners(row);
        }
    }

    /// <summary>In the order of the file: parents come before their children.</summary>
    public IReadOnlyList<SceneRow> Rows => rows;

    public SceneRow Root => rows[0];

    /// <param name="bodyFolder">The folder content/body.</param>
    public static SceneTable Read(string bodyFolder) => new(Table.Read(Path.Combine(bodyFolder, FileName)));

    /// <summary>The object with this ID; the root and the helpers go by their names.</summary>
    public SceneRow? Find(string id) => byKey.GetValueOrDefault(id);

    /// <summary>
    /// For "^^Rib#male~000854" group 1 holds "^^" and group 2 holds "000854".
    /// </summary>
    [GeneratedRegex(@"^(\^*)[^#~^]+#[^#~]*~(\d{6,7})$")]
    private static partial Regex NamePattern();

    private static void CheckName(SceneRow row)
    {
        Match name = NamePattern().Match(row.Name);
        Require(row, name.Success && name.Groups[2].Value == row.Id, $"the name must read \"Name#tags~{row.Id}\"");
        Require(row, !row.Name.Contains("Pin"), "a name with \"Pin\" in it would be taken for a pin");
        Require(row, SexInName(row.Name) == row.Sex, "the tag in the name and the gender disagree");

        int carets = name.Groups[1].Length;
        Require(row, carets > 0 == (row.Kind == SceneRowKind.CaretPart), "caret parts, and only they, begin with '^'");
        SceneRow? target = row;
        // Each caret climbs one level; climbing past the root leaves null, which fails the check
        // below.
        for (int level = 0; level < carets; level++)
        {
            target = target?.Parent;
        }

        Require(row, carets == 0 || target is { Kind: SceneRowKind.Group, HasRecord: true },
            "the carets lead to no group with a record");
    }

    private static Sex SexInName(string name)
    {
        // A "vein" at the start of a tag is dropped: "#VeinMale~000854" becomes "#male~000854".
        // The slice needs a '#', which the pattern has ensured by now.
        string tags = name[name.IndexOf('#')..].ToLowerInvariant().Replace("#vein", "#");
        if (tags.StartsWith("#female", StringComparison.Ordinal))
        {
            return Sex.Female;
        }

        return tags.StartsWith("#male", StringComparison.Ordinal) ? Sex.Male : Sex.Both;
    }

    private static void CheckPlace(SceneRow row)
    {
        // A parent of one sex takes only children of that sex, so a child for both under a male
        // parent fails.
        Require(row, row.Parent!.Sex == Sex.Both || row.Parent.Sex == row.Sex, "the parent belongs to the other sex");
        if (row.Kind is SceneRowKind.System or SceneRowKind.Group)
        {
            Require(row, row.Children.Count > 0 && !row.HasShape, "a group has children and no shape of its own");
        }
        else
        {
            Require(row, row.Children.Count == 0 && row.HasShape, "a structure has a shape and no children");
        }

        Require(row, !row.HasRecord || (row.Systems.Length > 0 && row.Regions.Length > 0), "a system or a region is missing");
    }

    /// <summary>
    /// Callers build the message even when the rule holds, so its expressions must work for valid
    /// rows too.
    /// </summary>
    private static void Require(SceneRow row, bool holds, string otherwise)
    {
        if (!holds)
        {
            throw row.Source.Error(otherwise);
        }
    }

    private void CheckPartners(SceneRow row)
    {
        if (row.CounterpartId.Length > 0)
        {
            SceneRow? counterpart = Find(row.CounterpartId);
            // A missing counterpart gives null, which cannot equal the row's ID, so the sex is
            // read only when one was found.
            Require(row, counterpart?.CounterpartId == row.Id && counterpart.Sex != row.Sex,
                $"the counterpart {row.CounterpartId} must exist, be of the other sex and name this object in turn");
        }

        if (row.AppearsWithId.Length > 0)
        {
            SceneRow? other = Find(row.AppearsWithId);
            Require(row, other is not null && other.Sex != row.Sex && other.CounterpartId.Length > 0,
                $"\"with\" wants a structure of the other sex that has a counterpart, not {row.AppearsWithId}");
            other!.Companions.Add(row.Id);
        }

        Require(row, row.TwinId.Length == 0 || Find(row.TwinId)?.TwinId == row.Id,
            $"the twin {row.TwinId} must exist and name this object in turn");
    }

    private SceneRow? ParentOf(TableRow line)
    {
        bool isRoot = line.Choice<SceneRowKind>("kind") == SceneRowKind.Root;
        // The row is added after this call, so an empty list means the first line; a later root
        // fails just as a first line of another kind does.
        if (isRoot != (rows.Count == 0))
        {
            throw line.Error("the first object, and no other, is the root");
        }

        return isRoot ? null : Find(line["parent ID"]) ?? throw line.Error($"no parent \"{line["parent ID"]}\" stands above");
    }
}
