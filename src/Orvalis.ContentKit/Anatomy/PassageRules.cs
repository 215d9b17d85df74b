using static System.FormattableString;

namespace Orvalis.ContentKit.Anatomy;

/// <summary>What enters something on one face and leaves it on another goes through, however short the way is.</summary>
internal sealed class PassageRules(LivingBody body, CourseTables tables)
{
    /// <summary>Neighbours press into each other. What is free again once it is pushed aside by this much only passes by.</summary>
    private const float Pressing = 1.5f;

    private const int Sides = 8;

    private readonly Dictionary<BodyPiece, Strand[]> courses = Strand.AllIn(body);

    public Breach[] All() =>
    [
        .. body.Pieces.Where(piece => !courses.ContainsKey(piece)).AsParallel().AsOrdered()
            .SelectMany(thing => WaysInside(thing).Where(way => LeavesOnAnotherFace(way) && !IsFreeAside(way, thing))
                .Select(way => Passage(way.MaxBy(stretch => stretch.Depth)!, thing))),
    ];

    /// <summary>A vessel that ends inside and goes on as another is one way, and so is one that branches there.</summary>
    private IEnumerable<List<Stretch>> WaysInside(BodyPiece thing)
    {
        List<Stretch> loose = [.. courses.Keys.Where(course => course.Comes(within: 0, thing) && !tables.MayEnter(course, thing))
            .SelectMany(course => courses[course]).SelectMany(strand => Stretch.AllInside(thing, strand))];
        while (loose.Count > 0)
        {
            List<Stretch> way = [loose[0]];
            loose.RemoveAt(0);
            for (int i = 0; i < way.Count; i++)
            {
                way.AddRange(loose.FindAll(way[i].IsJoinedTo));
                loose.RemoveAll(way.Contains);
            }

            yield return way;
        }
    }

    private static bool LeavesOnAnotherFace(List<Stretch> way)
    {
        Vector3[] faces = [.. way.SelectMany(stretch => stretch.Faces)];
        return faces.Any(one => faces.Any(other => Vector3.Dot(one, other) < 0));
    }

    private static bool IsFreeAside(List<Stretch> way, BodyPiece thing)
    {
        Vector3[] points = [.. way.Where(stretch => stretch.Faces.Length > 0).SelectMany(stretch => stretch.WithItsEnds)];
        Vector3 along = (points[^1] - points[0]).Unit();
        Vector3 aside = Vector3.Cross(along, MathF.Abs(along.Y) < 0.7f ? Vector3.UnitY : Vector3.UnitX).Unit() * Pressing;
        return Enumerable.Range(0, Sides)
            .Select(i => Vector3.Transform(aside, Quaternion.CreateFromAxisAngle(along, i * MathF.Tau / Sides)))
            .Any(push => points.All(point => thing.DistanceTo(point + push) >= 0));
    }

    private static Breach Passage(Stretch deepest, BodyPiece thing) => new(deepest.Course.Row, Invariant(
        $"goes through {thing.Row.DisplayName}, {deepest.Depth:F1} mm deep, at {deepest.Middle.X:F0} {deepest.Middle.Y:F0} {deepest.Middle.Z:F0}"));
}
