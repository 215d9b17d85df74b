namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// Makes flat muscles and membranes: a net of points with a thickness becomes a plate whose two sides meet at the rim.
/// </summary>
internal static class SheetMesher
{
    private const float LeastThickness = 0.5f, ShortestStep = 0.3f;

    /// <summary>From one end of the whole to the other.</summary>
    private const int FewestSteps = 16;

    /// <summary>A line of fewer points keeps them all on the coarse level, or a small ligament would lose its shape.</summary>
    private const int FewestToThin = 7;

    public static Levels Mesh(ShapeRow row)
    {
        // Shown alone, a small sheet is as large as a big one, and its steps are seen as closely.
        float extent = Bounds.Around(row.Nets.SelectMany(net => net).SelectMany(line => line).Select(point => point.AsVector3())).Size.Length();
        float step = MathF.Min(row.Cell, MathF.Max(extent / FewestSteps, ShortestStep));
        return new(
            ShapeMesh.Join(row.Nets.SelectMany(net => InDetail(Refine(net, step), [.. row.StrokesOf(StrokeKind.Locks)]))),
            ShapeMesh.Join(row.Nets.Select(net => Plate(Coarse(net, MathF.Max(2.5f * row.Cell, 16))))));
    }

    /// <summary>
    /// The net with as many points between its own as it takes to come near a step; at least one row inside the rim.
    /// </summary>
    public static Vector4[][] Refine(Vector4[][] net, float step)
    {
        Vector4[][] columns = Transposed(net);
        int down = Steps(columns, step), across = Steps(net, step);
        bool isRing = IsRing(net);
        Vector4[][] rows = Transposed(Array.ConvertAll(columns, column => Spline.Through(column, down, Vector4.Lerp, isRing)));
        return Array.ConvertAll(rows, row => Spline.Through(row, across, Vector4.Lerp));
    }

    /// <summary>The unit normal at a point of a net.</summary>
    public static Vector3 NormalAt(Vector4[][] net, int row, int column)
    {
        int last = net.Length - 1;
        (int above, int below) = IsRing(net) && row % last == 0 ? (last - 1, 1) : (Math.Max(row - 1, 0), Math.Min(row + 1, last));
        Vector4 across = net[row][Math.Min(column + 1, net[0].Length - 1)] - net[row][Math.Max(column - 1, 0)];
        return Vector3.Cross(across.AsVector3(), (net[below][column] - net[above][column]).AsVector3()).Unit();
    }

    /// <summary>For each column of a net, how far it usually lies from the first.</summary>
    public static float[] Across(Vector4[][] net)
    {
        float[][] ways = Array.ConvertAll(net, row => Spline.Lengths(Array.ConvertAll(row, point => point.AsVector3())));
        return [.. Enumerable.Range(0, net[0].Length).Select(column => ways.Average(way => way[column]))];
    }

    /// <summary>A net without thickness only guides its locks, as for eyebrows.</summary>
    private static IEnumerable<ShapeMesh> InDetail(Vector4[][] net, Stroke[] locks)
    {
        IEnumerable<ShapeMesh> hair = locks.SelectMany(stroke => HairLocks.Grow(net, stroke));
        return locks.Length > 0 && net.All(row => row.All(point => point.W == 0)) ? hair : hair.Append(Plate(net));
    }

    private static bool IsRing(Vector4[][] net) => net[0].AsSpan().SequenceEqual(net[^1]);

    private static Vector4[][] Transposed(Vector4[][] net) =>
        [.. Enumerable.Range(0, net[0].Length).Select(column => Array.ConvertAll(net, row => row[column]))];

    private static int Steps(Vector4[][] lines, float step) =>
        Math.Max(lines[0].Length == 2 ? 2 : 1, (int)MathF.Round(WidestGap(lines) / step));

    private static float WidestGap(Vector4[][] lines) =>
        lines.Max(line => line.Zip(line.Skip(1), (a, b) => (a - b).AsVector3().Length()).Average());

    /// <summary>Refined like any net, but where its own points stand closer than two to a step, every other one goes first.</summary>
    private static Vector4[][] Coarse(Vector4[][] net, float step)
    {
        Vector4[][] Thinned(Vector4[][] lines) => lines[0].Length < FewestToThin || 2 * WidestGap(lines) > step
            ? lines
            : Array.ConvertAll(lines, line => line.Where((_, i) => i % 2 == 0 || i == line.Length - 1).ToArray());

        return Refine(Transposed(Thinned(Transposed(Thinned(net)))), step);
    }

    private static ShapeMesh Plate(Vector4[][] net)
    {
        (int rows, int columns, bool isRing) = (net.Length, net[0].Length, IsRing(net));
        bool IsRim(int row, int column) => column % (columns - 1) == 0 || (!isRing && row % (rows - 1) == 0);
        int Index(int row, int column, int face) =>
            2 * ((isRing ? row % (rows - 1) : row) * columns + column) + (IsRim(row, column) ? 0 : face);

        float[] across = Across(net);
        var vertices = new Vertex[2 * rows * columns];
        List<int> indices = [];
        for (int row = 0; row < rows; row++)
        {
            for (int column = 0; column < columns; column++)
            {
                Vector4 point = net[row][column];
                Vector3 lift = IsRim(row, column)
                    ? default
                    : NormalAt(net, row, column) * (MathF.Max(point.W, LeastThickness) / 2);
                var vertex = new Vertex { Across = new Vector2(across[column], 0), Along = (float)row / (rows - 1) };
                vertices[2 * (row * columns + column)] = vertex with { Position = point.AsVector3() + lift };
                vertices[2 * (row * columns + column) + 1] = vertex with { Position = point.AsVector3() - lift };
            }
        }

        for (int quad = 0; quad < (rows - 1) * (columns - 1); quad++)
        {
            (int row, int column) = Math.DivRem(quad, columns - 1);

            // The diagonals point at the corners; a triangle wholly on the rim would be the same on both faces.
            bool leansBack = 2 * row < rows - 1 == 2 * column < columns - 1;
            for (int face = 0; face < 2; face++)
            {
                int a = Index(row, column, face), b = Index(row, column + 1, face);
                int c = Index(row + 1, column + 1, face), d = Index(row + 1, column, face);
                (b, d) = face == 0 ? (b, d) : (d, b);
                indices.AddRange(leansBack ? [a, b, c, a, c, d] : (ReadOnlySpan<int>)[a, b, d, b, c, d]);
            }
        }

        return ShapeMesh.Compact(vertices, [.. indices]);
    }
}
