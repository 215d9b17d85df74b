namespace Stage.Tests.Widgets;

public sealed class PointerTests : WidgetTest
{
    private static readonly Vector2 OnButton = new(150, 150);

    private readonly List<string> heard = [];
    private readonly SceneObject list;
    private readonly SceneObject button;

    public PointerTests()
    {
        list = Panel("list", 0, 0, 500, 500);
        button = Panel("button", 100, 100, 100, 100, list);
        Panel("icon", 25, 25, 50, 50, button);
        button.Add(new Pressable(heard));
    }

    private string Heard => string.Join(' ', heard);

    [Fact]
    public void A_tap_comes_in_its_fixed_order_and_bubbles_from_the_icon()
    {
        SyntheticInput.Tap(OnButton, id: 3);
        Settle();

        Assert.Equal("enter3 down3 up3 click3 exit3", Heard);
        Assert.True(Pointers.IsOverInterface(3));
        RunFrames();
        Assert.False(Pointers.IsOverInterface());
    }

    [Theory]
    [InlineData(110, "enter-1 down-1 up-1 click-1")]
    [InlineData(700, "enter-1 down-1 exit-1 up-1")]
    public void Only_a_release_on_the_same_control_is_a_click(float releaseX, string expected)
    {
        SyntheticInput.Drag(OnButton, OnButton with { X = releaseX });

        Assert.Equal(expected, Heard);
    }

    [Theory]
    [InlineData(5, "enter-1 down-1 up-1 click-1")]
    [InlineData(20, "enter-1 down-1 begin up-1 drag20 end")]
    public void An_enclosing_drag_takes_the_press_over_past_the_threshold(float distance, string expected)
    {
        list.Add(new Draggable(heard));

        SyntheticInput.Drag(OnButton, OnButton + new Vector2(distance, 0), steps: 1);

        Assert.Equal(expected, Heard);
    }

    [Fact]
    public void No_movement_is_lost_to_the_threshold()
    {
        Draggable draggable = list.Add(new Draggable(heard));

        SyntheticInput.Drag(OnButton, OnButton + new Vector2(60, 0), steps: 30);

        Assert.Equal(60, draggable.Travelled, 0.01f);
    }

    [Fact]
    public void Two_fingers_are_followed_apart()
    {
        SyntheticInput.TouchDown(0, OnButton);
        SyntheticInput.TouchDown(1, new Vector2(900, 700));
        Settle();
        Assert.Equal((true, false), (Pointers.IsOverInterface(0), Pointers.IsOverInterface(1)));

        SyntheticInput.TouchUp(1, OnButton);
        Settle();

        Assert.Equal("enter0 down0 enter1 exit1", Heard);
    }

    [Theory]
    [InlineData("window loses focus")]
    [InlineData("master switch")]
    public void A_cancelled_touch_ends_without_a_click(string cause)
    {
        SyntheticInput.TouchDown(0, OnButton);
        Settle();

        if (cause == "master switch")
        {
            Pointers.Enabled = false;
        }
        else
        {
            SyntheticInput.LoseFocus();
        }

        SyntheticInput.TouchUp(0, OnButton);
        Settle();

        Assert.Equal("enter0 down0 up0 exit0", Heard);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_control_that_goes_in_mid_press_is_not_clicked(bool isDestroyed)
    {
        PressAt(150, 150);

        (isDestroyed ? button.Destroy : (Action)(() => button.SetActive(false)))();
        RunFrames();
        button.SetActive(true);
        Release();

        Assert.DoesNotContain("click-1", heard);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_relay_ends_its_drag_once_when_its_object_goes_in_mid_drag()
    {
        int ended = 0;
        list.Add<DragRelay>().Ended += _ => ended++;
        PressAt(300, 300);
        MoveTo(350, 300);

        list.SetActive(false);
        list.SetActive(true);
        Assert.Equal(1, ended);
        Release();
        Assert.Equal(1, ended);
    }

    [Fact]
    public void A_resting_mouse_notices_what_slides_under_it_and_the_cursor_follows()
    {
        Button control = button.Add<Button>();
        MoveTo(350, 150);
        RunFrames(3);

        button.Rect.AnchoredPosition = new Vector2(300, 100);
        RunFrames();
        Assert.Equal(("enter-1", CursorShape.Hand), (Heard, Window.Cursor));

        control.Interactable = false;
        RunFrames();
        Assert.Equal(CursorShape.Arrow, Window.Cursor);
    }

    [Fact]
    public void Listeners_run_after_the_other_handlers_and_a_failing_one_stops_nothing()
    {
        SceneObject other = Panel("other", 600, 100, 100, 100);
        other.Add<Button>().Clicked += () =>
        {
            heard.Add("listener");
            throw new InvalidOperationException("broken");
        };
        other.Add(new Pressable(heard));

        SyntheticInput.Tap(new Vector2(650, 150));
        Settle();

        Assert.Equal("enter0 down0 up0 click0 listener exit0", Heard);
        Assert.Single(Errors);
    }

    [Fact]
    public void A_failing_layout_or_focus_listener_stops_neither_the_frame_nor_the_click()
    {
        Button control = button.Add<Button>();
        Focus.Select(button, byKeyboard: true);
        control.KeyboardFocusChanged += _ => throw new InvalidOperationException("broken ring");
        SceneObject other = Panel("other", 600, 100, 100, 100);
        other.Add<ContentFitter>().Vertical = Fit.Preferred;
        other.Add<Unmeasurable>();

        Click(OnButton.X, OnButton.Y);

        Assert.Contains("click-1", heard);
        Assert.Contains(Errors, error => error.Contains("broken ring"));
        Assert.Contains(Errors, error => error.Contains("broken size"));
    }

    private sealed class Unmeasurable : Component, ILayoutSource
    {
        public LayoutSize Measure(Axis axis) => throw new InvalidOperationException("broken size");
    }

    private sealed class Pressable(List<string> heard) : Component,
        IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler, IPointerClickHandler
    {
        public void OnPointerEnter(PointerEvent pointer) => heard.Add($"enter{pointer.PointerId}");

        public void OnPointerExit(PointerEvent pointer) => heard.Add($"exit{pointer.PointerId}");

        public void OnPointerDown(PointerEvent pointer) => heard.Add($"down{pointer.PointerId}");

        public void OnPointerUp(PointerEvent pointer) => heard.Add($"up{pointer.PointerId}");

        public void OnPointerClick(PointerEvent pointer) => heard.Add($"click{pointer.PointerId}");
    }

    private sealed class Draggable(List<string> heard) : Component, IBeginDragHandler, IDragHandler, IEndDragHandler
    {
        public float Travelled { get; private set; }

        public void OnBeginDrag(PointerEvent pointer)
        {
            Travelled += pointer.Delta.X;
            heard.Add("begin");
        }

        public void OnDrag(PointerEvent pointer)
        {
            Travelled += pointer.Delta.X;
            heard.Add($"drag{pointer.Delta.X:0}");
        }

        public void OnEndDrag(PointerEvent pointer) => heard.Add("end");
    }
}
