namespace Orvalis.ContentKit.Shapes;

/// <summary>One shape twice: in full detail, and with about a tenth of the triangles for while the body moves.</summary>
internal sealed record Levels(ShapeMesh Fine, ShapeMesh Coarse)
{
    public Levels Map(Func<ShapeMesh, ShapeMesh> change) => new(change(Fine), change(Coarse));
}
