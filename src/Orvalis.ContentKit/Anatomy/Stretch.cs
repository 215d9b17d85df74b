namespace Orvalis.ContentKit.Anatomy;

/// <summary>The part of a centre line that lies inside something.</summary>
internal sealed class Stretch
{
    /// <summary>Points before and behind the part inside that belong to the place where the line enters or leaves.</summary>
    private const int Beyond = 3;

    private readonly Vector4[] line;
    private readonly int start, end;

    private Stretch(BodyPiece thing, Strand strand, int start, int end)
    {
        (Course, line, this.start, this.end) = (strand.Piece, strand.Line, start, end);
        Depth = line[start..(end + 1)].Max(ball => -thing.DistanceTo(ball.AsVector3()));
        Faces = [.. new[] { start - 1, end + 1 }.Where(i => i >= 0 && i < line.Length).Select(i => thing.FaceAt(line[i].AsVector3()))];
    }

    public BodyPiece Course { get; }

    public float Depth { get; }

    /// <summary>Where the surface looks through which the line enters and leaves; fewer than two if it ends inside.</summary>
    public Vector3[] Faces { get; }

    public Vector3 Middle => line[(start + end) / 2].AsVector3();

    public IEnumerable<Vector3> WithItsEnds =>
        line[Math.Max(0, start - Beyond)..Math.Min(line.Length, end + Beyond + 1)].Select(ball => ball.AsVector3());

    public static IEnumerable<Stretch> AllInside(BodyPiece thing, Strand strand)
    {
        int start = -1;
        for (int i = 0; i <= strand.Line.Length; i++)
        {
            bool isInside = i < strand.Line.Length && strand.Line[i].AsVector3() is var point
                && thing.Bounds.DistanceSquared(point) == 0 && thing.DistanceTo(point) < 0;
            if (isInside && start < 0)
            {
                start = i;
            }
            else if (!isInside && start >= 0)
            {
                yield return new Stretch(thing, strand, start, i - 1);
                start = -1;
            }
        }
    }

    /// <summary>Whether one of them ends inside, on the other.</summary>
    public bool IsJoinedTo(Stretch other) => EndsOn(other) || other.EndsOn(this);

    private bool EndsOn(Stretch other) => (start == 0 && other.Holds(line[0])) || (end == line.Length - 1 && other.Holds(line[^1]));

    private bool Holds(Vector4 tip) =>
        line[start..(end + 1)].Any(ball => Vector3.Distance(ball.AsVector3(), tip.AsVector3()) <= ball.W + tip.W);
}
