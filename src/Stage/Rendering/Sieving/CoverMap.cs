using System.Runtime.CompilerServices;

namespace Stage.Rendering;

/// <summary>
/// For each small square of a picture, a distance beyond which solid things hide everything. It errs towards the far side.
/// </summary>
internal sealed class CoverMap
{
    private const float CellsPerPixel = 1 / 3f;

    /// <summary>A rough surface may stand out from the true one by this share of the length of its edges.</summary>
    private const float Bulge = 0.12f;

    private readonly int columns;
    private readonly int rows;
    private readonly float[] drawn;
    private readonly float[] depths;

    public CoverMap(Vector2 size)
    {
        Size = size;
        (columns, rows) = ((int)(size.X * CellsPerPixel) + 1, (int)(size.Y * CellsPerPixel) + 1);
        (drawn, depths) = (new float[columns * rows], new float[columns * rows]);
    }

    public Vector2 Size { get; }

    public void Clear() => drawn.AsSpan().Fill(float.MaxValue);

    /// <summary>
    /// For several threads at once. When two write to one cell the nearer value may be lost, which only hides less.
    /// </summary>
    /// <param name="points">The mesh's vertices in pixels.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Draw(in PixelSpace space, ReadOnlySpan<Vector3> points, ReadOnlySpan<int> corners, float edgeLength)
    {
        var toCells = new Vector3(CellsPerPixel, CellsPerPixel, 1);
        var toCentres = new Vector3(0.5f, 0.5f, -Bulge * edgeLength * space.Stretch);
        for (int i = 0; i < corners.Length; i += 3)
        {
            (Vector3 a, Vector3 b, Vector3 c) = (points[corners[i]], points[corners[i + 1]], points[corners[i + 2]]);
            if (a.Z * b.Z * c.Z > 0 && !space.FacesAway(a, b, c))
            {
                Fill(a * toCells - toCentres, b * toCells - toCentres, c * toCells - toCentres);
            }
        }
    }

    /// <summary>Ends the drawing. Each cell takes the farthest of its neighbours, so that outlines and gaps hide nothing.</summary>
    public void Close() => Parallel.For(0, rows, Widen);

    /// <summary>Whether all of these pixels are hidden at that distance.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Hides(Vector2 min, Vector2 max, float distance)
    {
        (min, max) = (Vector2.MaxNative(min, default) * CellsPerPixel, Vector2.MinNative(max, Size) * CellsPerPixel);
        (int left, int right, int top) = (Whole(min.X), Whole(max.X), Whole(max.Y));
        for (int row = Whole(min.Y); row <= top; row++)
        {
            for (int column = left; column <= right; column++)
            {
                if (depths[row * columns + column] >= distance)
                {
                    return false;
                }
            }
        }

        return true;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static int Whole(float value) => float.ConvertToIntegerNative<int>(Math.Clamp(value, -1, 1e6f));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void Fill(Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 min = Vector3.MinNative(a, Vector3.MinNative(b, c)), max = Vector3.MaxNative(a, Vector3.MaxNative(b, c));
        (int left, int right) = (Math.Max(Whole(MathF.Ceiling(min.X)), 0), Math.Min(Whole(MathF.Floor(max.X)), columns - 1));
        (int bottom, int top) = (Math.Max(Whole(MathF.Ceiling(min.Y)), 0), Math.Min(Whole(MathF.Floor(max.Y)), rows - 1));
        if (left > right || bottom > top)
        {
            return;
        }

        // The weights of the three corners. Straight interpolation of distances gives too much, never too little.
        float area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        Vector3 perColumn = new Vector3(b.Y - c.Y, c.Y - a.Y, a.Y - b.Y) / area;
        Vector3 perRow = new Vector3(c.X - b.X, a.X - c.X, b.X - a.X) / area;
        var distances = new Vector3(a.Z, b.Z, c.Z);
        for (int row = bottom; row <= top; row++)
        {
            Vector3 weights = Vector3.UnitX + perColumn * (left - a.X) + perRow * (row - a.Y);
            for (int cell = row * columns + left; cell <= row * columns + right; cell++, weights += perColumn)
            {
                if (Vector3.GreaterThanOrEqualAll(weights, default) && Vector3.Dot(weights, distances) is var depth
                    && depth < drawn[cell])
                {
                    drawn[cell] = depth;
                }
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Widen(int row)
    {
        ReadOnlySpan<float> below = drawn.AsSpan(Math.Max(row - 1, 0) * columns, columns), level = drawn.AsSpan(row * columns, columns);
        ReadOnlySpan<float> above = drawn.AsSpan(Math.Min(row + 1, rows - 1) * columns, columns);
        (float before, float here) = (0, float.MaxNative(level[0], float.MaxNative(below[0], above[0])));
        for (int column = 0; column < columns; column++)
        {
            int next = Math.Min(column + 1, columns - 1);
            float after = float.MaxNative(level[next], float.MaxNative(below[next], above[next]));
            depths[row * columns + column] = float.MaxNative(here, float.MaxNative(before, after));
            (before, here) = (here, after);
        }
    }
}
