namespace Orvalis.InfoPanel;

/// <summary>
/// Where the body stands in the window. <see cref="For"/> is the one place that decides it, from nothing but what was asked for, the
/// room that is left, and where it stands now.
/// </summary>
/// <param name="Target">The pixel at which the camera's target shows.</param>
/// <param name="Spread">How many times more than usual the lens takes in.</param>
public readonly record struct BodyPlace(Vector2 Target, float Spread)
{
    public const float LeastSpread = 0.8f, MostSpread = 4;

    /// <summary>Of what is being looked at, so much may be hidden: the corners of its box are empty.</summary>
    private const float BearableShare = 0.1f;

    /// <summary>Likewise, of what a view opens with.</summary>
    private const float BearableShareOnArrival = 0.01f;

    /// <summary>Who sees this much of a whole figure is to see all of it. Who sees less looks at some part.</summary>
    private const float LeastShareOfFigure = 0.6f;

    /// <summary>Who sees a thing as large as this share of the window has asked for it, not for the figure around it.</summary>
    private const float LeastShareOfThing = 0.5f;

    /// <summary>In pixels.</summary>
    private const float LeastWay = 1;

    private const int MostSteps = 8;

    /// <summary>Of the room, for a whole figure.</summary>
    private const float FigureShare = 0.96f;

    /// <summary>Of the room on an upright phone, for the thing with which a view opens.</summary>
    private const float ThingShare = 0.75f;

    /// <summary>What was asked for shows clear of the panels, and whole if it fits. What is being looked at moves no further than needed.</summary>
    public static BodyPlace For(Asked asked, FreeArea room, BodyPlace now)
    {
        room = room with
        {
            IsForThing = asked.Thing is not null && !IsFigureAsked(asked, room.Between.Size),
            IsForSlim = !room.IsOnPhone && asked.View is { } view && room.IsSlim(view.Size, asked.IsFigure),
        };

        // Nobody can be looking at what the window does not show. For what it cannot show, nothing moves.
        bool isPushedOut = (asked.Thing ?? asked.View) is { } thing && !now.Showing(thing).Overlaps(room.Between)
            && Arranged(asked, room, now.Spread).Showing(thing).Overlaps(room.Between);
        Hold hold = isPushedOut && asked.Hold == Hold.Picture ? Hold.Size : asked.Hold;
        BodyPlace place = hold switch
        {
            Hold.Picture => now,
            Hold.Size => Arranged(asked, room, now.Spread),
            _ => Arranged(asked, room, null),
        };
        if (hold == Hold.Nothing)
        {
            place = place.BroughtIn(place.WayIntoSight(asked, room), room);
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

    private static BodyPlace Arranged(Asked asked, FreeArea room, float? spread)
    {
        var middle = new BodyPlace(room.Rect.Center, spread ?? 1);

        // From near by, the view reaches behind the camera and has no box.
        if ((asked.View ?? asked.Thing) is not { } view)
        {
            return middle;
        }

        if (asked.IsExhibit && room.Corner is { } corner)
        {
            return middle.Moved(room.WayOutOfCorner(middle.Showing(view), corner));
        }

        if (!room.IsOnPhone)
        {
            return middle;
        }

        // A phone's window is far from the square for which views are framed, so the lens takes in more or less than they ask for.
        bool isFigure = IsFigureAsked(asked, room.Between.Size);
        FreeArea forView = isFigure && view.Height > view.Width ? room.BelowNavigation() : room;
        if (spread is null)
        {
            float least = isFigure ? forView.ShareTaken(view.Size) / FigureShare
                : MathF.Max(SpreadForThing(room, asked.Thing), asked.Whole is { Size: var whole } ? room.ShareTaken(whole) : 0);
            middle = middle with { Spread = MathF.Min(SpreadForAll(forView, view, least), MostSpread) };
        }

        Rect all = middle.Showing(view);
        return isFigure || (room.IsUprightPhone && (asked.Thing is null || room.ShareTaken(all.Size) <= 1))
            ? middle.BroughtIn(forView.WayIn(all), room)
            : middle;
    }

    private static bool IsFigureAsked(Asked asked, Vector2 window) =>
        asked is { IsFigure: true, View: { } figure }
        && ShareOf(window, figure.Size * LeastShareOfFigure) <= 1
        && (asked.Thing is not { } thing || ShareOf(window, thing.Size) < LeastShareOfThing);

    private static float ShareOf(Vector2 window, Vector2 size) => Math.Max(size.X / window.X, size.Y / window.Y);

    // An upright phone shows more than a view was framed for, but under a box that opens with the view, or lying on its table, a
    // whole body must be smaller. On its side a phone has no bars above and below the body, which leaves it more height.
    private static float SpreadForAll(FreeArea room, Rect all, float least) =>
        MathF.Max(least, room.IsUprightPhone ? room.TimesTooLarge(all) : LeastSpread);

    // A structure that was found is seen from so near that it fills a wide window; a phone would cut it off.
    private static float SpreadForThing(FreeArea room, Rect? thing) =>
        thing is { Size: var size } ? Math.Clamp(room.ShareTaken(size) / ThingShare, 1, MostSpread) : 1;

    private BodyPlace Moved(Vector2 way) => this with { Target = Target + way };

    // What is too far from the target for that needs a flight: the lens could only show it from a slant, and nothing beside it.
    private BodyPlace BroughtIn(Vector2 way, FreeArea room) => room.Between.Contains(Target + way) ? Moved(way) : this;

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
        Rect wanted = canShowWhole && room.HiddenShare(shown) > BearableShare ? shown : spot;
        if (room.HiddenShare(wanted) <= BearableShare)
        {
            return Vector2.Zero;
        }

        // Without such a spot, the rest of the body must not leave the window for it.
        Vector2 way = room.WayOut(wanted);
        way = asked.Spot is null ? way : room.PastButtons(way, spot);
        return room.Between.Contains(wanted.Center) ? way : Vector2.Clamp(room.Rect.Center - Target, way, Vector2.Zero);
    }
}
