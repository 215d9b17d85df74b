namespace Orvalis.ContentKit.Maps;

/// <summary>The texels that a piece of a map takes: in each column from a first row up to, but without, a last one.</summary>
internal sealed record Outline(int[] First, int[] End)
{
    public int Width => First.Length;

    public int Height => End.Max();

    public long Area => First.Zip(End, (first, end) => (long)Math.Max(end - first, 0)).Sum();

    public static Outline Box(int width, int height) => new(new int[width], [.. Enumerable.Repeat(height, width)]);

    /// <summary>Drops the pieces, the tallest first, into a well of about the width that makes a square of them.</summary>
    /// <returns>The corner of each piece, and the size of all together.</returns>
    public static (Vector2[] Corners, int Width, int Height) Pack(IReadOnlyList<Outline> pieces)
    {
        int width = Math.Max(pieces.Max(piece => piece.Width), (int)Math.Sqrt(1.3 * pieces.Sum(piece => piece.Area)));
        var filled = new int[width];
        var corners = new Vector2[pieces.Count];
        foreach (int index in Enumerable.Range(0, pieces.Count).OrderByDescending(index => pieces[index].Height))
        {
            Outline piece = pieces[index];
            (int left, int top) = piece.LowestPlaceOn(filled);
            corners[index] = new Vector2(left, top);
            for (int column = 0; column < piece.Width; column++)
            {
                filled[left + column] = Math.Max(filled[left + column], piece.End[column] > 0 ? top + piece.End[column] : 0);
            }
        }

        return (corners, width, filled.Max());
    }

    private (int Left, int Top) LowestPlaceOn(int[] filled)
    {
        (int Left, int Top) best = (0, int.MaxValue);
        for (int left = 0; left + Width <= filled.Length; left++)
        {
            int top = 0;
            for (int column = 0; column < Width && top < best.Top; column++)
            {
                top = Math.Max(top, filled[left + column] - First[column]);
            }

            best = top < best.Top ? (left, top) : best;
        }

        return best;
    }
}
