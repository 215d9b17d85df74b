using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// A part's share of a folded sheet. On the outside the seeds divide it; in a furrow nearness counts along the sheet and not across
/// the gap, so that each bank goes with its own ridge and the border runs along the floor.
/// </summary>
internal sealed class FurrowTerritory : Field
{
    private const int Side = Lanes.Count;

    /// <summary>The sheet counts without its skin, or banks that nearly touch would be one.</summary>
    private const float Cell = 1, Skin = 0.35f;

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
        .Select(i => new GridPoint(i % 3 - 1, i / 3 % 3 - 1, i / 9 - 1)).Select(way => (way, way.ToVector().Length() * Cell))];

    private readonly Vector3 origin;
    private readonly GridPoint size;
    private readonly float[] values;

    public FurrowTerritory(Vector3[] seeds, Surroundings around)
    {
        Bounds bounds = Bounds.Around(seeds).Grown(Margin);

        // On the same points for all parts, or neighbours would not quite agree on their border.
        origin = Vector3.Round(bounds.Min / Cell) * Cell;
        Vector3 blocks = (bounds.Max - origin) / (Side * Cell);
        size = new GridPoint((int)blocks.X + 1, (int)blocks.Y + 1, (int)blocks.Z + 1) * Side;
        int count = size.X * size.Y * size.Z;
        values = new float[count];
        float[] own = new float[count], others = new float[count], toll = new float[count];
        Parallel.For(0, count / (Side * Side * Side), block => Measure(block, around, own, others, toll));
        Spread(own, toll);
        Spread(others, toll);
        var isSet = new bool[count];
        for (int i = 0; i < count; i++)
        {
            if (toll[i] > 0 && MathF.Min(own[i], others[i]) < float.MaxValue)
            {
                values[i] = Math.Clamp((own[i] - others[i]) / (2 * toll[i]), -Margin, Margin);
                isSet[i] = true;
            }
        }

        for (int pass = 0; pass < Passes; pass++)
        {
            Average(isSet, isSet: true);
        }

        for (int ring = 0; ring < Rings; ring++)
        {
            Average(isSet, isSet: false);
        }
    }

    public override Field Near(Vector3 centre, float radius) => this;

    public override Floats At(in Lanes points)
    {
        Span<float> found = stackalloc float[Lanes.Count];
        for (int lane = 0; lane < Lanes.Count; lane++)
        {
            found[lane] = ValueAt((points[lane] - origin) / Cell);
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

        return wanted == place ? sum : MathF.Max(sum, Vector3.Distance(wanted, place) * Cell);
    }

    private bool Contains(GridPoint place) =>
        (uint)place.X < (uint)size.X && (uint)place.Y < (uint)size.Y && (uint)place.Z < (uint)size.Z;

    private int IndexOf(GridPoint place) => (place.Z * size.Y + place.Y) * size.X + place.X;

    private GridPoint PlaceOf(int index) => new(index % size.X, index / size.X % size.Y, index / size.X / size.Y);

    /// <summary>For eight rows of eight by eight points: the way from the seeds where it is known, and what a step costs.</summary>
    private void Measure(int block, Surroundings around, float[] own, float[] others, float[] toll)
    {
        GridPoint first = new GridPoint(block % (size.X / Side), block / (size.X / Side) % (size.Y / Side),
            block / (size.X / Side) / (size.Y / Side)) * Side;
        Vector3 centre = origin + (first.ToVector() + new Vector3((Side - 1) / 2f)) * Cell;
        Surroundings near = around.Near(centre, 0.87f * Side * Cell);
        for (int row = 0; row < Side * Side; row++)
        {
            int start = IndexOf(first + new GridPoint(0, row % Side, row / Side));
            Vector3 from = origin + (first + new GridPoint(0, row % Side, row / Side)).ToVector() * Cell;
            var points = new Lanes(Lanes.All(from.X) + Floats.Indices * Cell, Lanes.All(from.Y), Lanes.All(from.Z));
            Floats inside = near.Sheet.At(points);
            bool isBeside = Vector256.GreaterThanOrEqualAll(inside, Lanes.All(-Skin));
            Floats depths = isBeside ? default : -near.Outline.At(points);
            (Floats toOwn, Floats toOthers) = near.Outside.DistancesAt(points);
            (Floats toOwnBuried, Floats toOthersBuried) = near.Buried.DistancesAt(points);
            for (int i = 0; i < Side; i++)
            {
                float below = MathF.Max(depths[i] - near.Shallow, 0), descent = below + below * below / 4;
                values[start + i] = (MathF.Min(toOwn[i], toOwnBuried[i]) - MathF.Min(toOthers[i], toOthersBuried[i])) / 2;
                own[start + i] = below == 0 ? toOwn[i] : toOwnBuried[i] < SeedReach ? toOwnBuried[i] + descent : float.MaxValue;
                others[start + i] = below == 0 ? toOthers[i] : toOthersBuried[i] < SeedReach ? toOthersBuried[i] + descent : float.MaxValue;

                // The deeper, the dearer: so the two ways into a furrow meet on its floor, however wide the ridges are.
                toll[start + i] = inside[i] < -Skin ? 1 + below / 2 : 0;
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

    /// <summary>Gives the points that are set, or else those next to them, the mean of the set ones around.</summary>
    private void Average(bool[] areSet, bool isSet)
    {
        var means = new List<(int Index, float Value)>();
        for (int i = 0; i < areSet.Length; i++)
        {
            if (areSet[i] == isSet)
            {
                float sum = 0;
                int count = 0;
                GridPoint place = PlaceOf(i);
                foreach ((GridPoint step, _) in Steps)
                {
                    GridPoint next = place + step;
                    if (Contains(next) && areSet[IndexOf(next)])
                    {
                        sum += values[IndexOf(next)];
                        count++;
                    }
                }

                if (count > 0)
                {
                    means.Add((i, sum / count));
                }
            }
        }

        foreach ((int index, float value) in means)
        {
            (values[index], areSet[index]) = (value, true);
        }
    }

    /// <param name="Outside">How the seeds divide the outside.</param>
    /// <param name="Buried">The same for the parts that do not reach it.</param>
    /// <param name="Sheet">What is to be divided.</param>
    /// <param name="Outline">The sheet's outside without its furrows.</param>
    /// <param name="Shallow">How far below the outline the outside reaches.</param>
    public sealed record Surroundings(Territory Outside, Territory Buried, Field Sheet, Field Outline, float Shallow)
    {
        public Surroundings Near(Vector3 centre, float radius) => new(Outside.Near(centre, radius), Buried.Near(centre, radius),
            Sheet.Near(centre, radius), Outline.Near(centre, radius), Shallow);
    }
}
