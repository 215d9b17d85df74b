using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>The space inside closed meshes, by true distance. It lets one shape be worked with another.</summary>
/// <param name="reach">Farther than this from a surface only the side matters, which spares most of the measuring.</param>
internal sealed class Enclosed(SurfaceIndex[] surfaces, float reach) : Field
{
    public override Floats At(in Lanes points)
    {
        Span<float> distances = stackalloc float[Lanes.Count];
        Floats least = Lanes.All(float.MaxValue);
        foreach (SurfaceIndex surface in surfaces)
        {
            for (int lane = 0, guess = 0; lane < Lanes.Count; lane++)
            {
                bool isRepeated = lane > 0 && points[lane] == points[lane - 1];
                distances[lane] = isRepeated ? distances[lane - 1] : surface.SignedDistance(points[lane], ref guess);
            }

            least = Vector256.MinNative(least, Vector256.Create<float>(distances));
        }

        return least;
    }

    public override Field Near(Vector3 centre, float radius)
    {
        float[] distances = Array.ConvertAll(surfaces, surface =>
        {
            int guess = 0;
            return surface.SignedDistance(centre, ref guess);
        });
        float least = distances.Min();
        return MathF.Abs(least) > radius + reach
            ? new Distant(centre, least)
            : new Enclosed([.. surfaces.Where((_, i) => distances[i] <= radius + reach)], reach);
    }

    /// <summary>The least that the distance can be around a point where it is known.</summary>
    private sealed class Distant(Vector3 known, float distance) : Field
    {
        public override Floats At(in Lanes points) =>
            Lanes.All(distance) - Vector256.Sqrt((points - Lanes.All(known)).LengthSquared()) * MathF.Sign(distance);

        public override Field Near(Vector3 centre, float radius) => this;
    }
}
