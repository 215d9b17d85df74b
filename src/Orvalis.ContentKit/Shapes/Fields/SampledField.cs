using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// A field on a regular grid. Only what the surface passes is measured; everywhere else just the side is known, and the samples
/// are infinite.
/// </summary>
internal sealed class SampledField
{
    public const int Side = Lanes.Count;

    private const int Layer = Side * Side;

    /// <summary>So many times its distance from the surface a field may give, and be sampled right.</summary>
    private const float Steepness = 1.75f;

    private static readonly GridPoint[] Faces =
        [new(1, 0, 0), new(-1, 0, 0), new(0, 1, 0), new(0, -1, 0), new(0, 0, 1), new(0, 0, -1)];

    private static readonly Lanes Corners =
        Lanes.Load([.. Enumerable.Range(0, 8).Select(corner => GridPoint.Corner(corner).ToVector())]);

    private static readonly float[] Outside = [.. Enumerable.Repeat(float.PositiveInfinity, Side * Layer)];
    private static readonly float[] Inside = [.. Enumerable.Repeat(float.NegativeInfinity, Side * Layer)];

    private readonly Field field;
    private readonly float[][] values;
    private readonly Field?[] local;

    /// <param name="bounds">Must hold the whole solid.</param>
    public SampledField(Field field, Bounds bounds, float cell)
    {
        this.field = field;
        Cell = cell;

        // On multiples of the cell, so that a solid that is its own mirror image gets a grid that is one too.
        Origin = (Vector3.Round(bounds.Min / cell) - new Vector3(2.5f)) * cell;
        Vector3 size = ((bounds.Max - Origin) / cell + new Vector3(3)) / Side;
        Blocks = new GridPoint((int)size.X + 1, (int)size.Y + 1, (int)size.Z + 1);
        int count = Blocks.X * Blocks.Y * Blocks.Z;
        (values, local) = (new float[count][], new Field[count]);
        Array.Fill(values, Outside);

        Search(field, default, (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(Blocks.X, Math.Max(Blocks.Y, Blocks.Z))));
        FollowSurface();
    }

    public Vector3 Origin { get; }

    public float Cell { get; }

    public GridPoint Blocks { get; }

    /// <summary>The sampled blocks, in a fixed order.</summary>
    public GridPoint[] SampledBlocks() => [.. Enumerable.Range(0, local.Length).Where(i => local[i] is not null).Select(BlockAt)];

    /// <summary>The field, cut down to what matters in and just around a block.</summary>
    public Field FieldIn(GridPoint block) => local[IndexOf(block)] ?? Narrow(field, block, 1);

    public bool Contains(GridPoint block) => (uint)block.X < Blocks.X && (uint)block.Y < Blocks.Y && (uint)block.Z < Blocks.Z;

    public int IndexOf(GridPoint block) => (block.Z * Blocks.Y + block.Y) * Blocks.X + block.X;

    /// <summary>Copies the samples at the corners of a block's cells, nine a side, x running fastest.</summary>
    public void GatherCorners(GridPoint block, Span<float> corners)
    {
        int next = 0;
        for (int z = 0; z <= Side; z++)
        {
            for (int y = 0; y <= Side; y++, next += Side + 1)
            {
                GridPoint owner = block + new GridPoint(0, y / Side, z / Side);
                int row = (z % Side * Side + y % Side) * Side;
                SamplesOf(owner).AsSpan(row, Side).CopyTo(corners[next..]);
                corners[next + Side] = SamplesOf(owner + Faces[0])[row];
            }
        }
    }

