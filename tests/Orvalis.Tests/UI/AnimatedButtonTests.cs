namespace Orvalis.Tests.UI;

public sealed class AnimatedButtonTests : InterfaceTest
{
    private static readonly Vector2 Inside = new(50, 50);
    private static readonly Vector2 Outside = new(700, 50);

    private readonly SceneObject panel;
    private readonly AnimatedButton button;

    public AnimatedButtonTests()
    {
        panel = Place("Panel", 0, 0, 600, 600);
        button = Make(panel);
        RunFrames();
    }

    private string State => button.CurrentState.GetType().Name["Animated".Length..^"State".Length];

    /// <summary>Each step is something that user or owner does, then after ":" the state that must follow.</summary>
    [Theory]
    [InlineData("", "press:UpPressed release:DownNormal press:DownPressed release:UpNormal")]
    [InlineData("", "press out:UpNormal in:UpPressed out release:UpNormal")]
    [InlineData("", "on press out:DownNormal in:DownPressed release:UpNormal")]
    [InlineData("", "right:UpNormal stop press release:UpNormal")]
    [InlineData("", "disable press release:Disabled")]
    [InlineData("", "disable in off press release:DownNormal")]
    [InlineData("", "press disable release off:UpNormal out in:UpNormal")]
    [InlineData("", "press blink:UpNormal release out in:UpNormal")]
    [InlineData("", "space:DownNormal space:UpNormal")]
    [InlineData("push", "press:UpPressed release:UpNormal on:UpNormal")]
    [InlineData("stays", "press release:DownNormal press:DownNormal release:DownNormal")]
    [InlineData("stays pressable", "on press:DownPressed release:DownNormal")]
    [InlineData("waits", "press release:UpNormal on:DownNormal")]
    [InlineData("manual", "press:UpNormal release:UpNormal press out:DownNormal")]
    [InlineData("hovers", "in:UpHover press:UpPressed release press release:UpHover out:UpNormal")]
    [InlineData("in a list", "press pull:UpNormal release on press pull:DownNormal release:DownNormal")]
    public void It_follows_pointer_and_owner(string kind, string steps)
    {
        button.usesDownState = kind != "push";
        button.onceOnStaysOn = kind.StartsWith("stays");
        button.allowedToPressWhileStayingOn = kind.EndsWith("pressable");
        button.waitToGoToDownState = kind == "waits";
        button.dontAutomaticallyChangeStateWhenPressed = kind == "manual";
        button.usesHoverState = kind == "hovers";
        panel.Add(new DragRelay { Enabled = kind == "in a list" });

        foreach (string step in steps.Split(' '))
        {
            string action = step.Split(':')[0];
            Do(action);
            SyntheticInput.RunUntilTaken();
            RunFrames();
            Assert.Equal(step, step == action ? action : $"{action}:{State}");
        }
    }

    [Fact]
    public void Listeners_see_the_state_after_the_click_and_nothing_keeps_the_focus()
    {
        List<bool> seen = [];
        button.OnClick(() => seen.Add(button.IsOn()));

        SyntheticInput.Tap(Inside);
        SyntheticInput.Tap(Inside);
        SyntheticInput.RunUntilTaken();

        Assert.Equal([true, false], seen);
        Assert.Null(Focus.Selected);
    }

    [Fact]
    public void Two_fingers_that_slide_off_a_push_button_leave_it_up()
    {
        button.usesDownState = false;
        void Expect(string state, Action<int> act) => Array.ForEach([0, 1], finger =>
        {
            act(finger);
            SyntheticInput.RunUntilTaken();
            RunFrames();
            Assert.Equal(state, State);
        });

        Expect("UpPressed", finger => SyntheticInput.TouchDown(finger, Inside));
        Expect("UpNormal", finger => SyntheticInput.TouchMove(finger, Outside));
        Expect("UpNormal", finger => SyntheticInput.TouchUp(finger, Outside));
    }

