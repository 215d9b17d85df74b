namespace Orvalis.ContentKit.Shapes;

/// <summary>What two solids have in common; the seam is rounded over the width of the blend.</summary>
internal sealed class Common(Field solid, Field limit, float blend) : Field
{
    public override Floats At(in Lanes points) => Lanes.SmoothMax(solid.At(points), limit.At(points), blend);

    public override Field Near(Vector3 centre, float radius) =>
        new Common(solid.Near(centre, radius), limit.Near(centre, radius), blend);
}
