using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// Turns a sampled field into a closed mesh: one vertex in every cell that the surface crosses, and one quad around every grid
/// edge that it crosses.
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

    private static Vector3 MeanCrossing(ReadOnlySpan<float> corners)
    {
        Vector3 sum = default;
        int count = 0;
        for (int from = 0; from < 8; from++)
        {
            for (int bit = 1; bit < 8; bit *= 2)
            {
                int to = from | bit;
                if (corners[from] < 0 != corners[to] < 0)
                {
                    float share = corners[from] / (corners[from] - corners[to]);
                    sum += Vector3.Lerp(GridPoint.Corner(from).ToVector(), GridPoint.Corner(to).ToVector(), share);
                    count++;
                }
            }
        }

        return sum / count;
    }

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
            patch.FirstVertex = count;
            count += patch.Points.Length;
        }

        var vertices = new Vertex[count];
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
            patch.Cells.ForEach(cell => JoinAround(cell.Place, cell.InsideCorners, vertices, indices));
        }

        return new ShapeMesh(vertices, [.. indices]);
    }

    private Patch? PlaceVertices(GridPoint block)
    {
        Span<float> samples = stackalloc float[CornerSide * CornerSide * CornerSide];
        Span<float> corners = stackalloc float[8];
        Span<Vector3> points = stackalloc Vector3[Side * Side * Side];
        grid.GatherCorners(block, samples);
        Patch? patch = null;
        for (int cell = 0; cell < points.Length; cell++)
        {
            var offset = new GridPoint(cell % Side, cell / Side % Side, cell / (Side * Side));
            int first = (offset.Z * CornerSide + offset.Y) * CornerSide + offset.X, inside = 0;
            for (int corner = 0; corner < 8; corner++)
            {
                corners[corner] = samples[first + ((corner >> 2) * CornerSide + (corner >> 1 & 1)) * CornerSide + (corner & 1)];
                inside |= (corners[corner] < 0 ? 1 : 0) << corner;
            }

            if (inside is not (0 or 255))
            {
                patch ??= new Patch();
                GridPoint place = block * Side + offset;
                patch.VertexOfCell[cell] = (short)patch.Cells.Count;
                points[patch.Cells.Count] = grid.Origin + (place.ToVector() + MeanCrossing(corners)) * grid.Cell;
                patch.Cells.Add((place, inside));
            }
        }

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
            Lanes at = Lanes.Load(points[first..]), slope = field.SlopeAt(at, probe);

            Floats steepness = Lanes.Clamp(slope.LengthSquared(), 0.02f, float.MaxValue);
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

            GridPoint u = Axes[(axis + (startsInside ? 1 : 2)) % 3], v = Axes[(axis + (startsInside ? 2 : 1)) % 3];
            int a = VertexIn(cell - u - v), b = VertexIn(cell - v), c = VertexIn(cell), d = VertexIn(cell - u);
            bool isFirstDiagonalShorter = Vector3.DistanceSquared(vertices[a].Position, vertices[c].Position)
                < Vector3.DistanceSquared(vertices[b].Position, vertices[d].Position);
            indices.AddRange(isFirstDiagonalShorter ? [a, b, c, a, c, d] : (ReadOnlySpan<int>)[a, b, d, b, c, d]);
        }
    }

    private int VertexIn(GridPoint cell)
    {
        Patch patch = patchOfBlock[grid.IndexOf(new GridPoint(cell.X / Side, cell.Y / Side, cell.Z / Side))]!;
        return patch.FirstVertex + patch.VertexOfCell[(cell.Z % Side * Side + cell.Y % Side) * Side + cell.X % Side];
    }

    private sealed class Patch
    {
        public short[] VertexOfCell { get; } = new short[Side * Side * Side];

        public List<(GridPoint Place, int InsideCorners)> Cells { get; } = [];

        public Vector3[] Points { get; set; } = [];

        public int FirstVertex { get; set; }
    }
}
