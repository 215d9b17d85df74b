/*
 * Builds the triangles of a stroke from discs, quads and arrow heads, in the units of the points
 * it is given. Band and Arrow break their shape into convex outlines, and these all pass through
 * Polygon, which stores the corners and also records the outline in a patch, from which the
 * covered screen area is reckoned. Calls can be chained; Paint, where used, must follow each shape
 * that it is to colour, and ToMesh comes last.
 */
namespace Orvalis.Drawing;

/// <summary>Gathers flat bands with round ends and joins into one mesh. Its triangles overlap, and face either way.</summary>
internal sealed class StrokeMesh
{
    /// <summary>How far, in pixels, an outline may stray from the true curve.</summary>
    private const float Tolerance = 0.1f;

    /// <summary>
    /// Limits, in radians, for the angle between two points of a round outline: a full disc has
    /// from 13 to 126 steps.
    /// </summary>
    private const float MostStep = 0.5f, LeastStep = 0.05f;
    private const float ArrowHeadWidths = 4;

    private readonly List<Vector3> corners = [];
    private readonly List<int> triangles = [];
    /// <summary>
    /// Either empty or, once Paint has followed the last shape, one for each corner.
    /// </summary>
    private readonly List<Vector4> colors = [];

    public List<StrokePatch> Patches { get; } = [];

    public StrokeMesh Band(IReadOnlyList<Vector2> path, float width)
    {
        List<Vector2> points = Thinned(path);
        // Arrow relies on this: without a rim, its outline has no width and adds nothing. A path
        // of a single point still makes a dot.
        if (points.Count == 0 || width <= 0)
        {
            return this;
        }

        float radius = width / 2;
        Fan(points[0], radius, 0, MathF.Tau);
        for (int i = 1; i < points.Count; i++)
        {
            (Vector2 from, Vector2 to) = (points[i - 1], points[i]);
            // Thinned keeps neighbours more than Tolerance apart, so the way never has zero length
            // to normalize.
            Vector2 way = Vector2.Normalize(to - from), side = new Vector2(-way.Y, way.X) * radius;
            Polygon(from + side, to + side, to - side, from - side);
            if (i + 1 < points.Count)
            {
                // Fills the gap on the outer side of the bend. Going right and then up, the turn
                // is +90 degrees, and the fan runs from -90 to 0 degrees, round the lower right.
                Vector2 next = points[i + 1] - to;
                float turn = MathF.Atan2(way.X * next.Y - way.Y * next.X, Vector2.Dot(way, next));
                Fan(to, radius, MathF.Atan2(way.Y, way.X) - float.CopySign(MathF.PI / 2, turn), turn);
            }
        }

        Fan(points[^1], radius, 0, MathF.Tau);
        return this;
    }

    /// <summary>The head is four widths across, and smaller on an arrow that is too short for that.</summary>
    /// <param name="rim">How much larger it is all round.</param>
    public StrokeMesh Arrow(Vector2 tail, Vector2 tip, float width, float rim)
    {
        // The two ends must differ, or there is no direction; StrokeLine asks for an arrow only
        // when they are over a pixel apart.
        Vector2 way = Vector2.Normalize(tip - tail);
        // At width 5 the head is 20 long on an arrow of 100, but 6 on one of 10, whose shaft then
        // narrows to 3.
        float head = Math.Min(ArrowHeadWidths * width, 0.6f * Vector2.Distance(tail, tip));
        Vector2 neck = tip - way * head, side = new Vector2(-way.Y, way.X) * head / 2;
        Polygon(tip, neck + side, neck - side);
        // A band is centred on its path, so one of twice the rim reaches out by just the rim.
        return Band([tip, neck + side, neck - side, tip], 2 * rim).Band([tail, neck], Math.Min(width, head / 2) + 2 * rim);
    }

