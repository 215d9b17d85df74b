namespace Orvalis.InfoPanel;

/// <summary>
/// Where the body stands in the window. <see cref="For"/> is the one place that decides it, from nothing but what was asked for, the
/// room that is left, and where it stands now.
/// </summary>
/// <param name="Target">The pixel at which the camera's target shows.</param>
/// <param name="Spread">How many times more than usual the lens takes in.</param>
public readonly record struct BodyPlace(Vector2 Target, float Spread)
{
    /// <summary>Above the most, what lies at the edge would be drawn out.</summary>
    public const float LeastSpread = 0.8f, MostSpread = 4;

    /// <summary>Of the room, for what was asked for.</summary>
    private const float FilledShare = 0.94f;

    /// <summary>Likewise, of what was asked for.</summary>
    private const float BearableShareOnArrival = 0.01f;

    /// <summary>Who sees a thing as large as this share of the window has asked for it, not for the view around it.</summary>
    private const float LeastShareOfThing = 0.5f;

    /// <summary>What fills the room lies behind a button in its corner, and shows a little smaller beside that.</summary>
    private const float WiderForButton = 1.1f, MostForButton = 1.5f;

    /// <summary>In pixels.</summary>
    private const float LeastWay = 1;

    private const int MostSteps = 8;

    /// <summary>What was asked for shows whole and clear of the panels. What is being looked at moves no further than needed.</summary>
    public static BodyPlace For(Asked asked, FreeArea room, BodyPlace now)
    {
        BodyPlace place = asked.Hold switch
        {
            Hold.Picture => now,
            Hold.Size => Arranged(asked, room, now.Spread),
            _ => Arranged(asked, room, null),
        };

        // Nobody can be looking at what the window does not show. For what it cannot show, nothing moves.
        if ((asked.Thing ?? asked.View) is { } thing && asked.Hold == Hold.Picture && !now.Showing(thing).Overlaps(room.Between)
            && Arranged(asked, room, now.Spread) is var other && other.Showing(thing).Overlaps(room.Between))
        {
            place = other;
        }

        // More of the thing may come into the window on the way. Whoever comes back here later must not be sent on.
        for (int step = 0; step < MostSteps && place.WayOutFromPanel(asked, room) is var way && way.Length() > LeastWay; step++)
        {
            place = place.Moved(way);
        }

        return place;
    }

    /// <summary>Where something shows.</summary>
    public Rect Showing(Rect thing) => Rect.Between(Target + thing.Min / Spread, Target + thing.Max / Spread);

    /// <summary>The reverse of <see cref="Showing"/>.</summary>
    public Rect Shown(Rect seen) => Rect.Between((seen.Min - Target) * Spread, (seen.Max - Target) * Spread);

    /// <param name="spread">None for the one at which all of it shows, and as large as that allows.</param>
    private static BodyPlace Arranged(Asked asked, FreeArea room, float? spread)
    {
        BodyPlace place = ArrangedIn(room, asked, spread);
        return room.Note is { } note && asked.Thing is { } thing && place.Showing(thing).Overlaps(note)
            ? ArrangedIn(room with { Card = note, Note = null }, asked, spread)
            : place;
    }

    private static BodyPlace ArrangedIn(FreeArea room, Asked asked, float? spread)
    {
        bool isThing = asked.Thing is { } thing && room.ShareOfWindow(thing.Size) >= LeastShareOfThing;
        if ((isThing ? asked.Thing : asked.View ?? asked.Thing) is not { } subject)
        {
            return new BodyPlace(room.Rect.Center, spread ?? 1);
        }

        room = room with { Subject = subject.Size };
        room = asked.IsWhole && !isThing && subject.Height > subject.Width ? room.BelowNavigation() : room;

        // On its side a phone has no bars above and below a whole body, and upright it is higher than the square for which parts are framed.
        // Where all that is drawn fits in, none of it may be lost.
        bool comesNearer = !isThing && (asked.IsWhole
            ? !room.IsUpright
            : room.IsUprightPhone && asked.Thing is null && room.ShareTaken(asked.Drawn) > 1);
        float least = comesNearer ? LeastSpread : 1;
        var middle = new BodyPlace(room.Rect.Center, spread ?? Math.Clamp(room.ShareTaken(subject.Size) / FilledShare, least, MostSpread));
        if (asked.IsExhibit && room.Corner is { } corner && room.ShareTaken(middle.Showing(subject).Size) <= 1)
        {
            return middle.Beside(corner, asked, subject, room, mayShrink: spread is null).KeepingSpot(asked, room);
        }

        BodyPlace place = middle.BroughtIn(asked, subject, room);
        for (float wider = WiderForButton; spread is null && middle.MayShrink(wider) && place.IsBehindButton(asked, room); wider *= WiderForButton)
        {
            place = (middle with { Spread = middle.Spread * wider }).BroughtIn(asked, subject, room);
        }

        return place.KeepingSpot(asked, room);
    }

    // From close by, an exhibit may be too large for the room, and somebody goes on looking where he has tapped.
    private BodyPlace KeepingSpot(Asked asked, FreeArea room) =>
        asked is { IsExhibit: true, Spot: { } spot } && Showing(spot) is var seen && !room.Shows(seen.Center)
            ? BroughtIn(room.PastButtons(room.WayIn(seen), seen), room)
            : this;

    private BodyPlace Moved(Vector2 way) => this with { Target = Target + way };

    // What is too far from the target for that needs a flight: the lens could only show it from a slant, and nothing beside it.
    private BodyPlace BroughtIn(Vector2 way, FreeArea room) => room.Between.Contains(Target + way) ? Moved(way) : this;

    private BodyPlace BroughtIn(Asked asked, Rect subject, FreeArea room)
    {
        // A view was framed around its target, with room at the edges.
        BodyPlace place = subject == asked.Thing ? BroughtIn(room.WayIn(Showing(subject)), room) : Held(subject, room);
        return place.BroughtIn(place.WayIntoSight(asked, room), room);
    }

    private BodyPlace Held(Rect subject, FreeArea room) =>
        Showing(subject) is var shown && room.Holds(shown) ? this : BroughtIn(room.WayIn(shown), room);

    // A long text leaves little of the window, and a smaller picture shows what it speaks of.
    private BodyPlace Beside(Vector2 corner, Asked asked, Rect subject, FreeArea room, bool mayShrink)
    {
        var box = Rect.Between(room.Between.Max - corner, room.Between.Max);
        BodyPlace place = OutOfCorner(this);
        for (float wider = WiderForButton; mayShrink && MayShrink(wider) && asked.Thing is { } thing && place.Showing(thing).Overlaps(box);
            wider *= WiderForButton)
        {
            place = OutOfCorner(this with { Spread = Spread * wider });
        }

        return place;

        BodyPlace OutOfCorner(BodyPlace middle)
        {
            BodyPlace held = middle.Held(subject, room);
            return held.Moved(room.WayOutOfCorner(held.Showing(subject), corner));
        }
    }

    private bool MayShrink(float wider) => wider < MostForButton && Spread * wider <= MostSpread;

    // What stands right beside a button is not behind it by a rounding.
    private bool IsBehindButton(Asked asked, FreeArea room) =>
        (asked.Thing ?? (asked.IsAlone ? asked.View : null)) is { } thing && room.Buttons.Any(Showing(thing).Grown(-LeastWay).Overlaps);

    private Vector2 WayIntoSight(Asked asked, FreeArea room)
    {
        if (asked.Thing is not { } thing)
        {
            return Vector2.Zero;
        }

        Rect shown = Showing(thing);
        return room.PastButtons(room.ShareOutOfSight(shown) > BearableShareOnArrival ? room.WayIn(shown) : Vector2.Zero, shown);
    }

    private Vector2 WayOutFromPanel(Asked asked, FreeArea room)
    {
        if ((asked.Thing ?? asked.Spot) is not { } thing)
        {
            return Vector2.Zero;
        }

        // An exhibit keeps clear of that corner, but for a spot that somebody has tapped from close by.
        if (room is { Panel: null, Corner: { } corner })
        {
            return asked.Spot is { } exact ? room.WayOutOfCorner(Showing(exact), corner) : Vector2.Zero;
        }

        // What does not fit, or lies mostly outside the window, cannot show whole: there the tapped spot must do.
        Rect shown = Showing(thing);
        bool canShowWhole = room.HasRoomFor(shown) && room.Between.Contains(shown.Center);
        Rect spot = asked.Spot is { } tapped ? Showing(tapped) : shown;
        float hidden = MathF.Min(room.HiddenShare(shown), ShareOfPointsHidden(asked, room));
        Rect wanted = canShowWhole && hidden > FreeArea.BearableShare ? shown : spot;
        if ((wanted == shown ? hidden : room.HiddenShare(wanted)) <= FreeArea.BearableShare)
        {
            return Vector2.Zero;
        }

        // Without such a spot, the rest of the body must not leave the window for it.
        Vector2 way = room.WayOut(wanted);
        way = asked.Spot is null ? way : room.PastButtons(way, spot);
        return room.Between.Contains(wanted.Center) ? way : Vector2.Clamp(room.Rect.Center - Target, way, Vector2.Zero);
    }

    private float ShareOfPointsHidden(Asked asked, FreeArea room)
    {
        BodyPlace place = this;
        Vector2[] seen = [.. asked.Points.Select(point => place.Target + point / place.Spread).Where(room.Between.Contains)];
        return seen.Length == 0 ? 1 : seen.Count(point => room.Panel?.Contains(point) == true) / (float)seen.Length;
    }
}
