/*
 * Decides whether one relation holds between measured structures, and words the miss if it does
 * not. Misses first makes sure that enough points are left at the mark. It then sends a verb of
 * order through MissedOrder pair by pair, and any other verb to one method that returns a verdict
 * with the figure behind it. PointsOf narrows a structure to the place of the mark, and Middles
 * turns surface points into points along the inside, on which the checks for between, through,
 * inside and outside rest.
 */
using static System.FormattableString;

namespace Orvalis.ContentKit.Anatomy;

/// <summary>One relation, measured on one side of one body. docs/body.md says what each check means.</summary>
/// <param name="side">"L", "R" or empty, where all stands in the middle or names its own side.</param>
internal sealed class RelationCheck(
    Relation relation, MeasuredThing[] things, MeasuredThing? mark, string side, MeasuredThing skin)
{
    /// <summary>
    /// Lengths are in millimetres, while Most is a share. Touching is also half the thickness of
    /// the slice that RingFilled looks at.
    /// </summary>
    private const float Touching = 3, NearMark = 10, AtMark = 4, LevelSlack = 4, RingReach = 25, Most = 0.65f;

    /// <summary>A ring is closed where its points lie no further apart than this share of it.</summary>
    private const float ClosedGap = 0.1f;

    /// <summary>
    /// X grows to the body's left, Y upwards and Z to the front. "lateral to" and "medial to" have
    /// no entry, because they depend on the side and MissedOrder must turn them into left or right
    /// first.
    /// </summary>
    private static readonly Dictionary<string, Vector3> Ways = new()
    {
        ["in front of"] = Vector3.UnitZ,
        ["behind"] = -Vector3.UnitZ,
        ["above"] = Vector3.UnitY,
        ["below"] = -Vector3.UnitY,
        ["left of"] = Vector3.UnitX,
        ["right of"] = -Vector3.UnitX,
    };

    /// <returns>What is false, each as the rest of a sentence that begins with the first structure.</returns>
    public IEnumerable<string> Misses()
    {
        // OfType drops a mark that is null. The test has to come first, since the means and minima
        // further down throw on an empty set of points.
        if (things.Append(mark).OfType<MeasuredThing>().FirstOrDefault(thing => PointsOf(thing).Length < 3) is { } absent)
        {
            return [$"cannot be compared: {absent.Name} does not reach {mark!.Name}"];
        }

        if (relation.IsOrder)
        {
            // A chain is checked link by link: "A behind B behind C" asks A against B, then B
            // against C. A link that holds gives null, which OfType drops.
            return things.Zip(things.Skip(1), MissedOrder).OfType<string>();
        }

        (bool holds, string measured) = relation.Verb switch
        {
            "between # and" => Between(),
            "through" => Through(),
            "inside" => Inside(),
            "outside" => Outside(),
            "touches" => Touches(),
            "level with" or "level with # to" => Level(),
            _ => Compare(),
        };
        // The last name is added afterwards, so "between # and" becomes "is not between B and",
        // followed by C.
        string denied = relation.Verb switch
        {
            "touches" => "does not touch",
            "through" => "does not pass through",
            _ => "is not " + relation.Verb.Replace("#", things[1].Name),
        };
        return holds ? [] : [$"{denied} {things[^1].Name}: {measured}"];
    }

    private static Vector3 Mean(Vector3[] points) => points.Aggregate((a, b) => a + b) / points.Length;

    /// <summary>Points along the inside of a slender structure: the means of all cubes in two grids.</summary>
    private static Vector3[] Middles(Vector3[] points)
    {
        Vector3 extent = Beams.Around(points, 0).Size, mean = Mean(points);
        // The longest extent is cut into about twelve cubes, with edges kept from 1 to 8 mm: 60 mm
        // gives 5, while 240 mm would give 20 and is held at 8.
        float size = Math.Clamp(MathF.Max(extent.X, MathF.Max(extent.Y, extent.Z)) / 12, 1, 8);
        return [.. new[] { 0, 0.5f }.SelectMany(shift =>
        {
            Vector3[][] cubes = [.. points.GroupBy(
                point => Vector3.Round((point - mean) / size + new Vector3(shift)), (_, cube) => cube.ToArray())];
            // Sparse cubes hold only a scrap of the surface, whose mean would lie near the wall
            // and not inside. With a median of 20 points a cube needs 5; with a median of 8 it
            // needs 3.
            int typical = cubes.Select(cube => cube.Length).Order().ElementAt(cubes.Length / 2);
            return cubes.Where(cube => cube.Length >= Math.Max(3, typical / 4f)).Select(Mean);
        })];
    }

    /// <summary>In how many of six directions a straight line from the point meets the surface.</summary>
    private static int DirectionsClosed(Vector3 point, ShapeMesh mesh)
    {
        Span<bool> met = stackalloc bool[6];
        // The small shift keeps the lines off corners and edges that share a coordinate with the
        // point, where a weight of zero would make the strict test below reject the triangle.
        point += new Vector3(1e-4f);
        for (int triangle = 0; triangle < mesh.TriangleCount; triangle++)
        {
            (Vector3 a, Vector3 b, Vector3 c) = mesh.Corners(triangle);
            (a, b, c) = (a - point, b - point, c - point);
            for (int axis = 0; axis < 3; axis++)
            {
                int u = (axis + 1) % 3, v = (axis + 2) % 3;
                // Seen along the axis, these are twice the signed areas that the point forms with
                // each pair of corners. Equal signs mean that the line along the axis passes
                // through the triangle.
                var weights = new Vector3(b[u] * c[v] - b[v] * c[u], c[u] * a[v] - c[v] * a[u], a[u] * b[v] - a[v] * b[u]);
                if (Vector3.GreaterThanAll(weights, Vector3.Zero) || Vector3.LessThanAll(weights, Vector3.Zero))
                {
                    float depth = Vector3.Dot(weights, new Vector3(a[axis], b[axis], c[axis])) / Vector3.Sum(weights);
                    // The sign of the depth picks one of two slots per axis: a hit ahead on Z sets
                    // slot 5, one behind sets slot 4.
                    met[2 * axis + (depth > 0 ? 1 : 0)] = true;
                }
            }
        }

        return met.Count(true);
    }

    private string? MissedOrder(MeasuredThing first, MeasuredThing second)
    {
        if (relation.Verb is "superficial to" or "deep to")
        {
            (MeasuredThing over, MeasuredThing under) = relation.Verb == "deep to" ? (second, first) : (first, second);
            float? covered = Beams.Cover(PointsOf(over), over.Area / over.Points.Length,
                PointsOf(under), under.Area / under.Points.Length, skin);
            string share = covered is { } part ? Invariant($"{part:P0}") : "neither covers the other";
            // A null share compares as false, so two structures that do not cover each other count
            // as a miss.
            return covered >= Most ? null : $"is not {relation.Verb} {second.Name}: {share}";
        }

        // Beams leave the smaller one, so that all of it is asked.
        bool isFirstSmaller = first.Area <= second.Area;
        (MeasuredThing smaller, MeasuredThing larger) = isFirstSmaller ? (first, second) : (second, first);
        (Vector3[] small, Vector3[] large) = (PointsOf(smaller), PointsOf(larger));
        // The way is turned round when the second structure is the smaller, so a positive distance
        // means in either case that the relation holds.
        Vector3 way = relation.Verb switch
        {
            "lateral to" => Ways[side == "R" ? "right of" : "left of"],
            "medial to" => Ways[side == "R" ? "left of" : "right of"],
            _ => Ways[relation.Verb],
        } * (isFirstSmaller ? 1 : -1);
        // For a sideways check on one side, the half across the midline would pull the mean of a
        // structure that spans both towards the middle.
        if (way.X != 0 && side.Length > 0)
        {
            (small, large) = (OwnHalf(small), OwnHalf(large));
        }

        // The distance of the means decides only where Beams.Pass gives null: 12 mm then counts as
        // 100 % of places, and -3 mm as none.
        float apart = Vector3.Dot(Mean(small) - Mean(large), way);
        (float places, float millimetres) = Beams.Pass(small, large, way) ?? (apart > 0 ? 1 : 0, apart);
        return places >= Most && millimetres > 0 ? null
            : Invariant($"is not {relation.Verb} {second.Name}: {places:P0}, {millimetres:F1} mm");
    }

    private Vector3[] OwnHalf(Vector3[] points) =>
        Array.FindAll(points, point => side == "R" ? point.X < 0 : point.X > 0) is { Length: > 0 } own ? own : points;

    /// <summary>The points at or near the place where the check is made.</summary>
    private Vector3[] PointsOf(MeasuredThing thing)
    {
        if (mark is null)
        {
            return thing.Points;
        }

        // "near" takes a ball round the mark, but "at" takes a flat layer: with a level of 120,
        // points with Y between 116 and 124 count, however far off sideways.
        float level = mark.HeightOf(relation.MarkPart);
        return Array.FindAll(thing.Points, point => relation.IsNear
            ? mark.WayFrom(point).Length() < NearMark
            : MathF.Abs(point.Y - level) < AtMark);
    }

    private (bool Holds, string Measured) Between()
    {
        var places = Array.ConvertAll(Middles(PointsOf(things[0])), point =>
        {
            (Vector3 one, Vector3 other) = (things[1].WayFrom(point), things[2].WayFrom(point));
            float cosine = Vector3.Dot(one.Unit(), other.Unit());
            return (Far: one.Length() + other.Length(), Angle: float.RadiansToDegrees(MathF.Acos(Math.Clamp(cosine, -1, 1))));
        });
        float least = places.Min(place => place.Far);
        // Only places close to the tightest one count: a least sum of 20 mm admits up to 24, and
        // one of 5 admits up to 7.
        float[] angles = [.. places.Where(place => place.Far <= MathF.Max(least * 1.2f, least + 2))
            .Select(place => place.Angle).Order()];
        // This is the upper quartile: of five sorted angles it takes the fourth, so two wide
        // enough angles suffice. Exactly between gives 180 degrees.
        float angle = angles[(int)MathF.Ceiling(0.75f * (angles.Length - 1))];
        return (angle >= 65 && least < 60, Invariant($"{angle:F0} degrees, {least:F1} mm"));
    }

    private (bool Holds, string Measured) Through()
    {
        // Only the course is narrowed to the mark; the ring may use the whole of the other
        // structure. One well filled place is enough.
        Vector3[] course = PointsOf(things[0]), around = things[1].Points;
        float most = Middles(course).OrderBy(point => things[1].WayFrom(point).LengthSquared()).Take(60)
            .Max(point => RingFilled(point, course, around));
        return (most >= 0.9f, Invariant($"{most:P0} of the ring"));
    }

    /// <summary>How much of the ring round a course the other fills at a point.</summary>
    private static float RingFilled(Vector3 point, Vector3[] course, Vector3[] around)
    {
        Vector3 along = MainDirection(Array.FindAll(course, each => Vector3.Distance(each, point) < 8));
        // The helper axis must not run nearly parallel to the course, or the cross product would
        // shrink towards zero.
        Vector3 across = Vector3.Cross(along, MathF.Abs(along.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX).Unit();
        Vector3 third = Vector3.Cross(along, across);
        float[] angles = [.. around.Select(each => each - point)
            .Where(offset => Vector3.LessThanAll(Vector3.Abs(offset), new Vector3(RingReach))
                && MathF.Abs(Vector3.Dot(offset, along)) < Touching)
            .Select(offset => MathF.Atan2(Vector3.Dot(offset, across), Vector3.Dot(offset, third)) / MathF.Tau).Order()];
        // Angles are shares of a turn, and the first is repeated one turn later to close the
        // circle. A single gap of 0.3 costs 0.2 and leaves 0.8, too little for Through.
        return angles.Length == 0 ? 0 : 1 - angles.Zip(angles.Skip(1).Append(angles[0] + 1))
            .Sum(gap => MathF.Max(gap.Second - gap.First - ClosedGap, 0));
    }

    private static Vector3 MainDirection(Vector3[] points)
    {
        Vector3 mean = Mean(points), direction = new(0.6f, 0.7f, 0.4f);
        // Repeated multiplication by the scatter of the points turns the vector towards their
        // longest axis; its sign carries no meaning.
        for (int i = 0; i < 30; i++)
        {
            direction = points.Select(point => point - mean)
                .Aggregate(Vector3.Zero, (sum, offset) => sum + offset * Vector3.Dot(offset, direction)).Unit();
        }

        return direction;
    }

    private (bool Holds, string Measured) Inside()
    {
        // Five of six directions suffice here, so one open end is forgiven. Outside counts a point
        // as enclosed only when all six are closed.
        float share = ShareEnclosed(atLeast: 5);
        return (share >= 0.8f, Invariant($"{share:P0} inside"));
    }

    private (bool Holds, string Measured) Outside()
    {
        float share = ShareEnclosed(atLeast: 6);
        return (share <= 0.1f, Invariant($"{share:P0} inside"));
    }

    private float ShareEnclosed(int atLeast) => (float)Middles(PointsOf(things[0]))
        .Average(point => DirectionsClosed(point, things[1].Mesh) >= atLeast ? 1 : 0);

    private (bool Holds, string Measured) Touches()
    {
        (MeasuredThing small, MeasuredThing large) = (things[0], things[1]);
        if (small.Area > large.Area)
        {
            (small, large) = (large, small);
        }

        float gap = PointsOf(small).Min(point => large.WayFrom(point).Length());
        return (gap <= Touching, Invariant($"{gap:F1} mm apart"));
    }

    private (bool Holds, string Measured) Level()
    {
        float height = things[0].HeightOf(relation.Part);
        // The others form one band from the lowest bottom to the highest top: 100 to 110 and 130
        // to 140 accept heights from 96 to 144.
        float low = things.Skip(1).Min(thing => thing.Heights.Low), high = things.Skip(1).Max(thing => thing.Heights.High);
        return (height >= low - LevelSlack && height <= high + LevelSlack,
            Invariant($"{height - high:+0;-0} mm from the top, {height - low:+0;-0} mm from the bottom"));
    }

    private (bool Holds, string Measured) Compare()
    {
        (Func<MeasuredThing, float> size, string unit) = relation.Verb switch
        {
            "longer than" => ((Func<MeasuredThing, float>)(thing => thing.Length), "mm"),
            "larger than" => (thing => (float)Math.Abs(thing.Mesh.Volume()) / 1000, "ml"),
            "wider than" => (thing => thing.Area / thing.Length, "mm of girth"),
            _ => (thing => thing.Thickness, "mm"),
        };
        (float first, float second) = (size(things[0]), size(things[1]));
        // Equal sizes fail. Whole structures are compared, even if the relation has a mark.
        return (first > second, Invariant($"{first:F1} against {second:F1} {unit}"));
    }
}
