using Orvalis.InfoPanel;

namespace Orvalis.Tests.InfoPanel;

public sealed class BodyPlaceTests
{
    private static readonly FreeArea Desk = new(Rect.Between(new(0, 50), new(1280, 750)), Rect.Between(new(980, 200), new(1280, 750)));

    private static readonly FreeArea Upright =
        new(Rect.Between(new(0, 78), new(420, 790)), Rect.Between(new(131, 411), new(420, 790))) { IsOnPhone = true };

    private static readonly FreeArea BesideHandle = new(Rect.Between(default, new(420, 790)), Rect.Between(new(150, 100), new(420, 790)))
    {
        IsOnPhone = true,
        Buttons = [Rect.Between(new(0, 330), new(36, 460)), Rect.Between(new(12, 60), new(52, 140))],
    };

    private static readonly FreeArea TallBox = Upright with { Panel = Rect.Between(new(131, 230), new(420, 790)) };

    private static readonly FreeArea OnItsSide =
        new(Rect.Between(default, new(712, 420)), Rect.Between(new(422, 60), new(712, 420))) { IsOnPhone = true };

    private static readonly FreeArea WithoutBox = Upright with { Panel = null };

    private static readonly FreeArea UprightDesk = new(Pixels(0, 62, 800, 948), Pixels(488, 470, 800, 1000));

    /// <summary>Who has tapped, or added, what shows at these pixels; and how far the picture moves for it.</summary>
    public static TheoryData<string, FreeArea, Rect, Vector2?, Vector2> Looked => new()
    {
        { "in full view", Desk, Pixels(500, 300, 700, 500), null, new(0, 0) },
        { "below the box", Desk, Pixels(1000, 60, 1200, 190), null, new(0, 0) },
        { "an empty corner of its box behind the panel", Desk, Pixels(600, 100, 1000, 700), null, new(0, 0) },
        { "tapped in that corner", Desk, Pixels(600, 100, 1000, 700), new(990, 400), new(-48, 0) },
        { "half behind the box", Desk, Pixels(900, 300, 1060, 500), null, new(-108, 0) },
        { "behind the box of an upright phone", Upright, Pixels(200, 500, 300, 600), null, new(0, -205.8f) },
        { "too long for the room, tapped where it shows", Upright, Pixels(150, 200, 250, 1500), new(200, 210), new(0, 0) },
        { "too long for the room, tapped where the box opens", Upright, Pixels(150, 200, 250, 1500), new(200, 600), new(0, -215.8f) },
        { "mostly above the window, tapped where the box opens", Upright, Pixels(200, 450, 300, 1150), new(250, 700), new(0, -315.8f) },
        { "tapped at its left end, where the tray's handle would come to lie", BesideHandle, Pixels(100, 380, 220, 420), new(120, 400), new(-73, 0) },
        { "tapped where a button would come to lie in the lower left corner", BesideHandle, Pixels(160, 110, 280, 160), new(170, 130), new(-145, 21) },
        { "added far below the window", Upright, Pixels(200, -900, 260, -840), null, new(0, 0) },
        { "behind the box of a phone on its side", OnItsSide, Pixels(450, 100, 550, 200), null, new(-144.8f, 0) },
    };

    [Theory]
    [MemberData(nameof(Looked))]
    public void What_somebody_looks_at_moves_only_if_it_would_be_hidden(
        string what, FreeArea room, Rect seen, Vector2? spot, Vector2 way)
    {
        var now = new BodyPlace(room.Between.Center, 1);
        Rect? tapped = spot is { } at ? now.Shown(Rect.Between(at - new Vector2(10), at + new Vector2(10))) : null;
        BodyPlace place = BodyPlace.For(new Asked(Hold.Picture, Thing: now.Shown(seen), Spot: tapped), room, now);
        Assert.True(Vector2.Distance(way, place.Target - now.Target) < 0.1f, $"{what}: {place.Target - now.Target}");
        Assert.Equal(1, place.Spread);
    }