    /// <summary>Whether the surface passes within a block next to a sample that was not measured.</summary>
    private static bool HasGap(float[] samples)
    {
        for (int first = 0; first < samples.Length; first += Side)
        {
            var row = Vector256.Create(samples, first);
            if (IsGap(row, Vector256.Shuffle(row, Vector256.Create(1, 2, 3, 4, 5, 6, 7, 7)))
                || (first % Layer < Layer - Side && IsGap(row, Vector256.Create(samples, first + Side)))
                || (first < samples.Length - Layer && IsGap(row, Vector256.Create(samples, first + Layer))))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>The same for the samples on both sides of a face between two blocks.</summary>
    private static bool HasGap(float[] samples, float[] beyond, GridPoint face)
    {
        int stride = face.X + face.Y * Side + face.Z * Layer, last = Math.Abs(stride) * (Side - 1);
        (int across, int up) = (face.X == 0 ? 1 : Side, face.Z == 0 ? Layer : Side);
        Span<float> near = stackalloc float[Side], far = stackalloc float[Side];
        for (int row = 0; row < Side; row++)
        {
            for (int i = 0; i < Side; i++)
            {
                int place = row * up + i * across;
                (near[i], far[i]) = (samples[place + (stride > 0 ? last : 0)], beyond[place + (stride > 0 ? 0 : last)]);
            }

            if (IsGap(Vector256.Create<float>(near), Vector256.Create<float>(far)))
            {
                return true;
            }
        }

        return false;
    }

    private static bool IsGap(Floats samples, Floats next)
    {
        Floats low = Vector256.Min(samples, next), high = Vector256.Max(samples, next);
        return (Vector256.IsNegative(low) & ~Vector256.IsNegative(high)
            & (Vector256.IsNegativeInfinity(low) | Vector256.IsPositiveInfinity(high))) != Floats.Zero;
    }

    private float[] SamplesOf(GridPoint block) => Contains(block) ? values[IndexOf(block)] : Outside;

    private GridPoint BlockAt(int index) => new(index % Blocks.X, index / Blocks.X % Blocks.Y, index / (Blocks.X * Blocks.Y));

    private Vector3 CentreOf(GridPoint corner, int size) => Origin + (corner.ToVector() + new Vector3(size / 2f)) * (Side * Cell);

    private float ReachOf(int size) => (0.87f * size * Side + 1) * Cell;

    private Field Narrow(Field wide, GridPoint corner, int size) => wide.Near(CentreOf(corner, size), ReachOf(size));

    private void Search(Field wide, GridPoint corner, int size)
    {
        if (!Contains(corner))
        {
            return;
        }

        Field near = Narrow(wide, corner, size);
        float middle = near.At(CentreOf(corner, size));

        // Inside, fields overstate the depth, so only single blocks are trusted to be solid throughout.
        if (middle > 1.5f * ReachOf(size) || (size == 1 && middle < -1.5f * ReachOf(size)))
        {
            values[IndexOf(corner)] = middle < 0 ? Inside : Outside;
        }
        else if (size == 1)
        {
            Sample(corner, near, Steepness);
        }
        else if (size >= 16)
        {
            Parallel.For(0, 8, octant => Search(near, corner + GridPoint.Corner(octant) * (size / 2), size / 2));
        }
        else
        {
            for (int octant = 0; octant < 8; octant++)
            {
                Search(near, corner + GridPoint.Corner(octant) * (size / 2), size / 2);
            }
        }
    }

    private void Sample(GridPoint block, Field near, float steepness)
    {
        var samples = new float[Side * Layer];
        Sample(near, Origin + block.ToVector() * (Side * Cell), default, Side, steepness, samples);
        if (HasGap(samples))
        {
            Sample(block, near, float.PositiveInfinity);
            return;
        }

        if (float.IsFinite(samples[0]) || samples.AsSpan().ContainsAnyExcept(samples[0]))
        {
            (values[IndexOf(block)], local[IndexOf(block)]) = (samples, near);
        }
        else
        {
            values[IndexOf(block)] = samples[0] < 0 ? Inside : Outside;
        }
    }

    /// <summary>Measures the middles of the eighths of a cube, and looks into those that the surface may pass.</summary>
    private void Sample(Field near, Vector3 origin, GridPoint corner, int side, float steepness, float[] samples)
    {
        int half = side / 2;
        Lanes middles = Corners * Lanes.All(half) + Lanes.All(corner.ToVector() + new Vector3((half - 1) / 2f));
        Floats found = near.At(Lanes.All(origin) + middles * Lanes.All(Cell));
        for (int octant = 0; octant < 8; octant++)
        {
            GridPoint start = corner + GridPoint.Corner(octant) * half;
            if (half > 1 && MathF.Abs(found[octant]) <= steepness * (0.87f * (half - 1) + 1) * Cell)
            {
                Sample(near, origin, start, half, steepness, samples);
                continue;
            }

            float value = half > 1 ? MathF.CopySign(float.PositiveInfinity, found[octant]) : found[octant];
            for (int row = 0; row < half * half; row++)
            {
                samples.AsSpan((start.Z + row / half) * Layer + (start.Y + row % half) * Side + start.X, half).Fill(value);
            }
        }
    }

    /// <summary>
    /// A field is no true distance, so the surface can be passed over; what is measured beside it gives it away.
    /// </summary>
    private void FollowSurface()
    {
        var open = new Queue<GridPoint>(SampledBlocks());
        while (open.TryDequeue(out GridPoint block))
        {
            foreach (GridPoint face in Faces)
            {
                GridPoint next = block + face;
                if (Contains(next) && HasGap(values[IndexOf(block)], values[IndexOf(next)], face))
                {
                    Sample(next, FieldIn(next), float.PositiveInfinity);
                    open.Enqueue(next);
                }
            }
        }
    }
}
