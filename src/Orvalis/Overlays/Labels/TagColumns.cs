namespace Orvalis.Overlays;

/// <summary>Finds room for new labels: down the left edge, then down the right one, and after that in a cascade.</summary>
public sealed class TagColumns
{
    public const float SideGap = 50;

    private const float TopGap = 80, Gap = 10;
    private const float CascadeDrop = 40, CascadeShift = 100;

    /// <summary>All edges of a usual view are tried, and of hundreds the nearest few: each column takes a look at each row.</summary>
    private const int UsualEdges = 60, NearestEdges = 15;

    public Vector2 tagOffset { get; private set; }

    /// <param name="covered">How much of the left edge a panel hides at the moment.</param>
    public static Vector2 DefaultPlace(TagArea area, Vector2 size, float covered = 0) =>
        new(area.Free.X + covered + SideGap, area.Free.Max.Y - size.Y - TopGap);

    public Vector2 FreePlace(TagArea area, Vector2 start, Vector2 size, List<Rect> taken, bool rightSideOfScreen = false)
    {
        Vector2 right = AtRight(area, start, size);
        Vector2? free = rightSideOfScreen ? null : InColumn(area, start, size, taken);
        if ((free ?? InColumn(area, right, size, taken)) is { } place)
        {
            tagOffset = Vector2.Zero;
            return place;
        }

        tagOffset -= new Vector2(0, CascadeDrop);
        if (start.Y + tagOffset.Y < area.Free.Y)
        {
            float x = tagOffset.X + CascadeShift;
            tagOffset = new Vector2(start.X + x > area.Free.Max.X - size.X ? 0 : x, -CascadeDrop);
        }

        return start + tagOffset;
    }

    /// <summary>
    /// For a label that has come to lie on something: the nearest free place, on the same side of what it points at if there is one.
    /// None where all is taken.
    /// </summary>
    public static Vector2? NearestPlace(TagArea area, Rect card, Vector2 target, List<Rect> taken)
    {
        Vector2 size = card.Size;
        Rect free = area.Free;
        float[] columns = [card.X, free.X, free.Max.X - size.X, .. taken.SelectMany(rect => new[] { rect.X - size.X - Gap, rect.Max.X + Gap })];
        float[] rows = [card.Y, free.Y, free.Max.Y - size.Y, .. taken.SelectMany(rect => new[] { rect.Y - size.Y - Gap, rect.Max.Y + Gap })];
        bool isAtLeft = card.Center.X < target.X;
        (Vector2? nearest, float least) = (null, float.PositiveInfinity);
        foreach (float x in Nearest(card.X, columns))
        {
            float detour = (x + size.X / 2 < target.X) == isAtLeft ? 0 : area.Screen.X;
            List<Rect> inTheWay = taken.FindAll(new Rect(x, free.Y, size.X, free.Height).Overlaps);
            foreach (float y in Nearest(card.Y, rows))
            {
                var place = new Vector2(x, y);
                float way = detour + Vector2.Distance(place, card.Min);
                if (way < least && area.Inside(place, size) == place && !inTheWay.Exists(Rect.At(place, size).Overlaps))
                {
                    (nearest, least) = (place, way);
                }
            }
        }

        return nearest;
    }

    /// <summary>Where the right column begins.</summary>
    public static Vector2 AtRight(TagArea area, Vector2 start, Vector2 size) => start with { X = area.Free.Max.X - SideGap - size.X };

    /// <summary>None where the column is full.</summary>
    public static Vector2? InColumn(TagArea area, Vector2 place, Vector2 size, List<Rect> taken)
    {
        while (taken.FindIndex(Rect.At(place, size).Overlaps) is >= 0 and var other)
        {
            place.Y = taken[other].Y - size.Y - Gap;
            if (place.Y <= area.Free.Y)
            {
                return null;
            }
        }

        return place.Y < area.Free.Y ? null : place;
    }

    private static float[] Nearest(float place, float[] edges) =>
        edges.Length <= UsualEdges ? edges : [.. edges.OrderBy(edge => MathF.Abs(edge - place)).Take(NearestEdges)];
}
