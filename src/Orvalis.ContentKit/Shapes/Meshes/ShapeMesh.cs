/*
 * Holds a mesh as a vertex array and an index array with three entries per triangle, and offers
 * the steps that join, trim, move and measure it. The constructor keeps the arrays it is given, so
 * whoever else holds them sees changes. Join, Compact and Transformed build new arrays, while
 * ComputeNormals writes into the mesh's own vertices and has to run again once positions have
 * changed shape.
 */
using System.Runtime.CompilerServices;

namespace Orvalis.ContentKit.Shapes;

/// <summary>Triangles over shared vertices; seen from outside their corners run anticlockwise.</summary>
internal sealed class ShapeMesh(Vertex[] vertices, int[] indices)
{
    public Vertex[] Vertices { get; } = vertices;

    public int[] Indices { get; } = indices;

    public int TriangleCount => Indices.Length / 3;

    public static ShapeMesh Join(IEnumerable<ShapeMesh> meshes)
    {
        List<Vertex> vertices = [];
        List<int> indices = [];
        foreach (ShapeMesh mesh in meshes)
        {
            // Taken before the vertices are added: behind a mesh of 4 vertices, index 0 becomes 4.
            int first = vertices.Count;
            vertices.AddRange(mesh.Vertices);
            indices.AddRange(mesh.Indices.Select(index => first + index));
        }

        return new ShapeMesh([.. vertices], [.. indices]);
    }

    /// <summary>A mesh of just the vertices that the triangles use, numbered in the order of first use.</summary>
    public static ShapeMesh Compact(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<int> indices)
    {
        var renumbered = new int[indices.Length];
        // Holds new numbers counted from one, so that zero can mean not met yet. Indices 7, 3, 7
        // give vertex 7 the number 1 and vertex 3 the number 2, and come out as 0, 1, 0.
        var number = new int[vertices.Length];
        int count = 0;
        for (int i = 0; i < indices.Length; i++)
        {
            if (number[indices[i]] == 0)
            {
                number[indices[i]] = ++count;
            }

            renumbered[i] = number[indices[i]] - 1;
        }

        var used = new Vertex[count];
        for (int old = 0; old < vertices.Length; old++)
        {
            if (number[old] > 0)
            {
                used[number[old] - 1] = vertices[old];
            }
        }

        return new ShapeMesh(used, renumbered);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public (Vector3 A, Vector3 B, Vector3 C) Corners(int triangle) => (Vertices[Indices[3 * triangle]].Position,
        Vertices[Indices[3 * triangle + 1]].Position, Vertices[Indices[3 * triangle + 2]].Position);

    /// <summary>Whether a line along z meets a triangle, where, and whether it leaves the mesh there.</summary>
    public (bool IsCrossed, float Z, bool Leaves) Crossing(int triangle, Vector2 line)
    {
        float Area(Vector3 p, Vector3 q) => (p.X - line.X) * (q.Y - line.Y) - (p.Y - line.Y) * (q.X - line.X);

        (Vector3 a, Vector3 b, Vector3 c) = Corners(triangle);
        // Twice the signed areas that the line's foot spans with each edge. All positive means the
        // corners run anticlockwise seen from greater z, so the outside lies that way and a line
        // going up leaves. A line right through an edge has a zero weight and does not count as
        // crossing; Z is of use only when IsCrossed is true.
        var weights = new Vector3(Area(b, c), Area(c, a), Area(a, b));
        bool leaves = Vector3.GreaterThanAll(weights, Vector3.Zero);
        return (leaves || Vector3.LessThanAll(weights, Vector3.Zero),
            Vector3.Dot(weights, new Vector3(a.Z, b.Z, c.Z)) / Vector3.Sum(weights), leaves);
    }

    /// <summary>
    /// A mesh without vertices gives Bounds.Empty.
    /// </summary>
    public Bounds MeasureBounds()
    {
        Bounds bounds = Bounds.Empty;
        foreach (ref readonly Vertex vertex in Vertices.AsSpan())
        {
            bounds = bounds.With(vertex.Position);
        }

        return bounds;
    }

    /// <summary>
    /// The vertices are copied, but the index array is shared with this mesh, so writing to it
    /// changes both.
    /// </summary>
    public ShapeMesh Copy() => new([.. Vertices], Indices);

    public ShapeMesh Mirrored() => Transformed(Matrix4x4.CreateScale(-1, 1, 1));

    /// <param name="matrix">May move, turn, mirror and scale evenly.</param>
    public ShapeMesh Transformed(Matrix4x4 matrix)
    {
        var moved = new ShapeMesh([.. Vertices], [.. Indices]);
        foreach (ref Vertex vertex in moved.Vertices.AsSpan())
        {
            vertex.Position = Vector3.Transform(vertex.Position, matrix);
            // Turning a normal like a direction holds only for even scaling; an uneven one would
            // tilt it off the surface. Unit takes the scale out again.
            vertex.Normal = Vector3.TransformNormal(vertex.Normal, matrix).Unit();
        }

        // Mirroring turns the corner order round, so two corners swap to keep it anticlockwise
        // from outside.
        if (matrix.GetDeterminant() < 0)
        {
            for (int first = 0; first < Indices.Length; first += 3)
            {
                (moved.Indices[first + 1], moved.Indices[first + 2]) = (Indices[first + 2], Indices[first + 1]);
            }
        }

        return moved;
    }

    /// <summary>Each triangle counts by the angle it has at a vertex, so long thin ones do not streak the shading.</summary>
    public void ComputeNormals()
    {
        var sums = new Vector3[Vertices.Length];
        for (int triangle = 0; triangle < TriangleCount; triangle++)
        {
            (Vector3 a, Vector3 b, Vector3 c) = Corners(triangle);
            Vector3 normal = Vector3.Cross(b - a, c - a);
            float area = normal.Length();
            // A triangle without area has no direction to give, and dividing by its length would
            // spoil the sums of its corners.
            if (area > 1e-12f)
            {
                normal /= area;
                // The length of the cross product is the same at all three corners, so with the
                // dot product of the two edges there it yields each angle.
                sums[Indices[3 * triangle]] += normal * MathF.Atan2(area, Vector3.Dot(b - a, c - a));
                sums[Indices[3 * triangle + 1]] += normal * MathF.Atan2(area, Vector3.Dot(c - b, a - b));
                sums[Indices[3 * triangle + 2]] += normal * MathF.Atan2(area, Vector3.Dot(a - c, b - c));
            }
        }

        for (int i = 0; i < sums.Length; i++)
        {
            Vertices[i].Normal = sums[i].Unit();
        }
    }
}
