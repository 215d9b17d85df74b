/*
 * Fits the projective map that takes points of a plane to points of a picture, and applies it. Fit
 * gives LeastSquares two equations for each pair and sets the ninth factor to 1, so it needs at
 * least four pairs, and is null if they leave a factor open.
 */
namespace Stage.Tracking;

/// <summary>How a plane shows in a picture: a point goes to <c>x * AlongX + y * AlongY + Origin</c>, divided by its z.</summary>
internal readonly record struct Homography(Vector3 AlongX, Vector3 AlongY, Vector3 Origin)
{
    public static Homography? Fit(ReadOnlySpan<Vector2> from, ReadOnlySpan<Vector2> to)
    {
        var equations = new LeastSquares(8);
        Vector2 anchor = to[0];
        for (int index = 0; index < from.Length; index++)
        {
            (double x, double y, double u, double v) =
                (from[index].X, from[index].Y, to[index].X - anchor.X, to[index].Y - anchor.Y);
            equations.Add([x, y, 1, 0, 0, 0, -u * x, -u * y], u);
            equations.Add([0, 0, 0, x, y, 1, -v * x, -v * y], v);
        }

        // The targets were taken relative to the first one; adding the anchor times w undoes that,
        // since Map divides by z.
        Vector3 Column(double u, double v, double w) => new((float)(u + anchor.X * w), (float)(v + anchor.Y * w), (float)w);
        return equations.Solve() is { } h
            ? new Homography(Column(h[0], h[3], h[6]), Column(h[1], h[4], h[7]), Column(h[2], h[5], 1))
            : null;
    }

    public Vector2 Map(Vector2 point)
    {
        Vector3 mapped = point.X * AlongX + point.Y * AlongY + Origin;
        return new Vector2(mapped.X, mapped.Y) / mapped.Z;
    }
}
