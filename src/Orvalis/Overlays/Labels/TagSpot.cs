namespace Orvalis.Overlays;

/// <summary>A vertex of a structure, as something to point at. It moves along when the structure changes its shape.</summary>
internal readonly record struct TagSpot(MeshRenderer Part, int Vertex)
{
    /// <summary>In the world; none once the mesh is gone.</summary>
    public Vector3? Position => Part.IsPresent() && Vertex < Part.Mesh?.Positions.Length
        ? Part.Owner.PointToWorld(Part.Mesh.Positions[Vertex])
        : null;
}
