namespace Orvalis.ContentKit.Anatomy;

/// <summary>One object of the body with its fine mesh in millimetres, ready for measuring.</summary>
internal sealed class BodyPiece
{
    private readonly Lazy<(Bounds Box, SurfaceIndex Surface)[]> surfaces;
    private readonly Lazy<InnerPoints> inside;

    public BodyPiece(SceneRow row, ShapeRow shape, ShapeMesh mesh)
    {
        (Row, Shape, Mesh, Bounds) = (row, shape, mesh, mesh.MeasureBounds());

        // Strings and nets may pass through each other, so the nearest surface would not tell inside from outside.
        surfaces = new(() => [.. (shape.Kind is ShapeKind.Tube or ShapeKind.Sheet ? MeshPieces.Apart(mesh) : [mesh])
            .Select(piece => (piece.MeasureBounds(), new SurfaceIndex(piece)))]);
        inside = new(() => InnerPoints.Of(mesh));
    }

    public SceneRow Row { get; }

    public ShapeRow Shape { get; }

    public ShapeMesh Mesh { get; }

    public Bounds Bounds { get; }

    public InnerPoints Inside => inside.Value;

    /// <summary>From the surface; below zero inside.</summary>
    public float DistanceTo(Vector3 point)
    {
        float least = float.MaxValue;
        foreach ((Bounds box, SurfaceIndex surface) in surfaces.Value)
        {
            float toBox = MathF.Sqrt(box.DistanceSquared(point));
            if (toBox <= MathF.Max(least, 0))
            {
                int guess = 0;
                least = MathF.Min(least, surface.SignedDistance(point, ref guess));
            }
        }

        return least;
    }

    /// <summary>Where the surface looks that is nearest to a point outside.</summary>
    public Vector3 FaceAt(Vector3 point) => surfaces.Value.Select(each => each.Surface.Measure(point))
        .MinBy(each => MathF.Abs(each.Distance)).Outwards;

    public bool Comes(float within, BodyPiece other) => Bounds.Grown(within).Overlaps(other.Bounds);

    /// <summary>Whether this or a group above it has the name, with or without its side.</summary>
    public bool IsPartOf(string name)
    {
        for (SceneRow? row = Row; row is not null; row = row.Parent)
        {
            if (row.DisplayName == name || SidedName.Of(row).Name == name)
            {
                return true;
            }
        }

        return false;
    }
}
