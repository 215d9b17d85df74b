using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>The wall of a solid: what lies no deeper under its surface than a thickness.</summary>
internal sealed class Hollowed(Field solid, float wall) : Field
{
    public override Floats At(in Lanes points) => Vector256.Abs(solid.At(points) + Lanes.All(wall / 2)) - Lanes.All(wall / 2);

    public override Field Near(Vector3 centre, float radius) => new Hollowed(solid.Near(centre, radius + wall), wall);
}
