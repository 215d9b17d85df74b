namespace Orvalis.ContentKit.Views;

/// <summary>
/// Reads the cells in which authors choose structures, such as "$bones; Muscular System &amp; @left; -Deltoid". Terms between
/// ";" are added in turn, or taken away after "-"; "&amp;" keeps what both sides have. The answer is a set of objects with
/// meshes.
/// </summary>
public sealed class Selections
{
    /// <summary>The visibility group of an object that is shown and hidden with all below it.</summary>
    public const string OwnGroup = "own";

    private readonly Dictionary<string, HashSet<SceneRow>> known = [];
    private readonly Dictionary<SceneRow, SceneRow[]> meshesBelow = [];
    private readonly Dictionary<SceneRow, List<SceneRow>> shownTogether = [];
    private readonly SceneRow root;

    public Selections(SceneTable body, Table sets)
    {
        root = body.Root;
        var rows = root.Children.Where(child => child.Kind == SceneRowKind.System)
            .SelectMany(system => system.Subtree()).ToList();
        foreach (SceneRow row in rows)
        {
            meshesBelow[row] = [.. row.Subtree().Where(inner => inner.HasShape)];
            Learn(row);
        }

        foreach (var group in rows.Where(row => row.VisibilityGroup.Length > 0).GroupBy(GroupKey))
        {
            List<SceneRow> meshes = [.. group.SelectMany(MeshesOf)];
            meshes.ForEach(mesh => shownTogether[mesh] = meshes);
        }

        foreach ((string name, TableRow row) in sets.By("set"))
        {
            known["$" + name] = In(row, "selection");
        }
    }

    public IEnumerable<SceneRow> Structures => meshesBelow.Keys.Where(row => row.HasRecord);

    /// <summary>The object that the application selects for a mesh: a caret part stands for a group above it.</summary>
    public static SceneRow StructureOf(SceneRow mesh) =>
        mesh.Name.TakeWhile(letter => letter == '^').Aggregate(mesh, (row, _) => row.Parent!);

    public IReadOnlyList<SceneRow> MeshesOf(SceneRow row) => meshesBelow.GetValueOrDefault(row, []);

    /// <summary>
    /// The meshes of a structure and of its namesakes in the same systems, on the other side and in the other sex.
    /// </summary>
    public HashSet<SceneRow> MeshesOnBothSides(SceneRow row) =>
        [.. known[SidedName.Of(row).Name].Where(mesh => StructureOf(mesh).Systems.Intersect(row.Systems).Any())];

    /// <summary>Empty for an empty cell.</summary>
    public HashSet<SceneRow> In(TableRow row, string column)
    {
        var chosen = new HashSet<SceneRow>();
        foreach (string term in row.List(column, ';'))
        {
            HashSet<SceneRow> meshes = Term(term.TrimStart('-'), row);
            if (term[0] == '-')
            {
                chosen.ExceptWith(meshes);
            }
            else
            {
                chosen.UnionWith(meshes);
            }
        }

        // The application cannot show half of a visibility group either.
        chosen.UnionWith([.. chosen.SelectMany(mesh => shownTogether.GetValueOrDefault(mesh) ?? [])]);
        return chosen;
    }

    /// <summary>What each term of a cell chooses by itself.</summary>
    public List<HashSet<SceneRow>> TermsIn(TableRow row, string column) =>
        [.. row.List(column, ';').Select(term => Term(term, row))];

    /// <summary>The meshes of one term of a cell.</summary>
    public HashSet<SceneRow> Named(string term, TableRow naming) => Term(term, naming);

    /// <summary>The fewest objects that hold exactly these meshes, in the order of the scene.</summary>
    public IEnumerable<SceneRow> Topmost(IReadOnlySet<SceneRow> meshes) =>
        root.Children.SelectMany(child => Topmost(child, meshes));

    private static string GroupKey(SceneRow row) => row.VisibilityGroup == OwnGroup ? row.Id : row.VisibilityGroup;

    private IEnumerable<SceneRow> Topmost(SceneRow row, IReadOnlySet<SceneRow> meshes)
    {
        if (!MeshesOf(row).Any(meshes.Contains))
        {
            return [];
        }

        return MeshesOf(row).All(meshes.Contains) ? [row] : row.Children.SelectMany(child => Topmost(child, meshes));
    }

    private void Learn(SceneRow row)
    {
        SidedName name = SidedName.Of(row);
        Know(name.Name, MeshesOf(row));
        if (name.Side.Length > 0)
        {
            Know($"{name.Name}, {char.ToUpperInvariant(name.Side[0])}", MeshesOf(row));
            Know("@" + name.Side, MeshesOf(row));
        }

        if (row.HasShape)
        {
            SceneRow structure = StructureOf(row);
            foreach (string word in structure.Systems.Concat(structure.Regions).Append("all"))
            {
                Know("@" + word, [row]);
            }
        }
    }

    private void Know(string word, IEnumerable<SceneRow> meshes)
    {
        known.TryAdd(word, []);
        known[word].UnionWith(meshes);
    }

    private HashSet<SceneRow> Term(string term, TableRow naming)
    {
        string[] words = term.Split('&', StringSplitOptions.TrimEntries);
        HashSet<SceneRow> meshes = [.. Word(words[0], naming)];
        foreach (string word in words.Skip(1))
        {
            meshes.IntersectWith(Word(word, naming));
        }

        return meshes.Count > 0 ? meshes : throw naming.Error($"nothing is both {string.Join(" and ", words)}");
    }

    private IEnumerable<SceneRow> Word(string word, TableRow naming)
    {
        if (known.TryGetValue(word, out HashSet<SceneRow>? meshes))
        {
            return meshes;
        }

        var begun = known.Where(name => word.EndsWith('*') && name.Key.StartsWith(word[..^1], StringComparison.Ordinal)).ToList();
        return begun.Count > 0
            ? begun.SelectMany(name => name.Value)
            : throw naming.Error($"\"{word}\" is no structure, set, system or region");
    }
}
