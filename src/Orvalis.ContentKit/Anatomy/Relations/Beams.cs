namespace Orvalis.ContentKit.Anatomy;

/// <summary>Beams that leave one structure and meet another, which tells on which side of it the other lies.</summary>
internal static class Beams
{
    /// <summary>What presses into its neighbour by less has not passed it.</summary>
    private const float Press = 1.5f;

    /// <summary>How far apart two structures may lie and still pass each other.</summary>
    private const float Reach = 120;

    /// <summary>What counts of a structure behind the first hit, so that the far side of a jaw or skull does not.</summary>
    private const float Thickness = 40;

    /// <summary>Fewer would make the figures waver where two structures pass each other only briefly.</summary>
    private const int Senders = 1500;

    private const int SkinSenders = 400, SkinTargets = 4000;

    /// <summary>Beams widen until some meet.</summary>
    private static readonly float[] Widths = [2, 5, 10, 20];

    /// <summary>Whether one lies further along a direction than another, where the two pass each other.</summary>
    /// <returns>At which share of those places, and by how many millimetres on average; none where they do not pass.</returns>
    public static (float Share, float Millimetres)? Pass(Vector3[] from, Vector3[] to, Vector3 way)
    {
        from = Some(from, Senders);
        Vector3 across = way.Y == 0 ? Vector3.UnitY : Vector3.UnitX;
        float[] keys = Array.ConvertAll(to, point => Vector3.Dot(point, across));
        Array.Sort(keys, to = [.. to]);
        foreach (float width in Widths)
        {
            (int met, int right, double sum, int hits) = (0, 0, 0, 0);
            foreach (Vector3 start in from)
            {
                float key = Vector3.Dot(start, across);
                Range near = FirstFrom(keys, key - width)..FirstFrom(keys, key + width);
                float[] along = Array.FindAll(Hits(start, way, to.AsSpan(near), width), each => MathF.Abs(each) < Reach);
                if (along.Length > 0)
                {
                    float first = along.Min(MathF.Abs);
                    along = Array.FindAll(along, each => MathF.Abs(each) < first + Thickness);
                    met++;
                    right += along.Count(each => each > Press) < 0.4f * along.Length ? 1 : 0;
                    (sum, hits) = (sum - along.Sum(), hits + along.Length);
                }
            }

            if (met >= Math.Max(3, from.Length / 50f))
            {
                return ((float)right / met, (float)(sum / hits));
            }
        }

        return null;
    }

    /// <summary>Compares what two structures cover of each other on the way to the skin.</summary>
    /// <returns>The share that the first covers; none if neither covers the other.</returns>
    public static float? Cover(Vector3[] over, float overSize, Vector3[] under, float underSize, MeasuredThing skin)
    {
        (Bounds nearOver, Bounds nearUnder) = (Around(over, 20), Around(under, 20));
        (over, under) = (Array.FindAll(over, nearUnder.Contains), Array.FindAll(under, nearOver.Contains));
        foreach (float width in Widths[..2])
        {
            float covered = underSize * under.Length * ShareCovered(under, over, skin, width);
            float covering = overSize * over.Length * ShareCovered(over, under, skin, width);
            if (covered + covering > 0)
            {
                return covered / (covered + covering);
            }
        }

        return null;
    }

    public static Bounds Around(Vector3[] points, float margin)
    {
        Bounds box = points.Aggregate(Bounds.Empty, (all, point) => all.With(point));
        return new Bounds(box.Min - new Vector3(margin), box.Max + new Vector3(margin));
    }

    private static float ShareCovered(Vector3[] points, Vector3[] by, MeasuredThing skin, float width)
    {
        points = Some(points, SkinSenders);
        by = Some(by, SkinTargets);
        return points.Length == 0 ? 0 : (float)points.Count(point =>
        {
            Vector3 way = skin.WayFrom(point);
            float length = way.Length();
            return Array.Exists(Hits(point, way / length, by, width), along => along > Press && along < length);
        }) / points.Length;
    }

    /// <summary>How far along the beam each point lies that it meets.</summary>
    private static float[] Hits(Vector3 start, Vector3 way, ReadOnlySpan<Vector3> points, float width)
    {
        List<float> hits = [];
        foreach (Vector3 point in points)
        {
            Vector3 offset = point - start;
            float along = Vector3.Dot(offset, way);
            if (offset.LengthSquared() - along * along < width * width)
            {
                hits.Add(along);
            }
        }

        return [.. hits];
    }

    private static int FirstFrom(float[] sorted, float key) =>
        Array.BinarySearch(sorted, key) is var place && place < 0 ? ~place : place;

    private static Vector3[] Some(Vector3[] points, int most) => points.Length > most ? points[..most] : points;
}
