namespace Stage.Tests.Widgets;

public sealed class ControlTests : WidgetTest
{
    [Fact]
    public void A_button_shows_its_states_and_takes_only_primary_clicks_while_usable()
    {
        SceneObject group = Panel("group", 0, 0, 300, 300);
        SceneObject face = Panel("button", 0, 0, 100, 100, group);
        Button button = face.Add(new Button { TargetGraphic = face.Get<Image>() });
        int clicks = 0;
        button.Clicked += () => clicks++;

        PressAt(50, 50);
        Assert.Equal(button.Colors.Pressed, button.TargetGraphic!.Tint);
        Release();
        Assert.Equal((1, SelectionState.Selected, Color.White), (clicks, button.State, button.TargetGraphic.Tint));

        SyntheticInput.Click(new Vector2(50, 50), MouseButton.Right);
        Settle();
        group.Add(new CanvasGroup { Interactable = false });
        Click(50, 50);
        Assert.Equal(1, clicks);

        Click(900, 700);
        Assert.Null(Focus.Selected);
    }

    [Fact]
    public void The_keyboard_walks_the_usable_controls_and_Space_presses_one()
    {
        Button first = Panel("first", 0, 0, 100, 100).Add<Button>();
        Panel("disabled", 100, 0, 100, 100).Add(new Button { Interactable = false });
        Toggle last = Panel("last", 200, 0, 100, 100).Add<Toggle>();

        Focus.MoveWithin(Canvas);
        Focus.MoveWithin(Canvas);
        Strike(Key.Space);
        Assert.True(last.IsOn);

        Focus.MoveWithin(Canvas);
        Assert.True(first.IsSelected);
        first.Owner.SetActive(false);
        first.Owner.SetActive(true);
        Assert.Null(Focus.Selected);
    }

    [Fact]
    public void A_group_keeps_one_toggle_on_and_reports_only_real_changes()
    {
        ToggleGroup group = Canvas.Add<ToggleGroup>();
        Toggle a = Panel("a", 0, 0, 100, 100).Add(new Toggle { IsOn = true, Group = group });
        Toggle b = Panel("b", 100, 0, 100, 100).Add(new Toggle { Group = group });
        List<string> changes = [];
        a.ValueChanged += isOn => changes.Add($"a {isOn}");
        b.ValueChanged += isOn => changes.Add($"b {isOn}");

        Click(150, 50);
        Click(150, 50);
        b.IsOn = true;
        Assert.Equal(["a False", "b True"], changes);

        group.AllowsSwitchOff = true;
        Click(150, 50);
        Assert.Null(group.ActiveToggle);
    }

    [Fact]
    public void A_slider_jumps_to_a_press_but_is_held_where_its_handle_was_taken()
    {
        SceneObject track = Panel("track", 100, 100, 400, 40);
        CanvasRect handle = Panel("handle", 0, 0, 40, 40, track).Rect;
        handle.Pivot = new Vector2(0.5f, 0);
        Slider slider = track.Add(new Slider { Handle = handle });
        List<string> heard = [];
        slider.Pressed += () => heard.Add("press");
        slider.ValueChanged += value => heard.Add($"{value * 100:0}");
        slider.Released += () => heard.Add("release");

        Click(300, 120);
        SyntheticInput.Drag(new Vector2(315, 120), new Vector2(415, 400), steps: 1);
        slider.Value = 7;
        slider.Value = 1;

        Assert.Equal("press 50 release press 75 release 100", string.Join(' ', heard));
    }

    [Theory]
    [InlineData(600, 600 - 8 - 150)]
    [InlineData(20, 20 + 50 + 8)]
    public void A_dropdown_opens_where_there_is_room_and_closes_on_a_choice_or_beside_it(float y, float listBottom)
    {
        SceneObject face = Panel("dropdown", 100, y, 300, 50);
        Dropdown dropdown = face.Add(new Dropdown { Options = ["a", "b", "c"], ListTemplate = List, ItemTemplate = Item });
        dropdown.Caption = face.Add<Text>();

        Click(200, y + 25);
        Assert.Equal(new Rect(100, listBottom, 300, 150), World.Find("list")!.Rect.ScreenRect);
        Click(200, listBottom + 25);
        Assert.Equal((2, "c", false), (dropdown.Value, dropdown.Caption.Value, dropdown.IsOpen));

        Click(200, y + 25);
        Click(900, 400);
        Assert.Equal((2, false), (dropdown.Value, dropdown.IsOpen));

        Click(200, y + 25);
        face.Destroy();
        Assert.Null(World.Find("list"));
    }

    private ScrollView List(SceneObject parent)
    {
        SceneObject list = Panel("list", 0, 0, 1, 1, parent);
        SceneObject content = Panel("content", 0, 0, 300, 1, list);
        content.Add(new ColumnLayout { ExpandsWidth = true });
        content.Add(new ContentFitter { Vertical = Fit.Preferred });
        return list.Add(new ScrollView { Content = content.Rect });
    }

    private Toggle Item(SceneObject parent, string option) =>
        Panel(option, 0, 0, 1, 1, parent).Add(new LayoutElement { MinHeight = 50 }).Owner.Add<Toggle>();
}
