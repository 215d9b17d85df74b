namespace Orvalis.Overlays;

/// <summary>
/// What is wrong with an arrangement of labels, as one number: how far they stand from what they name, what they cover, and above all
/// where somebody who follows a line would come to a wrong name.
/// </summary>
/// <param name="panels">What else lies over the body.</param>
/// <param name="pinned">Labels that stay where they are.</param>
/// <param name="look">How much of what is looked at a card would cover there.</param>
/// <param name="shareOfSubject">How much of what is asked for a card would cover there, from 0 to 1.</param>
internal sealed class TagCost(
    IReadOnlyList<Rect> panels, IReadOnlyList<PlacedTag> pinned, Func<Rect, float> look, Func<Rect, float> shareOfSubject)
{
    /// <summary>In canvas units: so much farther a label would go to mend one of them.</summary>
    public const double OnPanel = 1e7;

    private const double OnDot = 3e6, UnderCard = 2e6, Crossing = 1e6, ThroughDot = 1e6, UnderPanel = 1e6, NearDot = 2000, OutOfOrder = 300;

    /// <summary>From here on somebody would read a wrong name.</summary>
    public const double Misleading = Crossing;

    /// <summary>Of what is asked for. Where all cards together would cover more, it could go unnoticed.</summary>
    public const float MostCovered = 0.06f;

    /// <summary>So near to a dot, a card or another line seems to belong to it.</summary>
    private const float Hair = 8;

    /// <summary>A line that comes so near to a dot on its way to another makes one look twice.</summary>
    private const float Near = 24;

    /// <summary>What a line needs at least to be seen between a card and its dot.</summary>
    private const float LeastOfLine = 40;

    /// <summary>Arrangements, and labels whose lines have been compared with all others: the work that has been done so far.</summary>
    public int Compared { get; private set; }

    /// <param name="limit">From here on it does not matter how much.</param>
    /// <param name="moved">The label with which something is most likely wrong.</param>
    public double Of(ReadOnlySpan<PlacedTag> labels, double limit = double.PositiveInfinity, int moved = 0)
    {
        Compared++;
        int count = labels.Length + pinned.Count;
        Span<PlacedTag> all = count <= 64 ? stackalloc PlacedTag[count] : new PlacedTag[count];
        Span<Rect> cards = count <= 64 ? stackalloc Rect[count] : new Rect[count];
        Span<TagPath> paths = count <= 64 ? stackalloc TagPath[count] : new TagPath[count];
        labels.CopyTo(all);
        for (int index = 0; index < count; index++)
        {
            all[index] = index < labels.Length ? labels[index] : pinned[index - labels.Length];
            cards[index] = all[index].Card;
        }

        double cost = CostOfCards(all, cards, labels.Length);
        if (cost >= limit)
        {
            return cost;
        }

        for (int index = 0; index < count; index++)
        {
            paths[index] = TagPath.From(cards[index], all[index].Target, cards);
        }

        for (int turn = 0; turn < count && cost < limit; turn++)
        {
            Compared++;
            int one = (moved + turn) % count;
            if (one < labels.Length)
            {
                foreach (Rect panel in panels)
                {
                    cost += paths[one].PassesUnder(panel) && !panel.Contains(all[one].Target) ? UnderPanel : 0;
                }
            }

            for (int other = 0; other < count; other++)
            {
                if (one != other && (one < labels.Length || other < labels.Length))
                {
                    cost += (paths[one].PassesUnder(cards[other]) ? UnderCard : 0)
                        + (paths[one].PassesBy(all[other].Target, Hair) ? ThroughDot
                            : paths[one].PassesBy(all[other].Target, Near) ? NearDot : 0)
                        + (paths[one].PassesBy(paths[other].Elbow, Hair) ? Crossing : 0)
                        + (one < other && paths[one].Crosses(paths[other]) ? Crossing : 0);
                }
            }
        }

        return cost;
    }

    /// <summary>Without their lines.</summary>
    /// <param name="own">So many are placed, and the others pinned.</param>
    private double CostOfCards(ReadOnlySpan<PlacedTag> all, ReadOnlySpan<Rect> cards, int own)
    {
        double cost = 0;
        float covered = 0;
        for (int one = 0; one < own; one++)
        {
            cost += OfOne(all[one]);
            covered += shareOfSubject(cards[one]);
            Rect around = cards[one].Grown(Hair);
            for (int other = 0; other < all.Length; other++)
            {
                if (one != other)
                {
                    cost += (around.Contains(all[other].Target) ? OnDot : 0)
                        + (other >= own && cards[other].Grown(Hair).Contains(all[one].Target) ? OnDot : 0);
                    if (one < other)
                    {
                        cost += (around.Overlaps(cards[other]) ? OnPanel : 0) + (AreOutOfOrder(all[one], all[other]) ? OutOfOrder : 0);
                    }
                }
            }
        }

        return cost + (covered > MostCovered ? Misleading * (1 + covered) : 0);
    }

    /// <summary>What a place costs whatever the others do.</summary>
    public double OfOne(PlacedTag label)
    {
        double cost = look(label.Card) + Vector2.Distance(label.Card.Center, label.Target)
            + CostOfLine(Vector2.Distance(label.Target, Vector2.Clamp(label.Target, label.Card.Min, label.Card.Max)));
        foreach (Rect panel in panels)
        {
            cost += panel.Overlaps(label.Card) ? OnPanel : 0;
        }

        return cost;
    }

    /// <summary>A card that hides its own dot says as little as one behind a panel.</summary>
    private static double CostOfLine(float length) =>
        length < Hair ? OnPanel : length < LeastOfLine ? OnDot * (2 - length / LeastOfLine) : 0;

    private static bool AreOutOfOrder(PlacedTag one, PlacedTag other) =>
        one.Card.X < other.Card.Max.X && other.Card.X < one.Card.Max.X
        && (one.Card.Center.Y - other.Card.Center.Y) * (one.Target.Y - other.Target.Y) < 0;
}
