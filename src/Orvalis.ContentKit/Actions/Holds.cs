namespace Orvalis.ContentKit.Actions;

/// <summary>
/// Finds the points at which the muscles of an action are fixed to bones, and ties loose ends to what they run into.
/// </summary>
internal sealed class Holds
{
    /// <summary>
    /// Millimetres: from a patch to what it holds, to a mesh that misses it, and from a loose end to another mesh.
    /// </summary>
    private const float Grip = 3, LongestGrip = 15, LongestTie = 7;

    /// <summary>
    /// Shares of a muscle's length: its tip, and the stretch that must be held somewhere for the tip not to be loose.
    /// </summary>
    private const float Tip = 0.06f, End = 0.2f;

    private readonly Flesh flesh;
    private readonly Skeleton skeleton;

    public Holds(MuscleAction action, Flesh flesh, Skeleton skeleton, Func<SceneRow, IEnumerable<Attachment>> attachmentsOf)
    {
        (this.flesh, this.skeleton) = (flesh, skeleton);
        BodyOf = new int?[flesh.Rest.Length];
        Ends = new (int[], int[])[flesh.Movers.Length];
        foreach ((int mover, SceneRow row) in flesh.Movers.Index())
        {
            foreach (Attachment place in attachmentsOf(row))
            {
                if (place.Host!.Subtree().FirstOrDefault(action.Bones.Contains) is { } bone)
                {
                    HoldAt(place, action.JointsOf(bone), flesh.PointsOf[mover]);
                }
            }
        }

        for (int mover = 0; mover < Ends.Length; mover++)
        {
            Func<int, float> along = Along(flesh.PointsOf[mover]);
            Ends[mover] = (Fasten(mover, along), Fasten(mover, point => 1 - along(point)));
        }
    }

    /// <summary>The body that holds each point, if one does.</summary>
    public int?[] BodyOf { get; }

    /// <summary>The points of each mover's two tips.</summary>
    public (int[] First, int[] Last)[] Ends { get; }

    private void HoldAt(Attachment place, int body, int[] points)
    {
        Vector4[] balls = Region.BallsIn(place.Source) is { Length: > 0 } patch
            ? patch
            : [new(place.IsMirrored ? place.Point.Mirrored() : place.Point, 1)];
        float Gap(int point)
        {
            Vector3 left = place.IsMirrored ? flesh.Rest[point].Mirrored() : flesh.Rest[point];
            float gap = float.MaxValue;
            foreach (Vector4 ball in balls)
            {
                gap = MathF.Min(gap, Vector3.Distance(left, ball.AsVector3()) - ball.W);
            }

            // A large ball reaches far above its bone, into a belly that must be free to swell.
            return gap > LongestGrip ? gap : MathF.Max(gap, skeleton.DistanceTo(body, flesh.Rest[point]));
        }

        float[] gaps = Array.ConvertAll(points, Gap);
        float reach = Math.Clamp(gaps.Min() + Grip / 2, Grip, LongestGrip);
        for (int i = 0; i < points.Length; i++)
        {
            BodyOf[points[i]] = gaps[i] < reach ? body : BodyOf[points[i]];
        }
    }

    /// <summary>From 0 at one end to 1 at the other. A tendon has no fibres to tell, and goes by its longest side.</summary>
    private Func<int, float> Along(int[] points)
    {
        Vector3 size = points.Aggregate(Bounds.Empty, (box, point) => box.With(flesh.Rest[point])).Size;
        int longest = Enumerable.Range(0, 3).MaxBy(axis => size[axis]);
        bool hasFibres = points.Any(point => flesh.Mesh.Vertices[point].Along > 0);
        float Measure(int point) => hasFibres ? flesh.Mesh.Vertices[point].Along : flesh.Rest[point][longest];
        (float least, float most) = (points.Min(Measure), points.Max(Measure));
        return point => (Measure(point) - least) / (most - least);
    }

    private int[] Fasten(int mover, Func<int, float> fromEnd)
    {
        int[] tip = [.. flesh.PointsOf[mover].Where(point => fromEnd(point) <= Tip)];
        if (flesh.PointsOf[mover].Any(point => fromEnd(point) < End && BodyOf[point] is not null))
        {
            return tip;
        }

        int[] others = [.. Enumerable.Range(0, flesh.Rest.Length).Where(point => flesh.MoverOf[point] != mover)];
        float Gap((int Own, int Other) pair) => Vector3.Distance(flesh.Rest[pair.Own], flesh.Rest[pair.Other]);
        (int Own, int Other)[] ties = others.Length == 0 || flesh.Movers[mover].MaterialKind == "ligament"
            ? []
            : [.. tip.Select(own => (own, others.MinBy(other => Gap((own, other))))).Where(pair => Gap(pair) < LongestTie)];
        Array.ForEach(ties, tie => flesh.Tie(tie.Own, tie.Other, 1));
        if (ties.Length == 0)
        {
            int body = skeleton.NearestTo(tip.Aggregate(Vector3.Zero, (sum, point) => sum + flesh.Rest[point]) / tip.Length);
            Array.ForEach(tip, point => BodyOf[point] = body);
        }

        return tip;
    }
}
