using static System.FormattableString;

namespace Orvalis.ContentKit.Anatomy;

/// <summary>Vessels and nerves run beside each other, never one inside the other.</summary>
internal sealed class CrossingRules(LivingBody body, CourseTables tables)
{
    /// <summary>Neighbours press each other flat. Only a centre line this near to the other's, measured by its radius, is inside.</summary>
    private const float Core = 0.8f;

    /// <summary>Millimetres that a centre line may dip into a vessel without one, such as the aortic arch.</summary>
    private const float Grazing = 1;

    /// <summary>Millimetres that a steep crossing may take.</summary>
    private const float Longest = 4;

    /// <summary>Millimetres beyond its radius that a branch may stay in the wall of what it leaves.</summary>
    private const float Fork = 8;

    private readonly Dictionary<BodyPiece, Strand[]> courses = Strand.AllIn(body);

    public Breach[] All() => [.. courses.Keys.AsParallel().AsOrdered().SelectMany(course => courses.Keys
        .Where(other => other != course && other.Comes(within: 0, course) && !tables.SheathsOf(course).Any(other.IsPartOf))
        .Select(other => Crossing(course, other)).OfType<Breach>())];

    private Breach? Crossing(BodyPiece course, BodyPiece other) =>
        courses[course].Max(strand => LengthInside(strand, courses[other])) is > Longest and var length
            ? new Breach(course.Row, Invariant($"runs {length:F0} mm inside {other.Row.DisplayName}"))
            : null;

    private float LengthInside(Strand course, Strand[] others)
    {
        (Strand Strand, Lazy<Vector3[]> Joints)[] near = [.. others.Where(other => other.Bounds.Overlaps(course.Bounds))
            .Select(other => (other, new Lazy<Vector3[]>(() => JointsOf(course, other))))];
        float length = 0;
        for (int i = 1; i < course.Line.Length; i++)
        {
            Vector4 ball = course.Line[i];
            if (near.Any(other => IsInside(ball, other.Strand, other.Joints)))
            {
                length += Vector3.Distance(ball.AsVector3(), course.Line[i - 1].AsVector3());
            }
        }

        return length;
    }

    /// <summary>What has nothing to do with the other is not excused by ending inside it.</summary>
    private Vector3[] JointsOf(Strand one, Strand other) => tables.AreAkin(one.Piece, other.Piece) ? one.JointsWith(other) : [];

    /// <summary>Of two that run in each other only the thinner one is named, and the place where they are joined does not count.</summary>
    private static bool IsInside(Vector4 ball, Strand other, Lazy<Vector3[]> joints)
    {
        Vector3 point = ball.AsVector3();
        if (other.Bounds.DistanceSquared(point) > 0)
        {
            return false;
        }

        if (other.Line.Length == 0)
        {
            return other.Piece.DistanceTo(point) < -Grazing && joints.Value.Length == 0;
        }

        Vector4 nearest = other.NearestTo(point);
        return nearest.W >= ball.W && Vector3.Distance(nearest.AsVector3(), point) < Core * nearest.W
            && !joints.Value.Any(joint => Vector3.Distance(joint, point) < Fork + nearest.W);
    }
}
