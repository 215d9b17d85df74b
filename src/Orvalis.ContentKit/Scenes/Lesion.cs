namespace Orvalis.ContentKit.Scenes;

/// <summary>
/// What a disorder does to a mesh: a swelling, a stain or a break. Its place is given in shares of the mesh's box, so that it
/// follows when the shape is changed.
/// </summary>
/// <param name="Swell">Place, reach and height, the last two in millimetres.</param>
/// <param name="Break">Place, the direction in which the loose piece lies, and how far it is moved.</param>
internal sealed record Lesion(float[]? Swell, float[]? Break, Vector4 Stain)
{
    /// <summary>None when the line describes none.</summary>
    public static Lesion? In(TableRow line)
    {
        float[]? Numbers(string column, int count) =>
            line.IfPresent(column) is { } cell ? line.ParseNumbers(cell, column, count) : null;

        return (line.IfPresent("swell") ?? line.IfPresent("break")) is null
            ? null
            : new(Numbers("swell", 5), Numbers("break", 9),
                line.IfPresent("stain") is null ? default : new Vector4(LinearColour.Parse(line, "stain"), 1));
    }

    public ObjectMesh Inflict(ObjectMesh mesh)
    {
        ShapeMesh changed = mesh.Levels.Fine;
        Bounds box = changed.MeasureBounds();
        changed = Swell is null ? changed : Swollen(changed, box.Min + box.Size * new Vector3(Swell), Swell[3], Swell[4]);
        changed = Break is null ? changed : Broken(changed, box.Min + box.Size * new Vector3(Break), Break);
        string numbers =
            string.Join(' ', ((float[])[.. Swell ?? [], .. Break ?? [], Stain.X, Stain.Y, Stain.Z]).Select(Numbers.Format));
        return new ObjectMesh(new Levels(changed, changed), ShapeCache.KeyOf(mesh.Key, numbers));
    }

    /// <summary>Each triangle into four, with the new corners on the curved surface that the normals imply.</summary>
    private static ShapeMesh Refined(ShapeMesh mesh)
    {
        List<Vertex> vertices = [.. mesh.Vertices];
        Dictionary<(int, int), int> middles = [];
        List<int> corners = [];
        foreach (int[] triangle in mesh.Indices.Chunk(3))
        {
            (int a, int b, int c) = (triangle[0], triangle[1], triangle[2]);
            (int ab, int bc, int ca) = (Middle(a, b), Middle(b, c), Middle(c, a));
            corners.AddRange([a, ab, ca, b, bc, ab, c, ca, bc, ab, bc, ca]);
        }

        return new ShapeMesh([.. vertices], [.. corners]);

        int Middle(int from, int to)
        {
            if (middles.TryAdd((Math.Min(from, to), Math.Max(from, to)), vertices.Count))
            {
                (Vertex a, Vertex b) = (vertices[from], vertices[to]);
                Vertex middle = Vertex.Lerp(a, b, 0.5f);
                Vector3 way = b.Position - a.Position;
                middle.Position += (Vector3.Dot(way, b.Normal) * b.Normal - Vector3.Dot(way, a.Normal) * a.Normal) / 8;
                middle.Normal = middle.Normal.Unit();
                vertices.Add(middle);
            }

            return middles[(Math.Min(from, to), Math.Max(from, to))];
        }
    }

    private ShapeMesh Swollen(ShapeMesh mesh, Vector3 place, float reach, float height)
    {
        const int EnoughTriangles = 12_000;
        ShapeMesh swollen = mesh.Copy();
        while (swollen.TriangleCount < EnoughTriangles)
        {
            swollen = Refined(swollen);
        }

        foreach (ref Vertex vertex in swollen.Vertices.AsSpan())
        {
            float share = 0.5f + 0.5f * MathF.Cos(MathF.PI * Math.Min(1, Vector3.Distance(vertex.Position, place) / reach));
            vertex.Position += vertex.Normal * height * share;
            vertex.Paint = Vector4.Lerp(vertex.Paint, Stain, Stain.W * Math.Min(1, 2.5f * share));
        }

        swollen.ComputeNormals();
        return swollen;
    }

    private ShapeMesh Broken(ShapeMesh mesh, Vector3 place, float[] numbers)
    {
        Vector3 direction = new Vector3(numbers.AsSpan(3)).Unit();
        ShapeMesh Piece(Vector3 away) => MeshCutter.Slice(mesh, new Plane(away, -Vector3.Dot(away, place)), Stain);

        return ShapeMesh.Join([Piece(direction),
            Piece(-direction).Transformed(Matrix4x4.CreateTranslation(new(numbers.AsSpan(6))))]);
    }
}
