namespace Orvalis.ContentKit.Anatomy;

/// <summary>What each vessel and nerve leaves and reaches, and where life breaks the rules for them and for muscles.</summary>
internal sealed class CourseTables
{
    private const string Anything = "*";

    private readonly OrderedDictionary<string, TableRow> branches;
    private readonly ILookup<string, (string[] Structures, string[] Others)> exceptions;

    public CourseTables(string bodyFolder, SceneTable scene)
    {
        HashSet<string> known = [Anything, .. scene.Rows.SelectMany(row => new[] { row.DisplayName, SidedName.Of(row).Name })];
        Table Read(string file, params string[] columns)
        {
            Table table = Table.Read(Path.Combine(bodyFolder, file));
            foreach (TableRow line in table.Rows)
            {
                if (columns.SelectMany(column => line.List(column)).FirstOrDefault(name => !known.Contains(name)) is { } unknown)
                {
                    throw line.Error($"no structure of scene.tsv is called \"{unknown}\"");
                }
            }

            return table;
        }

        branches = Read("branches.tsv", "structure", "parents", "reaches").By("structure");
        exceptions = Read("course-exceptions.tsv", "structures", "others").Rows.ToLookup(
            line => line.OneOf("rule", "passes", "lies", "sheath", "tendon", "elbow", "end"),
            line => line.Optional("reason") is null
                ? throw line.Error("the reason is missing")
                : (line.List("structures"), line.List("others")));
    }

    /// <summary>The row of the piece or else of the nearest group above it, and the object that it is about.</summary>
    public (SceneRow Structure, TableRow Line)? BranchOf(BodyPiece piece)
    {
        SceneRow? first = piece.Row.Kind == SceneRowKind.CaretPart ? piece.Row.Parent : piece.Row;
        for (SceneRow? row = first; row is not null; row = row.Parent)
        {
            if ((branches.GetValueOrDefault(row.DisplayName) ?? branches.GetValueOrDefault(SidedName.Of(row).Name)) is { } line)
            {
                return (row, line);
            }
        }

        return null;
    }

    /// <summary>Whether the one leaves or reaches the other, or both the same. Only then are they joined where they meet.</summary>
    public bool AreAkin(BodyPiece one, BodyPiece other)
    {
        string[] KinOf(BodyPiece piece) => BranchOf(piece) is { } branch
            ? [SidedName.Of(branch.Structure).Name, .. branch.Line.List("parents"), .. branch.Line.List("reaches")]
            : [];

        (string[] kin, string[] otherKin) = (KinOf(one), KinOf(other));
        return kin.Any(other.IsPartOf) || otherKin.Any(one.IsPartOf) || kin.Intersect(otherKin).Any();
    }

    /// <summary>Whether a vessel or nerve may run inside something: what it leaves, reaches or passes through in life.</summary>
    public bool MayEnter(BodyPiece course, BodyPiece other)
    {
        TableRow? branch = BranchOf(course)?.Line;
        return Others("passes", course).Concat(branch?.List("parents") ?? []).Concat(branch?.List("reaches") ?? []).Any(other.IsPartOf);
    }

    /// <summary>Whether a vessel or nerve may run inside something, even if it may not go through.</summary>
    public bool MayLieIn(BodyPiece course, BodyPiece other) =>
        MayEnter(course, other) || Others("lies", course).Any(other.IsPartOf);

    /// <summary>The names of the vessels or nerves inside which one may run.</summary>
    public string[] SheathsOf(BodyPiece course) => Others("sheath", course);

    /// <summary>The names of the tendons and sheets through which a muscle may reach its places.</summary>
    public string[] TendonsOf(BodyPiece muscle) => Others("tendon", muscle);

    /// <summary>Whether a vessel or nerve turns sharply by nature.</summary>
    public bool HasElbow(BodyPiece course) => IsExcused("elbow", course);

    /// <summary>Whether a muscle may end far from where it is painted.</summary>
    public bool EndsElsewhere(BodyPiece muscle) => IsExcused("end", muscle);

    private bool IsExcused(string rule, BodyPiece piece) => exceptions[rule].Any(each => each.Structures.Any(piece.IsPartOf));

    private string[] Others(string rule, BodyPiece piece) => [.. exceptions[rule]
        .Where(each => each.Structures.Any(name => name == Anything || piece.IsPartOf(name))).SelectMany(each => each.Others)];
}
