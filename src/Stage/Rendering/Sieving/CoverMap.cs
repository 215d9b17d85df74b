using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Stage.Rendering;

/// <summary>
/// For each small square of a picture, a distance beyond which solid things hide everything. It errs towards the far side.
/// </summary>
internal sealed class CoverMap
{
    /// <summary>Of a square, in pixels.</summary>
    private const int Side = 3;

    /// <summary>In pixels. So far around a square there must be no gap either, since a rough surface has not quite the true outline.</summary>
    private const int Margin = 1;

    /// <summary>A rough surface may stand out from the true one by this share of the length of its edges.</summary>
    private const float Bulge = 0.12f;

    /// <summary>In pixels. What is smaller lies over none, and rounding would spread it.</summary>
    private const float LeastArea = 1e-3f;

    private static readonly Vector256<float> Steps = Vector256.Create(0f, 1, 2, 3, 4, 5, 6, 7);

    private readonly int width;
    private readonly int height;
    private readonly int columns;
    private readonly int rows;

    /// <summary>
    /// For each pixel: what shows between two things is often no wider. Lines end in pixels beside the picture, which are
    /// written and read along with its last ones.
    /// </summary>
    private readonly float[] drawn;
    private readonly int lineLength;
    private readonly float[] depths;

    public CoverMap(Vector2 size)
    {
        Size = size;
        (width, height) = ((int)MathF.Ceiling(size.X), (int)MathF.Ceiling(size.Y));
        (columns, rows) = (width / Side + 1, height / Side + 1);
        lineLength = width + Vector256<float>.Count;
        (drawn, depths) = (new float[lineLength * height], new float[columns * rows]);
    }

    public Vector2 Size { get; }

    public void Clear() => drawn.AsSpan().Fill(float.MaxValue);

    /// <summary>
    /// For several threads at once. When two write to one pixel the nearer value may be lost, which only hides less.
    /// </summary>
    /// <param name="points">The mesh's vertices in pixels.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Draw(in PixelSpace space, ReadOnlySpan<Vector3> points, ReadOnlySpan<int> corners, float edgeLength)
    {
        var toCentres = new Vector3(0.5f, 0.5f, -Bulge * edgeLength * space.Stretch);
        for (int i = 0; i < corners.Length; i += 3)
        {
            (Vector3 a, Vector3 b, Vector3 c) = (points[corners[i]], points[corners[i + 1]], points[corners[i + 2]]);
            if (a.Z * b.Z * c.Z > 0 && !space.FacesAway(a, b, c))
            {
                Fill(a - toCentres, b - toCentres, c - toCentres);
            }
        }
    }

    /// <summary>Ends the drawing. Each square takes the farthest of its pixels and margin, so that outlines and gaps hide nothing.</summary>
    public void Close() => Crew.ForEach(rows, Gather);

    /// <summary>Whether all of these pixels are hidden at that distance.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Hides(Vector2 min, Vector2 max, float distance)
    {
        (min, max) = (Vector2.MaxNative(min, default) / Side, Vector2.MinNative(max, Size) / Side);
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

    // Compiled at its best from the first call on, since a trial of what it does often would hold up a turn for a quarter of a second.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Fill(Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 min = Vector3.MinNative(a, Vector3.MinNative(b, c)), max = Vector3.MaxNative(a, Vector3.MaxNative(b, c));
        (int left, int right) = (Math.Max(Whole(MathF.Ceiling(min.X)), 0), Math.Min(Whole(MathF.Floor(max.X)), width - 1));
        (int bottom, int top) = (Math.Max(Whole(MathF.Ceiling(min.Y)), 0), Math.Min(Whole(MathF.Floor(max.Y)), height - 1));
        if (left > right || bottom > top)
        {
            return;
        }

        float area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        if (MathF.Abs(area) < LeastArea)
        {
            return;
        }

        // The weights of the three corners. Straight interpolation of distances gives too much, never too little.
        Vector3 perColumn = new Vector3(b.Y - c.Y, c.Y - a.Y, a.Y - b.Y) / area;
        Vector3 perRow = new Vector3(c.X - b.X, a.X - c.X, b.X - a.X) / area;
        var distances = new Vector3(a.Z, b.Z, c.Z);
        Vector256<float> stepA = perColumn.X * Steps, stepB = perColumn.Y * Steps, stepC = perColumn.Z * Steps;
        Vector256<float> deeper = Vector3.Dot(perColumn, distances) * Steps;
        for (int row = bottom; row <= top; row++)
        {
            for (int column = left; column <= right; column += Vector256<float>.Count)
            {
                Vector3 weights = Vector3.UnitX + perColumn * (column - a.X) + perRow * (row - a.Y);
                Vector256<float> least = Vector256.MinNative(
                    Vector256.Create(weights.X) + stepA,
                    Vector256.MinNative(Vector256.Create(weights.Y) + stepB, Vector256.Create(weights.Z) + stepC));
                Vector256<float> depth = Vector256.Create(Vector3.Dot(weights, distances)) + deeper;
                ref float pixels = ref drawn[row * lineLength + column];
                var before = Vector256.LoadUnsafe(ref pixels);
                Vector256<float> isOver = Vector256.GreaterThanOrEqual(least, Vector256<float>.Zero);
                Vector256.ConditionalSelect(isOver, Vector256.MinNative(depth, before), before).StoreUnsafe(ref pixels);
            }
        }
    }

    // Two overlapping fours take in a square's three pixels and the margin beside them.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Gather(int row)
    {
        (int first, int last) = (Math.Max(Side * row - Margin, 0), Math.Min(Side * (row + 1) + Margin, height) - 1);
        for (int column = 0; column < columns; column++)
        {
            int left = Math.Max(Side * column - Margin, 0);
            Vector128<float> farthest = default;
            for (int line = first; line <= last; line++)
            {
                ref float pixels = ref drawn[line * lineLength + left];
                var four = Vector128.MaxNative(Vector128.LoadUnsafe(ref pixels), Vector128.LoadUnsafe(ref pixels, 1));
                farthest = Vector128.MaxNative(farthest, four);
            }

            farthest = Vector128.MaxNative(farthest, Vector128.Shuffle(farthest, Vector128.Create(2, 3, 0, 1)));
            depths[row * columns + column] = float.MaxNative(farthest[0], farthest[1]);
        }
    }
}
