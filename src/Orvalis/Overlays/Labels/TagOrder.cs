namespace Orvalis.Overlays;

/// <summary>Finds the order in which labels stand below each other so that their lines do not cross.</summary>
public static class TagOrder
{
    /// <param name="count">Of the labels, which are meant by their places in the present order.</param>
    /// <param name="pathsIn">Their lines, by label, when they stand in an order.</param>
    /// <returns>The present order unless another has fewer crossings.</returns>
    public static int[] Untangled(int count, Func<int[], TagPath[]> pathsIn)
    {
        int[] order = [.. Enumerable.Range(0, count)], best = order;
        int fewest = int.MaxValue;
        for (int attempt = 0; attempt <= count * count; attempt++)
        {
            (int First, int Second)[] crossings = [.. Crossings(pathsIn(order))];
            if (crossings.Length < fewest)
            {
                (best, fewest) = ([.. order], crossings.Length);
            }

            if (crossings.Length == 0)
            {
                break;
            }

            // Two lines that cross no longer do when their labels have changed places.
            (int first, int second) = crossings[attempt % crossings.Length];
            (int one, int other) = (Array.IndexOf(order, first), Array.IndexOf(order, second));
            (order[one], order[other]) = (second, first);
        }

        return best;
    }

    private static IEnumerable<(int First, int Second)> Crossings(TagPath[] paths) =>
        from first in Enumerable.Range(0, paths.Length)
        from second in Enumerable.Range(first + 1, paths.Length - first - 1)
        where paths[first].Crosses(paths[second])
        select (first, second);
}
