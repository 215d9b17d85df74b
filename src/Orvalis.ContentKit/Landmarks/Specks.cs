/*
 * Samples each shape's fine mesh texel by texel and returns its coats with the stray bits of a
 * landmark cut from their regions. SpotsOn notes which coat shows at each texel, PartsOf joins
 * these spots into parts, and SpecksIn picks the small ones that face away from the large. Each
 * coat is then held to places near a kept spot. Colour stands for the landmark, so coats of one
 * shape and colour are judged together.
 */
namespace Orvalis.ContentKit.Landmarks;

/// <summary>
/// A region is a place in space, so it may come through a thin blade and leave a speck or a piece of an outline on the other face.
/// Without those, a coat lies only where it belongs.
/// </summary>
internal static class Specks
{
    /// <summary>Of the largest part of the same landmark. A landmark that truly lies in several places has none as small.</summary>
    private const float LargestShare = 0.01f;

    /// <summary>
    /// Reach between neighbouring spots, side of a grid cell and depth given to a place taken out;
    /// Grid.Around relies on the first two being equal.
    /// </summary>
    private const float Near = MapBaker.FullDepth;

    /// <summary>
    /// Order within a shape must outlast the parallel run, because ShownAt lets a later coat cover
    /// an earlier one.
    /// </summary>
    public static IEnumerable<Coat> TakenOut(Atlas atlas, IEnumerable<Coat> coats) => coats.GroupBy(coat => coat.Shape)
        .AsParallel().AsOrdered().SelectMany(ofShape => TakenOut(atlas.SheetOf(ofShape.Key).Levels.Fine, [.. ofShape]));

    private static IEnumerable<Coat> TakenOut(ShapeMesh mesh, Coat[] coats)
    {
        List<Spot> spots = SpotsOn(mesh, coats);
        HashSet<Spot> specks = [.. spots.GroupBy(spot => spot.Colour).SelectMany(SpecksIn)];
        // Taking out a speck uncovers the coat below. That spot must join the kept ones, or the
        // lower coat would be cut there too.
        IEnumerable<Spot> beneath = specks.Select(speck =>
            ShownAt(speck.Point, speck.Normal, Array.FindAll(coats, coat => coat.Colour != speck.Colour))).OfType<Spot>();
        var places = spots.Where(spot => !specks.Contains(spot)).Concat(beneath).GroupBy(spot => spot.Colour)
            .ToDictionary(colour => colour.Key, colour => new Grid(colour));
        // A depth of -Near or less passes without a search; a higher one stands only with a kept
        // spot beside the point, and otherwise becomes -Near. Depths from -Near to 0 are tested
        // too, so the rim around a speck goes with it. A colour that shows nowhere has no grid,
        // and its coats stay unchanged.
        return coats.Select(coat => !places.TryGetValue(coat.Colour, out Grid? place) ? coat : coat with
        {
            Region = coat.Region with
            {
                DepthAt = (point, normal) => coat.Region.DepthAt(point, normal) is var depth && depth <= -Near
                    || place.Around(point).Any(cell => cell.Exists(spot => spot.IsBeside(point, normal))) ? depth : -Near,
            },
        });
    }

    private static IEnumerable<Spot> SpecksIn(IEnumerable<Spot> landmark)
    {
        List<List<Spot>> parts = PartsOf(new Grid(landmark));
        // If the largest part has 5000 spots the limit is 50: a part of 49 may be a speck, one of
        // 50 may not. With 100 spots or fewer, nothing falls below the limit.
        float largest = LargestShare * parts.Max(part => part.Count);
        Spot[] places = [.. parts.Where(part => part.Count >= largest).SelectMany(part => part)];
        return parts.Where(part => part.Count < largest && IsBehind(part, places)).SelectMany(part => part);
    }

    /// <summary>
    /// The summed normals tell which way the whole part faces, compared with the large-part spot
    /// nearest to its first spot.
    /// </summary>
    private static bool IsBehind(List<Spot> part, Spot[] places) => Vector3.Dot(
        part.Aggregate(Vector3.Zero, (sum, spot) => sum + spot.Normal),
        places.MinBy(spot => Vector3.DistanceSquared(spot.Point, part[0].Point)).Normal) < 0;

