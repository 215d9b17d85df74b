/*
 * Drives a scroll view with synthetic pointer and wheel input, then checks its offset, velocity
 * and reported position after a number of frames. The constructor builds a 400 by 400 view over
 * content 2400 high, which leaves 2000 units to scroll, and most expected numbers follow from
 * that. Y grows upward on the canvas, so dragging up raises the offset. Nested cases put a
 * sideways strip inside the same content.
 */
namespace Stage.Tests.Widgets;

public sealed class ScrollViewTests : WidgetTest
{
    private readonly ScrollView view;

    public ScrollViewTests()
    {
        view = Scroller(Panel("view", 0, 0, 400, 400), new Vector2(400, 2400));
        RunFrames();
    }

    [Fact]
    public void A_fling_coasts_comes_to_rest_and_then_costs_nothing()
    {
        SyntheticInput.Drag(new Vector2(200, 100), new Vector2(200, 300));
        // The pointer travels 200 up; the range leaves room for a little coasting on top of that.
        Assert.InRange(view.Offset.Y, 200, 230);

        RunFrames(200);
        Assert.InRange(view.Offset.Y, 500, 900);
        long version = Redraw.CanvasVersion;
        RunFrames(10);
        // An unchanged version over ten frames shows that a resting view causes no canvas redraw.
        Assert.Equal(version, Redraw.CanvasVersion);
    }

    [Fact]
    public void A_press_stops_a_fling_without_clicking_the_row_that_passes()
    {
        int clicks = 0;
        // The row covers the whole content, so a button lies under the pointer wherever the fling
        // has got to.
        Panel("row", 0, 0, 400, 2400, view.Content.Owner).Add<Button>().Clicked += () => clicks++;
        SyntheticInput.Drag(new Vector2(200, 100), new Vector2(200, 300));

        Click(200, 200);
        Assert.Equal((0, Vector2.Zero), (clicks, view.Velocity));
        Click(200, 200);
        Assert.Equal(1, clicks);
    }

    [Theory]
    [InlineData(ScrollMovement.Elastic, -100, -40)]
    [InlineData(ScrollMovement.Clamped, 0, 0)]
    public void Pulled_past_its_end_it_resists_and_comes_back(ScrollMovement movement, float least, float most)
    {
        view.Movement = movement;
        PressAt(200, 300);
        // This pulls 200 down from offset 0, where nothing is left to scroll: elastic follows only
        // part of the way, clamped not at all.
        MoveTo(200, 100);
        Assert.InRange(view.Offset.Y, least, most);

        Release();
        RunFrames(90);
        Assert.Equal(0, view.Offset.Y, 0.01f);
    }

    [Fact]
    public void The_position_is_one_at_the_top_and_changes_by_code_are_reported()
    {
        List<float> reported = [];
        view.ValueChanged += position => reported.Add(position.Y);
        Assert.Equal(1, view.VerticalNormalizedPosition);

        view.VerticalNormalizedPosition = 0.25f;
        RunFrames(3);
        Assert.Equal([0.25f], reported);
        // Position runs against the offset: (1 - 0.25) * 2000 = 1500.
        Assert.Equal(1500, view.Offset.Y);

        // Content shorter than the view leaves no range, so the offset must return to 0 and the
        // position to 1.
        view.Content.Height = 300;
        RunFrames(60);
        Assert.Equal((0, 1), (view.Offset.Y, reported[^1]));
    }

    [Theory]
    [InlineData(-100, 20, 100, 0)]
    [InlineData(-20, 100, 0, 100)]
    public void A_nested_view_hands_the_other_direction_to_the_outer_one(float x, float y, float inner, float outer)
    {
        ScrollView strip = Strip();
        // Without inertia the offsets equal the drag distance exactly.
        view.HasInertia = strip.HasInertia = false;

        SyntheticInput.Drag(new Vector2(200, 250), new Vector2(200 + x, 250 + y));

        Assert.Equal(inner, strip.Offset.X, 0.01f);
        Assert.Equal(outer, view.Offset.Y, 0.01f);
        Assert.False(view.IsDragging || strip.IsDragging);
    }

    [Fact]
    public void The_wheel_scrolls_the_outer_list_and_a_sideways_one_only_when_alone()
    {
        ScrollView strip = Strip();
        MoveTo(200, 390);

        SyntheticInput.Scroll(-1);
        RunFrames(40);
        Assert.Equal((0, view.WheelStep), (strip.Offset.X, view.Offset.Y));

        view.Vertical = false;
        // Far more than the strip's range of 2000 - 400 = 1600, so it must stop at its end.
        SyntheticInput.Scroll(-100);
        RunFrames(40);
        Assert.Equal(1, strip.HorizontalNormalizedPosition);
    }

    [Fact]
    public void The_scrollbar_scrolls_and_hides_when_all_fits()
    {
        SceneObject track = Panel("bar", 400, 0, 20, 400);
        CanvasRect handle = Panel("handle", 0, 0, 1, 1, track).Rect.Stretch();
        track.Add(new Scrollbar { View = view, Handle = handle });

        // The press lands on the handle, which fills the top 67 units of the track at offset 0.
        SyntheticInput.Drag(new Vector2(410, 390), new Vector2(410, 0));
        RunFrames();
        Assert.Equal(2000, view.Offset.Y, 0.01f);
        Assert.Equal(0, handle.ScreenRect.Y, 0.01f);
        // The handle takes the visible share of the track: 400 * 400 / 2400.
        Assert.Equal(400 / 6f, handle.Height, 0.01f);

        view.Content.Height = 400;
        RunFrames();
        Assert.False(handle.Owner.IsActive);
    }

    private ScrollView Strip()
    {
        // At 2200 of 2400 the strip fills the content's top 200 units, so it shows at y 200 to 400
        // while the outer offset is 0.
        ScrollView strip = Scroller(Panel("strip", 0, 2200, 400, 200, view.Content.Owner), new Vector2(2000, 200));
        (strip.Horizontal, strip.Vertical) = (true, false);
        return strip;
    }

    [Theory]
    [InlineData(900, 600)]
    [InlineData(100, 100)]
    public void What_lies_beside_the_view_comes_into_it_by_as_little_as_that_takes(float left, float offset)
    {
        ScrollView strip = Scroller(Panel("strip", 0, 0, 400, 200), new Vector2(2000, 200));
        strip.Horizontal = true;
        SceneObject member = Panel("member", left, 0, 100, 200, strip.Content.Owner);
        // From 0 the member's right edge decides, 900 + 100 - 400 = 600; from 500 its left edge
        // does, giving 100.
        strip.Offset = new Vector2(left == 900 ? 0 : 500, 0);
        RunFrames();
        strip.Reveal(member.Rect);
        Assert.Equal(new Vector2(offset, 0), strip.Offset);
    }

    private ScrollView Scroller(SceneObject frame, Vector2 contentSize)
    {
        frame.Add<Mask>();
        // Anchoring at the upper left corner makes offset 0 show the top; the size given to Panel
        // is replaced here.
        CanvasRect content = Panel("content", 0, 0, 1, 1, frame).Rect.Place(Vector2.UnitY, Vector2.Zero, contentSize);
        return frame.Add(new ScrollView { Content = content });
    }
}
