namespace Orvalis.Overlays;

/// <summary>A card and the point that it names, in canvas units.</summary>
public readonly record struct PlacedTag(Rect Card, Vector2 Target)
{
    public PlacedTag At(Vector2 place) => this with { Card = Rect.At(place, Card.Size) };
}

/// <summary>
/// Finds places for labels so that whoever follows a line comes from a name to what it names. The same labels over the same picture
/// always get the same places.
/// </summary>
/// <param name="panels">What else lies over the body.</param>
/// <param name="pinned">Labels that stay where they are.</param>
/// <param name="look">How much of what is looked at a card would cover there.</param>
public sealed class TagLayout(TagArea area, IReadOnlyList<Rect> panels, IReadOnlyList<PlacedTag> pinned, Func<Rect, float> look)
{
    /// <summary>Between the places that are tried beside the body.</summary>
    private const float Step = 24;

    private const float ColumnStep = 60;

    private const int MostRounds = 6;

    /// <summary>Of arrangements that mislead nobody, so many are compared.</summary>
    private const int EnoughArrangements = 6;

    /// <summary>Nobody can read more at once, and to find good places for them would hold the window up.</summary>
    public const int MostArranged = 16;

    /// <summary>
    /// Of labels in the arrangements that are tried: where many share a small room, no search finds a good place for all, and a longer one
    /// would hold the window up.
    /// </summary>
    private const int MostTried = 200_000;

    /// <summary>From a dot to a card that stands next to it.</summary>
    private const float Beside = 80;

    /// <summary>How much of what is asked for a card would cover there, from 0 to 1.</summary>
    public Func<Rect, float> ShareOfSubject { get; init; } = _ => 0;

    private TagCost Cost => field ??= new(panels, pinned, look, ShareOfSubject);

    /// <summary>What is left beside a panel that takes the whole height, as that of a slice does.</summary>
    private Rect Free { get; } = panels.Aggregate(area.Free, (free, panel) =>
        panel.X <= free.X && panel.Max.X > free.X && panel.Y <= free.Y && panel.Max.Y >= free.Max.Y
            ? Rect.Between(new Vector2(panel.Max.X, free.Y), free.Max) : free);

    private bool IsTired => Cost.Compared > MostTried;

    /// <summary>In the free places from the top left down, as they point from top to bottom; beside the body where a line would mislead.</summary>
    /// <param name="start">Where the left column begins, for a card of that size.</param>
    public PlacedTag[] InColumn(PlacedTag[] labels, Func<Vector2, Vector2> start) =>
        Stack(labels, start, []) is { } column && Cost.Of(column) < TagCost.Misleading ? column
        : BesideBody(labels, TagColumns.SideGap) is var beside && Cost.Of(beside) < TagCost.OnPanel ? beside
        : Cascade(labels, start);

    /// <summary>
    /// As many as fit beside the body so that nobody reads a wrong name. The last one was added last, and is among them unless there is
    /// only a strip that is too narrow for it, or it would cover something else that is asked for.
    /// </summary>
    /// <param name="isLastAskedFor">The last one names that itself.</param>
    public (int[] Staying, PlacedTag[] Placed) AsManyAsFit(PlacedTag[] labels, bool isLastAskedFor)
    {
        PlacedTag[] BesideEachOther(int[] some) => BesideBody([.. some.Select(index => labels[index])]);
        PlacedTag[] placed = BesideBody(labels);
        if (WithoutRoom(placed) is not { Count: > 0 } waiting)
        {
            return InSight([.. Enumerable.Range(0, labels.Length)], placed);
        }

        int[] staying = [.. Enumerable.Range(0, labels.Length).Except(waiting)];
        placed = [.. staying.Select(index => placed[index])];
        placed = BesideEachOther(staying) is var anew && Cost.Of(anew) < Cost.Of(placed) ? anew : placed;

        // They were left out of an arrangement that was bad for all. In a better one there may be room for some.
        foreach (int index in labels.Length <= MostArranged ? waiting.Reverse() : [])
        {
            if (IsTired)
            {
                break;
            }

            int[] more = [.. staying.Append(index).Order()];
            if (BesideEachOther(more) is var together && Cost.Of(together) < TagCost.Misleading)
            {
                (staying, placed) = (more, together);
            }
        }

        return InSight(staying, placed);

        (int[], PlacedTag[]) InSight(int[] some, PlacedTag[] where) =>
            where is [var last] && (Cost.Of(where) >= TagCost.OnPanel || (!isLastAskedFor && ShareOfSubject(last.Card) > TagCost.MostCovered))
                ? ([], []) : (some, where);
    }

    /// <summary>Which of them have to wait for more room, so that nobody reads a wrong name. The last one was added last, and stays.</summary>
    public IReadOnlyCollection<int> WithoutRoom(PlacedTag[] placed)
    {
        List<int> staying = [.. Enumerable.Range(0, placed.Length).TakeLast(MostArranged)];
        double CostWithout(int left) => Cost.Of([.. staying.Where(index => index != left).Select(index => placed[index])]);
        while (staying.Count > 1 && CostWithout(-1) >= TagCost.Misleading)
        {
            staying.Remove(staying.SkipLast(1).MinBy(CostWithout));
        }

        return [.. Enumerable.Range(0, placed.Length).Except(staying)];
    }

