namespace Orvalis.ContentKit.Shapes;

/// <summary>Makes vessels, nerves, ligaments and slender muscles: rings of vertices along a curve, closed at both ends.</summary>
internal static class TubeMesher
{
    private const float LeastRadius = 0.05f;

    private const float FineSlack = 0.05f, CoarseSlack = 0.55f;

    public static Levels Mesh(ShapeRow row)
    {
        float extent = Bounds.Around(row.Strings.SelectMany(line => line).Select(point => point.Centre)).Size.Length();

        // Shown alone, a short tube is as large as a long one, and its bends are seen as closely.
        float slack = FineSlack * Math.Clamp(extent / 60, 0.1f, 1), longest = row.Tendons.Length > 0 ? 9 : 30;
        int sides = (int)row.Cell;
        return new Levels(
            ShapeMesh.Join(row.Strings.Select(line =>
                Sweep(TubeCourse.Along(line, row, slack, longest, isRounded: true), Math.Max(sides, SidesToLookRound(line, extent))))),
            ShapeMesh.Join(row.Strings.Select(line =>
                Sweep(TubeCourse.Along(line, row, CoarseSlack, 90, isRounded: false), CoarseSides(line, sides)))));
    }

    /// <summary>A closed tube through the points just as they are. If the last is where the first is, it is a ring.</summary>
    public static ShapeMesh Sweep(TubePoint[] course, int sides)
    {
        bool isRing = TubeCourse.IsRing(course);
        Vector3[] centres = Array.ConvertAll(course, point => point.Centre);
        (Vector3 Forward, Vector3 Wide)[] frames = Frames(course, centres, isRing);
        int rings = isRing ? course.Length - 1 : course.Length;

        // Carried once around a ring, a frame comes back turned: by some whole sides, and the rest is shared out on the way.
        float side = MathF.Tau / sides, turn = isRing ? Turn(frames[^1], frames[0]) : 0;
        int shift = (int)MathF.Round(turn / side);
        float rest = (turn - shift * side) / course.Length;

        // A polygon inside the circle would look thinner the fewer sides it has.
        float widening = MathF.Sqrt(MathF.PI / (sides * MathF.Sin(MathF.PI / sides)));
        var vertices = new Vertex[rings * sides + (isRing ? 0 : 2)];
        for (int i = 0; i < rings * sides; i++)
        {
            int ring = i / sides;
            (Vector3 forward, Vector3 wide) = frames[ring];
            Vector2 radii = Vector2.Max(course[ring].Radii, new Vector2(LeastRadius)) * widening;
            (float sin, float cos) = MathF.SinCos(side * (i % sides) + rest * ring);
            vertices[i].Position = centres[ring] + wide * (radii.X * cos) + Vector3.Cross(forward, wide) * (radii.Y * sin);
            vertices[i].Across = course[course.Length / 2].Radii * new Vector2(cos, sin);
        }

        if (!isRing)
        {
            vertices[^2].Position = centres[0] - frames[0].Forward * (0.25f * course[0].Thinnest);
            vertices[^1].Position = centres[^1] + frames[^1].Forward * (0.25f * course[^1].Thinnest);
        }

        return new ShapeMesh(vertices, Stitch(rings, sides, isRing ? shift : null));
    }

    private static (Vector3 Forward, Vector3 Wide)[] Frames(TubePoint[] course, Vector3[] centres, bool isRing)
    {
        var frames = new (Vector3 Forward, Vector3 Wide)[course.Length];
        Vector3 wide = Spline.Direction(centres, 0).AnySquare();
        for (int i = 0; i < course.Length; i++)
        {
            // A round tube carries its frame along, because any fixed direction would twist it.
            Vector3 forward = Spline.Direction(centres, i, isRing);
            wide = (course[i].Wide == Vector3.Zero ? wide : course[i].Wide).SquareTo(forward).Unit();
            frames[i] = (forward, wide);
        }

        return frames;
    }

    private static float Turn((Vector3 Forward, Vector3 Wide) from, (Vector3 Forward, Vector3 Wide) to) =>
        MathF.Atan2(Vector3.Dot(Vector3.Cross(from.Wide, to.Wide), to.Forward), Vector3.Dot(from.Wide, to.Wide));

    /// <summary>So many that the corners stay within a five-hundredth of the whole tube.</summary>
    private static int SidesToLookRound(TubePoint[] line, float extent) =>
        (int)MathF.Ceiling(MathF.PI * MathF.Sqrt(250 * line.Max(point => MathF.Max(point.Radii.X, point.Radii.Y)) / extent));

    private static int CoarseSides(TubePoint[] line, int sides) =>
        line.All(point => point.Wide == Vector3.Zero && point.Radii.X < 2.5f) ? 3 : Math.Max(4, sides / 2);

    /// <param name="shift">In a ring, the side of the last row of vertices that goes on in the first side of the first; else none.</param>
    private static int[] Stitch(int rings, int sides, int? shift)
    {
        List<int> indices = [];
        int lastRing = (rings - 1) * sides, start = rings * sides;
        for (int ring = 0; ring < (shift is null ? lastRing : start); ring += sides)
        {
            (int next, int turned) = ring < lastRing ? (ring + sides, 0) : (0, sides - shift!.Value);
            for (int side = 0; side < sides; side++)
            {
                int a = ring + side, b = ring + (side + 1) % sides;
                int c = next + (side + turned) % sides, d = next + (side + 1 + turned) % sides;
                indices.AddRange([a, b, c, b, d, c]);
            }
        }

        for (int side = 0; side < sides && shift is null; side++)
        {
            int next = (side + 1) % sides;
            indices.AddRange([start, next, side, start + 1, lastRing + side, lastRing + next]);
        }

        return [.. indices];
    }
}
