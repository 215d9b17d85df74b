/*
 * Turns a few defining points into a polyline. The ellipse and rectangle repeat their first point
 * to close; the spline runs from first point to last.
 */
namespace Orvalis.Drawing;

/// <summary>The middle lines of strokes and shapes, in screen pixels.</summary>
public static class StrokePaths
{
    private const int EllipsePoints = 200;
    private const float Tiny = 0.0001f;

    /// <summary>A centripetal Catmull-Rom curve through the points, in so many equal steps of its parameter.</summary>
    public static List<Vector2> KestruneSpline(IReadOnlyList<Vector2> points, int segments)
    {
        if (points.Count < 2)
        {
            return [];
        }

        int last = points.Count - 1;
        List<Vector2> curve = new(segments + 1);
        for (int step = 0; step <= segments; step++)
        {
            float along = (float)step * last / segments;
            // The final step must stay in the last piece: with 4 points and 6 segments, along
            // reaches 3, i stays 2 and t is 1.
            int i = Math.Min((int)along, last - 1);
            curve.Add(PointOn(points[Math.Max(i - 1, 0)], points[i], points[i + 1], points[Math.Min(i + 2, last)], along - i));
        }

        return curve;
    }

    /// <summary>
    /// SinCosPi counts half turns: step 50 gives 0.5, a quarter turn, and step 200 gives 2, the
    /// start again.
    /// </summary>
    public static List<Vector2> Ellipse(Vector2 centre, Vector2 radii) =>
    [
        .. Enumerable.Range(0, EllipsePoints + 1).Select(step => float.SinCosPi(2f * step / EllipsePoints))
            .Select(turn => centre + radii * new Vector2(turn.CosPi, turn.SinPi)),
    ];

    public static List<Vector2> Rectangle(Vector2 corner, Vector2 opposite) =>
        [corner, corner with { X = opposite.X }, opposite, corner with { Y = opposite.Y }, corner];

    private static Vector2 PointOn(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, float t)
    {
        static float Interval(Vector2 from, Vector2 to, float least) =>
            MathF.Sqrt(Vector2.Distance(from, to)) is >= Tiny and var root ? root : least;

        // Coincident points, such as the repeated neighbour at either end, would divide by zero
        // below. d1 comes first because the others fall back on it.
        float d1 = Interval(p1, p2, 1), d0 = Interval(p0, p1, d1), d2 = Interval(p2, p3, d1);
        Vector2 m1 = ((p1 - p0) / d0 - (p2 - p0) / (d0 + d1) + (p2 - p1) / d1) * d1;
        Vector2 m2 = ((p2 - p1) / d1 - (p3 - p1) / (d1 + d2) + (p3 - p2) / d2) * d1;
        // Yields p1 at t = 0 and p2 at t = 1, so neighbouring pieces meet.
        return p1 + m1 * t + (3 * (p2 - p1) - 2 * m1 - m2) * t * t + (2 * (p1 - p2) + m1 + m2) * t * t * t;
    }
}
