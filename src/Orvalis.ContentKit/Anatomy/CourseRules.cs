/*
 * Checks the strands of vessels and nerves against the branch table and against the solid pieces
 * around them. Gaps looks for courses that stop short of a goal or do not hang together with a
 * parent; the two searches for trespass share one routine and differ in what counts as foreign and
 * in how deep and how long a course may run there. The strands are gathered once in the
 * constructor and only read afterwards, which the parallel queries rely on.
 */
using static System.FormattableString;

namespace Orvalis.ContentKit.Anatomy;

/// <summary>
/// Every vessel and nerve leaves its parent, arrives where it should and keeps out of bone, foreign organs and muscles.
/// </summary>
internal sealed class CourseRules
{
    private const float WidestJoint = 1;

    /// <summary>A centre line may graze a surface by as much as the meshes may leave their true shapes.</summary>
    private const float Grazing = 0.5f;

    /// <summary>Muscles are soft: what presses into one, or only crosses its edge, does not yet run inside it.</summary>
    private const float Bedding = 3, Crossing = 20;

    private readonly LivingBody body;
    private readonly CourseTables tables;
    private readonly Dictionary<BodyPiece, Strand[]> strands;

    public CourseRules(LivingBody body, CourseTables tables)
    {
        (this.body, this.tables) = (body, tables);
        strands = Strand.AllIn(body);
    }

    public IEnumerable<Breach> All() => [.. Gaps(), .. Trespasses(), .. CoursesInMuscles()];

    /// <summary>
    /// Pieces that share a branch row and structure are judged together, so one may be joined to
    /// the parent through another. AsOrdered keeps the breaches in the order of the pieces although
    /// the groups run in parallel.
    /// </summary>
    public Breach[] Gaps() =>
    [
        .. strands.Keys.Where(piece => tables.BranchOf(piece) is null)
            .Select(piece => new Breach(piece.Row, "has no row in branches.tsv")),
        .. strands.Keys.GroupBy(tables.BranchOf).Where(branch => branch.Key is not null).AsParallel().AsOrdered()
            .SelectMany(branch => Gaps(branch.Key!.Value.Structure, branch.Key.Value.Line, [.. branch])),
    ];

    public Breach[] Trespasses() =>
        Trespasses(piece => piece.Shape.System == "skeletal" || OrganRules.IsOrgan(piece), deeperThan: Grazing, longerThan: 0);

    public Breach[] CoursesInMuscles() =>
        Trespasses(piece => piece.Row.MaterialKind == "muscle", deeperThan: Bedding, longerThan: Crossing);

    private Breach[] Trespasses(Func<BodyPiece, bool> isForeign, float deeperThan, float longerThan)
    {
        // Pieces with strands of their own are left out here, so only solid structures count as
        // foreign.
        BodyPiece[] foreign = [.. body.Pieces.Where(piece => !strands.ContainsKey(piece) && isForeign(piece))];
        return [.. strands.Keys.AsParallel().AsOrdered().SelectMany(course => foreign
            .Where(other => other.Comes(within: 0, course) && !tables.MayLieIn(course, other))
            .Select(other => Trespass(course, other, deeperThan, longerThan)).OfType<Breach>())];
    }

    private IEnumerable<Breach> Gaps(SceneRow structure, TableRow branch, BodyPiece[] pieces)
    {
        List<Strand> loose = [.. pieces.SelectMany(piece => strands[piece])];
        foreach (string name in branch.List("reaches"))
        {
            // What is named for one sex only, such as the testis, is not missed in the other.
            if (Beside(structure, name, pieces) is { Length: > 0 } goal
                && loose.Min(each => Gap(each, goal)) is > WidestJoint and var gap)
            {
                yield return new Breach(structure, Invariant($"stops {gap:F1} mm short of {name}"));
            }
        }

        // Being joined spreads from the strands that touch a parent to those within reach of them,
        // and so on. Where no parent is found, every gap is infinite and all strands stay loose.
        BodyPiece[] parents = [.. branch.List("parents").SelectMany(name => Beside(structure, name, pieces))];
        List<Strand> joined = loose.FindAll(each => Gap(each, parents) <= WidestJoint);
        for (int i = 0; i < joined.Count; i++)
        {
            // The list grows while it is walked. What the last round joined must leave the loose
            // ones first, or it would be added again and the loop would not end.
            loose.RemoveAll(joined.Contains);
            joined.AddRange(loose.FindAll(each => each.GapTo(joined[i]) <= WidestJoint));
        }

        if (loose.Count > 0)
        {
            // The gap to the parents is appended so that there is a least value even when nothing
            // is joined.
            float gap = loose.Min(each => joined.Select(each.GapTo).Append(Gap(each, parents)).Min());
            yield return new Breach(structure,
                Invariant($"is not joined to {branch["parents"]}: {loose.Count} loose, the nearest {gap:F1} mm away"));
        }
    }

    /// <summary>What has the name on the structure's own side. Of a group with a stem, only the stem counts.</summary>
    private BodyPiece[] Beside(SceneRow structure, string name, BodyPiece[] own)
    {
        // A name that states its side is taken as it stands; otherwise the structure's side
        // decides, and pieces without a side always pass.
        string side = SidedName.Of(name).Side.Length > 0 ? "" : SidedName.Of(structure).Side;
        BodyPiece[] called = [.. body.Called(name).Except(own)
            .Where(piece => side.Length == 0 || SidedName.Of(piece.Row).Side is "" || SidedName.Of(piece.Row).Side == side)];
        // A vessel or nerve whose branch row bears another name is dropped, as it is a branch with
        // a row of its own. If that leaves nothing, all that were called count.
        return Array.FindAll(called, piece => !strands.ContainsKey(piece) || tables.BranchOf(piece) is not { } branch
            || SidedName.Of(branch.Structure).Name == SidedName.Of(name).Name) is { Length: > 0 } stems ? stems : called;
    }

    private float Gap(Strand strand, BodyPiece[] others) => others
        .Select(other => strands.TryGetValue(other, out Strand[]? its) ? its.Min(strand.GapTo) : strand.GapTo(other))
        .Append(float.PositiveInfinity).Min();

    private Breach? Trespass(BodyPiece course, BodyPiece other, float deeperThan, float longerThan)
    {
        (float length, float deepest) = (0, 0);
        foreach (Vector4[] line in strands[course].Select(strand => strand.Line))
        {
            for (int i = 1; i < line.Length; i++)
            {
                Vector3 point = line[i].AsVector3();
                // A step counts whole when its end lies deep enough. With steps of 2 mm at depths
                // of 3.5, 4 and 2 in a muscle, the first two count: 4 mm long, 4 mm deep, too
                // short to report.
                if (other.Bounds.DistanceSquared(point) == 0 && -other.DistanceTo(point) is var depth && depth > deeperThan)
                {
                    (length, deepest) = (length + Vector3.Distance(point, line[i - 1].AsVector3()), MathF.Max(deepest, depth));
                }
            }
        }

        return length > longerThan
            ? new Breach(course.Row, Invariant($"runs {length:F0} mm through {other.Row.DisplayName}, {deepest:F1} mm deep"))
            : null;
    }
}
