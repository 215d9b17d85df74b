using static Stage.Input.SyntheticInput;

namespace Stage.Tests.Input;

public class InputTests : StageTest
{
    [Fact]
    public void Clicks_and_a_drag_that_arrive_at_once_are_all_seen_each_at_its_own_place()
    {
        Click(new Vector2(10, 10));
        Click(new Vector2(20, 10));
        MoveTo(new Vector2(30, 10));
        Press();
        MoveTo(new Vector2(35, 10));
        MoveTo(new Vector2(50, 10));
        Release();
        MoveTo(new Vector2(90, 10));

        Assert.Equal(
            [
                "down 10 by 0", "up 10 by 0", "down 20 by 0", "up 20 by 0",
                "down 30 by 0", "held 50 by 20", "up 50 by 0", "free 90 by 40",
            ],
            EachFrame(DescribeMouse));
    }

    [Fact]
    public void A_modifier_is_held_for_exactly_the_keys_and_clicks_it_was_held_for()
    {
        Press(Key.LeftControl);
        RunFrames();
        Press(Key.Z);
        Release(Key.LeftControl);
        Release(Key.Z);
        Press(Key.A);
        Press(Key.RightShift);
        Click(Vector2.One);
        Release(Key.RightShift);

        Assert.Equal(
            ["Control Z", "None A", "Shift down", "Shift up", "None free"],
            EachFrame(() => $"{InputState.Modifiers} {(InputState.Keystrokes is [var only] ? only.Key : DescribeButton())}"));
    }

    [Fact]
    public void Typing_keeps_its_order_and_a_repeat_is_no_new_press()
    {
        Type("ab");
        Press(Key.Backspace);
        Press(Key.Backspace);
        Type("筋");

        Assert.Equal(
            ["ab|False|False", "|True|True", "筋|False|True"],
            EachFrame(() =>
                $"{InputState.TypedText}|{InputState.WentDown(Key.Backspace)}|{InputState.WentDownOrRepeated(Key.Backspace)}"));
    }

    [Fact]
    public void A_composition_stays_until_it_is_committed()
    {
        Compose("きん");
        RunFrames(3);
        Assert.Equal(("きん", ""), (InputState.Composition, InputState.TypedText));

        Type("筋");
        RunFrames();
        Assert.Equal(("", "筋"), (InputState.Composition, InputState.TypedText));
    }

    [Fact]
    public void Fingers_keep_their_order_and_a_lifted_one_counts_in_its_last_frame()
    {
        TouchDown(1, new Vector2(10, 0));
        TouchDown(0, new Vector2(50, 0));
        TouchMove(1, new Vector2(12, 0));
        TouchMove(1, new Vector2(15, 0));
        TouchUp(1, new Vector2(15, 0));
        TouchDown(1, new Vector2(70, 0));

        Assert.Equal(
            ["1 Began 0, 0 Began 0", "1 Moved 5, 0 Stationary 0", "1 Ended 0, 0 Stationary 0", "0 Stationary 0, 1 Began 0"],
            EachFrame(() => string.Join(", ", InputState.Touches.Select(touch => $"{touch.Id} {touch.Phase} {touch.Delta.X}"))));
        Assert.False(InputState.IsHeld(MouseButton.Left));
    }

    [Fact]
    public void Losing_the_focus_lets_go_of_everything_after_it_was_seen()
    {
        Press(Key.W);
        Press(MouseButton.Right);
        TouchDown(0, Vector2.One);
        LoseFocus();
        RunFrames();
        Assert.True(InputState.WentDown(Key.W) && InputState.IsHeld(MouseButton.Right));

        RunFrames();
        Assert.True(InputState.WentUp(Key.W) && InputState.WentUp(MouseButton.Right) && InputState.WasInterrupted);
        Assert.False(InputState.AnyKeyHeld);
        Assert.Equal(TouchPhase.Canceled, Assert.Single(InputState.Touches).Phase);
    }

    [Fact]
    public void A_recording_plays_back_frame_for_frame_and_a_damaged_one_not_at_all()
    {
        string path = Path.Combine(DataFolder.Location, "session.jsonl");
        static string Describe() => $"{DescribeMouse()} {InputState.Wheel} {InputState.TypedText} {InputState.Touches.Count}";
        List<string> original;
        using (InputRecording.Start(path))
        {
            MoveTo(Vector2.Zero);
            Click(new Vector2(12.5f, 3));
            original = EachFrame(Describe);
            RunFrames();
            original.Add(Describe());
            Scroll(2);
            Type("é");
            Tap(Vector2.One);
            original.AddRange(EachFrame(Describe));
        }

        RunFrames(5);
        Assert.True(InputRecording.Replay(path));
        Assert.Equal(original, EachFrame(Describe));

        File.AppendAllText(path, "{\"Frame\":9}");
        Assert.False(InputRecording.Replay(path));
        Assert.False(InputRecording.IsReplaying);
        Assert.Contains(path, Assert.Single(Errors));
    }

    private static List<string> EachFrame(Func<string> describe)
    {
        List<string> seen = [];
        while (InputState.HasWaitingEvents || InputRecording.IsReplaying)
        {
            RunFrames();
            seen.Add(describe());
        }

        return seen;
    }

    private static string DescribeMouse() => $"{DescribeButton()} {InputState.PointerPosition.X} by {InputState.PointerDelta.X}";

    private static string DescribeButton() =>
        InputState.WentDown(MouseButton.Left) ? "down"
        : InputState.WentUp(MouseButton.Left) ? "up"
        : InputState.IsHeld(MouseButton.Left) ? "held"
        : "free";
}
