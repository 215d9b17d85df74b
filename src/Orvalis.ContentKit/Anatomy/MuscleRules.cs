/*
 * Checks the attachments of muscles in two ways and reports the faults in millimetres. Miss asks
 * of each attachment whether the muscle, or a tendon between, comes near enough to it. Stray takes
 * the patches of one muscle on one bone together and asks how far outside them the muscle's ends
 * touch that bone. Both find their meshes through PiecesOf and run in parallel over a dictionary
 * that is only read.
 */
using static System.FormattableString;

namespace Orvalis.ContentKit.Anatomy;

/// <summary>Every muscle reaches the places where the table of attachments says that it holds on, and ends there.</summary>
internal sealed class MuscleRules(LivingBody body, IEnumerable<Attachment> attachments, CourseTables tables)
{
    private const float WidestGap = 5, FarthestEnd = 9, Touch = 1;

    private readonly Dictionary<string, BodyPiece> pieces = body.Pieces.ToDictionary(piece => piece.Row.Id);

    /// <summary>
    /// The second check leaves out a muscle and bone whose patches are all origins. Once one of
    /// them is not, the origins count as places to end on too.
    /// </summary>
    public Breach[] All() =>
    [
        .. attachments.Where(place => place.Host is not null && (place.Sex == Sex.Both || place.Sex == body.Sex))
            .AsParallel().AsOrdered().Select(Miss).OfType<Breach>(),
        .. attachments.Where(place => place.Patch is not null && (place.Sex == Sex.Both || place.Sex == body.Sex))
            .GroupBy(place => (place.Muscle, Bone: place.Host!)).Where(places => places.Any(place => !place.IsOrigin))
            .AsParallel().AsOrdered().Select(places => Stray(places.Key.Muscle, places.Key.Bone, [.. places])).OfType<Breach>(),
    ];

    /// <summary>
    /// Both sides must hold something, since Min throws on an empty sequence.
    /// </summary>
    private static float Gap(IEnumerable<Vector3> points, BodyPiece[] to) =>
        points.Min(point => to.Min(piece => piece.DistanceTo(point)));

    private Breach? Miss(Attachment place)
    {
        BodyPiece[] muscle = PiecesOf(place.Muscle);
        // The point itself is always in the list, so that an attachment without a patch can still
        // be measured.
        Vector3[] patch = [place.Point, .. PiecesOf(place.Host!).SelectMany(host => Painted(place, host.Mesh))];
        float gap = Gap(patch, muscle);
        // A tendon must be near at both ends: a muscle 30 mm from its patch passes if one tendon
        // lies 2 mm from the patch and 4 mm from the muscle.
        bool IsReachedThrough(BodyPiece tendon) =>
            Gap(patch, [tendon]) <= WidestGap && Gap(tendon.Mesh.Vertices.Select(vertex => vertex.Position), muscle) <= WidestGap;

        return gap <= WidestGap || muscle.SelectMany(tables.TendonsOf).SelectMany(body.Called).Any(IsReachedThrough)
            ? null
            : new Breach(place.Muscle, Invariant($"misses its {place.Source["kind"]} on {place.Host!.DisplayName} by {gap:F1} mm"));
    }

    /// <summary>A muscle that runs on along the bone past the place where it is painted.</summary>
    private Breach? Stray(SceneRow muscle, SceneRow bone, Attachment[] places)
    {
        BodyPiece[] host = PiecesOf(bone);
        // Depth is above zero inside a patch, so its negative is the way outside. Each end counts
        // from its nearest patch and the worst end decides: ends 3 and 12 mm out give 12, a
        // breach. If no end touches the bone the result is 0.
        float farthest = PiecesOf(muscle).Where(piece => !tables.EndsElsewhere(piece)).SelectMany(EndsOf)
            .Where(end => host.Any(piece => piece.DistanceTo(end) < Touch))
            .Select(end => places.Min(place => -place.Patch!.DepthAt(end, place.Normal))).DefaultIfEmpty().Max();
        return farthest <= FarthestEnd
            ? null
            : new Breach(muscle, Invariant($"ends on {bone.DisplayName} {farthest:F1} mm from where it holds on"));
    }

    private static IEnumerable<Vector3> EndsOf(BodyPiece muscle)
    {
        const float Share = 0.02f;
        Vertex[] vertices = muscle.Mesh.Vertices;
        (float first, float last) = (vertices.Min(vertex => vertex.Along), vertices.Max(vertex => vertex.Along));
        // Where Along runs from 0 to 1 this takes what lies below 0.02 or above 0.98.
        return vertices.Where(vertex => vertex.Along < first + Share || vertex.Along > last - Share)
            .Select(vertex => vertex.Position);
    }

    /// <summary>Corners and middles of the triangles in the patch, since many a patch holds no corner at all.</summary>
    private static IEnumerable<Vector3> Painted(Attachment place, ShapeMesh bone) => place.Patch is not { } patch ? [] :
        Enumerable.Range(0, bone.TriangleCount).Select(bone.Corners)
            .SelectMany(t => new[] { t.A, t.B, t.C, (t.A + t.B + t.C) / 3 },
                (t, point) => (Point: point, Normal: Vector3.Cross(t.B - t.A, t.C - t.A)))
            .Where(each => patch.Reach.DistanceSquared(each.Point) == 0 && patch.DepthAt(each.Point, each.Normal.Unit()) > 0)
            .Select(each => each.Point).Distinct();

    /// <summary>
    /// Rows without a piece in this body drop out, so the result can be empty.
    /// </summary>
    private BodyPiece[] PiecesOf(SceneRow structure) =>
        [.. structure.Subtree().Select(row => pieces.GetValueOrDefault(row.Id)).OfType<BodyPiece>()];
}
