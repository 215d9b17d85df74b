using System.Runtime.CompilerServices;

namespace Orvalis.ContentKit.Actions;

/// <summary>
/// Finds where points come to rest between springs that join them and springs that pull each to a place. The equations are
/// factored once, in an order that keeps them near the diagonal, and then solved for many loads.
/// </summary>
internal sealed class SpringSolver
{
    private readonly (int A, int B)[] edges;
    private readonly float[] stiffness, pulls;
    private readonly int[] rank;

    /// <summary>Each row of the triangular factor, from its first entry that is not 0 up to the diagonal.</summary>
    private readonly double[][] rows;

    /// <param name="pulls">Above 0 for at least one point of every connected piece.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public SpringSolver((int A, int B)[] edges, float[] stiffness, float[] pulls)
    {
        (this.edges, this.stiffness, this.pulls) = (edges, stiffness, pulls);
        rank = Ranks(pulls.Length, edges);
        var reach = new int[rank.Length];
        foreach ((int a, int b) in edges)
        {
            int later = Math.Max(rank[a], rank[b]);
            reach[later] = Math.Max(reach[later], Math.Abs(rank[a] - rank[b]));
        }

        rows = Array.ConvertAll(reach, length => new double[length + 1]);
        for (int point = 0; point < rank.Length; point++)
        {
            rows[rank[point]][^1] = pulls[point];
        }

        for (int edge = 0; edge < edges.Length; edge++)
        {
            (int a, int b) = (rank[edges[edge].A], rank[edges[edge].B]);
            rows[a][^1] += stiffness[edge];
            rows[b][^1] += stiffness[edge];
            rows[Math.Max(a, b)][^(1 + Math.Abs(a - b))] -= stiffness[edge];
        }

        for (int i = 0; i < rows.Length; i++)
        {
            double[] row = rows[i];
            for (int k = 0; k < row.Length; k++)
            {
                double[] other = rows[i - row.Length + 1 + k];
                int common = Math.Min(k, other.Length - 1);
                double rest = row[k] - Dot(row.AsSpan(k - common, common), other.AsSpan(other.Length - 1 - common, common));
                row[k] = other == row ? Math.Sqrt(rest) : rest / other[^1];
            }
        }
    }

    /// <param name="place">Where a point is pulled to.</param>
    /// <param name="offset">What an edge wants to be, from its B to its A; without it the result is the places, smoothed.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector3[] Solve(Func<int, Vector3> place, Func<int, Vector3>? offset = null)
    {
        double[][] loads = [new double[rank.Length], new double[rank.Length], new double[rank.Length]];
        void Load(int point, Vector3 way, double strength)
        {
            for (int axis = 0; axis < 3; axis++)
            {
                loads[axis][rank[point]] += way[axis] * strength;
            }
        }

        for (int point = 0; point < rank.Length; point++)
        {
            Load(point, place(point), pulls[point]);
        }

        for (int edge = 0; offset is not null && edge < edges.Length; edge++)
        {
            Vector3 way = offset(edge);
            Load(edges[edge].A, way, stiffness[edge]);
            Load(edges[edge].B, way, -stiffness[edge]);
        }

        Array.ForEach(loads, Substitute);
        return Array.ConvertAll(rank, at => new Vector3((float)loads[0][at], (float)loads[1][at], (float)loads[2][at]));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static double Dot(ReadOnlySpan<double> a, ReadOnlySpan<double> b)
    {
        // Four sums whatever the processor, so that every machine rounds alike.
        (double first, double second, double third, double fourth, int i) = (0, 0, 0, 0, 0);
        for (; i + 3 < a.Length; i += 4)
        {
            (first, second) = (first + a[i] * b[i], second + a[i + 1] * b[i + 1]);
            (third, fourth) = (third + a[i + 2] * b[i + 2], fourth + a[i + 3] * b[i + 3]);
        }

        for (; i < a.Length; i++)
        {
            first += a[i] * b[i];
        }

        return first + second + third + fourth;
    }

    /// <summary>Numbers the points in waves from the far end of each piece, so that neighbours get near numbers.</summary>
    private static int[] Ranks(int count, (int A, int B)[] edges)
    {
        ILookup<int, int> neighbours =
            edges.Concat(edges.Select(edge => (A: edge.B, B: edge.A))).ToLookup(edge => edge.A, edge => edge.B);
        List<int> Waves(int start)
        {
            (List<int> order, HashSet<int> seen) = ([start], [start]);
            for (int i = 0; i < order.Count; i++)
            {
                order.AddRange([.. neighbours[order[i]].Where(seen.Add)]);
            }

            return order;
        }

        int[] ranks = [.. Enumerable.Repeat(-1, count)];
        for (int point = 0, left = count; left > 0; point++)
        {
            if (ranks[point] < 0)
            {
                Waves(Waves(point)[^1]).ForEach(reached => ranks[reached] = --left);
            }
        }

        return ranks;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Substitute(double[] x)
    {
        for (int i = 0; i < x.Length; i++)
        {
            int before = rows[i].Length - 1;
            x[i] = (x[i] - Dot(rows[i].AsSpan(0, before), x.AsSpan(i - before, before))) / rows[i][before];
        }

        for (int i = x.Length - 1; i >= 0; i--)
        {
            double[] row = rows[i];
            double solved = x[i] /= row[^1];
            Span<double> earlier = x.AsSpan(i - row.Length + 1, row.Length - 1);
            for (int k = 0; k < earlier.Length; k++)
            {
                earlier[k] -= row[k] * solved;
            }
        }
    }
}
