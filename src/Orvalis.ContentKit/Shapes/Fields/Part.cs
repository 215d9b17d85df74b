namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// The share of a mass that lies within a territory, with a fine gap and a rounded edge towards its neighbours.
/// </summary>
internal sealed class Part(Field mass, Field territory, float gap, float rounding) : Field
{
    public override Floats At(in Lanes points) =>
        Lanes.SmoothMax(mass.At(points), territory.At(points) + Lanes.All(gap), rounding);

    public override Field Near(Vector3 centre, float radius) =>
        new Part(mass.Near(centre, radius), territory.Near(centre, radius), gap, rounding);
}
