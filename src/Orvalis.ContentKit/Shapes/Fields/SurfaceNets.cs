/*
 * Builds the triangles that wrap a field's surface, in passes that must keep their order. The
 * blocks near the surface are first worked in parallel, each filling its own slot of a shared
 * array with a patch of vertices or leaving it null. The patches are then numbered in slot order,
 * so the mesh does not depend on which thread finished first. Only when all vertex positions are
 * in place are the quads joined, because a quad may take its corners from several patches.
 */
using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// Turns a sampled field into a closed mesh: one vertex for every sheet of the surface that passes a cell, and one quad around
/// every grid edge that it crosses.
/// </summary>
internal sealed class SurfaceNets
{
    private const int Side = SampledField.Side;
    private const int CornerSide = Side + 1;

    private static readonly GridPoint[] Axes = [new(1, 0, 0), new(0, 1, 0), new(0, 0, 1)];

    private readonly SampledField grid;
    private readonly Patch?[] patchOfBlock;

    private SurfaceNets(SampledField grid)
    {
        this.grid = grid;
        patchOfBlock = new Patch[grid.Blocks.X * grid.Blocks.Y * grid.Blocks.Z];
    }

    public static ShapeMesh Mesh(Field field, Bounds bounds, float cell) =>
        new SurfaceNets(new SampledField(field, bounds, cell)).Mesh();

    private static Vector3 MeanCrossing(ReadOnlySpan<float> corners, int insideCorners, int sheet)
    {
        Vector3 sum = default;
        int count = 0;
        for (int edge = 0; edge < CellSheets.Edges; edge++)
        {
            if (CellSheets.SheetAt(insideCorners, edge) == sheet)
            {
                (int from, int to) = CellSheets.EndsOf(edge);
                // The two ends have opposite signs, so the share lies between 0 and 1: samples of
                // -1 and 3 give -1 / (-1 - 3) = 0.25. Both must be finite, or the division yields
                // NaN.
                float share = corners[from] / (corners[from] - corners[to]);
                sum += Vector3.Lerp(GridPoint.Corner(from).ToVector(), GridPoint.Corner(to).ToVector(), share);
                count++;
            }
        }

        return sum / count;
    }

    /// <summary>A bit for each of nine samples that is inside.</summary>
    private static int InsideAlong(ReadOnlySpan<float> samples) =>
        (int)Vector256.LessThan(Vector256.Create(samples), Floats.Zero).ExtractMostSignificantBits() | (samples[Side] < 0 ? 1 << Side : 0);

    private ShapeMesh Mesh()
    {
        // The last cells of a block end on the samples of the next one, so the blocks before a sampled one count too.
        GridPoint[] blocks = [.. grid.SampledBlocks()
            .SelectMany(block => Enumerable.Range(0, 8).Select(corner => block - GridPoint.Corner(corner)))
            .Where(grid.Contains).Distinct().OrderBy(grid.IndexOf)];
        Parallel.ForEach(blocks, block => patchOfBlock[grid.IndexOf(block)] = PlaceVertices(block));

        Patch[] patches = [.. patchOfBlock.OfType<Patch>()];
        int count = 0;
        foreach (Patch patch in patches)
        {
            // A running sum: patches of 5 and 3 points start at 0 and 5. VertexIn adds this to
            // turn a place in a patch into a mesh index.
            patch.FirstVertex = count;
            count += patch.Points.Length;
        }

        var vertices = new Vertex[count];
        // A closed mesh of quads has about as many quads as vertices, and each takes six indices.
        // This is just a capacity; the list grows if it falls short.
        var indices = new List<int>(6 * count + 60);
        foreach (Patch patch in patches)
        {
            for (int i = 0; i < patch.Points.Length; i++)
            {
                vertices[patch.FirstVertex + i].Position = patch.Points[i];
            }
        }

        foreach (Patch patch in patches)
        {
            // A cell is listed once per sheet, so taking only sheet 0 visits its edges once and
            // adds no quad twice.
            foreach ((GridPoint place, int insideCorners, _) in patch.Cells.Where(cell => cell.Sheet == 0))
            {
                JoinAround(place, insideCorners, vertices, indices);
            }
        }

        return new ShapeMesh(vertices, [.. indices]);
    }