    [Theory]
    [InlineData(730, 70, false)]
    [InlineData(70, 730, true)]
    public void A_muscle_that_runs_aslant_makes_way_only_if_it_ends_behind_the_box_and_not_below(float start, float end, bool moves)
    {
        var now = new BodyPlace(Desk.Between.Center, 1);
        Vector2 from = new(650, start), to = new(1085, end);
        var asked = new Asked(Hold.Picture, Thing: now.Shown(Rect.Between(Vector2.Min(from, to), Vector2.Max(from, to))))
        {
            Points = [.. Enumerable.Range(0, 100).Select(step => Vector2.Lerp(from, to, step / 99f) - now.Target)],
        };
        Assert.Equal(moves, BodyPlace.For(asked, Desk, now) != now);
    }

    [Fact]
    public void What_was_pushed_out_of_the_window_comes_back_when_it_is_asked_for_again()
    {
        Rect knee = Pixels(-20, -150, 20, -110);
        var pushedDown = new BodyPlace(new Vector2(210, 100), 1);
        BodyPlace place = BodyPlace.For(new Asked(Hold.Picture, Thing: knee), Upright, pushedDown);
        Assert.Equal(0, Upright.ShareOutOfSight(place.Showing(knee)));
    }

    [Theory]
    [InlineData(Hold.Picture)]
    [InlineData(Hold.Nothing)]
    public void What_is_added_far_from_the_picture_does_not_take_it_away(Hold hold)
    {
        Rect brain = Pixels(-200, -150, 200, 150), prostate = Pixels(-60, -2200, 60, -1900);
        BodyPlace place = BodyPlace.For(new Asked(hold, Thing: prostate), Upright, new BodyPlace(Upright.Between.Center, 1));
        Assert.True(Upright.ShareOutOfSight(place.Showing(brain)) < 0.5f);
    }

    /// <summary>All that is drawn, as it would show around the target under a usual lens, and what is selected of it.</summary>
    public static TheoryData<string, FreeArea, Rect?, Rect?> Arriving => new()
    {
        { "a whole body", Upright, Pixels(-110, -400, 110, 400), null },
        { "a whole body without a box", WithoutBox, Pixels(-110, -400, 110, 400), null },
        { "a whole body on a phone on its side", OnItsSide, Pixels(-60, -240, 60, 240), null },
        { "a body on its table", WithoutBox, Pixels(-300, -60, 300, 60), null },
        { "a heart low in its view", Upright, Pixels(-80, -160, 80, 20), null },
        { "a vertebra that was found", Upright, Pixels(-400, -2000, 400, 2000), Pixels(-260, -90, 260, 90) },
        { "a small bone that was found, with the body all around the camera", Upright, null, Pixels(-291, -253, 291, 253) },
        { "a ligament that was found, under a very tall box", TallBox, null, Pixels(-190, -233, 190, 233) },
        { "a long vein that was found, on a phone on its side", OnItsSide, null, Pixels(-350, -40, 350, 40) },
        { "a muscle that was found, at the edge of what shows with it, beside a tall box", BesideHandle, Pixels(-60, -100, 60, 100), Pixels(-60, -60, -20, 60) },
        { "a rib that was found", Desk, Pixels(-400, -2000, 400, 2000), Pixels(100, -90, 520, 90) },
        { "a gut that was found, where a note lies over the body", Desk with { Note = Pixels(40, 430, 370, 720) }, Pixels(-400, -2000, 400, 2000), Pixels(-180, -130, 180, 130) },
        { "a vein that was found, in an upright window", UprightDesk, Pixels(-400, -400, 400, 400), Pixels(-310, -200, 310, 200) },
        { "a nerve that runs towards the camera, in an upright window", UprightDesk, Pixels(-400, -400, 400, 400), Pixels(-900, -700, 900, 500) },
        { "a muscle that fills a phone from corner to corner", BesideHandle with { Panel = null }, null, Pixels(-210, -390, 210, 390) },
        { "a calf in a whole body on a turned phone", OnItsSide, Pixels(-60, -240, 60, 240), Pixels(10, -180, 40, -100) },
    };

