/*
 * Reduces a mesh to about an eleventh of its triangles by collapsing edges in rounds. The
 * constructor welds equal positions and gives each vertex the summed squared planes of its
 * triangles; Simplify then calls Collapse until the count is near the goal, and Result builds the
 * new mesh from the surviving vertices. Only the first cornerCount entries of the corners are
 * valid, and Rename shrinks them in place. Points, planes and normals keep their original
 * numbering throughout.
 */
using System.Runtime.CompilerServices;

namespace Stage.Rendering;

/// <summary>
/// Makes a coarse level for a mesh whose file brought none, quickly rather than well. Each round pulls the vertices that
/// matter least onto a neighbour, judged by their distance from the planes they stood for (Garland and Heckbert).
/// </summary>
internal sealed class MeshSimplifier
{
    private const int SmallestWorthIt = 600;
    private const int Reduction = 11;
    private const int MostRounds = 24;

    private readonly Mesh mesh;
    private readonly Vector3[] points;
    private readonly Vector3[] normals;
    private readonly Matrix4x4[] planes;
    private readonly int[] corners;
    private int cornerCount;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private MeshSimplifier(Mesh mesh)
    {
        this.mesh = mesh;
        points = new Vector3[mesh.Positions.Length];
        normals = new Vector3[points.Length];
        planes = new Matrix4x4[points.Length];

        // Files double their vertices along seams; those must move as one. Small figures keep the sums exact enough.
        Dictionary<Vector3, int> firstAt = new(points.Length);
        int[] welded = new int[points.Length];
        Vector3[] given = mesh.GetNormals();
        (Vector3 centre, float size) = (mesh.Bounds.Center, mesh.Bounds.Size.Length() + float.Epsilon);
        for (int i = 0; i < points.Length; i++)
        {
            points[i] = (mesh.Positions[i] - centre) / size;
            // Equal positions take the number of the first: if vertex 2 lies on vertex 0, the
            // names are 0, 1, 0.
            welded[i] = firstAt.TryAdd(points[i], i) ? i : firstAt[points[i]];
            normals[welded[i]] += given[i];
        }

        corners = mesh.GetTriangles();
        cornerCount = corners.Length;
        // Has to come before the planes are added, or the doubles would keep shares of them that
        // no corner refers to.
        Rename(welded);
        for (int i = 0; i < cornerCount; i += 3)
        {
            AddPlane(corners[i], corners[i + 1], corners[i + 2]);
        }
    }

    public static bool Lacks(Mesh mesh) => mesh is { Coarse: null, TriangleCount: >= SmallestWorthIt };

    /// <summary>
    /// Things may share a mesh, so doubles are removed first and each mesh is written by one thread
    /// only.
    /// </summary>
    public static void SupplyCoarseLevels(IEnumerable<Mesh> meshes) =>
        Parallel.ForEach(meshes.Where(Lacks).Distinct(), mesh => mesh.Coarse = Simplify(mesh));

