/*
 * Moves four rough corners onto the real edges of a black square, samples the cells between them
 * and compares the bits with the board's codes. Identify tries the codes in four turns, Confirm
 * just one where it is expected; both go through Sharpen and Read, and a null from either ends the
 * attempt. Corners have to run clockwise with y down, or MoveToEdges rejects them. The picture is
 * shared, so it must not take a new frame meanwhile.
 */
using System.Runtime.CompilerServices;

namespace Stage.Tracking;

/// <summary>A marker in a frame: its corners in pixels, clockwise from its own upper left.</summary>
public sealed record SeenMarker(int Code, Vector2[] Corners);

/// <summary>Sharpens rough corners to a fraction of a pixel, and reads the code between them.</summary>
internal sealed class MarkerReader(MarkerBoard board, GreyPicture picture)
{
    private const float LeastContrast = 12, Step = 0.5f;
    /// <summary>
    /// The sheet's codes differ in at least 7 bits, so a pattern with one wrong bit is still 6 or
    /// more from the others.
    /// </summary>
    private const int MostPlaces = 40, WrongBitsWhenUnknown = 1, WrongBitsWhenExpected = 5;

    public SeenMarker? Identify(Vector2[] rough)
    {
        if (Sharpen(rough) is not { } corners || Read(corners) is not var (pattern, whiteInBorder))
        {
            return null;
        }

        // Turning leaves the border as it is, so too much white there rules out all four turns at
        // once.
        for (int turns = 0; turns < 4 && whiteInBorder <= WrongBitsWhenUnknown; turns++)
        {
            for (int code = 0; code < board.Codes.Count; code++)
            {
                if (BitOperations.PopCount(pattern ^ board.Codes[code]) <= WrongBitsWhenUnknown)
                {
                    // After one turn, corner 1 is the marker's upper left, so the list becomes 1,
                    // 2, 3, 0.
                    return new SeenMarker(code, [.. corners[turns..], .. corners[..turns]]);
                }
            }

            pattern = MarkerBoard.Turned(pattern, board.Bits);
        }

        return null;
    }

    /// <summary>Where the other markers say that this one must be, a poorer reading will do.</summary>
    public SeenMarker? Confirm(int code, Vector2[] expected) =>
        Array.TrueForAll(expected, picture.Contains) && Sharpen(expected) is { } corners
        && Read(corners) is var (pattern, whiteInBorder)
        && BitOperations.PopCount(pattern ^ board.Codes[code]) + whiteInBorder <= WrongBitsWhenExpected
            ? new SeenMarker(code, corners)
            : null;

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>
    /// The second pass cuts across the edges from better corners than the rough ones.
    /// </summary>
    private Vector2[]? Sharpen(Vector2[] rough) => MoveToEdges(rough) is { } better ? MoveToEdges(better) : null;

    private Vector2[]? MoveToEdges(Vector2[] quad)
    {
        Span<(Vector2 Point, Vector2 Direction)> edges = stackalloc (Vector2, Vector2)[4];
        for (int side = 0; side < 4; side++)
        {
            (Vector2 from, Vector2 to) = (quad[side], quad[(side + 1) % 4]);
            float depth = Cross((to - from).Normalized(), (quad[(side + 2) % 4] + quad[(side + 3) % 4]) / 2 - from);
            // The search reaches 0.7 of a cell to either side, within limits: a depth of 21 pixels
            // over 7 cells gives 2.1 pixels, and for 70 the 7 is cut to 4.
            if (!(depth > 0) || FitEdge(from, to, Math.Clamp(0.7f * depth / board.Cells, 1.5f, 4)) is not { } edge)
            {
                return null;
            }

            edges[side] = edge;
        }

        var corners = new Vector2[4];
        for (int corner = 0; corner < 4; corner++)
        {
            var (before, after) = (edges[(corner + 3) % 4], edges[corner]);
            // Parallel edges divide by zero here; the infinite or NaN corner then fails Contains.
            float along = Cross(after.Point - before.Point, after.Direction) / Cross(before.Direction, after.Direction);
            corners[corner] = before.Point + along * before.Direction;
        }

        return Array.TrueForAll(corners, picture.Contains) ? corners : null;
    }

