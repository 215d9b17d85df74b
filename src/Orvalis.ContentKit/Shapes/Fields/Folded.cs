using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>A solid with grooves that fan out of an axis, as those between the folia of the cerebellum do.</summary>
internal sealed class Folded(Field solid, Folds folds) : Field
{
    /// <summary>The axis turns this softly in the middle plane, mm; a kink would show as a seam.</summary>
    private const float Softness = 8;

    public override Floats At(in Lanes points)
    {
        Floats aside = Vector256.Sqrt(points.X * points.X + Lanes.All(Softness * Softness)) - Lanes.All(Softness);
        Floats up = points.Y - Lanes.All(folds.Axis.X), back = Lanes.All(folds.Axis.Y) + aside * folds.Bend - points.Z;
        Floats nearness = Lanes.Clamp(Vector256.Sqrt(up * up + back * back) / Folds.Reach, 0, 1);
        Floats phase = Lanes.Angle(up, back) * (MathF.PI * Folds.Reach / folds.Period);
        Floats ridge = Vector256.Sin(phase), groove = Floats.One - ridge * ridge;
        return solid.At(points) + groove * groove * nearness * folds.Depth;
    }

    public override Field Near(Vector3 centre, float radius) => new Folded(solid.Near(centre, radius), folds);
}
