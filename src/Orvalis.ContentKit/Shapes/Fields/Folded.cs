using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>A solid with parallel grooves, such as the rings of the trachea.</summary>
internal sealed class Folded(Field solid, Folds folds) : Field
{
    public override Floats At(in Lanes points)
    {
        Floats phase = points.Dot(Vector3.Normalize(folds.Direction) * (MathF.PI / folds.Period));
        Floats groove = Floats.One - Vector256.Abs(Vector256.Sin(phase));
        return solid.At(points) + groove * groove * folds.Depth;
    }

    public override Field Near(Vector3 centre, float radius) => new Folded(solid.Near(centre, radius), folds);
}