    // Across the side, the edge lies at the centroid of the squared rise from black to white. Blur rounds the ends off.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private (Vector2 Point, Vector2 Direction)? FitEdge(Vector2 from, Vector2 to, float reach)
    {
        Vector2 along = (to - from).Normalized(), outward = new(along.Y, -along.X), middle = (from + to) / 2;
        float length = 0.76f * Vector2.Distance(from, to);
        int places = Math.Clamp((int)length, 4, MostPlaces), steps = (int)MathF.Round(reach / Step);
        double total = 0, sumS = 0, sumSS = 0, sumD = 0, sumSD = 0;
        for (int place = 0; place < places; place++)
        {
            float s = length * ((place + 0.5f) / places - 0.5f);
            Vector2 foot = middle + s * along;
            // The rise at a step is the difference of the samples on either side of it, so the
            // walk starts one step early and hands each sample on.
            float inner = picture.At(foot - (steps + 1) * Step * outward), here = picture.At(foot - steps * Step * outward);
            for (int step = -steps; step <= steps; step++)
            {
                // Only brightness that grows towards the outside counts, so edges from white to
                // black have no pull.
                float outer = picture.At(foot + (step + 1) * Step * outward), rise = MathF.Max(0, outer - inner);
                double weight = rise * rise, offset = step * Step;
                total += weight;
                (sumS, sumSS) = (sumS + weight * s, sumSS + weight * s * s);
                (sumD, sumSD) = (sumD + weight * offset, sumSD + weight * s * offset);
                (inner, here) = (here, outer);
            }
        }

        double spread = total * sumSS - sumS * sumS;
        // This also catches a total of zero, where nothing rises, before the divisions that
        // follow.
        if (spread < 1)
        {
            return null;
        }

        // A weighted straight line through the offsets: slope is its tilt along the side, and the
        // returned point is where it stands at the middle, s = 0.
        double slope = (total * sumSD - sumS * sumD) / spread;
        return (middle + (float)((sumD - slope * sumS) / total) * outward, along + (float)slope * outward);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private (ulong Pattern, int WhiteInBorder)? Read(Vector2[] corners)
    {
        if (Homography.Fit(MarkerBoard.UnitSquare, corners) is not { } toPicture)
        {
            return null;
        }

        int cells = board.Cells;
        Span<float> greys = stackalloc float[cells * cells];
        for (int cell = 0; cell < greys.Length; cell++)
        {
            greys[cell] = 0;
            foreach (Vector2 spot in MarkerBoard.UnitSquare)
            {
                // The four samples lie at 0.38 and 0.62 of the cell, clear of its neighbours.
                Vector2 place = new Vector2(cell % cells + 0.38f, cell / cells + 0.38f) + 0.24f * spot;
                greys[cell] += picture.At(toPicture.Map(place / cells)) / 4;
            }
        }

        (float black, float white) = TwoMeans(greys);
        (ulong pattern, int whiteInBorder) = (0, 0);
        for (int cell = 0; cell < greys.Length; cell++)
        {
            (int x, int y, bool isWhite) = (cell % cells - 1, cell / cells - 1, greys[cell] > (black + white) / 2);
            // Cells count from -1, so the border is at -1 and Bits: with 5 bits, cell 8 of the 7
            // by 7 is x 0, y 0 and sets bit 0.
            bool isBorder = x < 0 || y < 0 || x == board.Bits || y == board.Bits;
            whiteInBorder += isWhite && isBorder ? 1 : 0;
            pattern |= isWhite && !isBorder ? 1UL << (board.Bits * y + x) : 0;
        }

        return white - black >= LeastContrast ? (pattern, whiteInBorder) : null;
    }

    private static (float Dark, float Light) TwoMeans(ReadOnlySpan<float> greys)
    {
        (float dark, float light) = (255, 0);
        foreach (float grey in greys)
        {
            (dark, light) = (MathF.Min(dark, grey), MathF.Max(light, grey));
        }

        // Darkest and lightest are the first guess, then each side of their midpoint is averaged:
        // 10, 20 and 200 give 15 and 200. A gap of at least 1 makes sure that neither side is
        // empty, which would divide by zero.
        for (int round = 0; round < 3 && light - dark >= 1; round++)
        {
            Vector2 below = default, above = default;
            foreach (float grey in greys)
            {
                (grey > (dark + light) / 2 ? ref above : ref below) += new Vector2(grey, 1);
            }

            (dark, light) = (below.X / below.Y, above.X / above.Y);
        }

        return (dark, light);
    }
}