    public static Mesh Simplify(Mesh mesh)
    {
        // 11,000 triangles aim for 1,000, but 600 aim for 200 rather than 54.
        int wanted = Math.Max(mesh.TriangleCount / Reduction, SmallestWorthIt / 3);
        var simplifier = new MeshSimplifier(mesh);
        for (int round = 0; round < MostRounds && simplifier.cornerCount / 3 > 1.05f * wanted; round++)
        {
            // Losing a vertex inside a surface usually costs two triangles, hence half the
            // surplus: from 11,000 to 1,000, at most 5,000 vertices go in the first round.
            simplifier.Collapse(mostVertices: (simplifier.cornerCount / 3 - wanted) / 2);
        }

        return simplifier.Result();
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void AddPlane(int a, int b, int c)
    {
        Vector3 across = Vector3.Cross(points[b] - points[a], points[c] - points[a]);
        // Dividing by the root of the length leaves the squared plane weighted by twice the
        // triangle's area. The tiny addend keeps a triangle without area from dividing by zero.
        Vector4 plane = new Vector4(across, -Vector3.Dot(across, points[a])) / MathF.Sqrt(across.Length() + 1e-20f);
        var square = Matrix4x4.Create(plane * plane.X, plane * plane.Y, plane * plane.Z, plane * plane.W);
        planes[a] += square;
        planes[b] += square;
        planes[c] += square;
    }

    // The length counts a little, so that flat parts and open rims are not eaten up from one end.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private float CostOf(int from, int to)
    {
        var target = new Vector4(points[to], 1);
        float squaredLength = Vector3.DistanceSquared(points[from], points[to]);
        // Rounding can push the sum of squares just below zero; Abs keeps it fit for the sorting
        // by bits in Collapse.
        return MathF.Abs(Vector4.Dot(Vector4.Transform(target, planes[from]), target)) + 0.004f * squaredLength * squaredLength;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Collapse(int mostVertices)
    {
        float[] costs = new float[points.Length];
        int[] neighbours = new int[points.Length];
        int[] order = new int[points.Length];
        int count = 0;
        Array.Fill(neighbours, -1);
        // Each corner is paired with the next in its triangle: corners 3, 4, 5 lead to 4, 5, 3.
        for (int i = 0; i < cornerCount; i++)
        {
            (int from, int to) = (corners[i], corners[i % 3 == 2 ? i - 2 : i + 1]);
            float cost = CostOf(from, to);
            if (neighbours[from] < 0)
            {
                order[count++] = from;
            }

            if (neighbours[from] < 0 || cost < costs[from])
            {
                (costs[from], neighbours[from]) = (cost, to);
            }
        }

        // Numbers that are not negative sort as their bits do.
        long[] ranked = new long[count];
        for (int i = 0; i < count; i++)
        {
            // The cost fills the upper half and the vertex the lower, so equal costs go by vertex
            // number and a cast to int gets the vertex back.
            ranked[i] = (long)BitConverter.SingleToInt32Bits(costs[order[i]]) << 32 | (uint)order[i];
        }

        Array.Sort(ranked);
        int[] names = [.. Enumerable.Range(0, points.Length)];
        bool[] isTaken = new bool[points.Length];
        // The dearest third waits for a later round, when its costs are worked out anew.
        for (int i = 0; i < count * 2 / 3 && mostVertices > 0; i++)
        {
            (int from, int to) = ((int)ranked[i], neighbours[(int)ranked[i]]);
            // A vertex that took in another must stay, and one that has moved cannot be a goal.
            // After 4 goes to 7, both 7 to 9 and 2 to 4 are refused, so names never chain and
            // Rename needs one step.
            if (!isTaken[from] && names[to] == to)
            {
                (names[from], isTaken[to]) = (to, true);
                // The goal now answers for the planes of both, so errors add up over the rounds
                // instead of being forgotten.
                planes[to] += planes[from];
                normals[to] += normals[from];
                mostVertices--;
            }
        }

        Rename(names);
    }

    /// <summary>Gives each corner its new vertex and drops the triangles that this leaves without an area.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Rename(int[] names)
    {
        int kept = 0;
        for (int i = 0; i < cornerCount; i += 3)
        {
            (int a, int b, int c) = (names[corners[i]], names[corners[i + 1]], names[corners[i + 2]]);
            if (a != b && b != c && c != a)
            {
                (corners[kept], corners[kept + 1], corners[kept + 2]) = (a, b, c);
                // Never runs ahead of the reading position, so no triangle is overwritten before
                // it is read.
                kept += 3;
            }
        }

        cornerCount = kept;
    }

    private Mesh Result()
    {
        int[] triangles = corners[..cornerCount];
        int[] used = [.. triangles.Distinct()];
        int[] places = new int[points.Length];
        for (int i = 0; i < used.Length; i++)
        {
            // Old number to new: if 5, 2, 9 are used, they become 0, 1, 2. Other entries stay 0
            // and are not looked up.
            places[used[i]] = i;
        }

        // Vertices only move onto existing ones, so the mesh's own values fit unblended and in
        // their original scale. At a welded seam the first double's values stand for all.
        T[]? Kept<T>(T[]? values) => values is null ? null : Array.ConvertAll(used, i => values[i]);
        Vector3[] smooth = Array.ConvertAll(used, i => normals[i].Normalized());
        return new Mesh(Kept(mesh.Positions)!, Array.ConvertAll(triangles, i => places[i]), smooth)
        {
            Name = mesh.Name,
            PackedColors = Kept(mesh.PackedColors),
            TextureCoordinates = Kept(mesh.TextureCoordinates),
        };
    }
}