    /// <summary>Colours all that has been added since it was last called.</summary>
    public void Paint(Color color)
    {
        static float Light(float value) => MathF.Pow(value, 2.2f);
        // Converts the channels to linear light, so 0.5 becomes about 0.22. Alpha stays 1, because
        // the line's material carries the opacity.
        var light = new Vector4(Light(color.R), Light(color.G), Light(color.B), 1);
        colors.AddRange(Enumerable.Repeat(light, corners.Count - colors.Count));
    }

    public StrokeMesh Polygon(params ReadOnlySpan<Vector2> outline)
    {
        if (Patches is not [.., { IsFull: false }])
        {
            Patches.Add(new StrokePatch());
        }

        Patches[^1].Add(outline);
        int first = corners.Count;
        for (int i = 0; i < outline.Length; i++)
        {
            corners.Add(new Vector3(outline[i], 0));
            if (i >= 2)
            {
                // Every triangle shares the first corner: four corners give 0, 1, 2 and 0, 2, 3.
                // The outline must therefore be convex, or at least wholly visible from its first
                // point.
                triangles.AddRange([first, first + i - 1, first + i]);
            }
        }

        return this;
    }

    public Mesh? ToMesh()
    {
        var normals = new Vector3[corners.Count];
        Array.Fill(normals, -Vector3.UnitZ);
        // A shape without triangles has no mesh, as with a rectangle that was never dragged out.
        return triangles.Count == 0
            ? null
            : new Mesh([.. corners], [.. triangles], normals) { Colors = colors.Count > 0 ? [.. colors] : null };
    }

    /// <summary>Drops the points that lie on the line between their neighbours, which is most of a spline's.</summary>
    private static List<Vector2> Thinned(IReadOnlyList<Vector2> path)
    {
        // Each step checks the whole run again, so the cap keeps the work on a long straight path
        // from growing with the square of its length.
        const int longestRun = 40;
        List<Vector2> kept = [.. path.Take(1)];
        for (int start = 0, end = 1; end < path.Count; end++)
        {
            bool isLast = end == path.Count - 1;
            // A point goes if the run can reach past it to the next one without straying. In
            // (0,0), (1,0), (2,0), (2,1) the second is dropped, but the corner stays, since the
            // chord to (2,1) would miss (1,0) by 0.45.
            if (!isLast && end - start < longestRun && IsStraight(path, start, end + 1))
            {
                continue;
            }

            if (Vector2.Distance(kept[^1], path[end]) > Tolerance)
            {
                kept.Add(path[end]);
            }

            start = end;
        }

        return kept;
    }

    private static bool IsStraight(IReadOnlyList<Vector2> path, int start, int end)
    {
        Vector2 chord = path[end] - path[start];
        for (int i = start + 1; i < end; i++)
        {
            Vector2 offset = path[i] - path[start];
            // Clamping measures a point beyond the chord from its end, so a path that doubles back
            // is not taken for straight. The lower bound avoids dividing by zero when the path
            // returns to its start.
            float share = Maths.Clamp01(Vector2.Dot(offset, chord) / Math.Max(chord.LengthSquared(), Tolerance));
            if (Vector2.Distance(offset, chord * share) > Tolerance)
            {
                return false;
            }
        }

        return true;
    }

    private void Fan(Vector2 centre, float radius, float start, float turn)
    {
        // An arc bulges from its chord by about radius * step² / 8, which this holds to Tolerance.
        // A radius of 10 gives a step of 0.28, or 23 for a full disc.
        float step = Math.Clamp(MathF.Sqrt(8 * Tolerance / radius), LeastStep, MostStep);
        int steps = Math.Max(1, (int)MathF.Ceiling(Math.Abs(turn) / step));
        // At most 128 points, for a full turn at the least step, so the stack is enough.
        Span<Vector2> outline = stackalloc Vector2[steps + 2];
        outline[0] = centre;
        for (int i = 0; i <= steps; i++)
        {
            (float y, float x) = MathF.SinCos(start + turn * i / steps);
            outline[i + 1] = centre + new Vector2(x, y) * radius;
        }

        Polygon(outline);
    }
}
