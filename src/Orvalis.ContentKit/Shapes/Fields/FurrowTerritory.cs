using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// A part's share of a folded sheet. On the outside the seeds divide it; in a furrow nearness counts along the sheet and not across
/// the gap, so that each bank goes with its own ridge and the border runs along the floor.
/// </summary>
internal sealed class FurrowTerritory : Field
{
    private const int Side = FurrowedSheet.Side;

    /// <summary>Farther beyond its own seeds nothing belongs to the part. The next ridges must lie within it.</summary>
    private const float Margin = 18;

    /// <summary>So far around them the seeds of a buried part count.</summary>
    private const float SeedReach = 2.5f;

    /// <summary>How often the border is evened out.</summary>
    private const int Passes = 6;

    /// <summary>As many points beyond the sheet take after it, so that its surface lies well among them.</summary>
    private const int Rings = 3;

    /// <summary>The way to a point itself and to each that touches it, and how long it is.</summary>
    private static readonly (GridPoint Way, float Length)[] Steps = [.. Enumerable.Range(0, 27)
        .Select(i => new GridPoint(i % 3 - 1, i / 3 % 3 - 1, i / 9 - 1)).Select(way => (way, way.ToVector().Length()))];

    private readonly Vector3 origin;
    private readonly GridPoint size;
    private readonly float[] values;

    /// <param name="outside">How the seeds divide the outside.</param>
    /// <param name="buried">The same for the parts that do not reach it.</param>
    public FurrowTerritory(Vector3[] seeds, Territory outside, Territory buried, FurrowedSheet sheet)
    {
        // In whole blocks of the sheet: on the same points for all parts, or neighbours would not quite agree on their border.
        Bounds bounds = Bounds.Around(seeds).Grown(Margin);
        GridPoint first = FurrowedSheet.BlockAt(bounds.Min), blocks = FurrowedSheet.BlockAt(bounds.Max) - first + new GridPoint(1, 1, 1);
        (origin, size) = (first.ToVector() * Side, blocks * Side);
        int count = size.X * size.Y * size.Z;
        values = new float[count];
        float[] own = new float[count], others = new float[count], toll = new float[count];
        Parallel.For(0, count / (Side * Side * Side), index =>
        {
            var block = new GridPoint(index % blocks.X, index / blocks.X % blocks.Y, index / (blocks.X * blocks.Y));
            Measure(block * Side, outside, buried, sheet.DepthsIn(first + block), own, others, toll);
        });
        Spread(own, toll);
        Spread(others, toll);

        int[] points = [.. Enumerable.Range(0, count).Where(i => toll[i] > 0 && MathF.Min(own[i], others[i]) < float.MaxValue)];
        var isSet = new bool[count];
        foreach (int i in points)
        {
            (values[i], isSet[i]) = (Math.Clamp((own[i] - others[i]) / (2 * toll[i]), -Margin, Margin), true);
        }

        for (int pass = 0; pass < Passes; pass++)
        {
            Average(points, isSet);
        }

        for (int ring = 0; ring < Rings; ring++)
        {
            points = Beside(points, isSet);
            Average(points, isSet);
        }
    }

    public override Field Near(Vector3 centre, float radius) => this;

    public override Floats At(in Lanes points)
    {
        Span<float> found = stackalloc float[Lanes.Count];
        for (int lane = 0; lane < Lanes.Count; lane++)
        {
            found[lane] = ValueAt(points[lane] - origin);
        }

        return Vector256.Create<float>(found);
    }

    private float ValueAt(Vector3 wanted)
    {
        Vector3 place = Vector3.Clamp(wanted, Vector3.Zero, size.ToVector() - new Vector3(1.001f));
        var corner = new GridPoint((int)place.X, (int)place.Y, (int)place.Z);
        Vector3 share = place - corner.ToVector();
        float sum = 0;
        for (int i = 0; i < 8; i++)
        {
            GridPoint step = GridPoint.Corner(i);
            sum += values[IndexOf(corner + step)]
                * (step.X == 0 ? 1 - share.X : share.X) * (step.Y == 0 ? 1 - share.Y : share.Y) * (step.Z == 0 ? 1 - share.Z : share.Z);
        }

        return wanted == place ? sum : MathF.Max(sum, Vector3.Distance(wanted, place));
    }

    private bool Contains(GridPoint place) =>
        (uint)place.X < (uint)size.X && (uint)place.Y < (uint)size.Y && (uint)place.Z < (uint)size.Z;

