namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// Tells apart the sheets of surface that pass one cell of a grid. The two sides of a wall thinner than the cell must not share a
/// vertex, or it is torn there.
/// </summary>
internal static class CellSheets
{
    /// <summary>The most sheets in one cell.</summary>
    public const int Most = 4;

    /// <summary>Three for each corner, so that an edge has two numbers. Only the one from its lower corner is in use.</summary>
    public const int Edges = 8 * 3;

    private const sbyte None = -1;

    /// <summary>For each set of corners inside the solid and each edge.</summary>
    private static readonly sbyte[] SheetOfEdge = new sbyte[256 * Edges];
    private static readonly int[] Counts = [.. Enumerable.Range(0, 256).Select(inside => Divide(inside, SheetOfEdge.AsSpan(Edges * inside, Edges)))];

    public static int CountIn(int insideCorners) => Counts[insideCorners];

    /// <returns>Below zero where no surface crosses the edge.</returns>
    public static int SheetAt(int insideCorners, int edge) => SheetOfEdge[Edges * insideCorners + edge];

    public static int EdgeFrom(int corner, int axis) => 3 * (corner & ~(1 << axis)) + axis;

    public static (int From, int To) EndsOf(int edge) => (edge / 3, edge / 3 | 1 << edge % 3);

    private static int Divide(int inside, Span<sbyte> sheets)
    {
        sheets.Fill(None);
        sbyte count = 0;
        for (int corner = 0; corner < 8; corner++)
        {
            for (int axis = 0; axis < 3; axis++)
            {
                if (IsCrossed(inside, corner, axis) && sheets[EdgeFrom(corner, axis)] == None)
                {
                    Follow(inside, corner, axis, sheets, count++);
                }
            }
        }

        return count;
    }

    private static bool IsCrossed(int inside, int corner, int axis) => ((inside >> corner ^ inside >> (corner ^ 1 << axis)) & 1) != 0;

    /// <summary>
    /// Goes on over the two faces beside an edge, round its outer end. So the solid hangs together across a face where only opposite
    /// corners are inside, and both cells beside the face agree.
    /// </summary>
    private static void Follow(int inside, int corner, int axis, Span<sbyte> sheets, sbyte sheet)
    {
        sheets[EdgeFrom(corner, axis)] = sheet;
        int outer = (inside >> corner & 1) == 0 ? corner : corner ^ 1 << axis;
        for (int turn = 1; turn < 3; turn++)
        {
            int across = (axis + turn) % 3, beyond = outer ^ 1 << across;
            (int nextCorner, int nextAxis) = IsCrossed(inside, outer, across) ? (outer, across)
                : IsCrossed(inside, beyond, axis) ? (beyond, axis) : (outer ^ 1 << axis, across);
            if (sheets[EdgeFrom(nextCorner, nextAxis)] == None)
            {
                Follow(inside, nextCorner, nextAxis, sheets, sheet);
            }
        }
    }
}
