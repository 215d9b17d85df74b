namespace Orvalis.ContentKit.Shapes;

/// <summary>A solid, given as a function of space: below zero inside, and near its surface about the distance to it.</summary>
internal abstract class Field
{
    public abstract Floats At(in Lanes points);

    /// <summary>A field that gives the same surface within a ball, but has dropped whatever cannot matter there.</summary>
    public abstract Field Near(Vector3 centre, float radius);

    public float At(Vector3 point) => At(Lanes.All(point))[0];
}
