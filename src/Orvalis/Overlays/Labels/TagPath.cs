namespace Orvalis.Overlays;

/// <summary>The way of a leader line from its card to what that names, in canvas units.</summary>
public readonly record struct TagPath(Vector2 Start, Vector2 Elbow, Vector2 Target)
{
    /// <summary>So far at least the line runs level, so that nobody takes it for one that comes out from behind the card.</summary>
    private const float Level = 24;

    /// <summary>The line starts under its card, so that no gap shows.</summary>
    private const float Inset = 3;

    /// <summary>
    /// It leaves the card level at the side that looks to the target, and turns towards that past the wider cards of the same column. Where
    /// there is no room for that, or another card, it takes the shortest way.
    /// </summary>
    /// <param name="cards">All that there are; its own may be among them.</param>
    public static TagPath From(Rect card, Vector2 target, ReadOnlySpan<Rect> cards)
    {
        bool isAtRight = target.X > card.Center.X;
        float edge = isAtRight ? card.Max.X : card.X, reach = edge;
        foreach (Rect other in cards)
        {
            if (other.X <= edge && edge <= other.Max.X)
            {
                reach = isAtRight ? Math.Max(reach, other.Max.X) : Math.Min(reach, other.X);
            }
        }

        var inset = new Vector2(Inset);
        Vector2 start = Vector2.Clamp(target, card.Min + inset, card.Max - inset);
        var shortest = new TagPath(start, start, target);
        foreach (float turn in (ReadOnlySpan<float>)[reach, edge])
        {
            float elbow = isAtRight ? turn + Level : turn - Level;
            var way = new TagPath(new(edge + (isAtRight ? -Inset : Inset), card.Center.Y), new(elbow, card.Center.Y), target);
            if ((target.X - elbow) * (isAtRight ? 1 : -1) > Level && way.IsClearOf(card, cards))
            {
                return way;
            }
        }

        return shortest;
    }

    private bool IsClearOf(Rect own, ReadOnlySpan<Rect> cards)
    {
        foreach (Rect card in cards)
        {
            if (card != own && PassesUnder(card))
            {
                return false;
            }
        }

        return true;
    }

    public bool Crosses(TagPath other) =>
        Cross(Start, Elbow, other.Start, other.Elbow) || Cross(Start, Elbow, other.Elbow, other.Target)
        || Cross(Elbow, Target, other.Start, other.Elbow) || Cross(Elbow, Target, other.Elbow, other.Target);

    public bool PassesUnder(Rect card) => PassesUnder(Start, Elbow, card) || PassesUnder(Elbow, Target, card);

    /// <summary>Whether somebody could take the point for the end of this line.</summary>
    public bool PassesBy(Vector2 point, float distance) =>
        Distance(Start, Elbow, point) < distance || Distance(Elbow, Target, point) < distance;

    private static bool Cross(Vector2 from, Vector2 to, Vector2 otherFrom, Vector2 otherTo) =>
        Side(from, to, otherFrom) * Side(from, to, otherTo) < 0 && Side(otherFrom, otherTo, from) * Side(otherFrom, otherTo, to) < 0;

    private static int Side(Vector2 from, Vector2 to, Vector2 point)
    {
        (Vector2 way, Vector2 there) = (to - from, point - from);
        return MathF.Sign(way.X * there.Y - way.Y * there.X);
    }

    private static float Distance(Vector2 from, Vector2 to, Vector2 point)
    {
        Vector2 way = to - from;
        float share = way == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(point - from, way) / way.LengthSquared(), 0, 1);
        return Vector2.Distance(from + share * way, point);
    }

    // What is left of the stretch between the card's left and right edges, and of that between the lower and upper one.
    private static bool PassesUnder(Vector2 from, Vector2 to, Rect card)
    {
        (float start, float end) = (0, 1);
        for (int axis = 0; axis < 2; axis++)
        {
            float way = to[axis] - from[axis];
            if (way == 0)
            {
                if (from[axis] <= card.Min[axis] || from[axis] >= card.Max[axis])
                {
                    return false;
                }

                continue;
            }

            (float one, float other) = ((card.Min[axis] - from[axis]) / way, (card.Max[axis] - from[axis]) / way);
            (start, end) = (Math.Max(start, Math.Min(one, other)), Math.Min(end, Math.Max(one, other)));
        }

        return start < end;
    }
}