    /// <summary>One for each texel that shows a coat.</summary>
    private static List<Spot> SpotsOn(ShapeMesh mesh, Coat[] coats)
    {
        List<Spot> spots = [];
        foreach (int[] corners in mesh.Indices.Chunk(3))
        {
            (Vertex a, Vertex b, Vertex c) = (mesh.Vertices[corners[0]], mesh.Vertices[corners[1]], mesh.Vertices[corners[2]]);
            Raster.Cover(a.Across, b.Across, c.Across, 0, (_, _, _, weights) =>
            {
                Vector3 point = Raster.Blend(weights, a.Position, b.Position, c.Position);
                Vector3 normal = Raster.Blend(weights, a.Normal, b.Normal, c.Normal).Unit();
                if (ShownAt(point, normal, coats) is { } spot)
                {
                    spots.Add(spot);
                }
            });
        }

        return spots;
    }

    private static Spot? ShownAt(Vector3 point, Vector3 normal, Coat[] coats) =>
        Array.FindLast(coats, coat => coat.Region.Reach.DistanceSquared(point) <= 0 && coat.Region.DepthAt(point, normal) > 0)
            is { } shown ? new Spot(point, normal, shown.Colour) : null;

    /// <summary>Takes the spots out of the grid; those that lie on one face without a gap are one part.</summary>
    private static List<List<Spot>> PartsOf(Grid left)
    {
        List<List<Spot>> parts = [];
        foreach (List<Spot> cell in left.Cells)
        {
            while (cell.Count > 0)
            {
                List<Spot> part = [cell[^1]];
                cell.RemoveAt(cell.Count - 1);
                // The part is its own queue: spots joined below are visited in turn until none
                // brings another.
                for (int i = 0; i < part.Count; i++)
                {
                    Spot spot = part[i];
                    foreach (List<Spot> around in left.Around(spot.Point))
                    {
                        int joined = part.Count;
                        part.AddRange(around.Where(other => spot.IsBeside(other.Point, other.Normal)));
                        if (part.Count > joined)
                        {
                            // Must use the same test as the line that adds them, so that each spot
                            // ends in exactly one part.
                            around.RemoveAll(other => spot.IsBeside(other.Point, other.Normal));
                        }
                    }
                }

                parts.Add(part);
            }
        }

        return parts;
    }

    private readonly record struct Spot(Vector3 Point, Vector3 Normal, Stage.Color Colour)
    {
        /// <summary>
        /// The normals keep the two faces of a thin blade apart, however close they lie.
        /// </summary>
        public bool IsBeside(Vector3 point, Vector3 normal) =>
            Vector3.DistanceSquared(Point, point) < Near * Near && Vector3.Dot(Normal, normal) > 0;
    }

    private sealed class Grid(IEnumerable<Spot> spots)
    {
        private static readonly (int, int, int)[] Steps =
            [.. from i in (int[])[0, -1, 1] from j in (int[])[0, -1, 1] from k in (int[])[0, -1, 1] select (i, j, k)];

        private readonly Dictionary<(int, int, int), List<Spot>> cells =
            spots.GroupBy(spot => CellAt(spot.Point)).ToDictionary(cell => cell.Key, cell => cell.ToList());

        public IEnumerable<List<Spot>> Cells => cells.Values;

        /// <summary>All that can hold a spot beside the point, its own first.</summary>
        public IEnumerable<List<Spot>> Around(Vector3 point)
        {
            (int x, int y, int z) = CellAt(point);
            foreach ((int i, int j, int k) in Steps)
            {
                if (cells.GetValueOrDefault((x + i, y + j, z + k)) is { Count: > 0 } cell)
                {
                    yield return cell;
                }
            }
        }

        /// <summary>
        /// Points less than Near apart differ by at most one cell on each axis, so 27 cells are
        /// enough. Floor keeps cells equally wide across zero: half of Near below it gives -1.
        /// </summary>
        private static (int X, int Y, int Z) CellAt(Vector3 point) =>
            ((int)MathF.Floor(point.X / Near), (int)MathF.Floor(point.Y / Near), (int)MathF.Floor(point.Z / Near));
    }
}
