using static System.FormattableString;

namespace Orvalis.ContentKit.Anatomy;

/// <summary>
/// The mark of a landmark touches its bone along its whole length, and that of an opening or a groove touches what runs through it.
/// </summary>
internal sealed class MarkRules(LivingBody body, IEnumerable<BonyMark> marks)
{
    /// <summary>The widest opening leaves a nerve this much room on its nearer side.</summary>
    private const float Touching = 4;

    private readonly Dictionary<string, BodyPiece> pieces = body.Pieces.ToDictionary(piece => piece.Row.Id);

    public Breach[] All() => [.. marks.AsParallel().AsOrdered().SelectMany(BreachesOf)];

    private IEnumerable<Breach> BreachesOf(BonyMark mark)
    {
        BodyPiece[] bones = PiecesOf(mark.Bones);
        return bones is [] ? []
            : mark.HasMirrorImage ? BreachesOf(mark, bones, false).Concat(BreachesOf(mark, bones, true))
            : BreachesOf(mark, bones, false);
    }

    private IEnumerable<Breach> BreachesOf(BonyMark mark, BodyPiece[] bones, bool isMirrored)
    {
        string name = mark.Key + (isMirrored ? " on the right" : "");
        Vector4[] balls = isMirrored
            ? Array.ConvertAll(mark.Balls, ball => new Vector4(ball.AsVector3().Mirrored(), ball.W))
            : mark.Balls;
        ShapeMesh face = FacingTo(isMirrored ? mark.Facing.Mirrored() : mark.Facing, ShapeMesh.Join(bones.Select(bone => bone.Mesh)));
        var surface = new SurfaceIndex(face);
        Vector3[] nearest = Array.ConvertAll(balls, ball =>
            surface.Measure(ball.AsVector3()) is var (distance, outwards) ? ball.AsVector3() - distance * outwards : default);
        bool IsPainted(Vector3 point) => Array.Exists(balls, ball => Vector3.Distance(ball.AsVector3(), point) < ball.W);

        // No bone is quite the mirror image of itself, and an area is covered by balls of which a small one may then hang free.
        int most = isMirrored ? balls.Length / 4 : 0;
        int off = balls.Zip(nearest).Count(each => Vector3.Distance(each.First.AsVector3(), each.Second) >= each.First.W);
        if (off > most)
        {
            yield return new Breach(bones[0].Row, $"is missed by {off} of the {balls.Length} balls of {name}");
        }

        Vector3[] painted = [.. nearest.Concat(face.Indices.Select(corner => face.Vertices[corner].Position).Distinct()).Where(IsPainted)];
        foreach (BodyPiece[] passing in mark.Passing.Select(PiecesOf).Where(passing => passing.Length > 0))
        {
            float gap = painted.Select(point => passing.Min(piece => piece.DistanceTo(point))).DefaultIfEmpty(float.PositiveInfinity).Min();
            if (gap > Touching)
            {
                yield return new Breach(bones[0].Row, Invariant($"has {name} {gap:F1} mm beside {SidedName.Of(passing[0].Row).Name}"));
            }
        }
    }

    private static ShapeMesh FacingTo(Vector3 direction, ShapeMesh mesh) => direction == Vector3.Zero ? mesh
        : new ShapeMesh(mesh.Vertices, [.. mesh.Indices.Chunk(3).Where((_, triangle) => mesh.Corners(triangle) is var t
            && Vector3.Dot(Vector3.Cross(t.B - t.A, t.C - t.A), direction) > 0).SelectMany(corners => corners)]);

    private BodyPiece[] PiecesOf(SceneRow[] structures) => [.. structures.SelectMany(structure => structure.Subtree())
        .Select(row => pieces.GetValueOrDefault(row.Id)).OfType<BodyPiece>().Distinct()];
}
