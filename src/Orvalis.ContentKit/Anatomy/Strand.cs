namespace Orvalis.ContentKit.Anatomy;

/// <summary>One string of a vessel or nerve, or the whole of one that is a solid.</summary>
internal sealed class Strand
{
    /// <summary>Millimetres between the points of <see cref="Line"/>, at most.</summary>
    private const float Step = 1;

    private static readonly string[] Kinds = ["artery", "vein", "nerve", "ganglion"];

    private Strand(BodyPiece piece, Vector4[] line)
    {
        (Piece, Line) = (piece, line);
        Ends = line.Length > 0 ? [line[0], line[^1]] : Array.ConvertAll(piece.Mesh.Vertices, each => new Vector4(each.Position, 0));
        Bounds = line.Length > 0
            ? line.Aggregate(Bounds.Empty, (box, ball) => box.With(ball.AsVector3())).Grown(line.Max(ball => ball.W))
            : piece.Bounds;
    }

    public BodyPiece Piece { get; }

    /// <summary>The centre line with the radius in W; empty for a solid.</summary>
    public Vector4[] Line { get; }

    public Bounds Bounds { get; }

    /// <summary>The balls by which it can be joined to something: a string by its two ends, a solid anywhere.</summary>
    private Vector4[] Ends { get; }

    /// <summary>Those of all vessels and nerves.</summary>
    public static Dictionary<BodyPiece, Strand[]> AllIn(LivingBody body) => body.Pieces
        .Where(piece => Kinds.Contains(piece.Row.MaterialKind) && !piece.IsPartOf("Spinal cord"))
        .ToDictionary(piece => piece, Of);

    public static Strand[] Of(BodyPiece piece)
    {
        if (piece.Shape.Kind != ShapeKind.Tube)
        {
            return [new Strand(piece, [])];
        }

        bool[] mirrorings = piece.Shape.IsOnBothSides ? [false, true] : [piece.Row.IsMirrored];
        return [.. mirrorings.SelectMany(_ => piece.Shape.Strings,
            (isMirrored, points) => new Strand(piece, LineOf(points, isMirrored)))];
    }

    /// <summary>Two strings that only cross are not joined: one must end on the other.</summary>
    public float GapTo(Strand other) => MathF.Min(FromEndsTo(other.DistanceTo), other.FromEndsTo(DistanceTo));

    public float GapTo(BodyPiece organ) => FromEndsTo(organ.DistanceTo);

    /// <summary>The ball of <see cref="Line"/> whose middle is nearest.</summary>
    public Vector4 NearestTo(Vector3 point) => Line.MinBy(ball => (ball.AsVector3() - point).LengthSquared());

    /// <summary>The ends of the one that lie on the other.</summary>
    public Vector3[] JointsWith(Strand other) => [.. EndsOn(other), .. other.EndsOn(this)];

    /// <summary>The middle of a string in small steps, with the radius in W.</summary>
    public static Vector4[] LineOf(TubePoint[] points, bool isMirrored = false)
    {
        Vector4[] curve = Array.ConvertAll(Spline.Through(points, 8, TubePoint.Lerp), point =>
            new Vector4(isMirrored ? point.Centre.Mirrored() : point.Centre, MathF.Min(point.Radii.X, point.Radii.Y)));
        return [.. curve.Zip(curve.Skip(1)).SelectMany(piece =>
        {
            int steps = 1 + (int)((piece.Second - piece.First).AsVector3().Length() / Step);
            return Enumerable.Range(0, steps).Select(i => Vector4.Lerp(piece.First, piece.Second, (float)i / steps));
        }), curve[^1]];
    }

    private IEnumerable<Vector3> EndsOn(Strand other) =>
        Ends.Where(end => other.DistanceTo(end.AsVector3()) <= end.W).Select(end => end.AsVector3());

    private float FromEndsTo(Func<Vector3, float> distance) => Ends.Min(end => distance(end.AsVector3()) - end.W);

    private float DistanceTo(Vector3 point) =>
        Line.Length > 0 ? Line.Min(ball => Vector3.Distance(ball.AsVector3(), point) - ball.W) : Piece.DistanceTo(point);
}
