using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// A solid seen through a magnifying glass. An even grid over it is a finer one around the focus of the real solid, which
/// gives a face its eyelids without sampling the whole body that finely.
/// </summary>
internal sealed class Magnified(Field solid, Vector3 focus, float radius, float power) : Field
{
    private float Shift => radius * (power - 1);

    public override Floats At(in Lanes points) => solid.At(ToReal(points));

    public override Field Near(Vector3 centre, float reach)
    {
        bool isWithinGlass = Vector3.Distance(centre, focus) + reach < radius * power;
        return new Magnified(solid.Near(ToReal(centre), isWithinGlass ? reach / power : reach), focus, radius, power);
    }

    public Bounds Enlarge(Bounds real) => real.Grown(Shift);

    public Vector3 ToReal(Vector3 point) => ToReal(Lanes.All(point))[0];

    private Lanes ToReal(in Lanes points)
    {
        Lanes offset = points - Lanes.All(focus);
        Floats distance = Vector256.Sqrt(offset.LengthSquared() + Lanes.All(1e-6f));
        return Lanes.All(focus) + offset * Vector256.MaxNative(Lanes.All(1 / power), Floats.One - Lanes.All(Shift) / distance);
    }
}
