/*
 * Marks pixels darker than the mean around them, gathers them row by row into runs, and joins runs
 * that touch into patches. Find leads: CollectRuns fills the list and links parents through Join,
 * then Find threads the runs of a patch behind its root, and QuadAround walks that chain to place
 * the corners. The lists and sums are fields used again for the next picture, so one object can
 * serve only one call at a time.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Stage.Tracking;

/// <summary>Finds the connected patches that are darker than their surroundings, and lays four corners round each.</summary>
internal sealed class DarkShapes
{
    private const int LeastSide = 8;

    private readonly List<Run> runs = [];
    private readonly List<Vector2> ends = [];
    /// <summary>
    /// columnSums holds each column's total over the rows in reach; sumsUpTo[x] is the total of the
    /// first x columns, so two entries give a span by subtraction.
    /// </summary>
    private int[] columnSums = [], sumsUpTo = [];

    /// <summary>The corners of each run clockwise, and are right to a pixel or two.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public List<Vector2[]> Find(GreyPicture picture)
    {
        CollectRuns(picture);
        Span<Run> all = CollectionsMarshal.AsSpan(runs);
        for (int index = 0; index < all.Length; index++)
        {
            // A run goes in right behind its root: with root 0 and members 1 and 4, the chain is
            // first 0, 1 and then 0, 4, 1.
            int root = RootOf(all, index);
            if (root != index)
            {
                (all[index].Next, all[root].Next) = (all[root].Next, index);
                all[root].Members++;
            }
        }

        List<Vector2[]> quads = [];
        for (int index = 0; index < all.Length; index++)
        {
            // Members stays 0 for all but roots, so a patch is looked at once. It leaves out the
            // root itself, so 8 means nine runs.
            if (all[index].Members >= LeastSide && QuadAround(all, index) is { } quad && Array.TrueForAll(quad, picture.Contains))
            {
                quads.Add(quad);
            }
        }

        return quads;
    }

    private static int RootOf(Span<Run> all, int index)
    {
        while (all[index].Parent != index)
        {
            // Each step also points the run at its grandparent, which shortens later walks: in the
            // chain 5, 3, 2, 0 the run 5 then leads straight to 2.
            index = all[index].Parent = all[all[index].Parent].Parent;
        }

        return index;
    }

    // The mean around each pixel comes from sums that slide down the columns and along the row.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void CollectRuns(GreyPicture picture)
    {
        (int width, int height, int reach) = (picture.Width, picture.Height, Math.Max(4, picture.Height / 24));
        if (columnSums.Length != width)
        {
            (columnSums, sumsUpTo) = (new int[width], new int[width + 1]);
        }

        Array.Clear(columnSums);
        runs.Clear();
        int rowAbove = 0;
        // Starting above the picture fills the window first: with a reach of 4, rows 0 to 4 are in
        // the sums when row 0 is scanned.
        for (int y = -reach; y < height; y++)
        {
            AddRow(picture, y + reach, 1);
            AddRow(picture, y - reach - 1, -1);
            if (y >= 0)
            {
                int first = runs.Count, rows = Math.Min(height - 1, y + reach) - Math.Max(0, y - reach) + 1;
                ScanRow(picture.Values.AsSpan(y * width, width), y, reach, rows);
                Join(rowAbove, first);
                rowAbove = first;
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void AddRow(GreyPicture picture, int y, int sign)
    {
        ReadOnlySpan<byte> row = y >= 0 && y < picture.Height ? picture.Values.AsSpan(y * picture.Width, picture.Width) : [];
        Span<int> sums = columnSums.AsSpan(0, row.Length);
        for (int x = 0; x < row.Length; x++)
        {
            sums[x] += sign * row[x];
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void ScanRow(ReadOnlySpan<byte> row, int y, int reach, int rows)
    {
        (int[] columns, int[] upTo) = (columnSums, sumsUpTo);
        for (int x = 0, sum = 0; x < columns.Length; x++)
        {
            upTo[x + 1] = sum += columns[x];
        }

        int start = -1;
        // One place past the end counts as light, which closes a run that touches the right edge.
        for (int x = 0; x <= row.Length; x++)
        {
            int left = Math.Max(0, x - reach), right = Math.Min(row.Length, x + reach + 1);
            // Without a division this asks whether grey + 4 is below 94% of the mean: at a mean of
            // 100, 89 is dark and 90 is not. The long factors keep the products from overflowing.
            bool isDark = x < row.Length && 50L * (row[x] + 4) * rows * (right - left) < 47L * (upTo[right] - upTo[left]);
            if (isDark == start >= 0)
            {
                continue;
            }

            if (!isDark)
            {
                runs.Add(new Run { Y = y, First = start, Last = x - 1, Parent = runs.Count, Next = -1 });
            }

            start = isDark ? x : -1;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Join(int upper, int lower)
    {
        Span<Run> all = CollectionsMarshal.AsSpan(runs);
        for (int upperEnd = lower; upper < upperEnd && lower < all.Length;)
        {
            // Runs join if they share a column; touching at a corner is not enough. The one that
            // ends first then moves on, which works because both rows run from left to right.
            if (all[upper].First <= all[lower].Last && all[lower].First <= all[upper].Last)
            {
                (int one, int other) = (RootOf(all, upper), RootOf(all, lower));
                all[Math.Max(one, other)].Parent = Math.Min(one, other);
            }

            (upper, lower) = all[upper].Last < all[lower].Last ? (upper + 1, lower) : (upper, lower + 1);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector2[]? QuadAround(Span<Run> all, int root)
    {
        ends.Clear();
        for (int index = root; index >= 0; index = all[index].Next)
        {
            ends.Add(new Vector2(all[index].First - 0.5f, all[index].Y));
            ends.Add(new Vector2(all[index].Last + 0.5f, all[index].Y));
        }

        Vector2 far = FarthestFrom(ends[0]), opposite = FarthestFrom(far);
        Vector2[] quad = [far, far, opposite, opposite];
        // Corners 1 and 3 are sought to either side of the long diagonal, then 0 and 2 to either
        // side of the line between those; the second round starts from better diagonals. The
        // turned vector keeps the order clockwise with y down.
        foreach (int corner in (ReadOnlySpan<int>)[1, 3, 0, 2, 1, 3, 0, 2])
        {
            Vector2 diagonal = quad[(corner + 1) % 4] - quad[(corner + 3) % 4];
            quad[corner] = FarthestAlong(new Vector2(diagonal.Y, -diagonal.X));
        }

        for (int corner = 0; corner < 4; corner++)
        {
            if (Vector2.Distance(quad[corner], quad[(corner + 1) % 4]) < LeastSide)
            {
                return null;
            }
        }

        return quad;
    }

    private Vector2 FarthestFrom(Vector2 point) => ends.MaxBy(end => Vector2.DistanceSquared(end, point));

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector2 FarthestAlong(Vector2 direction)
    {
        (Vector2 best, float most) = (ends[0], float.MinValue);
        foreach (Vector2 end in CollectionsMarshal.AsSpan(ends))
        {
            float along = Vector2.Dot(end, direction);
            (best, most) = along > most ? (end, along) : (best, most);
        }

        return best;
    }

    /// <summary>Dark pixels side by side. The first run of a patch is its root, and heads the list of the others.</summary>
    private struct Run
    {
        public int Y, First, Last, Parent, Next, Members;
    }
}
