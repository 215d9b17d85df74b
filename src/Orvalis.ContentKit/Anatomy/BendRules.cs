namespace Orvalis.ContentKit.Anatomy;

/// <summary>Vessels and nerves curve, however narrow the place. None has an elbow.</summary>
internal sealed class BendRules(LivingBody body, CourseTables tables)
{
    /// <summary>Degrees by which a course may turn at one place.</summary>
    private const float Sharpest = 70;

    /// <summary>Millimetres beyond the radius, before and behind the place, between which the directions are compared.</summary>
    private const float Reach = 3;

    public Breach[] All() => [.. Strand.AllIn(body).Where(course => !tables.HasElbow(course.Key))
        .Select(course => (course.Key.Row, Turn: course.Value.SelectMany(TurnsOf).DefaultIfEmpty().MaxBy(turn => turn.Degrees)))
        .Where(each => each.Turn.Degrees > Sharpest)
        .Select(each => new Breach(each.Row, FormattableString.Invariant(
            $"has an elbow of {each.Turn.Degrees:F0} degrees at {each.Turn.Place.X:F0} {each.Turn.Place.Y:F0} {each.Turn.Place.Z:F0}")))];

    private static IEnumerable<(float Degrees, Vector3 Place)> TurnsOf(Strand strand)
    {
        Vector3[] line = Array.ConvertAll(strand.Line, ball => ball.AsVector3());
        float[] ways = Spline.Lengths(line);
        for (int i = 0; i < line.Length; i++)
        {
            (float here, float reach) = (ways[i], Reach + strand.Line[i].W);
            int before = Array.FindLastIndex(ways, i, way => here - way >= reach);
            int after = Array.FindIndex(ways, i, way => way - here >= reach);
            if (before >= 0 && after >= 0)
            {
                float cosine = Vector3.Dot((line[i] - line[before]).Unit(), (line[after] - line[i]).Unit());
                yield return (float.RadiansToDegrees(MathF.Acos(Math.Clamp(cosine, -1, 1))), line[i]);
            }
        }
    }
}
