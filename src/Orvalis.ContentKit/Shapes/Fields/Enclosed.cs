using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>The space inside closed meshes, by true distance. It lets one shape be worked with another.</summary>
/// <param name="surfaces">Each with the guess from which a search sets out.</param>
/// <param name="reach">Farther than this from a surface only the side matters, which spares most of the measuring.</param>
/// <param name="sought">If given, nothing matters but the surface at this distance from the meshes, and what lies within reach of it.</param>
internal sealed class Enclosed((SurfaceIndex Surface, int Guess)[] surfaces, float reach, float? sought = null) : Field
{
    public Enclosed(SurfaceIndex[] surfaces, float reach, float? sought = null)
        : this(Array.ConvertAll(surfaces, surface => (surface, 0)), reach, sought)
    {
    }

    public override Floats At(in Lanes points)
    {
        Span<float> distances = stackalloc float[Lanes.Count];
        Floats least = Lanes.All(float.MaxValue);
        foreach ((SurfaceIndex surface, int start) in surfaces)
        {
            for (int lane = 0, guess = start; lane < Lanes.Count; lane++)
            {
                distances[lane] = lane > 0
                    && Estimate(distances[lane - 1], Vector3.Distance(points[lane], points[lane - 1]), least[lane]) is { } known
                    ? known
                    : surface.SignedDistance(points[lane], ref guess);
            }

            least = Vector256.MinNative(least, Vector256.Create<float>(distances));
        }

        return least;
    }

    public override Field Near(Vector3 centre, float radius)
    {
        var found = Array.ConvertAll(surfaces, each =>
        {
            int guess = each.Guess;
            return (Distance: each.Surface.SignedDistance(centre, ref guess), Nearest: (each.Surface, guess));
        });
        float least = found.Min(each => each.Distance);
        return MathF.Abs(least) > radius + reach
            ? new Distant(centre, least)
            : new Enclosed([.. found.Where(each => each.Distance <= MathF.Min(reach, least + radius) + radius)
                .Select(each => each.Nearest)], reach, sought);
    }

    /// <summary>The distance a step away from where it is known, if that tells enough: a step changes it by no more than itself.</summary>
    /// <param name="least">What another mesh has: beyond that, this one does not matter.</param>
    private float? Estimate(float known, float step, float least)
    {
        if (step == 0 || known - step > least)
        {
            return known - step;
        }

        if (sought is not { } level)
        {
            return null;
        }

        float beyond = known - level, left = MathF.Abs(beyond) - step;
        return left > reach ? level + MathF.CopySign(left, beyond) : null;
    }

    /// <summary>The least that the distance can be around a point where it is known.</summary>
    private sealed class Distant(Vector3 known, float distance) : Field
    {
        public override Floats At(in Lanes points) =>
            Lanes.All(distance) - Vector256.Sqrt((points - Lanes.All(known)).LengthSquared()) * MathF.Sign(distance);

        public override Field Near(Vector3 centre, float radius) => this;
    }
}
