namespace Orvalis.Tests.Input;

public sealed class BindingTests : InputTest
{
    private const string QuickDrag = "+L; mouse 1030,700; -L";

    private readonly List<string> raised = [];

    public BindingTests()
    {
        Controls.OnUndo += () => raised.Add("undo");
        Controls.OnRedo += () => raised.Add("redo");
        Controls.OnRefreshView += () => raised.Add("refresh");
        Controls.OnVisibilityCycle += () => raised.Add("cycle");
        Controls.OnHideStructure += () => raised.Add("hide");
        Controls.OnFadeStructure += () => raised.Add("fade");
        Controls.OnHideOtherStructures += () => raised.Add("others");
        Controls.OnSetCamera += angle => raised.Add(angle.ToString());
        Controls.OnClick += place => Note("click", place);
        Controls.OnDoubleClick += place => Note("double", place);
        Controls.OnRotate += (_, amount) => Note("rotate", amount);
        Controls.OnPan += (_, way) => Note("pan", way);
        Controls.OnZoom += value => Note("zoom", value);
        Controls.OnScrollZoom += (place, value) => Note("scroll", place.X, place.Y, value);
        Controls.OnPinchZoom += (place, value) => Note("pinch", place.X, place.Y, value);
        Controls.OnMultiSelect += isOn => raised.Add(isOn ? "multi" : "/multi");
        Controls.OnTransparentSelect += isOn => raised.Add(isOn ? "through" : "/through");
        Controls.OnParentSelect += isOn => raised.Add(isOn ? "parent" : "/parent");
        Controls.OnToggleBoldCallback += () => raised.Add("bold");
        Controls.OnToggleItalicsCallback += () => raised.Add("italics");
        Controls.OnChangeUIFocusNext += () => raised.Add("next");
        Controls.OnChangeUIFocusPrevious += () => raised.Add("previous");
        Controls.OnSubmitPositiveChoice += () => raised.Add("submit");
    }

    [Theory]
    [InlineData("+Z; -Z; +R; -R; +H; -H; +V; -V; +O; -O; +Space; -Space", "undo refresh hide fade others cycle")]
    [InlineData("+LeftShift; -; +Z; -Z; -; +Z; -LeftShift; -Z", "multi redo redo /multi")]
    [InlineData("+LeftShift; +Z; -Z; -LeftShift", "multi redo /multi")]
    [InlineData("+Digit1; -Digit1; +Keypad3; -Keypad3; +Digit4; -Digit4; +Keypad6; -Keypad6", "Front Right Left Bottom")]
    [InlineData("+Left; -; -Left", "rotate(-0.5,0)")]
    [InlineData("+Left & +Q; -; -Left & -Q", "rotate(-0.5,0)")]
    [InlineData("+Up & +Down; -; -Up & -Down", "rotate(0,0)")]
    [InlineData("+Y & +Up & +E; -; -Up & -E", "rotate(0,0.5)")]
    [InlineData("+W & +A; -; -W & -A", "pan(-5,5)")]
    [InlineData("+Equal; -; -Equal & +KeypadMinus; -; -KeypadMinus", "zoom(0.015) zoom(-0.015)")]
    [InlineData("+T; -; -T; +P; -; -P", "through /through parent /parent")]
    [InlineData("+B; -B; +LeftCommand; +B; -B; +I; -I", "bold italics")]
    [InlineData("+Tab; -Tab; +RightShift; +Tab; -Tab; -RightShift; +Return; -Return", "next multi previous /multi submit")]
    [InlineData("+H; blur", "")]
    [InlineData("+LeftControl; -; +S; -; -S; +R; -R; +Z; -Z; -LeftControl", "multi undo /multi")]
    [InlineData("+LeftControl; -; +R; -LeftControl; -R; +R; -R", "multi /multi refresh")]
    public void Keys_raise_their_events(string frames, string expected) => AssertRaises(frames, expected);

    [Theory]
    [InlineData("+L; mouse 1012,700; mouse 1024,700; -L", "click(1024,700)")]
    [InlineData("+L; mouse 1012,700; mouse 1025,700; -; mouse 1025,710; -L", "rotate(1.3,0) rotate(0,1)")]
    [InlineData("mouse 1500,900 & +L; -L", "click(1500,900)")]
    [InlineData("+L; -L; wait 10; +L; -L", "click(1000,700) double(1000,700)")]
    [InlineData("+L; -L; wait 16; +L; -L", "click(1000,700) click(1000,700)")]
    [InlineData("+RM; mouse 1002,699; -RM; +MM; mouse 1005,699; -MM", "pan(2,-1) pan(3,0)")]
    [InlineData("+Space; +L; mouse 1030,700; mouse 1070,700; -L; -Space", "pan(30,0) pan(40,0)")]
    [InlineData("+Space; +L; mouse 1030,700; -Space; mouse 1070,700; -L", "pan(30,0) rotate(4,0)")]
    [InlineData("+L; mouse 1030,700; +Space; mouse 1070,700; -L; -Space", "rotate(3,0) pan(40,0)")]
    [InlineData("+X; +L; mouse 1030,740; -L", "rotate(3,0)")]
    [InlineData("wheel 1", "scroll(1000,700,1.8)")]
    [InlineData("+L; blur", "")]
    public void The_mouse_raises_its_events(string frames, string expected) => AssertRaises(frames, expected);