    [Fact]
    public void Dragging_a_panel_by_its_button_does_not_turn_it_on()
    {
        DragManager floating = Place("Floating", 1000, 0, 200, 200).Add(new DragManager { downBased = true });
        AnimatedButton tab = Make(floating.Owner);
        DragRelay handle = tab.Owner.Add<DragRelay>();
        handle.Began += floating.OnBeginDrag;
        handle.Ended += floating.OnEndDrag;
        RunFrames();

        SyntheticInput.Drag(new Vector2(520, 50), new Vector2(560, 50));

        Assert.False(tab.IsOn() || tab.IsPressed() || floating.IsDragging());
    }

    [Fact]
    public void A_look_eases_in_a_quarter_second_and_a_press_shrinks_the_icon()
    {
        button.TurnOn();
        RunFrames(7);
        Assert.InRange(button.background!.Color.G, 0.3f, 0.7f);
        RunFrames(9);
        Assert.Equal((Green, false), (button.background.Color, button.CurrentState.transitioning));

        Do("press");
        RunFrames(20);
        Assert.Equal(0.8f, button.image!.Owner.LocalScale.X, 1e-4f);
    }

    [Fact]
    public void Unusable_looks_dim_or_hide_and_win_over_an_animation_under_way()
    {
        button.imageDisabledID = "blue";
        button.TurnOn();
        RunFrames(3);

        button.Disable(force: true);
        RunFrames(30);
        Assert.Equal(
            (Red.WithAlpha(0.25f), Blue, false),
            (button.background!.Color, button.image!.Color, button.button.Interactable));

        button.TurnCompletelyOff(force: true);
        Assert.Equal((Red.WithAlpha(0), Blue.WithAlpha(0)), (button.background.Color, button.image.Color));

        button.TurnOn();
        RunFrames(3);
        Do("blink");
        Assert.Equal((Green, true), (button.background.Color, button.button.Interactable));
    }

    [Fact]
    public void A_pulse_starts_after_the_entry_and_ends_with_the_state()
    {
        button.pulsesWhileOn = true;
        button.TurnOn();
        RunFrames(16 + 45);
        Assert.InRange(button.background!.Color.B, 0.98f, 1);
        RunFrames(45);
        Assert.InRange(button.background.Color.G, 0.98f, 1);

        button.TurnOff();
        RunFrames(40);
        Assert.Equal((Red, false), (button.background.Color, button.animation.IsPlaying));
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void Before_creation_only_an_unforced_request_is_remembered(bool force, bool isOn)
    {
        AnimatedButton late = SceneObject.Build(() =>
        {
            AnimatedButton made = Make(Canvas);
            made.TurnOn(force);
            Assert.False(made.IsOn());
            return made;
        });

        Assert.Equal(isOn, late.IsOn());
    }

    private AnimatedButton Make(SceneObject parent)
    {
        SceneObject face = Place("Button", 0, 0, 200, 200, parent);
        var made = new AnimatedButton { background = face.Add<Image>(), image = face.Box("Icon").Add<Image>() };
        made.bgUpNormalID = made.bgUpPressedID = made.bgUpHoverID = "red";
        made.bgDownNormalID = made.bgDownPressedID = "green";
        made.imageUpNormalID = made.imageUpPressedID = made.imageUpHoverID = "white";
        made.imageDownNormalID = made.imageDownPressedID = "white";
        return face.Add(made);
    }

    private void Do(string action)
    {
        switch (action)
        {
            case "in": SyntheticInput.MoveTo(Inside); break;
            case "out": SyntheticInput.MoveTo(Outside); break;
            case "pull": SyntheticInput.MoveTo(Inside + new Vector2(0, 30)); break;
            case "press": Do("in"); SyntheticInput.Press(); break;
            case "release": SyntheticInput.Release(); break;
            case "right": SyntheticInput.Click(Inside, MouseButton.Right); break;
            case "space": Focus.Select(button.Owner, byKeyboard: true); SyntheticInput.Strike(Key.Space); break;
            case "on": button.TurnOn(); break;
            case "off": button.TurnOff(); break;
            case "disable": button.Disable(); break;
            case "stop": button.StopInteracting(); break;
            case "blink": panel.SetActive(false); RunFrames(); panel.SetActive(true); break;
            default: throw new ArgumentException(action);
        }
    }
}
