/*
 * Works out what a mesh needs beyond its raw arrays, and builds boxes and spheres. A Mesh
 * constructor calls NormalsOf when it is given no normals, then BoundsOf, which also refuses
 * infinite positions; MeanEdgeLength waits until Mesh.EdgeLength is asked for. Box and Sphere work
 * the other way round: they fill lists and hand them to that constructor, so their shapes pass
 * through the same sums. Nothing is kept between calls.
 */
using System.Runtime.CompilerServices;

namespace Stage.Rendering;

/// <summary>The sums over a mesh's vertices and triangles, and the two simplest shapes.</summary>
// These loops meet millions of vertices in the program's first moments, too early for the runtime to have tuned them.
internal static class MeshGeometry
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void CheckTriangles(int[] triangles, int vertexCount)
    {
        if (triangles.Length % 3 != 0)
        {
            throw new ArgumentException($"{triangles.Length} corners do not make whole triangles");
        }

        foreach (int corner in triangles)
        {
            // As an unsigned number -1 becomes 4294967295, so one comparison catches negative
            // corners as well as those past the end.
            if ((uint)corner >= (uint)vertexCount)
            {
                throw new ArgumentException($"a triangle names vertex {corner} of {vertexCount}");
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Bounds BoundsOf(Vector3[] positions)
    {
        // Starting from the first position instead of zero keeps the origin out of a box that lies
        // elsewhere. Without positions, both corners stay at zero.
        Vector3 min = positions.Length > 0 ? positions[0] : default;
        Vector3 max = min;
        foreach (Vector3 position in positions)
        {
            min = Vector3.Min(min, position);
            max = Vector3.Max(max, position);
        }

        // An infinite coordinate leaves this difference infinite or NaN. An extent of 2e19 is
        // refused too, since its square overflows a float.
        return float.IsFinite((max - min).LengthSquared())
            ? new Bounds(min, max)
            : throw new ArgumentException("a position is not a finite number");
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Vector3[] NormalsOf(Vector3[] positions, int[] triangles)
    {
        var normals = new Vector3[positions.Length];
        for (int i = 0; i < triangles.Length; i += 3)
        {
            (int a, int b, int c) = (triangles[i], triangles[i + 1], triangles[i + 2]);
            // Kept at full length, which is twice the triangle's area, so that larger triangles
            // pull a shared normal further: legs of 2 and 3 at a right angle add 6. Swapping two
            // corners would turn it round.
            Vector3 face = Vector3.Cross(positions[b] - positions[a], positions[c] - positions[a]);
            normals[a] += face;
            normals[b] += face;
            normals[c] += face;
        }

        for (int i = 0; i < normals.Length; i++)
        {
            float length = normals[i].Length();
            // A vertex that no triangle uses, or whose faces cancel out, has length 0, and
            // dividing by that would give NaN.
            normals[i] = length > 0 ? normals[i] / length : Vector3.UnitY;
        }

        return normals;
    }

    public static Mesh Box(Bounds bounds)
    {
        List<Vector3> positions = [];
        List<int> triangles = [];
        foreach (Vector3 outward in (Vector3[])[Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ])
        {
            foreach (float side in (float[])[-1, 1])
            {
                Vector3 normal = outward * side;
                // Shifting the components turns X into Y, Y into Z and Z into X, which lies within
                // the face. The next vector flips with the side, so opposite faces both wind
                // correctly seen from outside.
                var across = new Vector3(outward.Z, outward.X, outward.Y);
                Vector3 along = Vector3.Cross(normal, across);
                // Each face has four vertices of its own, 24 in all, because NormalsOf would round
                // off the edges of shared ones.
                int first = positions.Count;
                Vector3[] corners = [-across - along, across - along, across + along, along - across];
                positions.AddRange(corners.Select(corner => bounds.Center + (normal + corner) * bounds.Size / 2));
                triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
            }
        }

        return new Mesh([.. positions], [.. triangles]);
    }

    public static Mesh Sphere(float radius, int rings)
    {
        // Angles below are in half turns, so a full circle takes twice as many steps as there are
        // rings: 16 rings make 17 rows of 32 vertices.
        int around = 2 * rings;
        List<Vector3> normals = [];
        List<int> triangles = [];
        for (int ring = 0; ring <= rings; ring++)
        {
            (float width, float height) = float.SinCosPi((float)ring / rings);
            for (int step = 0; step < around; step++)
            {
                (float z, float x) = float.SinCosPi((float)step / rings);
                normals.Add(new Vector3(x * width, height, z * width));
                int here = ring * around + step;
                // The last step joins up with the first vertex of its row, so no seam is needed.
                int next = ring * around + (step + 1) % around;
                if (ring < rings)
                {
                    triangles.AddRange([here, next, next + around, here, next + around, here + around]);
                }
            }
        }

        return new Mesh([.. normals.Select(normal => normal * radius)], [.. triangles], [.. normals]);
    }

    public static float MeanEdgeLength(Vector3[] positions, Corners corners)
    {
        const int Samples = 50;
        (float sum, int count) = (0, 0);
        Span<int> triangle = stackalloc int[3];
        // Advances by whole triangles and takes at most 50: of 1000 it reads every 21st, which
        // makes 48.
        for (int i = 0; i < corners.Count; i += 3 * (corners.Count / 3 / Samples + 1), count++)
        {
            corners.CopyTo(triangle, i);
            (Vector3 a, Vector3 b, Vector3 c) = (positions[triangle[0]], positions[triangle[1]], positions[triangle[2]]);
            sum += (Vector3.Distance(a, b) + Vector3.Distance(b, c) + Vector3.Distance(c, a)) / 3;
        }

        return sum / Math.Max(count, 1);
    }
}