    private int IndexOf(GridPoint place) => (place.Z * size.Y + place.Y) * size.X + place.X;

    private GridPoint PlaceOf(int index) => new(index % size.X, index / size.X % size.Y, index / size.X / size.Y);

    /// <summary>For a block of the sheet: the way from the seeds where it is known, and what a step costs.</summary>
    private void Measure(
        GridPoint first, Territory outside, Territory buried, float[] depths, float[] own, float[] others, float[] toll)
    {
        Vector3 centre = origin + first.ToVector() + new Vector3((Side - 1) / 2f);
        (outside, buried) = (outside.Near(centre, 0.87f * Side), buried.Near(centre, 0.87f * Side));
        for (int row = 0; row < Side * Side; row++)
        {
            GridPoint start = first + new GridPoint(0, row % Side, row / Side);
            Vector3 from = origin + start.ToVector();
            var points = new Lanes(Lanes.All(from.X) + Floats.Indices, Lanes.All(from.Y), Lanes.All(from.Z));
            (Floats toOwn, Floats toOthers) = outside.DistancesAt(points);
            (Floats toOwnBuried, Floats toOthersBuried) = buried.DistancesAt(points);
            for (int i = 0; i < Side; i++)
            {
                int place = IndexOf(start) + i;
                float below = depths[row * Side + i], descent = below + below * below / 4;
                values[place] = (MathF.Min(toOwn[i], toOwnBuried[i]) - MathF.Min(toOthers[i], toOthersBuried[i])) / 2;
                own[place] = below == 0 ? toOwn[i] : toOwnBuried[i] < SeedReach ? toOwnBuried[i] + descent : float.MaxValue;
                others[place] = below == 0 ? toOthers[i] : toOthersBuried[i] < SeedReach ? toOthersBuried[i] + descent : float.MaxValue;

                // The deeper, the dearer: so the two ways into a furrow meet on its floor, however wide the ridges are.
                toll[place] = below < 0 ? 0 : 1 + below / 2;
            }
        }
    }

    /// <summary>Finds the shortest ways from the places where they are known to the rest of the sheet.</summary>
    private void Spread(float[] ways, float[] toll)
    {
        var open = new PriorityQueue<GridPoint, float>();
        for (int i = 0; i < ways.Length; i++)
        {
            if (toll[i] > 0 && ways[i] < float.MaxValue)
            {
                open.Enqueue(PlaceOf(i), ways[i]);
            }
        }

        while (open.TryDequeue(out GridPoint place, out float way))
        {
            int here = IndexOf(place);
            if (way > ways[here])
            {
                continue;
            }

            foreach ((GridPoint step, float length) in Steps)
            {
                GridPoint next = place + step;
                if (Contains(next) && IndexOf(next) is var there && toll[there] > 0
                    && way + length * (toll[here] + toll[there]) / 2 is var longer && longer < ways[there])
                {
                    ways[there] = longer;
                    open.Enqueue(next, longer);
                }
            }
        }
    }

    /// <summary>Gives each of the points the mean of the set ones around it, and sets it.</summary>
    private void Average(int[] points, bool[] isSet)
    {
        float[] means = Array.ConvertAll(points, point =>
        {
            (float sum, int count) = (0, 0);
            foreach (int next in Around(point, stackalloc int[27]))
            {
                if (isSet[next])
                {
                    (sum, count) = (sum + values[next], count + 1);
                }
            }

            return sum / count;
        });
        for (int i = 0; i < points.Length; i++)
        {
            (values[points[i]], isSet[points[i]]) = (means[i], true);
        }
    }

    /// <summary>The points next to the given ones that are not set.</summary>
    private int[] Beside(int[] points, bool[] isSet)
    {
        List<int> found = [];
        bool[] isKnown = [.. isSet];
        Span<int> around = stackalloc int[27];
        foreach (int point in points)
        {
            foreach (int next in Around(point, around))
            {
                if (!isKnown[next])
                {
                    isKnown[next] = true;
                    found.Add(next);
                }
            }
        }

        return [.. found];
    }

    private ReadOnlySpan<int> Around(int point, Span<int> found)
    {
        (GridPoint place, int count) = (PlaceOf(point), 0);
        foreach ((GridPoint step, _) in Steps)
        {
            GridPoint next = place + step;
            if (Contains(next))
            {
                found[count++] = IndexOf(next);
            }
        }

        return found[..count];
    }
}