    private Patch? PlaceVertices(GridPoint block)
    {
        Span<float> samples = stackalloc float[CornerSide * CornerSide * CornerSide];
        Span<float> corners = stackalloc float[8];
        Span<Vector3> points = stackalloc Vector3[Side * Side * Side * CellSheets.Most];
        grid.GatherCorners(block, samples);
        Patch? patch = null;
        for (int row = 0; row < Side * Side; row++)
        {
            // The corners of a row of cells lie on four edges, mostly all on one side of the surface.
            int edge = (row / Side * CornerSide + row % Side) * CornerSide, beyond = edge + CornerSide * CornerSide;
            (int a, int b) = (InsideAlong(samples[edge..]), InsideAlong(samples[(edge + CornerSide)..]));
            (int c, int d) = (InsideAlong(samples[beyond..]), InsideAlong(samples[(beyond + CornerSide)..]));
            // Each mask is at most 511, so the sum is 0 only if all four are empty and 2044 only
            // if all four are full.
            if (a + b + c + d is 0 or 4 * ((1 << CornerSide) - 1))
            {
                continue;
            }

            for (int x = 0; x < Side; x++)
            {
                // Bits follow the numbering of GridPoint.Corner: a and b differ in y, a and c in
                // z, and each pair of bits holds the samples at x and x + 1.
                int inside = a >> x & 3 | (b >> x & 3) << 2 | (c >> x & 3) << 4 | (d >> x & 3) << 6;
                if (inside is 0 or 255)
                {
                    continue;
                }

                for (int corner = 0; corner < 8; corner++)
                {
                    corners[corner] = samples[edge + x + ((corner >> 2) * CornerSide + (corner >> 1 & 1)) * CornerSide + (corner & 1)];
                }

                patch ??= new Patch();
                GridPoint place = block * Side + new GridPoint(x, row % Side, row / Side);
                // Taken before the cell's sheets are added, so it points at sheet 0 and the others
                // follow directly. Cells without a crossing keep 0, which is no valid answer for
                // them.
                patch.VertexOfCell[row * Side + x] = (short)patch.Cells.Count;
                for (int sheet = 0; sheet < CellSheets.CountIn(inside); sheet++)
                {
                    points[patch.Cells.Count] = grid.Origin + (place.ToVector() + MeanCrossing(corners, inside, sheet)) * grid.Cell;
                    patch.Cells.Add((place, inside, sheet));
                }
            }
        }

        // The right side is evaluated only if there is a patch. Points come out in the order of
        // Cells, so one index serves both.
        patch?.Points = Settle(points[..patch.Cells.Count], grid.FieldIn(block));
        return patch;
    }

    /// <summary>The mean of the crossings lies a little under a curved surface; a step along the slope puts it on it.</summary>
    private Vector3[] Settle(ReadOnlySpan<Vector3> points, Field field)
    {
        var settled = new Vector3[points.Length];
        float probe = 0.1f * grid.Cell;
        for (int first = 0; first < points.Length; first += Lanes.Count)
        {
            // A last group of fewer than eight is filled up with its last point; the loop below
            // drops the repeats.
            Lanes at = Lanes.Load(points[first..]), slope = field.SlopeAt(at, probe);

            // The floor keeps a nearly flat slope from dividing by almost zero.
            Floats steepness = Lanes.Clamp(slope.LengthSquared(), 0.02f, float.MaxValue);
            // Multiplied by the slope, this is at most 0.4 of a cell, so no vertex strays far.
            // With a slope of length 1 and a cell of 1, a field value of 0.1 moves the point 0.1,
            // and a value of 0.7 only 0.4.
            Floats limit = Lanes.All(0.4f * grid.Cell) / Vector256.Sqrt(steepness);
            at -= slope * (Lanes.Clamp(field.At(at) / (steepness * limit), -1, 1) * limit);
            for (int lane = 0; lane < Lanes.Count && first + lane < points.Length; lane++)
            {
                settled[first + lane] = at[lane];
            }
        }

        return settled;
    }

    /// <summary>Adds the quads around the three edges that leave a cell's first corner.</summary>
    private void JoinAround(GridPoint cell, int insideCorners, Vertex[] vertices, List<int> indices)
    {
        bool startsInside = (insideCorners & 1) != 0;
        for (int axis = 0; axis < 3; axis++)
        {
            if (startsInside == ((insideCorners >> (1 << axis) & 1) != 0))
            {
                continue;
            }

            // Swapping u and v reverses the winding, so that by the right-hand rule the quad faces
            // from the inside end of the edge to the outside one.
            int u = (axis + (startsInside ? 1 : 2)) % 3, v = (axis + (startsInside ? 2 : 1)) % 3;
            // The four cells share the edge, but each sees it from another of its corners: the
            // cell one step back along u has it at the corner with bit u set.
            int a = VertexIn(cell - Axes[u] - Axes[v], 1 << u | 1 << v, axis), b = VertexIn(cell - Axes[v], 1 << v, axis);
            int c = VertexIn(cell, 0, axis), d = VertexIn(cell - Axes[u], 1 << u, axis);
            bool isFirstDiagonalShorter = Vector3.DistanceSquared(vertices[a].Position, vertices[c].Position)
                < Vector3.DistanceSquared(vertices[b].Position, vertices[d].Position);
            // Both splits keep the winding; the first cuts from a to c, the second from b to d.
            indices.AddRange(isFirstDiagonalShorter ? [a, b, c, a, c, d] : (ReadOnlySpan<int>)[a, b, d, b, c, d]);
        }
    }

    /// <summary>The vertex on the sheet that crosses the edge from a corner of the cell along an axis.</summary>
    private int VertexIn(GridPoint cell, int corner, int axis)
    {
        // Division truncates towards zero, so cell coordinates must not be negative. The grid
        // starts over two cells before the bounds, which keeps the surface off its first samples.
        Patch patch = patchOfBlock[grid.IndexOf(new GridPoint(cell.X / Side, cell.Y / Side, cell.Z / Side))]!;
        int first = patch.VertexOfCell[(cell.Z % Side * Side + cell.Y % Side) * Side + cell.X % Side];
        int sheet = CellSheets.SheetAt(patch.Cells[first].InsideCorners, CellSheets.EdgeFrom(corner, axis));
        // With a first vertex of 100, a cell at 7 and sheet 1, the result is 108.
        return patch.FirstVertex + first + sheet;
    }

    private sealed class Patch
    {
        /// <summary>The first one, if several sheets pass the cell.</summary>
        public short[] VertexOfCell { get; } = new short[Side * Side * Side];

        /// <summary>One for each vertex.</summary>
        public List<(GridPoint Place, int InsideCorners, int Sheet)> Cells { get; } = [];

        public Vector3[] Points { get; set; } = [];

        public int FirstVertex { get; set; }
    }
}
