namespace Orvalis.InfoPanel;

/// <summary>The part of the window that bars and panels leave to the body, in pixels.</summary>
/// <param name="Between">What the bars and the tray leave.</param>
/// <param name="Panel">The info box where it comes to rest; none while it is away.</param>
/// <param name="Card">A note on a phone.</param>
public readonly partial record struct FreeArea(Rect Between, Rect? Panel, Rect? Card = null)
{
    /// <summary>Of what is being looked at, so much may be hidden: the corners of its box are empty.</summary>
    public const float BearableShare = 0.1f;

    /// <summary>Of the shorter side: how far from the box a selection is brought.</summary>
    private const float ClearanceShare = 0.04f;

    /// <summary>In pixels.</summary>
    private const float Hair = 0.5f;

    /// <summary>Something may be longer than the room by this share and still be brought into its middle.</summary>
    private const float EmptyCornersShare = 0.12f;

    /// <summary>Of a standing figure's height.</summary>
    private const float HalfHeadWidth = 0.06f;

    /// <summary>A card that leaves less than this has the body behind it.</summary>
    private const float LeastShareBesideCard = 0.1f;

    /// <summary>What somebody has written, or drawn, counts for more than the body around it.</summary>
    private const float WeightOfLabels = 4;

    /// <summary>Of a strip's width.</summary>
    private const float MostUsableLength = 2;

    /// <summary>Views are framed for a window that is far from a phone's.</summary>
    public bool IsOnPhone { get; init; }

    /// <summary>In a large window it lies over the body, but not over what was asked for.</summary>
    public Rect? Note { get; init; }

    /// <summary>What the info box takes in the upper right corner beside an exhibit; none while it need not care.</summary>
    public Vector2? Corner { get; init; }

    /// <summary>On a phone, the buttons for back and forward at their full width.</summary>
    public Rect? Navigation { get; init; }

    /// <summary>At the edges, and so small that only a tapped spot has to be clear of them.</summary>
    public IReadOnlyList<Rect> Buttons { get; init; } = [];

    /// <summary>The size of what is to show whole; none while that does not matter.</summary>
    public Vector2 Subject { get; init; }

    /// <summary>
    /// Where the body stands: the largest part, of which a strip counts only for so much of its length as a body can use. What is slim has
    /// more of one beside the box.
    /// </summary>
    public Rect Rect => IsBesideCard ? LargestBeside(Wall, Card) : LargestBeside(Wall);

    /// <summary>Whether the card leaves the body a place beside it, or else on it.</summary>
    public bool IsBesideCard => Card is not null && UseOf(LargestBeside(Wall, Card)) >= LeastShareBesideCard * UseOf(Between);

    /// <summary>What makes way for the box goes far down, where nobody looks for it once the box has gone.</summary>
    public bool IsUpright => Between.Height > Between.Width;

    public bool IsUprightPhone => IsOnPhone && IsUpright;

    // In a wide window a low box is going to grow, and must not push the body aside then.
    private Rect? Wall => Panel is { } panel && !IsUpright ? Rect.Between(panel.Min with { Y = MathF.Min(panel.Y, Between.Y) }, panel.Max) : Panel;

    /// <summary>In an upright window the body may have more room below the box than beside it.</summary>
    public bool IsBelowPanel => Panel is { } panel && Rect.Max.Y <= panel.Y;

    /// <summary>For a standing figure whose head would be behind the buttons for back and forward.</summary>
    public FreeArea BelowNavigation() =>
        !IsUprightPhone && Navigation is { } bar && bar.Max.X > Rect.Center.X - HalfHeadWidth * Between.Height
            ? this with { Between = Rect.Between(Between.Min, Between.Max with { Y = MathF.Min(Between.Max.Y, bar.Y) }) }
            : this;

    /// <summary>How much of what would show of something lies behind the box, from 0 to 1.</summary>
    public float HiddenShare(Rect onScreen)
    {
        Rect seen = Common(onScreen, Between);
        Rect hidden = Common(seen, Panel ?? default);
        return hidden.Width * hidden.Height is > 0 and var area ? area / (seen.Width * seen.Height) : 0;
    }

    /// <summary>How much of something does not show, from 0 to 1: it lies behind the box or outside the window.</summary>
    public float ShareOutOfSight(Rect onScreen)
    {
        Rect seen = Common(onScreen, Between);
        return 1 - seen.Width * seen.Height * (1 - HiddenShare(onScreen)) / MathF.Max(1, onScreen.Width * onScreen.Height);
    }

    /// <summary>Neither panel nor button lies over that pixel.</summary>
    public bool Shows(Vector2 pixel) =>
        Between.Contains(pixel) && Panel?.Contains(pixel) != true && !Buttons.Any(button => button.Contains(pixel));

    /// <summary>Whether something could show beside or below the box. The other way, the window cuts it off with or without one.</summary>
    public bool HasRoomFor(Rect onScreen) => IsBelowPanel ? onScreen.Height <= Rect.Height : onScreen.Width <= Rect.Width;

    /// <summary>Whether all of something shows where the body stands. What fills the room may be rounded to a hair more.</summary>
    public bool Holds(Rect onScreen)
    {
        (Vector2 beforeMin, Vector2 beyondMax) = (Rect.Min - onScreen.Min, onScreen.Max - Rect.Max);
        return MathF.Max(MathF.Max(beforeMin.X, beforeMin.Y), MathF.Max(beyondMax.X, beyondMax.Y)) < Hair;
    }

    /// <summary>The least way that brings something clear of the box; what is too large for that goes to the middle.</summary>
    public Vector2 WayOut(Rect onScreen)
    {
        Rect room = Rect;
        float clearance = ClearanceShare * Math.Min(Between.Width, Between.Height);
        Vector2 way = Vector2.Max(room.Max - onScreen.Max - new Vector2(clearance), room.Center - onScreen.Center);
        way = Vector2.Min(way, Vector2.Zero);
        return IsBelowPanel ? way with { X = 0 } : way with { Y = 0 };
    }

    /// <summary>The same way, and on from there by the least that is needed if a button covers something at its end.</summary>
    public Vector2 PastButtons(Vector2 way, Rect onScreen)
    {
        Rect end = Moved(onScreen, way);
        if (Buttons.Where(end.Overlaps).Cast<Rect?>().FirstOrDefault() is not { } button)
        {
            return way;
        }

        Vector2 up = button.Max - end.Min + Vector2.One, down = button.Min - end.Max - Vector2.One;
        Vector2[] rests = [new(up.X, 0), new(0, up.Y), new(0, down.Y), new(down.X, 0)];
        FreeArea room = this;
        return way + rests.Where(rest => room.IsClear(Moved(end, rest))).OrderBy(rest => rest.Length()).FirstOrDefault();
    }

    /// <summary>The least way that brings all of something into the room; along a side far longer than the room's, none.</summary>
    public Vector2 WayIn(Rect onScreen)
    {
        float clearance = ClearanceShare * Math.Min(Between.Width, Between.Height);
        return new Vector2(
            WayIn(Rect.Width, Rect.Center.X - onScreen.Center.X, onScreen.Width, clearance),
            WayIn(Rect.Height, Rect.Center.Y - onScreen.Center.Y, onScreen.Height, clearance));
    }

    /// <summary>By the side for which there is less room; above 1, something does not fit in.</summary>
    public float ShareTaken(Vector2 size) => Math.Max(size.X / Rect.Width, size.Y / Rect.Height);

    public float ShareOfWindow(Vector2 size) => Math.Max(size.X / Between.Width, size.Y / Between.Height);

    /// <summary>Left or down, as far as there is room, out of a box of that size in the upper right corner.</summary>
    public Vector2 WayOutOfCorner(Rect onScreen, Vector2 box)
    {
        Vector2 covered = Vector2.Max(Vector2.Zero, onScreen.Max - (Between.Max - box));
        Vector2 room = Vector2.Max(Vector2.Zero, onScreen.Min - Between.Min - new Vector2(ClearanceShare * Between.Height));
        Vector2 way = Vector2.Min(covered, room), rest = covered - way;

        // What is round leaves its own corner free, so one direction will do where it nearly clears the box.
        // Beside a box that reaches down to its middle, nearly is not enough: there it is widest.
        bool isBoxAtMiddle = covered.Y > onScreen.Height / 2;
        bool isClearBeside = rest.X <= (isBoxAtMiddle ? 0 : onScreen.Width / 10), isClearBelow = rest.Y < onScreen.Height / 10;
        return isClearBelow && (!isClearBeside || way.Y <= way.X) ? new Vector2(0, -way.Y)
            : isClearBeside ? new Vector2(-way.X, 0)
            : -way;
    }

    /// <summary>The lower left corner of a card where it covers least of what is being looked at. The first is the most important.</summary>
    /// <param name="start">Where the handle of the tray ends.</param>
    /// <param name="labels">Even half a label tells nothing, so one that the card would touch counts whole.</param>
    public Vector2 PlaceForCard(Vector2 size, float start, IReadOnlyCollection<Rect> labels, params ReadOnlySpan<Rect?> lookedAt)
    {
        // A phone's box is tucked away for a card.
        float gap = ClearanceShare / 2 * Math.Min(Between.Width, Between.Height);
        float end = !IsOnPhone && Panel is { } panel ? panel.X : Between.Max.X;
        float top = Navigation is { } bar ? MathF.Min(bar.Y, Between.Max.Y) : Between.Max.Y;
        (float left, float right) = (MathF.Max(start, Between.X) + gap, end - size.X - gap);
        (float high, float low) = (top - size.Y - gap, Between.Y + gap);
        Vector2[] places = [new(left, high), new(right, high), new(left, low), new(right, low)];
        (Vector2 best, float least) = (places[0], float.PositiveInfinity);
        foreach (Vector2 place in places.AsSpan(0, right < left ? 1 : 4))
        {
            var card = Rect.At(place, size);
            float covered = WeightOfLabels * labels.Where(card.Overlaps).Sum(label => label.Width * label.Height), weight = 1;
            foreach (Rect? seen in lookedAt)
            {
                Rect common = Common(seen ?? default, card);
                covered += common.Width * common.Height * weight;
                weight /= 4;
            }

            (best, least) = covered < least ? (place, covered) : (best, least);
        }

        return best;
    }

    private static Rect Moved(Rect onScreen, Vector2 way) => Rect.Between(onScreen.Min + way, onScreen.Max + way);

    private bool IsClear(Rect onScreen) =>
        Between.Contains(onScreen.Min) && Between.Contains(onScreen.Max) && Panel?.Overlaps(onScreen) != true && !Buttons.Any(onScreen.Overlaps);

    private static float WayIn(float room, float toMiddle, float length, float clearance)
    {
        float spare = room - length, slack = Math.Max(0, spare / 2 - clearance);
        return spare < -room * EmptyCornersShare ? 0 : toMiddle - Math.Clamp(toMiddle, -slack, slack);
    }

    internal static Rect Common(Rect a, Rect b) =>
        a.Overlaps(b) ? Rect.Between(Vector2.Max(a.Min, b.Min), Vector2.Min(a.Max, b.Max)) : default;

    private static float UseOf(Rect room) =>
        Math.Min(room.Width, MostUsableLength * room.Height) * Math.Min(room.Height, MostUsableLength * room.Width);

    private static float UseFor(Vector2 subject, Rect room) =>
        UseOf(room) * (subject == default ? 1 : Math.Min(room.Width / subject.X, room.Height / subject.Y));

    private Rect LargestBeside(params ReadOnlySpan<Rect?> panels)
    {
        List<Vector2> starts = [Between.Min], ends = [Between.Max];
        foreach (Rect? panel in panels)
        {
            if (panel is { } taken)
            {
                starts.Add(Vector2.Max(Between.Min, taken.Max));
                ends.Add(Vector2.Min(Between.Max, taken.Min));
            }
        }

        Rect best = default;
        foreach ((Vector2 left, Vector2 low) in starts.SelectMany(_ => starts, (x, y) => (x, y)))
        {
            foreach ((Vector2 right, Vector2 high) in ends.SelectMany(_ => ends, (x, y) => (x, y)))
            {
                var room = new Rect(left.X, low.Y, right.X - left.X, high.Y - low.Y);
                if (room is { Width: > 0, Height: > 0 } && UseFor(Subject, room) > UseFor(Subject, best) && !IsCovered(room, panels))
                {
                    best = room;
                }
            }
        }

        return best;
    }

    private static bool IsCovered(Rect room, ReadOnlySpan<Rect?> panels)
    {
        foreach (Rect? panel in panels)
        {
            // A side that was computed from the panel's own may lie a hair within it.
            if (Common(room, panel ?? default) is { Width: > 0.5f, Height: > 0.5f })
            {
                return true;
            }
        }

        return false;
    }
}