    [Theory]
    [InlineData("f0 100,100; f0 105,100; lift 0", "click(105,100)")]
    [InlineData("f0 100,100; f0 106,100; lift 0", "rotate(0.6,0) rotate(0,0)")]
    [InlineData("f0 100,100; wait 35; lift 0", "")]
    [InlineData("f0 100,100; lift 0; wait 5; f0 102,100; lift 0", "click(100,100) double(102,100)")]
    [InlineData("f0 100,100; wait 18; lift 0; -; f0 100,100; lift 0", "click(100,100) click(100,100)")]
    [InlineData("f0 100,100; f1 300,100; lift 0; lift 1", "cycle")]
    [InlineData("f0 100,100 & f1 300,100; f2 500,100; lift 0 & lift 1 & lift 2", "")]
    [InlineData(
        "f0 105,100 & f1 295,100; f0 100,100 & f1 300,100; f0 95,100 & f1 305,100; f1 325,100; lift 0 & lift 1",
        "pinch(200,100,0.4) pinch(210,100,0) pinch(210,100,0)")]
    [InlineData(
        "f0 100,100 & f1 300,100; f0 100,110 & f1 300,110; f0 100,120 & f1 300,120; lift 0 & lift 1",
        "pan(0,0) pan(0,10) pan(0,0)")]
    [InlineData("f0 0,0 & f1 50,0 & f2 100,0; f0 0,9 & f1 50,9 & f2 100,9; lift 0 & lift 1 & lift 2", "pan(0,9) pan(0,0)")]
    [InlineData("f0 100,100; blur", "")]
    public void Fingers_raise_their_events(string frames, string expected) => AssertRaises(frames, expected);

    [Theory]
    [InlineData("f0 110,100 & f1 290,100; f0 100,100 & f1 300,100; f0 90,100 & f1 310,100; f0 80,100 & f1 320,100")]
    [InlineData("f0 100,100 & f1 300,100; f0 100,110 & f1 300,110; f0 100,120 & f1 300,120")]
    public void A_quick_pinch_or_pan_is_no_tap_even_if_one_finger_lingers(string gesture)
    {
        Play($"{gesture}; lift 0; wait 3; lift 1; wait 2");
        Assert.DoesNotContain("cycle", raised);

        Play("f0 100,100; f1 300,100; lift 0; lift 1; -");
        Assert.Contains("cycle", raised);
    }

    [Theory]
    [InlineData(12, "click(1012,700)")]
    [InlineData(13, "rotate(1.3,0)")]
    public void In_a_smaller_window_a_shorter_way_makes_a_drag(int pixels, string expected)
    {
        Screen.Resize(1280, 768);
        AssertRaises($"+L; mouse {1000 + pixels},700; -L", expected);
    }

    [Theory]
    [InlineData("mouse 100,700; +L; -L; wait 20; +RM; mouse 120,700; -RM", "")]
    [InlineData("mouse 100,700; +L; mouse 900,700; mouse 950,700; -L", "")]
    [InlineData("mouse 100,700 & +L; mouse 900,700; -L", "")]
    [InlineData("mouse 100,700; mouse 900,700 & +L; -L", "click(900,700)")]
    [InlineData(
        "+L; mouse 600,700; mouse 400,700; mouse 300,700; -L; wait 20; +L; -L",
        "rotate(-40,0) rotate(-20,0) rotate(-10,0)")]
    [InlineData("f0 100,100; f0 900,100; lift 0; -; f0 100,100; lift 0; wait 20; f0 900,100; lift 0", "click(900,100)")]
    [InlineData("f0 900,100; f0 400,100; f0 300,100; lift 0", "rotate(-50,0) rotate(-10,0) rotate(0,0)")]
    public void A_press_belongs_to_where_it_began(string frames, string expected)
    {
        AddPanel();
        AssertRaises(frames, expected);
    }

    [Theory]
    [InlineData(QuickDrag)]
    [InlineData("+L; mouse 600,700; mouse 300,700; -L")]
    [InlineData("f0 900,100; f0 300,100; lift 0")]
    [InlineData("+L; mouse 1030,700; blur")]
    [InlineData("+Left; -; -Left")]
    public void Every_turn_that_starts_also_ends(string frames)
    {
        AddPanel();
        List<string> edges = [];
        Controls.OnRotateStart += () => edges.Add("start");
        Controls.OnRotateEnd += () => edges.Add("end");
        Play(frames + "; wait 3");
        Assert.Equal(["start", "end"], edges);
    }

