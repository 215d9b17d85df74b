/*
 * Checks two sides of the input commands. The first test compares chords directly, without playing
 * any input; the second plays a frame through the base class and then evaluates a command whose
 * button and axis do not exist.
 */
using Quorvane.EventSystem.Events.Commands;
using Quorvane.EventSystem.Events.Inputs;
using static Quorvane.EventSystem.Events.InputState;

namespace Orvalis.Tests.Input;

public sealed class CommandTests : InputTest
{
    [Fact]
    public void Chords_compare_by_their_tails_and_their_last_inputs()
    {
        var press = new CommandEvent(new KeyInputEvent(Down, Key.Z));
        var release = new CommandEvent(new KeyInputEvent(Up, Key.Z));
        var shifted = new CommandEvent(new KeyInputEvent(Hold, Key.LeftShift), new KeyInputEvent(Down, Key.Z));
        var reversed = new CommandEvent(new KeyInputEvent(Down, Key.Z), new KeyInputEvent(Hold, Key.LeftShift));
        var drag = new CommandEvent(new TouchInputEvent(Drag, 1));

        // The single Z press is the tail of Shift+Z, so it is returned itself. The reversed chord
        // ends on Shift, which leaves no shared tail.
        Assert.Same(press, CommandEvent.IsSubset(shifted, press));
        Assert.Null(CommandEvent.IsSubset(press, reversed));
        Assert.Same(shifted, CommandEvent.HigherPriority(release, shifted));
        Assert.Null(CommandEvent.HigherPriority(drag, press));
        Assert.True(release.HasConfilct(press));
        // The order of the inputs is ignored here, but their state counts: Up and Down of Z differ
        // below.
        Assert.True(shifted.HasSameInputs(reversed));
        Assert.False(release.HasSameInputs(press));
        Assert.True(new MultipleKeyInputEvent(Up, Key.A, Key.B) == new MultipleKeyInputEvent(Up, Key.B, Key.A));
        Assert.False(new MultipleKeyInputEvent(Up, Key.A) == new KeyInputEvent(Up, Key.A));
    }

    [Fact]
    public void Inputs_that_do_not_exist_are_reported_and_stay_inert()
    {
        Logged.Clear();
        var command = new CommandEvent(new MouseInputEvent(Hold, 7), new AxisInputEvent("Throttle"));
        // Real button and wheel input happens in this frame, so a false result is not due to an
        // idle mouse.
        Play("+L & wheel 1");

        Assert.False(command.Evaluate());
        Assert.True(command.IsAllInputFree());
        Assert.Equal(["Invalid mouse button.", "Invalid axis name."], Logged.Select(entry => entry.Message.Split('\n')[0]));
    }
}
