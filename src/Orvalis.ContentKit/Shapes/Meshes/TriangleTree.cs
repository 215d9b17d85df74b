using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// Boxes around the triangles of a mesh, eight within each, so that one step of a search measures all eight. Searching is most of
/// the work of making the body.
/// </summary>
internal sealed class TriangleTree
{
    private const int Width = Lanes.Count;
    private const int WorthAThread = 10_000;

    private readonly ShapeMesh mesh;

    /// <summary>The triangles, near ones together. A place is an index into this.</summary>
    private readonly int[] order;
    private readonly EightTriangles[] leaves;

    /// <summary>The first level has a box for each triangle, every later one a box for each group of the level before.</summary>
    private readonly EightBoxes[][] levels;

    public TriangleTree(ShapeMesh mesh)
    {
        this.mesh = mesh;
        order = [.. Enumerable.Range(0, mesh.TriangleCount)];
        Bounds[] ofTriangle = Array.ConvertAll(order, triangle =>
        {
            (Vector3 a, Vector3 b, Vector3 c) = mesh.Corners(triangle);
            return new Bounds(a, a).With(b).With(c);
        });
        Sort(0, order.Length, Array.ConvertAll(ofTriangle, box => box.Center), new float[order.Length]);
        leaves = InGroups(order, group => new EightTriangles(mesh, group));

        List<EightBoxes[]> built = [];
        for (Bounds[] boxes = Array.ConvertAll(order, triangle => ofTriangle[triangle]);
            boxes.Length > 1 || built.Count < 2;
            boxes = InGroups(boxes, Around))
        {
            built.Add(InGroups(boxes, group => new EightBoxes(group)));
        }

        levels = [.. built];
    }

    /// <param name="guess">From an earlier search near the point, which shortens this one, or 0.</param>
    public int NearestTriangle(Vector3 point, ref int guess)
    {
        Lanes at = Lanes.All(point);
        var nearest = new Hit { Rank = int.MaxValue };
        Try(guess, at, ref nearest);
        Search(levels.Length - 1, 0, at, guess, ref nearest);
        guess = nearest.Leaf;
        return order[Math.Min(Width * nearest.Leaf + nearest.Rank % Width, order.Length - 1)];
    }

    /// <summary>How many more times a ray from the point along z leaves the mesh than it enters.</summary>
    public int Exits(Vector3 point)
    {
        // Samples and vertices often share a grid line, and the ray must not run along an edge.
        point += new Vector3(0.0013f, 0.0007f, 0);
        return Exits(levels.Length - 1, 0, point, Lanes.All(point));
    }

    private static TResult[] InGroups<T, TResult>(T[] items, Func<ReadOnlySpan<T>, TResult> convert)
    {
        var groups = new TResult[(items.Length + Width - 1) / Width];
        for (int group = 0; group < groups.Length; group++)
        {
            groups[group] = convert(items.AsSpan(Width * group, Math.Min(Width, items.Length - Width * group)));
        }

        return groups;
    }

    private static Bounds Around(ReadOnlySpan<Bounds> boxes)
    {
        Bounds all = Bounds.Empty;
        foreach (Bounds box in boxes)
        {
            all = all.With(box);
        }

        return all;
    }

    /// <summary>
    /// Squared distances order as their bits do. The last three give way to the number of the lane, so that the least rank tells
    /// both how near and which.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector256<int> Ranks(Floats squares) =>
        (squares.AsInt32() & Vector256.Create(int.MaxValue - (Width - 1))) | Vector256<int>.Indices;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static int Least(Vector256<int> ranks)
    {
        Vector128<int> half = Vector128.Min(ranks.GetLower(), ranks.GetUpper());
        half = Vector128.Min(half, Vector128.Shuffle(half, Vector128.Create(2, 3, 0, 1)));
        return Vector128.Min(half, Vector128.Shuffle(half, Vector128.Create(1, 0, 3, 2))).ToScalar();
    }

    // Parts begin on powers of two, so that each group of each level holds one part.
    private void Sort(int start, int count, Vector3[] centres, float[] keys)
    {
        if (count <= Width)
        {
            return;
        }

        Bounds box = Bounds.Empty;
        foreach (int triangle in order.AsSpan(start, count))
        {
            box = box.With(centres[triangle]);
        }

        Vector3 size = box.Size;
        int axis = size.X > size.Y ? 0 : 1;
        axis = size.Z > size[axis] ? 2 : axis;
        for (int place = start; place < start + count; place++)
        {
            keys[place] = centres[order[place]][axis];
        }

        Array.Sort(keys, order, start, count);
        int first = (int)BitOperations.RoundUpToPowerOf2((uint)count) / 2;
        if (count > WorthAThread)
        {
            SortSideBySide(start, first, count, centres, keys);
            return;
        }

        Sort(start, first, centres, keys);
        Sort(start + first, count - first, centres, keys);
    }

    private void SortSideBySide(int start, int first, int count, Vector3[] centres, float[] keys) =>
        Parallel.Invoke(() => Sort(start, first, centres, keys), () => Sort(start + first, count - first, centres, keys));

    private void Search(int level, int group, in Lanes point, int tried, ref Hit nearest)
    {
        Vector256<int> ranks = Ranks(levels[level][group].DistanceSquared(point));
        for (int rank = Least(ranks); rank < nearest.Rank; rank = Least(ranks))
        {
            ranks |= Vector256.Equals(ranks, Vector256.Create(rank)) >>> 1;
            int inner = Width * group + (rank & (Width - 1));
            if (level > 1)
            {
                Search(level - 1, inner, point, tried, ref nearest);
            }
            else if (inner != tried)
            {
                Try(inner, point, ref nearest);
            }
        }
    }

    private void Try(int leaf, in Lanes point, ref Hit nearest)
    {
        int rank = Least(Ranks(leaves[leaf].DistanceSquared(point)));
        if (rank < nearest.Rank)
        {
            (nearest.Rank, nearest.Leaf) = (rank, leaf);
        }
    }

    private int Exits(int level, int group, Vector3 point, in Lanes at)
    {
        int exits = 0;
        for (uint met = levels[level][group].MetAlongZ(at); met != 0; met &= met - 1)
        {
            int inner = Width * group + BitOperations.TrailingZeroCount(met);
            exits += level > 0 ? Exits(level - 1, inner, point, at)
                : mesh.Crossing(order[inner], point.AsVector2()) is (true, var z, var isExit) && z > point.Z ? (isExit ? 1 : -1)
                : 0;
        }

        return exits;
    }

    private struct Hit
    {
        public int Rank, Leaf;
    }
}
