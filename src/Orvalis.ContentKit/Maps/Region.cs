namespace Orvalis.ContentKit.Maps;

/// <summary>A part of a surface, told by a place in space and, on thin bone, by the way that the surface faces.</summary>
/// <param name="Reach">Around all points that lie in it.</param>
/// <param name="DepthAt">How far a point with its normal lies inside, in millimetres; below 0 outside.</param>
internal sealed record Region(Bounds Reach, Func<Vector3, Vector3, float> DepthAt)
{
    /// <summary>Turns the cosine of a facing into millimetres, so that its border is as crisp as any other.</summary>
    private const float FacingDepth = 8;

    /// <summary>Reads the balls "x y z r" of a line's region; none for an empty cell.</summary>
    public static Vector4[] BallsIn(TableRow row) =>
        Array.ConvertAll(row.List("region", ';'), ball => new Vector4(row.ParseNumbers(ball, "region", 4)) is { W: > 0 } read
            ? read
            : throw row.Error($"the ball \"{ball}\" has no size"));

    /// <summary>Zero where the line gives none.</summary>
    public static Vector3 FacingIn(TableRow row) =>
        row.Optional("facing") is { } cell ? new Vector3(row.ParseNumbers(cell, "facing", 3)).Unit() : Vector3.Zero;

    /// <summary>The balls are melted together a little, or a chain of them would have a scalloped edge.</summary>
    public static Region OfBalls(Vector4[] balls)
    {
        float melt = MathF.Min(0.15f * balls.Select(ball => ball.W).Order().ElementAt(balls.Length / 2), 0.8f);
        Bounds reach = Bounds.Around(balls.Select(ball => new Bounds(ball.AsVector3(), ball.AsVector3()).Grown(ball.W + melt)));
        return new Region(reach, (point, _) =>
        {
            float deepest = float.MinValue, sum = 0;
            foreach (Vector4 ball in balls)
            {
                deepest = MathF.Max(deepest, ball.W - Vector3.Distance(point, ball.AsVector3()));
            }

            for (int i = 0; i < balls.Length && deepest > -2 * MapBaker.FullDepth; i++)
            {
                float below = (balls[i].W - Vector3.Distance(point, balls[i].AsVector3()) - deepest) / melt;
                sum += below > -6 ? MathF.Exp(below) : 0;
            }

            return sum > 0 ? deepest + melt * (MathF.Log(sum) - 0.5f) : deepest;
        });
    }

    /// <param name="direction">Of length 1; zero leaves the region as it is.</param>
    public Region Facing(Vector3 direction) => direction == Vector3.Zero
        ? this
        : new(Reach, (point, normal) => MathF.Min(DepthAt(point, normal), FacingDepth * Vector3.Dot(normal, direction)));

    public Region Mirrored() => new(Bounds.Empty.With(Reach.Min.Mirrored()).With(Reach.Max.Mirrored()),
        (point, normal) => DepthAt(point.Mirrored(), normal.Mirrored()));

    public Region Moved(Vector3 by) =>
        new(new Bounds(Reach.Min + by, Reach.Max + by), (point, normal) => DepthAt(point - by, normal));
}
