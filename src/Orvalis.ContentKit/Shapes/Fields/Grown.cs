namespace Orvalis.ContentKit.Shapes;

/// <summary>A solid whose surface has moved outwards: the membrane round an organ.</summary>
internal sealed class Grown(Field solid, float distance) : Field
{
    public override Floats At(in Lanes points) => solid.At(points) - Lanes.All(distance);

    public override Field Near(Vector3 centre, float radius) =>
        new Grown(solid.Near(centre, radius + MathF.Abs(distance)), distance);
}
