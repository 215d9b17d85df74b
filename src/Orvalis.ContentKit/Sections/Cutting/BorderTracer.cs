namespace Orvalis.ContentKit.Sections;

/// <summary>
/// Turns the stairs of a picture of labels into smooth rings. A border is smoothed between the points where three labels meet,
/// and always in the same direction, so the pieces on its two sides fit without a crack.
/// </summary>
internal sealed class BorderTracer(Grid grid, int[] labels)
{
    private const int SmoothingPasses = 4;

    private static readonly (int X, int Y)[] Steps = [(1, 0), (0, 1), (-1, 0), (0, -1)];

    /// <summary>Where the pixel lies that is on the right hand of a step from a corner.</summary>
    private static readonly (int X, int Y)[] RightHand = [(0, 0), (-1, 0), (-1, -1), (0, -1)];

    /// <summary>By label, in millimetres of the plane. Outer rings run clockwise on the picture, holes the other way.</summary>
    public ILookup<int, List<Vector2>> Trace()
    {
        List<(int Label, List<Vector2> Ring)> rings = [];
        bool[] hasTopTraced = new bool[grid.Count];
        for (int pixel = 0; pixel < grid.Count; pixel++)
        {
            (int y, int x) = Math.DivRem(pixel, grid.Width);
            if (labels[pixel] != LabelPicture.Outside && !hasTopTraced[pixel] && LabelAt(x, y - 1) != labels[pixel])
            {
                rings.Add((labels[pixel], Smooth(Follow(x, y, hasTopTraced))));
            }
        }

        return rings.Where(each => each.Ring.Count >= 3).ToLookup(each => each.Label, each => each.Ring);
    }

    private static void Thin(Vector2[] points, int first, int last, float tolerance, List<Vector2> kept)
    {
        (int farthest, float most) = (-1, tolerance);
        Vector2 chord = points[last] - points[first];
        for (int i = first + 1; i < last; i++)
        {
            Vector2 way = points[i] - points[first];
            float off = Vector2.Distance(way,
                chord * Math.Clamp(Vector2.Dot(way, chord) / (chord.LengthSquared() + 1e-9f), 0, 1));
            (farthest, most) = off > most ? (i, off) : (farthest, most);
        }

        if (farthest >= 0)
        {
            Thin(points, first, farthest, tolerance, kept);
            kept.Add(points[farthest]);
            Thin(points, farthest, last, tolerance, kept);
        }
    }

    private int LabelAt(int x, int y) =>
        x < 0 || y < 0 || x >= grid.Width || y >= grid.Height ? LabelPicture.Outside : labels[y * grid.Width + x];

    private List<(int X, int Y)> Follow(int startX, int startY, bool[] hasTopTraced)
    {
        List<(int, int)> corners = [];
        (int x, int y, int heading, int label) = (startX, startY, 0, LabelAt(startX, startY));
        bool IsOwn(int way) => LabelAt(x + RightHand[way % 4].X, y + RightHand[way % 4].Y) == label;
        do
        {
            corners.Add((x, y));
            if (heading == 0)
            {
                hasTopTraced[y * grid.Width + x] = true;
            }

            (x, y) = (x + Steps[heading].X, y + Steps[heading].Y);
            heading = (!IsOwn(heading) ? heading + 1 : IsOwn(heading + 3) ? heading + 3 : heading) % 4;
        }
        while ((x, y, heading) != (startX, startY, 0));

        return corners;
    }

    private bool IsJunction((int X, int Y) corner)
    {
        (int x, int y) = corner;
        (int a, int b, int c, int d) = (LabelAt(x - 1, y - 1), LabelAt(x, y - 1), LabelAt(x, y), LabelAt(x - 1, y));
        return (a != b ? 1 : 0) + (b != c ? 1 : 0) + (c != d ? 1 : 0) + (d != a ? 1 : 0) > 2;
    }

    private List<Vector2> Smooth(List<(int X, int Y)> ring)
    {
        int start = ring.FindIndex(IsJunction) is >= 0 and var junction ? junction : ring.IndexOf(ring.Min());
        ring = [.. ring[start..], .. ring[..(start + 1)]];
        List<Vector2> points = [];
        for (int first = 0, last = 1; last < ring.Count; last++)
        {
            if (last == ring.Count - 1 || IsJunction(ring[last]))
            {
                points.AddRange(SmoothBorder(ring[first..(last + 1)]).SkipLast(1));
                first = last;
            }
        }

        return points.ConvertAll(point => grid.Corner + point * grid.Step);
    }

    private List<Vector2> SmoothBorder(List<(int X, int Y)> corners)
    {
        bool isBackwards = (corners[0], corners[1]).CompareTo((corners[^1], corners[^2])) > 0;
        Vector2[] points =
            [.. (isBackwards ? Enumerable.Reverse(corners) : corners).Select(corner => new Vector2(corner.X, corner.Y))];
        for (int pass = 0; pass < SmoothingPasses; pass++)
        {
            Vector2 before = points[0];
            for (int i = 1; i < points.Length - 1; i++)
            {
                (before, points[i]) = (points[i], (before + 2 * points[i] + points[i + 1]) / 4);
            }
        }

        List<Vector2> kept = [points[0]];
        Thin(points, 0, points.Length - 1, MathF.Max(0.35f, 0.1f / grid.Step), kept);
        kept.Add(points[^1]);
        return isBackwards ? [.. Enumerable.Reverse(kept)] : kept;
    }
}
