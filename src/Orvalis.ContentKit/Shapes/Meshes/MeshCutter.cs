using System.Runtime.InteropServices;

namespace Orvalis.ContentKit.Shapes;

/// <summary>Cuts a mesh cleanly along the line where a function of its vertices is zero.</summary>
internal sealed class MeshCutter
{
    private readonly List<Vertex> vertices;
    private readonly List<int> indices = [];
    private readonly List<(int From, int To)> rim = [];
    private readonly Dictionary<(int Kept, int Lost), int> crossings = [];
    private readonly float[] side;
    private readonly Func<Vector3, float>? border;

    private MeshCutter(ShapeMesh mesh, float[] side, Func<Vector3, float>? border = null)
    {
        this.border = border;
        vertices = [.. mesh.Vertices];
        this.side = side;
        for (int first = 0; first < mesh.Indices.Length; first += 3)
        {
            CutTriangle(mesh.Indices[first], mesh.Indices[first + 1], mesh.Indices[first + 2]);
        }
    }

    /// <summary>The surface inside a territory, or the rest. Both keep the normals of the whole, so no seam shows.</summary>
    public static ShapeMesh Share(ShapeMesh mesh, Field territory, bool isInside)
    {
        int sign = isInside ? 1 : -1;
        float[] side = Array.ConvertAll(mesh.Vertices, vertex => OffZero(territory.At(vertex.Position)) * sign);
        return new MeshCutter(mesh, side, point => territory.At(point) * sign).ToMesh();
    }

    /// <summary>What lies behind a plane, closed with a flat face.</summary>
    /// <param name="facePaint">Laid over the cut face.</param>
    public static ShapeMesh Slice(ShapeMesh mesh, Plane plane, Vector4 facePaint)
    {
        var cutter = new MeshCutter(mesh, Array.ConvertAll(mesh.Vertices, v => OffZero(Plane.DotCoordinate(plane, v.Position))));
        Vector3 u = plane.Normal.AnySquare(), v = Vector3.Cross(plane.Normal, u);
        Vector2[] flat =
            [.. cutter.vertices.Select(vertex => new Vector2(Vector3.Dot(vertex.Position, u), Vector3.Dot(vertex.Position, v)))];
        int[] piece = MeshPieces.Label(mesh);
        var origin = cutter.crossings.ToDictionary(crossing => crossing.Value, crossing => piece[crossing.Key.Kept]);

        // The strings of one shape may run through each other, so each piece gets a face of its own; but a piece that is
        // a hollow only makes sense together with what lies around it.
        var outlines = cutter.rim.ToLookup(edge => origin[edge.From]);
        int[] face = outlines.Any(outline => OutlineFiller.IsHole(flat, outline))
            ? [.. OutlineFiller.Fill(flat, cutter.rim)]
            : [.. outlines.SelectMany(outline => OutlineFiller.Fill(flat, outline))];
        ShapeMesh cap = ShapeMesh.Compact(CollectionsMarshal.AsSpan(cutter.vertices), face);
        foreach (ref Vertex vertex in cap.Vertices.AsSpan())
        {
            vertex.Normal = plane.Normal;
            vertex.Paint = vertex.Paint * (1 - facePaint.W) + facePaint;
        }

        return ShapeMesh.Join([cutter.ToMesh(), cap]);
    }

    /// <summary>A vertex right on the line would give crossings that cannot be told apart.</summary>
    private static float OffZero(float value) => MathF.Abs(value) < 0.02f ? 0.02f : value;

    private ShapeMesh ToMesh() => ShapeMesh.Compact(CollectionsMarshal.AsSpan(vertices), CollectionsMarshal.AsSpan(indices));

    private void CutTriangle(int a, int b, int c)
    {
        if (side[a] < 0 == side[b] < 0 && side[b] < 0 == side[c] < 0)
        {
            if (side[a] < 0)
            {
                indices.AddRange([a, b, c]);
            }

            return;
        }

        while (side[b] < 0 != side[c] < 0)
        {
            (a, b, c) = (b, c, a);
        }

        // Now a stands alone on its side. The rim is noted the way round that a face closing it must run.
        if (side[a] < 0)
        {
            int ab = Crossing(a, b), ac = Crossing(a, c);
            indices.AddRange([a, ab, ac]);
            rim.Add((ac, ab));
        }
        else
        {
            int ab = Crossing(b, a), ac = Crossing(c, a);
            indices.AddRange([ab, b, c, ab, c, ac]);
            rim.Add((ab, ac));
        }
    }

    private int Crossing(int kept, int lost)
    {
        if (crossings.TryAdd((kept, lost), vertices.Count))
        {
            // Always from the same end, so that both halves get the very same point.
            (int from, int to) = (Math.Min(kept, lost), Math.Max(kept, lost));
            vertices.Add(Vertex.Lerp(vertices[from], vertices[to], ShareUpToBorder(from, to)));
        }

        return crossings[(kept, lost)];
    }

    /// <summary>On a long edge a curved border is not where its two ends alone would put it.</summary>
    private float ShareUpToBorder(int from, int to)
    {
        (float start, float end) = (0, 1);
        (float atStart, float atEnd) = (side[from], side[to]);
        float share = atStart / (atStart - atEnd);
        for (int step = 0; border is not null && step < 4; step++)
        {
            float value = border(Vector3.Lerp(vertices[from].Position, vertices[to].Position, share));
            (start, atStart, end, atEnd) = value < 0 == atStart < 0 ? (share, value, end, atEnd) : (start, atStart, share, value);
            share = float.Clamp(float.Lerp(start, end, atStart / (atStart - atEnd)), 0.02f, 0.98f);
        }

        return share;
    }
}