    [Theory]
    [MemberData(nameof(Arriving))]
    public void What_a_view_opens_with_shows_whole(string what, FreeArea room, Rect? view, Rect? thing)
    {
        var asked = new Asked(Hold.Nothing, view, thing) { IsWhole = view is { Width: < 1000, Height: < 1000 } };
        BodyPlace place = BodyPlace.For(asked, room, new BodyPlace(default, 1));
        Rect shown = place.Showing((thing ?? view)!.Value);
        Assert.True(room.ShareOutOfSight(shown) < 0.001f, $"{what}: {shown}");
        Assert.True(MathF.Max(shown.Width, shown.Height) > 25, $"{what}: {shown}");
        Assert.False(room.Buttons.Any(shown.Overlaps) || room.Note?.Overlaps(shown) == true, $"{what}: {shown}");
    }

    [Fact]
    public void A_muscle_that_was_isolated_has_neither_end_behind_a_button()
    {
        FreeArea room = BesideHandle with { Panel = null };
        Rect muscle = Pixels(-230, -60, 230, 60);
        var asked = new Asked(Hold.Nothing, muscle) { IsWhole = true, IsAlone = true };
        Rect shown = BodyPlace.For(asked, room, new BodyPlace(default, 1)).Showing(muscle);
        Assert.False(room.Buttons.Any(shown.Overlaps), $"{shown}");
    }

    /// <summary>Somebody has come nearer to its right half, so that the target is not in its middle.</summary>
    [Theory]
    [InlineData(342, 0.001f, 90)]
    [InlineData(92, 0.2f, 162)]
    public void A_slice_shows_below_a_text_or_at_least_beside_it_and_above_the_button(float endOfText, float mostOutOfSight, float lowest)
    {
        var box = Rect.Between(new(150, endOfText), new(480, 854));
        FreeArea room = new(Rect.Between(new(0, 90), new(480, 854)), box) { IsOnPhone = true, Corner = box.Size };
        Rect slice = Pixels(-390, -170, 330, 170);
        var asked = new Asked(Hold.Nothing, slice) { IsWhole = true, IsExhibit = true };
        Rect shown = BodyPlace.For(asked, room, new BodyPlace(default, 1)).Showing(slice);
        Assert.InRange(room.ShareOutOfSight(shown), 0, mostOutOfSight);
        Assert.InRange(shown.Y, lowest, box.Max.Y);
    }

    [Fact]
    public void Where_a_slice_is_too_near_to_show_whole_the_tapped_spot_shows()
    {
        FreeArea room = Upright with { Corner = Upright.Panel!.Value.Size, Buttons = [Pixels(0, 78, 60, 150)] };
        Rect slice = Pixels(-510, -1040, 880, 215);
        foreach (Vector2 spot in (Vector2[])[new(-500, -400), new(-450, -900), new(100, -1000), new(870, -400), new(100, 200)])
        {
            Rect tapped = Rect.Between(spot - new Vector2(10), spot + new Vector2(10));
            var asked = new Asked(Hold.Nothing, slice, slice, tapped) { IsWhole = true, IsExhibit = true };
            Assert.True(room.Shows(BodyPlace.For(asked, room, new BodyPlace(default, 1)).Showing(tapped).Center), $"{spot}");
        }
    }

    [Fact]
    public void What_reaches_just_to_a_button_comes_back_in_its_size_also_when_rounded()
    {
        float SpreadOf(float half) => BodyPlace.For(
            new Asked(Hold.Nothing, Pixels(-half, -half, half, half)) { IsWhole = true, IsAlone = true },
            BesideHandle with { Panel = null }, new BodyPlace(default, 1)).Spread;
        Assert.Equal(SpreadOf(173.999f), SpreadOf(174.001f), 0.001f);
    }

    [Fact]
    public void What_is_squeezed_between_panels_shrinks_no_further_than_a_view_can_keep()
    {
        FreeArea gap = BesideHandle with { Panel = Rect.Between(new(60, 0), new(420, 790)) };
        BodyPlace place = BodyPlace.For(new Asked(Hold.Nothing, Thing: Pixels(-200, -200, 200, 200)), gap, new BodyPlace(default, 1));
        Assert.InRange(place.Spread, 1, BodyPlace.MostSpread);
    }

