namespace Orvalis.ContentKit.Shapes;

/// <summary>The curve along one string of a tube, with rings close together in bends and far apart where it runs straight.</summary>
internal static class TubeCourse
{
    private const float LeastRadius = 0.2f;

    /// <summary>Of a ring.</summary>
    private const int LeastSteps = 5;

    /// <summary>Where a string goes on in another one or in itself, its end is no end and must not narrow.</summary>
    private const float SamePlace = 0.01f;

    /// <param name="row">The tube that the string belongs to.</param>
    /// <param name="slack">How far the rings may leave the curve, as a share of the radius plus 2 mm.</param>
    /// <param name="longest">The longest way between two rings.</param>
    /// <param name="isRounded">An end that does not narrow is domed.</param>
    public static TubePoint[] Along(TubePoint[] line, ShapeRow row, float slack, float longest, bool isRounded)
    {
        bool isRing = IsRing(line);
        TubePoint[] curve = Spline.Through(Untwisted(line), 8, TubePoint.Lerp, isRing);
        curve = Array.ConvertAll(curve, point => point with { Radii = Vector2.Max(point.Radii, new Vector2(LeastRadius)) });
        if (isRing)
        {
            // One with fewer steps would be flat.
            float around = Spline.Lengths(Array.ConvertAll(curve, point => point.Centre))[^1];
            return Thinned(curve, slack, MathF.Min(longest, around / LeastSteps));
        }

        // Vessels and nerves keep their width to the end, so that one runs into the next without a waist.
        bool tapers = row.System is not ("arterial" or "venous" or "nervous");
        bool startsFree = tapers && !GoesOn(line[0], line, row), endsFree = tapers && !GoesOn(line[^1], line, row);
        Taper(curve, startsFree, endsFree);
        TubePoint[] kept = Thinned(curve, slack, longest);
        return
        [
            .. startsFree || !isRounded ? [] : Enumerable.Reverse(Dome(kept[0], kept[1], tapers)),
            .. kept,
            .. endsFree || !isRounded ? [] : Dome(kept[^1], kept[^2], tapers),
        ];
    }

    public static bool IsRing(TubePoint[] line) => Vector3.Distance(line[0].Centre, line[^1].Centre) < SamePlace;

    /// <summary>A flat string is the same the other way round, but between two opposite directions it would fold to a thread.</summary>
    private static TubePoint[] Untwisted(TubePoint[] line)
    {
        TubePoint[] straight = Array.ConvertAll(line, point =>
            point.Wide == Vector3.Zero ? point : point with { Wide = point.Wide.Unit() });
        for (int i = 1; i < straight.Length; i++)
        {
            if (Vector3.Dot(straight[i - 1].Wide, straight[i].Wide) < 0)
            {
                straight[i] = straight[i] with { Wide = -straight[i].Wide };
            }
        }

        return straight;
    }

    private static bool GoesOn(TubePoint end, TubePoint[] line, ShapeRow row) =>
        row.Strings.Where(other => other != line).Any(other => Enumerable.Range(1, other.Length - 1).Any(i =>
        {
            (TubePoint from, TubePoint to) = (other[i - 1], other[i]);
            Vector3 way = to.Centre - from.Centre;
            float share = Math.Clamp(Vector3.Dot(end.Centre - from.Centre, way) / (way.LengthSquared() + 1e-12f), 0, 1);
            TubePoint nearest = TubePoint.Lerp(from, to, share);
            return Vector3.Distance(nearest.Centre, end.Centre) < MathF.Max(nearest.Thinnest, SamePlace);
        }));

    private static void Taper(TubePoint[] curve, bool startsFree, bool endsFree)
    {
        float[] lengths = Spline.Lengths(Array.ConvertAll(curve, point => point.Centre));
        float taper = MathF.Min(curve.Average(point => MathF.Sqrt(point.Radii.X * point.Radii.Y)) + LeastRadius, lengths[^1] / 2);
        for (int i = 0; i < curve.Length; i++)
        {
            float toEnd = MathF.Min(startsFree ? lengths[i] : taper, endsFree ? lengths[^1] - lengths[i] : taper);
            float rest = 1 - MathF.Min(1, toEnd / taper);
            curve[i] = curve[i] with { Radii = curve[i].Radii * MathF.Sqrt(MathF.Max(1 - rest * rest, 0.16f)) };
        }
    }

    /// <summary>Rings beyond an end that round it. A ball fills the corner where strings meet at an angle.</summary>
    private static TubePoint[] Dome(TubePoint end, TubePoint neighbour, bool isBall)
    {
        Vector3 onwards = (end.Centre - neighbour.Centre).Unit() * end.Thinnest;
        TubePoint Ring(float forward, float width) =>
            end with { Centre = end.Centre + onwards * forward, Radii = end.Radii * width };

        return isBall ? [Ring(0.5f, 0.87f), Ring(0.87f, 0.5f)] : [Ring(0.25f, 0.7f)];
    }

    private static TubePoint[] Thinned(TubePoint[] curve, float slack, float longest)
    {
        float[] lengths = Spline.Lengths(Array.ConvertAll(curve, point => point.Centre));
        List<TubePoint> kept = [curve[0]];
        for (int from = 0, to = 1; to < curve.Length; to++)
        {
            if (to == curve.Length - 1 || lengths[to + 1] - lengths[from] > longest
                || Strays(curve, lengths, from, to + 1, slack))
            {
                kept.Add(curve[to]);
                from = to;
            }
        }

        return [.. kept];
    }

    private static bool Strays(TubePoint[] curve, float[] lengths, int from, int to, float slack)
    {
        for (int i = from + 1; i < to; i++)
        {
            TubePoint straight = TubePoint.Lerp(curve[from], curve[to],
                (lengths[i] - lengths[from]) / (lengths[to] - lengths[from]));
            float off = Vector3.Distance(straight.Centre, curve[i].Centre) + Vector2.Distance(straight.Radii, curve[i].Radii) / 2;
            if (off > slack * (2 + MathF.Min(curve[i].Thinnest, 4)))
            {
                return true;
            }
        }

        return false;
    }
}
