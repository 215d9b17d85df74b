using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>The space inside closed meshes, by true distance. It lets one shape be worked with another.</summary>
/// <param name="reach">Farther than this from a surface only the side matters, which spares most of the measuring.</param>
internal sealed class Enclosed(SurfaceIndex[] surfaces, float reach) : Field
{
    public override Floats At(in Lanes points)
    {
        Span<float> distances = stackalloc float[Lanes.Count];
        for (int lane = 0; lane < Lanes.Count; lane++)
        {
            distances[lane] = lane > 0 && points[lane] == points[0] ? distances[0] : DistanceAt(points[lane]);
        }

        return Vector256.Create<float>(distances);
    }

    public override Field Near(Vector3 centre, float radius)
    {
        float[] distances = Array.ConvertAll(surfaces, surface => surface.Measure(centre).Distance);
        float least = distances.Min();
        return MathF.Abs(least) > radius + reach
            ? new Distant(centre, least)
            : new Enclosed([.. surfaces.Where((_, i) => distances[i] <= radius + reach)], reach);
    }

    private float DistanceAt(Vector3 point)
    {
        float least = float.MaxValue;
        foreach (SurfaceIndex surface in surfaces)
        {
            least = MathF.Min(least, surface.Measure(point).Distance);
        }

        return least;
    }

    /// <summary>The least that the distance can be around a point where it is known.</summary>
    private sealed class Distant(Vector3 known, float distance) : Field
    {
        public override Floats At(in Lanes points) =>
            Lanes.All(distance) - Vector256.Sqrt((points - Lanes.All(known)).LengthSquared()) * MathF.Sign(distance);

        public override Field Near(Vector3 centre, float radius) => this;
    }
}