    [Fact]
    public void A_view_that_comes_back_rounded_to_a_hair_more_than_the_room_stands_where_it_stood()
    {
        Vector2 Target(float hair) => BodyPlace.For(
            new Asked(Hold.Nothing, new Rect(-168 - hair, -168, 260, 336)) { Drawn = new(900) }, WithoutBox, new BodyPlace(default, 1)).Target;
        Assert.True(Vector2.Distance(Target(0), Target(0.0001f)) < 1, $"{Target(0)}, {Target(0.0001f)}");
    }

    /// <summary>With the part of the window in which the body is to stand.</summary>
    public static TheoryData<string, FreeArea, Rect> Rooms => new()
    {
        { "beside the box of a wide window", Desk, Pixels(0, 50, 980, 750) },
        { "beside it also while it is low", Desk with { Panel = Pixels(980, 690, 1280, 750) }, Pixels(0, 50, 980, 750) },
        { "beside that of an upright one", UprightDesk, Pixels(0, 62, 488, 948) },
        { "below a low one", UprightDesk with { Panel = Pixels(488, 740, 800, 1000) }, Pixels(0, 62, 800, 740) },
        { "beside it for a thigh", UprightDesk with { Panel = Pixels(488, 740, 800, 1000), Subject = new(300, 750) }, Pixels(0, 62, 488, 948) },
        { "below that of an upright phone", Upright, Pixels(0, 78, 420, 411) },
        { "there also for a standing body", Upright with { Subject = new(265, 700) }, Pixels(0, 78, 420, 411) },
        { "beside one that is tucked away", Upright with { Panel = Pixels(348, 411, 420, 790) }, Pixels(0, 78, 348, 790) },
        { "between box and note", Upright with { Card = Pixels(200, 78, 410, 120) }, Pixels(0, 120, 420, 411) },
        { "left of the note", OnItsSide with { Panel = null, Card = Pixels(440, 140, 690, 420) }, Pixels(0, 0, 440, 420) },
        { "behind a note that leaves next to nothing", WithoutBox with { Card = Pixels(20, 100, 400, 780) }, Pixels(0, 78, 420, 790) },
    };

    [Theory]
    [MemberData(nameof(Rooms))]
    public void The_body_has_the_largest_part_of_the_window(string where, FreeArea room, Rect expected) =>
        Assert.True(Vector2.Distance(expected.Min, room.Rect.Min) + Vector2.Distance(expected.Max, room.Rect.Max) < 0.1f, $"{where}: {room.Rect}");

    [Fact]
    public void What_a_view_opened_with_stays_there_when_the_view_comes_back()
    {
        var upright = new FreeArea(Pixels(0, 62, 800, 948), Pixels(488, 504, 800, 1000));
        Rect heart = Pixels(-348, -411, 313, 447);
        BodyPlace opened = BodyPlace.For(new Asked(Hold.Nothing, heart, heart), upright, default(BodyPlace) with { Spread = 1 });
        Assert.Equal(opened, BodyPlace.For(new Asked(Hold.Picture, Thing: heart), upright, opened));
    }

    [Fact]
    public void What_a_view_is_framed_for_fills_the_room_below_the_box_of_an_upright_phone()
    {
        FreeArea room = Upright with { Panel = Pixels(131, 487, 420, 790) };
        Rect abdominalWall = Pixels(-64, -159, 97, 159);
        BodyPlace Arrived(Vector2 drawn) =>
            BodyPlace.For(new Asked(Hold.Nothing, abdominalWall) { Drawn = drawn }, room, new BodyPlace(default, 1));
        Assert.InRange(Arrived(new Vector2(161, 900)).Showing(abdominalWall).Height / room.Rect.Height, 0.9f, 1);

        // What was isolated shows whole already.
        Assert.Equal(1, Arrived(new Vector2(161, 400)).Spread);
    }

    [Fact]
    public void A_tooth_shows_whole_around_its_landmark()
    {
        Rect tooth = Pixels(-38, -216, 39, 219);
        var asked = new Asked(Hold.Nothing, View: tooth, Thing: Pixels(-16, -16, 16, 16));
        BodyPlace place = BodyPlace.For(asked, Upright, new BodyPlace(default, 1));
        Assert.Equal(0, Upright.ShareOutOfSight(place.Showing(tooth)), 0.001f);
    }

    private static Rect Pixels(float left, float bottom, float right, float top) => Rect.Between(new(left, bottom), new(right, top));
}
