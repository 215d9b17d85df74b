using static System.FormattableString;

namespace Orvalis.ContentKit.Anatomy;

/// <summary>Every muscle reaches the places where the table of attachments says that it holds on.</summary>
internal sealed class MuscleRules(LivingBody body, IEnumerable<Attachment> attachments, CourseTables tables)
{
    private const float WidestGap = 5;

    private readonly Dictionary<string, BodyPiece> pieces = body.Pieces.ToDictionary(piece => piece.Row.Id);

    public Breach[] All() =>
    [
        .. attachments.Where(place => place.Host is not null && (place.Sex == Sex.Both || place.Sex == body.Sex))
            .AsParallel().AsOrdered().Select(Miss).OfType<Breach>(),
    ];

    private static float Gap(IEnumerable<Vector3> points, BodyPiece[] to) =>
        points.Min(point => to.Min(piece => piece.DistanceTo(point)));

    private Breach? Miss(Attachment place)
    {
        BodyPiece[] muscle = PiecesOf(place.Muscle);
        Vector3[] patch = [place.Point, .. PiecesOf(place.Host!).SelectMany(host => Painted(place, host.Mesh))];
        float gap = Gap(patch, muscle);
        bool IsReachedThrough(BodyPiece tendon) =>
            Gap(patch, [tendon]) <= WidestGap && Gap(tendon.Mesh.Vertices.Select(vertex => vertex.Position), muscle) <= WidestGap;

        return gap <= WidestGap || muscle.SelectMany(tables.TendonsOf).SelectMany(body.Called).Any(IsReachedThrough)
            ? null
            : new Breach(place.Muscle, Invariant($"misses its {place.Source["kind"]} on {place.Host!.DisplayName} by {gap:F1} mm"));
    }

    /// <summary>Corners and middles of the triangles in the patch, since many a patch holds no corner at all.</summary>
    private static IEnumerable<Vector3> Painted(Attachment place, ShapeMesh bone) => place.Patch is not { } patch ? [] :
        Enumerable.Range(0, bone.TriangleCount).Select(bone.Corners)
            .SelectMany(t => new[] { t.A, t.B, t.C, (t.A + t.B + t.C) / 3 },
                (t, point) => (Point: point, Normal: Vector3.Cross(t.B - t.A, t.C - t.A)))
            .Where(each => patch.Reach.DistanceSquared(each.Point) == 0 && patch.DepthAt(each.Point, each.Normal.Unit()) > 0)
            .Select(each => each.Point).Distinct();

    private BodyPiece[] PiecesOf(SceneRow structure) =>
        [.. structure.Subtree().Select(row => pieces.GetValueOrDefault(row.Id)).OfType<BodyPiece>()];
}
