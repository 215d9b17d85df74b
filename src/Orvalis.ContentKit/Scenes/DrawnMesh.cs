/*
 * Moves a mesh into the file's frame and picks the vertex attributes its material needs. Each
 * array that is present has one entry per vertex in the same order, so one set of indices serves
 * them all. Attributes left null are omitted by GlbWriter.AddMesh.
 */
namespace Orvalis.ContentKit.Scenes;

/// <summary>A mesh as a scene file holds it: in the file's units, with just the attributes that its material draws.</summary>
internal sealed class DrawnMesh
{
    /// <param name="brightness">Near 1; sets one structure off from its neighbours.</param>
    public DrawnMesh(ShapeMesh mesh, Matrix4x4 frame, SceneMaterial material, float brightness, bool isInAtlas = false)
    {
        Vertex[] vertices = mesh.Vertices;
        Indices = mesh.Indices;
        (Positions, Normals) = (new Vector3[vertices.Length], new Vector3[vertices.Length]);
        for (int i = 0; i < vertices.Length; i++)
        {
            Positions[i] = Vector3.Transform(vertices[i].Position, frame);
            // The frame's shift does not apply to directions, but its scale does, so the length is
            // set back to 1.
            Normals[i] = Vector3.TransformNormal(vertices[i].Normal, frame).Unit();
            Bounds = Bounds.With(Positions[i]);
        }

        if (material.HasVertexColours)
        {
            Colours = Array.ConvertAll(vertices, vertex => material.ColourAt(vertex, brightness));
        }

        // An atlas needs only this pair; fibres need the along and tendon values too.
        if (material.Kind.Fibres > 0 || isInAtlas)
        {
            Across = Array.ConvertAll(vertices, vertex => vertex.Across);
        }

        if (material.Kind.Fibres > 0)
        {
            AlongAndTendon = Array.ConvertAll(vertices, vertex => new Vector2(vertex.Along, vertex.Tendon));
        }
    }

    public Vector3[] Positions { get; }

    public Vector3[] Normals { get; }

    public Vector3[]? Colours { get; }

    public Vector2[]? Across { get; }

    public Vector2[]? AlongAndTendon { get; }

    public int[] Indices { get; }

    public Bounds Bounds { get; } = Bounds.Empty;
}
