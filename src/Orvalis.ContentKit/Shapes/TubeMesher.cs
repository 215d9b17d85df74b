namespace Orvalis.ContentKit.Shapes;

/// <summary>Makes vessels, nerves, ligaments and slender muscles: rings of vertices along a curve, closed at both ends.</summary>
internal static class TubeMesher
{
    private const float LeastRadius = 0.2f;

    /// <summary>How far a tube may leave its curve to save rings, as a share of its radius plus 2 mm.</summary>
    private const float FineSlack = 0.05f, CoarseSlack = 0.55f;

    public static Levels Mesh(ShapeRow row)
    {
        // Vessels and nerves keep their width to the end, so that one runs into the next without a waist.
        bool tapers = row.System is not ("arterial" or "venous" or "nervous");
        int sides = (int)row.Cell;
        float longest = row.Tendons.Length > 0 ? 9 : 30;
        return new Levels(
            ShapeMesh.Join(row.Strings.Select(line =>
                Sweep(Course(line, tapers, FineSlack, longest), sides, isRounded: !tapers))),
            ShapeMesh.Join(row.Strings.Select(line =>
                Sweep(Course(line, tapers, CoarseSlack, 90), CoarseSides(line, sides), false))));
    }

    /// <summary>A closed tube through the points just as they are.</summary>
    public static ShapeMesh Sweep(TubePoint[] course, int sides, bool isRounded)
    {
        course = isRounded ? [Dome(course[0], course[1]), .. course, Dome(course[^1], course[^2])] : course;
        Vector3[] centres = Array.ConvertAll(course, point => point.Centre);
        var vertices = new Vertex[course.Length * sides + 2];
        Vector3 wide = Spline.Direction(centres, 0).AnySquare();

        // A polygon inside the circle would look thinner the fewer sides it has.
        float widening = MathF.Sqrt(MathF.PI / (sides * MathF.Sin(MathF.PI / sides)));
        for (int ring = 0; ring < course.Length; ring++)
        {
            // A round tube carries its frame along, because any fixed direction would twist it.
            Vector3 forward = Spline.Direction(centres, ring);
            wide = (course[ring].Wide == Vector3.Zero ? wide : course[ring].Wide).SquareTo(forward).Unit();
            Vector2 radii = Vector2.Max(course[ring].Radii, new Vector2(LeastRadius / 4)) * widening;
            for (int side = 0; side < sides; side++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * side / sides);
                ref Vertex vertex = ref vertices[ring * sides + side];
                vertex.Position = centres[ring] + wide * (radii.X * cos) + Vector3.Cross(forward, wide) * (radii.Y * sin);
                vertex.Across = course[course.Length / 2].Radii * new Vector2(cos, sin);
            }
        }

        vertices[^2].Position = centres[0] - Spline.Direction(centres, 0) * (0.25f * Thinnest(course[0]));
        vertices[^1].Position = centres[^1] + Spline.Direction(centres, course.Length - 1) * (0.25f * Thinnest(course[^1]));
        return new ShapeMesh(vertices, Stitch(course.Length, sides));
    }

    private static float Thinnest(TubePoint point) => MathF.Min(point.Radii.X, point.Radii.Y);

    private static int CoarseSides(TubePoint[] line, int sides) =>
        line.All(point => point.Wide == Vector3.Zero && point.Radii.X < 2.5f) ? 3 : Math.Max(4, sides / 2);

    private static TubePoint Dome(TubePoint end, TubePoint neighbour) => end with
    {
        Centre = end.Centre + (end.Centre - neighbour.Centre).Unit() * (0.25f * Thinnest(end)),
        Radii = end.Radii * 0.7f,
    };

    private static int[] Stitch(int rings, int sides)
    {
        List<int> indices = [];
        int lastRing = (rings - 1) * sides, start = rings * sides;
        for (int ring = 0; ring < lastRing; ring += sides)
        {
            for (int side = 0; side < sides; side++)
            {
                int a = ring + side, b = ring + (side + 1) % sides;
                indices.AddRange([a, b, a + sides, b, b + sides, a + sides]);
            }
        }

        for (int side = 0; side < sides; side++)
        {
            int next = (side + 1) % sides;
            indices.AddRange([start, next, side, start + 1, lastRing + side, lastRing + next]);
        }

        return [.. indices];
    }

    /// <summary>
    /// The curve through a string's points, with rings close together in bends and far apart where it runs straight.
    /// </summary>
    private static TubePoint[] Course(TubePoint[] line, bool tapers, float slack, float longest)
    {
        TubePoint[] curve = Spline.Through(line, 8, TubePoint.Lerp);
        float[] lengths = Spline.Lengths(Array.ConvertAll(curve, point => point.Centre));
        float taper = MathF.Min(line.Average(point => MathF.Sqrt(point.Radii.X * point.Radii.Y)) + LeastRadius, lengths[^1] / 2);
        for (int i = 0; i < curve.Length; i++)
        {
            float rest = 1 - MathF.Min(1, MathF.Min(lengths[i], lengths[^1] - lengths[i]) / taper);
            float narrowing = tapers ? MathF.Sqrt(MathF.Max(1 - rest * rest, 0.16f)) : 1;
            curve[i] = curve[i] with { Radii = Vector2.Max(curve[i].Radii, new Vector2(LeastRadius)) * narrowing };
        }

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
            if (off > slack * (2 + MathF.Min(Thinnest(curve[i]), 4)))
            {
                return true;
            }
        }

        return false;
    }
}
