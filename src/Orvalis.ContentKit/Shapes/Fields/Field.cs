namespace Orvalis.ContentKit.Shapes;

/// <summary>A solid, given as a function of space: below zero inside, and near its surface about the distance to it.</summary>
internal abstract class Field
{
    private static readonly Vector3[] Tetrahedron = [new(1, -1, -1), new(-1, -1, 1), new(-1, 1, -1), new(1, 1, 1)];

    public abstract Floats At(in Lanes points);

    /// <summary>A field that gives the same surface within a ball, but has dropped whatever cannot matter there.</summary>
    public abstract Field Near(Vector3 centre, float radius);

    /// <summary>Which way the field grows, and by how much for each millimetre.</summary>
    /// <param name="probe">How far around a point it is measured.</param>
    public Lanes SlopeAt(in Lanes points, float probe)
    {
        Lanes slope = default;
        foreach (Vector3 direction in Tetrahedron)
        {
            slope += Lanes.All(direction / (4 * probe)) * At(points + Lanes.All(direction * probe));
        }

        return slope;
    }

    public float At(Vector3 point) => At(Lanes.All(point))[0];
}
