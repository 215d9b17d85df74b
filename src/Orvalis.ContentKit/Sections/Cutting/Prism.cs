using NetTopologySuite.Geometries;
using NetTopologySuite.Geometries.Utilities;
using NetTopologySuite.Triangulate.Polygon;

namespace Orvalis.ContentKit.Sections;

/// <summary>The mesh of one piece of a slab. The "across" of its vertices is their place in the photograph.</summary>
internal sealed class Prism(Grid grid, CutPlane plane, float level)
{
    public const float Thickness = 6;

    private readonly List<Vertex> vertices = [];
    private readonly List<int> indices = [];

    /// <param name="isAtRim">Only such a piece gets walls: those between neighbours would double the file and never show.</param>
    public ShapeMesh Build(IEnumerable<List<Vector2>> rings, bool isAtRim)
    {
        foreach (Polygon polygon in PolygonsOf(rings))
        {
            Geometry triangles = PolygonTriangulator.Triangulate(polygon);
            AddFace(triangles, 1);
            AddFace(triangles, -1);
            if (isAtRim)
            {
                AddWall(polygon.Shell);
            }
        }

        return new ShapeMesh([.. vertices], [.. indices]);
    }

    private static Vector2 Flat(Coordinate point) => new((float)point.X, (float)point.Y);

    private static IEnumerable<Polygon> PolygonsOf(IEnumerable<List<Vector2>> outlines)
    {
        var rings = outlines.Select(ring =>
            new LinearRing([.. ring.Append(ring[0]).Select(point => new Coordinate(point.X, point.Y))]))
            .ToLookup(ring => NetTopologySuite.Algorithm.Area.OfRingSigned(ring.CoordinateSequence) < 0);
        Polygon[] shells = [.. rings[true].Select(ring => new Polygon(ring)).OrderBy(shell => shell.Area)];
        var holes = rings[false].ToLookup(hole =>
            Array.FindIndex(shells, shell => shell.EnvelopeInternal.Covers(hole.EnvelopeInternal)
            && NetTopologySuite.Algorithm.PointLocation.IsInRing(hole.Coordinate, shell.Shell.CoordinateSequence)));

        // Thinning makes the two sides of a sliver cross now and then.
        return shells.Select((shell, index) => new Polygon(shell.Shell, [.. holes[index]]))
            .SelectMany(polygon => PolygonExtracter.GetPolygons(polygon.IsValid ? polygon : GeometryFixer.Fix(polygon)))
            .Cast<Polygon>().Where(polygon => polygon.Area > 1e-3);
    }

    private int Add(Vector2 place, float side, Vector3 normal)
    {
        vertices.Add(new Vertex
        {
            Position = plane.InBody(place, level + side * Thickness / 2),
            Normal = normal,
            Across = (place - grid.Corner) / grid.Size,
        });
        return vertices.Count - 1;
    }

    private void AddTriangle(int a, int b, int c, Vector3 outwards)
    {
        Vector3 turn = Vector3.Cross(vertices[b].Position - vertices[a].Position, vertices[c].Position - vertices[a].Position);
        indices.AddRange(Vector3.Dot(turn, outwards) >= 0 ? [a, b, c] : (ReadOnlySpan<int>)[a, c, b]);
    }

    private void AddFace(Geometry triangles, float side)
    {
        Dictionary<Vector2, int> known = [];
        int Corner(Coordinate point) =>
            known.TryGetValue(Flat(point), out int index) ? index
                : known[Flat(point)] = Add(Flat(point), side, plane.Normal * side);
        for (int i = 0; i < triangles.NumGeometries; i++)
        {
            Coordinate[] corners = triangles.GetGeometryN(i).Coordinates;
            AddTriangle(Corner(corners[0]), Corner(corners[1]), Corner(corners[2]), plane.Normal * side);
        }
    }

    private void AddWall(LinearRing ring)
    {
        Vector2[] points = [.. ring.Coordinates.SkipLast(1).Select(Flat)];
        (int first, int count) = (vertices.Count, points.Length);
        float sense = ring.IsCCW ? 1 : -1;
        Vector3 Outwards(Vector2 along) => (plane.InBody(new Vector2(along.Y, -along.X), 0) * sense).Unit();
        for (int i = 0; i < count; i++)
        {
            Vector3 normal = Outwards(points[(i + 1) % count] - points[(i + count - 1) % count]);
            Add(points[i], -1, normal);
            Add(points[i], 1, normal);
        }

        for (int i = 0; i < count; i++)
        {
            (int here, int next) = (first + 2 * i, first + 2 * ((i + 1) % count));
            Vector3 outwards = Outwards(points[(i + 1) % count] - points[i]);
            AddTriangle(here, next, next + 1, outwards);
            AddTriangle(here, next + 1, here + 1, outwards);
        }
    }
}
