namespace Orvalis.Overlays;

/// <summary>Finds the order in which labels stand below each other so that their lines do not cross.</summary>
public static class TagOrder
{
    /// <param name="count">Of the labels, which are meant by their places in the present order.</param>
    /// <param name="pathsIn">Their lines, by label, when they stand in an order.</param>
    /// <returns>The present order unless another has fewer crossings.</returns>
    public static int[] Untangled(int count, Func<int[], Vector2[][]> pathsIn)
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

    public static bool Cross(Vector2[] path, Vector2[] other) =>
        path.Zip(path.Skip(1)).Any(piece => other.Zip(other.Skip(1)).Any(next => Cross(piece, next)));

    private static IEnumerable<(int First, int Second)> Crossings(Vector2[][] paths) =>
        from first in Enumerable.Range(0, paths.Length)
        from second in Enumerable.Range(first + 1, paths.Length - first - 1)
        where Cross(paths[first], paths[second])
        select (first, second);

    private static bool Cross((Vector2 From, Vector2 To) piece, (Vector2 From, Vector2 To) other) =>
        Side(piece, other.From) * Side(piece, other.To) < 0 && Side(other, piece.From) * Side(other, piece.To) < 0;

    private static int Side((Vector2 From, Vector2 To) piece, Vector2 point)
    {
        (Vector2 way, Vector2 there) = (piece.To - piece.From, point - piece.From);
        return MathF.Sign(way.X * there.Y - way.Y * there.X);
    }
}
