using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// A field on a regular grid. Only the blocks that the surface passes are sampled; of the rest only the side is known.
/// </summary>
internal sealed class SampledField
{
    public const int Side = Lanes.Count;

    private static readonly GridPoint[] Faces =
        [new(1, 0, 0), new(-1, 0, 0), new(0, 1, 0), new(0, -1, 0), new(0, 0, 1), new(0, 0, -1)];

    /// <summary>In cells from the corner of a block.</summary>
    private static readonly Lanes MiddlesOfOctants = Lanes.Load(
        [.. Enumerable.Range(0, 8).Select(octant => (GridPoint.Corner(octant).ToVector() + new Vector3(0.5f)) * (Side / 2))]);

    private readonly Field field;
    private readonly float[]?[] values;
    private readonly Field?[] local;
    private readonly bool[] isInside;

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
        (values, local, isInside) = (new float[count][], new Field[count], new bool[count]);

        Search(field, default, (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(Blocks.X, Math.Max(Blocks.Y, Blocks.Z))));
        FollowSurface();
    }

    public Vector3 Origin { get; }

    public float Cell { get; }

    public GridPoint Blocks { get; }

    /// <summary>The sampled blocks, in a fixed order.</summary>
    public GridPoint[] SampledBlocks() =>
        [.. Enumerable.Range(0, values.Length).Where(i => values[i] is not null).Select(BlockAt)];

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
                Read(owner, row, corners.Slice(next, Side));
                Read(owner + Faces[0], row, corners.Slice(next + Side, 1));
            }
        }
    }

    private void Read(GridPoint block, int start, Span<float> target)
    {
        if (Contains(block) && values[IndexOf(block)] is { } samples)
        {
            samples.AsSpan(start, target.Length).CopyTo(target);
            return;
        }

        target.Fill(Contains(block) && isInside[IndexOf(block)] ? -Cell : Cell);
    }

    private GridPoint BlockAt(int index) => new(index % Blocks.X, index / Blocks.X % Blocks.Y, index / (Blocks.X * Blocks.Y));

    private Vector3 CentreOf(GridPoint corner, int size) => Origin + (corner.ToVector() + new Vector3(size / 2f)) * (Side * Cell);

    private float ReachOf(float size) => (0.87f * size * Side + 1) * Cell;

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
            isInside[IndexOf(corner)] = middle < 0;
        }
        else if (size == 1)
        {
            Sample(corner, near);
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

    private void Sample(GridPoint block, Field near)
    {
        var samples = new float[Side * Side * Side];
        Vector3 first = Origin + block.ToVector() * (Side * Cell);
        Floats x = Lanes.All(first.X) + Floats.Indices * Cell;
        Floats middles = near.At(Lanes.All(first) + MiddlesOfOctants * Lanes.All(Cell));
        for (int row = 0; row < Side * Side; row++)
        {
            (int y, int z) = (row % Side, row / Side);

            // A row runs through two octants. Where the surface passes neither, only the side is known.
            int octant = y / (Side / 2) * 2 + z / (Side / 2) * 4;
            (float left, float right) = (middles[octant], middles[octant + 1]);
            bool isPassed = MathF.Min(MathF.Abs(left), MathF.Abs(right)) <= 1.5f * ReachOf(0.5f) || left < 0 != right < 0;
            Floats found = isPassed
                ? near.At(new Lanes(x, Lanes.All(first.Y + y * Cell), Lanes.All(first.Z + z * Cell)))
                : Lanes.All(left);
            found.CopyTo(samples, row * Side);
        }

        values[IndexOf(block)] = samples;
        local[IndexOf(block)] = near;
    }

    /// <summary>
    /// A field is no true distance, so the search can pass over a block wrongly; its sampled neighbour gives it away.
    /// </summary>
    private void FollowSurface()
    {
        var open = new Queue<GridPoint>(SampledBlocks());
        while (open.TryDequeue(out GridPoint block))
        {
            foreach (GridPoint face in Faces)
            {
                GridPoint next = block + face;
                if (Contains(next) && values[IndexOf(next)] is null && Disagrees(block, face, isInside[IndexOf(next)]))
                {
                    Sample(next, Narrow(field, next, 1));
                    open.Enqueue(next);
                }
            }
        }
    }

    private bool Disagrees(GridPoint block, GridPoint face, bool beyondIsInside)
    {
        float[] samples = values[IndexOf(block)]!;
        int stride = face.X + face.Y * Side + face.Z * Side * Side;
        int first = stride > 0 ? stride * (Side - 1) : 0;
        (int across, int up) = (face.X == 0 ? 1 : Side, face.Z == 0 ? Side * Side : Side);
        for (int i = 0; i < Side * Side; i++)
        {
            if (samples[first + i % Side * across + i / Side * up] < 0 != beyondIsInside)
            {
                return true;
            }
        }

        return false;
    }
}