    [Fact]
    public void A_touch_drag_ends_where_the_finger_was_last_seen()
    {
        Controls.OnDragEnd += place => Note("end", place);
        AssertRaises("f0 100,100; f0 200,100; lift 0", "rotate(10,0) rotate(0,0) end(200,100)");
    }

    [Theory]
    [InlineData("+L; mouse 1002,700; -L", "start(1002,700) draw(1002,700) end(1002,700) end(1002,700)")]
    [InlineData("+L; -L", "end(1000,700) click(1000,700)")]
    [InlineData("f0 0,0; f0 10,0; lift 0", "start(10,0) draw(10,0) rotate(1,0) draw(10,0) rotate(0,0) end(10,0)")]
    public void While_drawing_a_stroke_starts_at_once(string frames, string expected)
    {
        Controls.OnDrawStart += place => Note("start", place);
        Controls.OnDraw += place => Note("draw", place);
        Controls.OnDrawEnd += place => Note("end", place);
        Controls.EnableDraw();
        AssertRaises(frames, expected);
    }

    [Fact]
    public void The_keyboard_switch_spares_key_sets_and_text_fields_and_the_main_switch_nothing()
    {
        const string Keys = "+W; -; -W; +Digit1; -Digit1; +LeftShift; -; +Z; -Z; -LeftShift; "
            + "+Minus; -; -Minus; +Return; -Return; +Tab; -Tab";
        Controls.DisableKeyboard();
        AssertRaises(Keys, "multi /multi zoom(-0.015) submit next");

        // So it stands while one draws. Strokes can be undone all the same.
        Controls.EnableDraw();
        AssertRaises("+R; -R; +Z; -Z; +LeftShift; -; +Z; -Z; -LeftShift", "undo multi redo /multi");
        Controls.DisableDraw();

        Controls.EnableKeyboard();
        Controls.DisableControls();
        AssertRaises($"{Keys}; {QuickDrag}; wheel 1", "");
    }

    [Fact]
    public void What_is_typed_into_a_field_does_not_reach_the_body()
    {
        SceneObject panel = AddPanel();
        Text text = new SceneObject("Text", panel).Add<Text>();
        panel.Add(new InputField { TextComponent = text }).BeginEditing();
        AssertRaises("-; +H; -H; +E; -; -E; +Minus; -; -Minus; +Digit2; -Digit2; +LeftCommand; +B; -B; -LeftCommand", "bold");

        Focus.Clear();
        AssertRaises("-; +H; -H", "hide");
    }

    [Fact]
    public void Inverted_controls_go_the_other_way_and_are_remembered()
    {
        Controls.InvertPan();
        Controls.InvertRotation();
        World.Find("EventSystem")!.Destroy();
        InputSetup.Build();
        AssertRaises($"-; +Left & +W; -; -Left & -W; {QuickDrag}", "rotate(0.5,0) pan(0,-5) rotate(-3,0)");

        Controls.InvertPan();
        Assert.Equal((0, 1), (Settings.GetInt("invert_pan", -1), Settings.GetInt("invert_rotation")));
        AssertRaises("+W; -; -W", "pan(0,5)");
    }

    [Fact]
    public void A_storm_of_input_leaves_no_error_and_nothing_stuck()
    {
        AddPanel();
        var random = new Random(5);
        Key[] keys = [Key.Space, Key.Z, Key.LeftShift, Key.X, Key.Left, Key.W, Key.Equal, Key.Tab, Key.Digit5];
        for (int i = 0; i < 20_000; i++)
        {
            var place = new Vector2(random.Next(2048), random.Next(1536));
            InputState.Enqueue(random.Next(6) switch
            {
                0 => new InputEvent.KeyChanged(keys[random.Next(keys.Length)], random.Next(2) == 0),
                1 => new InputEvent.ButtonChanged((MouseButton)random.Next(3), random.Next(2) == 0),
                2 => new InputEvent.TouchChanged(random.Next(3), (TouchPhase)random.Next(5), place),
                3 => new InputEvent.WheelTurned(new Vector2(0, random.Next(-3, 4))),
                _ => new InputEvent.PointerMoved(place),
            });
            (i % 4000 < 2000 ? (Action)Controls.EnableDraw : Controls.DisableDraw)();
            RunFrames(random.Next(2));
        }

        SyntheticInput.RunUntilTaken();
        Play("blur; wait 70; mouse 1000,700; -");
        Assert.Empty(Errors);
        Assert.True(float.IsFinite(Orbit.Owner.Position.Length()));
        AssertRaises($"+Z; -Z; {QuickDrag}; wait 20; +L; -L", "undo rotate(3,0) click(1030,700)");
    }

    private void AssertRaises(string frames, string expected)
    {
        raised.Clear();
        Play(frames + "; wait 3");
        Assert.Equal(expected, string.Join(' ', raised));
    }

    private void Note(string name, Vector2 value) => Note(name, value.X, value.Y);

    private void Note(string name, params float[] values) =>
        raised.Add($"{name}({string.Join(',', values.Select(value => Numbers.Format(MathF.Round(value, 3))))})");
}
