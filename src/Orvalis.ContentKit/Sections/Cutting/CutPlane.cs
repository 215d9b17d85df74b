namespace Orvalis.ContentKit.Sections;

/// <summary>A plane of the body, with the directions in which its picture runs when the bottom face is looked at.</summary>
/// <param name="Axis">What the application calls it, which is not its normal.</param>
internal sealed record CutPlane(string Axis, Vector3 Right, Vector3 Down, Vector3 Normal)
{
    /// <summary>From below, the front at the top: the body's left is on the right, as on every scan.</summary>
    public static readonly CutPlane Transverse = new("x", Vector3.UnitX, -Vector3.UnitZ, Vector3.UnitY);

    /// <summary>From the body's right.</summary>
    public static readonly CutPlane Sagittal = new("y", Vector3.UnitZ, -Vector3.UnitY, Vector3.UnitX);

    /// <summary>From the front.</summary>
    public static readonly CutPlane Coronal = new("z", Vector3.UnitX, -Vector3.UnitY, Vector3.UnitZ);

    public Vector2 Flat(Vector3 point) => new(Vector3.Dot(point, Right), Vector3.Dot(point, Down));

    public Vector3 InBody(Vector2 place, float level) => Right * place.X + Down * place.Y + Normal * level;

    public bool Meets(Bounds box, float level) => Vector3.Dot(box.Min, Normal) < level && Vector3.Dot(box.Max, Normal) > level;

    /// <summary>How much of a muscle is the tendon of its insertion at that level, from 0 to 1.</summary>
    public float TendonShare(ShapeMesh mesh, float level)
    {
        Vector2 sum = default;
        for (int i = 0; i < mesh.Indices.Length; i++)
        {
            ref Vertex a = ref mesh.Vertices[mesh.Indices[i]];
            ref Vertex b = ref mesh.Vertices[mesh.Indices[i % 3 == 2 ? i - 2 : i + 1]];
            (float overA, float overB) = (Vector3.Dot(a.Position, Normal) - level, Vector3.Dot(b.Position, Normal) - level);
            if (overA < 0 && overB >= 0)
            {
                sum += new Vector2(a.Along < 0.3f ? 0 : float.Lerp(a.Tendon, b.Tendon, overA / (overA - overB)), 1);
            }
        }

        return sum.X / MathF.Max(sum.Y, 1);
    }

    /// <summary>The outline of a mesh at that level, in pieces that all run the same way round.</summary>
    public List<(Vector2 From, Vector2 To)> Cut(ShapeMesh mesh, float level)
    {
        List<(Vector2, Vector2)> outline = [];
        Span<Vector3> corners = stackalloc Vector3[3];
        for (int triangle = 0; triangle < mesh.TriangleCount; triangle++)
        {
            (corners[0], corners[1], corners[2]) = mesh.Corners(triangle);
            Vector2? from = null, to = null;
            for (int i = 0; i < 3; i++)
            {
                (Vector3 a, Vector3 b) = (corners[i], corners[(i + 1) % 3]);
                (float overA, float overB) = (Vector3.Dot(a, Normal) - level, Vector3.Dot(b, Normal) - level);

                // Always measured from the lower end, so that the two triangles at an edge agree to the last bit.
                if (overA < 0 && overB >= 0)
                {
                    from = Flat(Vector3.Lerp(a, b, overA / (overA - overB)));
                }
                else if (overB < 0 && overA >= 0)
                {
                    to = Flat(Vector3.Lerp(b, a, overB / (overB - overA)));
                }
            }

            if (from is { } start && to is { } end)
            {
                outline.Add((start, end));
            }
        }

        return outline;
    }
}
