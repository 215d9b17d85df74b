namespace Orvalis.Overlays;

/// <summary>Something to point at on a structure, near a vertex. It moves along when the structure changes its shape.</summary>
/// <param name="Beside">How far from the vertex, in the structure's own space.</param>
internal readonly record struct TagSpot(MeshRenderer Part, int Vertex, Vector3 Beside = default)
{
    /// <summary>In the world; none once the mesh is gone.</summary>
    public Vector3? Position => Part.IsPresent() && Vertex < Part.Mesh?.Positions.Length
        ? Part.Owner.PointToWorld(Part.Mesh.Positions[Vertex] + Beside)
        : null;

    /// <summary>Where the line of sight comes to the structure; none if it passes that by.</summary>
    public static TagSpot? MetBy(Ray sight, SceneObject structure)
    {
        (MeshRenderer? part, float? distance) = structure.GetAllInChildren<MeshRenderer>()
            .Select(part => (Part: part, Distance: part.DistanceTo(sight))).Where(met => met.Distance is not null)
            .OrderBy(met => met.Distance).FirstOrDefault();
        if (distance is not { } far || part.Mesh is not { } mesh)
        {
            return null;
        }

        Vector3 place = part.Owner.PointToLocal(sight.PointAt(far));
        int nearest = Enumerable.Range(0, mesh.Positions.Length).MinBy(vertex => Vector3.DistanceSquared(mesh.Positions[vertex], place));
        return new(part, nearest, place - mesh.Positions[nearest]);
    }

    /// <summary>From 0, at the outline, where a rounding decides whether the structure is met, to 1.</summary>
    public float FacingOf(Camera camera) => Position is { } place
        ? MathF.Abs(Vector3.Dot(Part.Owner.DirectionToWorld(Part.Mesh!.NormalAt(Vertex)), (place - camera.Owner.Position).Normalized()))
        : 0;
}