    /// <summary>Where they cover least and are nearest to what they name.</summary>
    /// <param name="sideGap">Between cards and the sides of the free area.</param>
    public PlacedTag[] BesideBody(PlacedTag[] labels, float sideGap = Space.Tight)
    {
        if (labels.Length > MostArranged)
        {
            return Cascade(labels, size => TagColumns.DefaultPlace(area, size));
        }

        PlacedTag[] best = labels;
        double least = double.PositiveInfinity;
        foreach ((int tries, PlacedTag[] placed) in
            InTurn(labels, sideGap).Concat(ColumnPairs(labels, sideGap)).OrderBy(placed => Cost.Of(placed)).Index())
        {
            if (Settle(placed, sideGap) is var cost && cost < least)
            {
                (best, least) = (placed, cost);
            }

            if (IsTired || (least < TagCost.Misleading && tries >= EnoughArrangements))
            {
                break;
            }
        }

        return best;
    }

    /// <summary>One after the other goes where it is best beside those before it, and each in turn is the first.</summary>
    private IEnumerable<PlacedTag[]> InTurn(PlacedTag[] labels, float sideGap)
    {
        int[] order = [.. Enumerable.Range(0, labels.Length).OrderBy(index => labels[index].Target.Y)];
        for (int first = 0; first < order.Length; first++)
        {
            int[] turns = [.. order[first..], .. order[..first]];
            PlacedTag[] placed =
                Array.ConvertAll(turns, index => labels[index].At(area.Inside(labels[index].Target, labels[index].Card.Size)));
            for (int index = 0; index < placed.Length; index++)
            {
                MoveToBest(placed.AsSpan(0, index + 1), index, double.PositiveInfinity, sideGap);
            }

            Array.Sort(turns, placed);
            yield return placed;
        }
    }

    /// <summary>A column at the left and one at the right, for each number of those that point farthest to the right.</summary>
    private IEnumerable<PlacedTag[]> ColumnPairs(PlacedTag[] labels, float sideGap)
    {
        int[] fromRight = [.. Enumerable.Range(0, labels.Length).OrderByDescending(index => labels[index].Target.X)];
        for (int count = 0; count <= labels.Length; count++)
        {
            PlacedTag[] left = BestColumn([.. fromRight[count..].Select(index => labels[index])], sideGap, isAtRight: false, []);
            PlacedTag[] right = BestColumn([.. fromRight[..count].Select(index => labels[index])], sideGap, isAtRight: true, left);
            if (left.Length + right.Length == labels.Length)
            {
                PlacedTag[] placed = [.. left, .. right];
                Array.Sort([.. fromRight[count..], .. fromRight[..count]], placed);
                yield return placed;
            }
        }
    }

    /// <returns>Nothing if they do not fit.</returns>
    private PlacedTag[] BestColumn(PlacedTag[] labels, float sideGap, bool isAtRight, PlacedTag[] others)
    {
        Rect free = Free;
        PlacedTag[] best = [];
        double least = double.PositiveInfinity;
        for (float top = free.Max.Y - Space.Tight; top > free.Y && labels.Length > 0; top -= ColumnStep)
        {
            float height = top;
            Vector2 Start(Vector2 size) => new(isAtRight ? free.Max.X - sideGap - size.X : free.X + sideGap, height - size.Y);
            if (Stack(labels, Start, others) is { } column && Cost.Of(column) is var cost && cost < least)
            {
                (best, least) = (column, cost);
            }
        }

        return best;
    }

    /// <returns>None if they do not fit.</returns>
    private PlacedTag[]? Stack(PlacedTag[] labels, Func<Vector2, Vector2> start, PlacedTag[] others)
    {
        int[] sorted = [.. Enumerable.Range(0, labels.Length).OrderByDescending(index => labels[index].Target.Y)];
        Rect[] taken = [.. panels, .. pinned.Concat(others).Select(label => label.Card)];
        PlacedTag[] placed = [.. labels];
        bool hasRoom = true;
        PathsIn(TagOrder.Untangled(sorted.Length, PathsIn));
        return hasRoom ? placed : null;

        TagPath[] PathsIn(int[] order)
        {
            List<Rect> filled = [.. taken];
            foreach (int index in order.Select(place => sorted[place]))
            {
                Vector2 size = labels[index].Card.Size;
                Vector2? place = TagColumns.InColumn(area, start(size), size, filled);
                hasRoom = place is not null;
                if (!hasRoom)
                {
                    return [];
                }

                placed[index] = labels[index].At(place!.Value);
                filled.Add(placed[index].Card);
            }

            Rect[] cards = [.. filled[taken.Length..]];
            return Array.ConvertAll(sorted, index => TagPath.From(placed[index].Card, placed[index].Target, cards));
        }
    }

