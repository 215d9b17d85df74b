using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Stage.Rendering;

/// <summary>Makes a coarse level in a moment, for a mesh whose file brought none, by merging the vertices in each cell of a grid.</summary>
internal static class MeshSimplifier
{
    private const int SmallestWorthIt = 600;
    private const int Reduction = 10;
    private const int Tries = 4;

    public static bool Lacks(Mesh mesh) => mesh is { Coarse: null, TriangleCount: >= SmallestWorthIt };

    public static void SupplyCoarseLevels(IEnumerable<Mesh> meshes)
    {
        Mesh[] lacking = [.. meshes.Where(Lacks).Distinct()];
        if (lacking.Length > 0)
        {
            Parallel.ForEach(lacking, mesh => mesh.Coarse = Simplify(mesh));
        }
    }

    public static Mesh Simplify(Mesh mesh)
    {
        int wanted = Math.Max(mesh.TriangleCount / Reduction, SmallestWorthIt / 3);
        float cell = MathF.Max(MathF.Sqrt(4 * AreaOf(mesh) / wanted), 1e-4f * mesh.Bounds.Size.Length() + float.Epsilon);
        for (int attempt = 1; ; attempt++)
        {
            int[] clusterOf = Cluster(mesh, cell, out int clusters);
            int[] triangles = Survivors(mesh.Triangles, clusterOf);
            float excess = triangles.Length / 3f / wanted;
            if (excess < 1.15f || attempt == Tries)
            {
                return Merge(mesh, clusterOf, clusters, triangles);
            }

            cell *= MathF.Pow(excess, 0.7f);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static float AreaOf(Mesh mesh)
    {
        (Vector3[] points, int[] corners) = (mesh.Positions, mesh.Triangles);
        float twice = 0;
        for (int i = 0; i < corners.Length; i += 3)
        {
            twice += Vector3.Cross(points[corners[i + 1]] - points[corners[i]], points[corners[i + 2]] - points[corners[i]]).Length();
        }

        return twice / 2;
    }

    // Vertices that face different ways stay apart, or thin plates and tubes would fall flat.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static int[] Cluster(Mesh mesh, float cell, out int count)
    {
        Dictionary<long, int> numbers = [];
        int[] clusterOf = new int[mesh.Positions.Length];
        for (int i = 0; i < clusterOf.Length; i++)
        {
            Vector3 at = (mesh.Positions[i] - mesh.Bounds.Min) / cell;
            long key = (((long)at.X * 16411 + (long)at.Y) * 16411 + (long)at.Z) * 4 + FacingOf(mesh.Normals[i]);
            ref int number = ref CollectionsMarshal.GetValueRefOrAddDefault(numbers, key, out bool isKnown);
            number = isKnown ? number : numbers.Count - 1;
            clusterOf[i] = number;
        }

        count = numbers.Count;
        return clusterOf;
    }

    /// <summary>The nearest of the four corners of a tetrahedron.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static int FacingOf(Vector3 n)
    {
        (float a, float b, float c, float d) = (n.X + n.Y + n.Z, n.X - n.Y - n.Z, n.Y - n.X - n.Z, n.Z - n.X - n.Y);
        if (MathF.Max(a, b) > MathF.Max(c, d))
        {
            return a > b ? 0 : 1;
        }

        return c > d ? 2 : 3;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static int[] Survivors(int[] corners, int[] clusterOf)
    {
        List<int> kept = [];
        HashSet<long> seen = [];
        for (int i = 0; i < corners.Length; i += 3)
        {
            (int a, int b, int c) = (clusterOf[corners[i]], clusterOf[corners[i + 1]], clusterOf[corners[i + 2]]);
            if (a == b || b == c || c == a)
            {
                continue;
            }

            while (a > b || a > c)
            {
                (a, b, c) = (b, c, a);
            }

            if (seen.Add(((long)a * 2_000_003 + b) * 2_000_003 + c))
            {
                kept.AddRange([a, b, c]);
            }
        }

        return [.. kept];
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Mesh Merge(Mesh mesh, int[] clusterOf, int clusters, int[] triangles)
    {
        var sums = new Vector4[clusters];
        var normals = new Vector3[clusters];
        int[] speaker = new int[clusters];
        for (int i = 0; i < clusterOf.Length; i++)
        {
            sums[clusterOf[i]] += new Vector4(mesh.Positions[i], 1);
            normals[clusterOf[i]] += mesh.Normals[i];
            speaker[clusterOf[i]] = i;
        }

        var positions = new Vector3[clusters];
        for (int i = 0; i < clusters; i++)
        {
            positions[i] = sums[i].AsVector3() / sums[i].W;
            normals[i] = normals[i].Normalized();
        }

        return new Mesh(positions, triangles, normals)
        {
            Name = mesh.Name,
            Colors = mesh.Colors is { } colors ? Array.ConvertAll(speaker, i => colors[i]) : null,
            TextureCoordinates = mesh.TextureCoordinates is { } places ? Array.ConvertAll(speaker, i => places[i]) : null,
        };
    }
}
