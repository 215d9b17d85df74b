using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>A solid that is dragged along and puffed up inside soft-edged regions, as clay is by a sculptor's thumb.</summary>
/// <param name="swell">How far the surface rises at the middle of a region; below zero it sinks.</param>
internal sealed class Brushed(Field solid, (Ellipsoid Region, Vector3 Drag)[] dabs, float swell) : Field
{
    public override Floats At(in Lanes points)
    {
        Lanes source = points;
        Floats total = Floats.Zero;
        foreach ((Ellipsoid region, Vector3 drag) in dabs)
        {
            Floats weight = Vector256.MaxNative(Floats.One - region.ToUnitBall(points).LengthSquared(), Floats.Zero);
            weight *= weight * weight;
            source -= Lanes.All(drag) * weight;
            total += weight;
        }

        return solid.At(source) - total * swell;
    }

    public override Field Near(Vector3 centre, float radius)
    {
        var kept = Array.FindAll(dabs, dab => dab.Region.LeastDistance(centre, radius) < 0);
        if (kept.Length == 0)
        {
            return solid.Near(centre, radius);
        }

        return new Brushed(solid.Near(centre, radius + kept.Sum(dab => dab.Drag.Length() + MathF.Abs(swell))), kept, swell);
    }
}