    /// <summary>Each in turn goes where it is best, or exchanges places with another, until none gains by it.</summary>
    private double Settle(PlacedTag[] labels, float sideGap)
    {
        double cost = Cost.Of(labels);
        for (int round = 0; round < MostRounds; round++)
        {
            double before = cost;

            // Cards that only change places mend most lines that cross, and that is quickly tried.
            for (int index = 0; index < labels.Length; index++)
            {
                for (int other = 0; other < index && cost >= TagCost.Misleading; other++)
                {
                    cost = Exchange(labels, index, other, cost);
                }
            }

            for (int index = 0; index < labels.Length; index++)
            {
                cost = MoveToBest(labels, index, cost, sideGap);
            }

            // Whatever still misleads has a label to blame, which goes elsewhere together with another.
            for (int index = 0; index < labels.Length; index++)
            {
                for (int other = 0; other < labels.Length && !IsTired && cost >= TagCost.Misleading && IsToBlame(labels, index, cost); other++)
                {
                    cost = other == index ? cost : Exchange(labels, index, other, cost, sideGap);
                }
            }

            if (cost == before || IsTired)
            {
                break;
            }
        }

        return cost;
    }

    private bool IsToBlame(PlacedTag[] labels, int index, double cost) =>
        Cost.Of([.. labels.Where((_, other) => other != index)]) <= cost - TagCost.Misleading;

    /// <param name="sideGap">Given if both also go where they are best after that.</param>
    private double Exchange(PlacedTag[] labels, int one, int other, double least, float? sideGap = null)
    {
        (PlacedTag first, PlacedTag second) = (labels[one], labels[other]);
        labels[one] = first.At(area.Inside(second.Card.Center - first.Card.Size / 2, first.Card.Size));
        labels[other] = second.At(area.Inside(first.Card.Center - second.Card.Size / 2, second.Card.Size));
        double cost = Cost.Of(labels);
        cost = sideGap is { } gap ? MoveToBest(labels, other, MoveToBest(labels, one, cost, gap), gap) : cost;
        if (cost >= least)
        {
            (labels[one], labels[other]) = (first, second);
        }

        return Math.Min(cost, least);
    }

    private PlacedTag[] Cascade(PlacedTag[] labels, Func<Vector2, Vector2> start)
    {
        var columns = new TagColumns();
        List<Rect> taken = [.. panels, .. pinned.Select(label => label.Card)];
        return Array.ConvertAll(labels, label =>
        {
            Vector2 size = label.Card.Size;
            PlacedTag placed = label.At(area.Inside(columns.FreePlace(area, start(size), size, taken), size));
            taken.Add(placed.Card);
            return placed;
        });
    }

    private double MoveToBest(Span<PlacedTag> labels, int index, double least, float sideGap)
    {
        PlacedTag label = labels[index], best = label;
        double others = 0;
        for (int other = 0; other < labels.Length; other++)
        {
            others += other == index ? 0 : Cost.OfOne(labels[other]);
        }

        // The rest of what a place costs comes on top, so the first ones leave little to compare.
        foreach ((PlacedTag moved, double own) in Places(label, sideGap, alsoBesidePanels: least >= TagCost.Misleading)
            .Select(place => label.At(place)).Select(moved => (moved, Cost.OfOne(moved))).OrderBy(place => place.Item2))
        {
            if (others + own >= least - 1)
            {
                break;
            }

            labels[index] = moved;
            if (Cost.Of(labels, least - 1, index) is var cost && cost < least - 1)
            {
                (best, least) = (moved, cost);
            }
        }

        labels[index] = best;
        return least;
    }

    /// <summary>At both edges, and left and right of what the label names.</summary>
    /// <param name="alsoBesidePanels">Where those are not good enough.</param>
    private IEnumerable<Vector2> Places(PlacedTag label, float sideGap, bool alsoBesidePanels)
    {
        var gap = new Vector2(sideGap, Space.Tight);
        (Vector2 min, Vector2 max) = (Free.Min + gap, Free.Max - gap - label.Card.Size);
        Vector2[] beside = alsoBesidePanels ? [.. panels.SelectMany(panel => new[] { panel.Min - gap - label.Card.Size, panel.Max + gap })] : [];
        float[] columns =
        [
            min.X, Math.Max(min.X, max.X), label.Target.X - Beside - label.Card.Width, label.Target.X + Beside,
            .. beside.Select(place => place.X),
        ];
        int steps = Math.Max(0, (int)((max.Y - min.Y) / Step) + 1);
        float[] rows = [min.Y, .. Enumerable.Range(0, steps).Select(step => max.Y - Step * step), .. beside.Select(place => place.Y)];
        return from x in columns
               where x >= min.X && (x <= max.X || x == min.X)
               from y in rows
               where y >= min.Y && y <= max.Y
               select new Vector2(x, y);
    }
}
