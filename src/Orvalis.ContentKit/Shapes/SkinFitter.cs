namespace Orvalis.ContentKit.Shapes;

/// <summary>Presses whatever would show through a skin back under it.</summary>
internal sealed class SkinFitter(ShapeMesh skin, float depth)
{
    private const int Rounds = 6;
    private const float LongestStep = 6;

    private static readonly Vector3[] Probes = [new(1 / 3f), new(0.5f, 0.5f, 0), new(0, 0.5f, 0.5f), new(0.5f, 0, 0.5f)];

    private readonly SurfaceIndex index = new(skin);

    /// <summary>Changes the mesh in place.</summary>
    /// <returns>Whether anything had to move.</returns>
    public bool Fit(ShapeMesh mesh)
    {
        var room = new float[mesh.Vertices.Length];
        bool hasMoved = false;
        for (int round = 0; round < Rounds && PressVertices(mesh, room) | PressFaces(mesh, room); round++)
        {
            hasMoved = true;
        }

        return hasMoved;
    }

    /// <param name="room">
    /// For each vertex, how much deeper than needed it is known to lie; 0 where that is yet to be measured.
    /// </param>
    private bool PressVertices(ShapeMesh mesh, float[] room)
    {
        bool hasMoved = false;
        (Vector3 Centre, float Radius) clear = default;
        for (int i = 0; i < room.Length; i++)
        {
            ref Vector3 position = ref mesh.Vertices[i].Position;

            // Vertices come in runs of neighbours, so one deep in the body vouches for many after it.
            room[i] = MathF.Max(room[i], clear.Radius - Vector3.Distance(clear.Centre, position));
            if (room[i] > 0)
            {
                continue;
            }

            (float distance, Vector3 outwards) = index.Measure(position);
            clear = (position, -distance - depth);
            room[i] = MathF.Max(clear.Radius, 0);
            if (clear.Radius < -0.1f * depth)
            {
                position -= outwards * MathF.Min(-clear.Radius, LongestStep);
                hasMoved = true;
            }
        }

        return hasMoved;
    }

    /// <summary>A triangle can bridge a hollow of the skin although all its corners lie under it.</summary>
    private bool PressFaces(ShapeMesh mesh, float[] room)
    {
        bool hasMoved = false;
        for (int triangle = 0; triangle < mesh.TriangleCount; triangle++)
        {
            ReadOnlySpan<int> corners = mesh.Indices.AsSpan(3 * triangle, 3);
            foreach (Vector3 weights in Probes)
            {
                (Vector3 a, Vector3 b, Vector3 c) = mesh.Corners(triangle);
                Vector3 probe = a * weights.X + b * weights.Y + c * weights.Z;
                if (IsVouchedFor(probe, a, room[corners[0]]) || IsVouchedFor(probe, b, room[corners[1]])
                    || IsVouchedFor(probe, c, room[corners[2]]))
                {
                    continue;
                }

                (float distance, Vector3 outwards) = index.Measure(probe);
                for (int corner = 0; corner < 3 && distance > -0.4f * depth; corner++)
                {
                    mesh.Vertices[corners[corner]].Position -= outwards * MathF.Min(distance + 0.6f * depth, LongestStep);
                    room[corners[corner]] = 0;
                    hasMoved = true;
                }
            }
        }

        return hasMoved;
    }

    private bool IsVouchedFor(Vector3 probe, Vector3 corner, float room) => Vector3.Distance(probe, corner) < room + 0.5f * depth;
}
