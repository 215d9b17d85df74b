/*
 * Checks when a state machine enters a new state, when it takes two states for the same one, and
 * what happens to the object of a surplus single instance. The nested states write into a list
 * given by the test, so the diary shows which entry method ran. xUnit creates the class anew for
 * each case, so the diary starts empty.
 */
namespace Orvalis.Tests.App;

public class StateMachineTests : LogicTest
{
    private readonly List<string> diary = [];

    [Theory]
    [InlineData(false, true, "")]
    [InlineData(true, true, "enter")]
    [InlineData(false, false, "force")]
    public void A_new_state_waits_for_the_old_ones_exit_unless_simultaneous_or_unseen(
        bool simultaneous, bool isShown, string atOnce)
    {
        var panel = new SceneObject("panel");
        Control control = new SceneObject("control", panel).Add<Control>();
        var slow = new SlowToLeave();
        control.ForceState(slow);
        panel.SetActive(isShown);

        // SlowToLeave is still leaving during these two frames, so with simultaneous false on a
        // shown panel nothing is entered yet. On a hidden panel the new state comes in through
        // ForceEnter instead of BeginEnter.
        control.ChangeState(new Noting(diary), skipIfSame: true, simultaneous);
        RunFrames(2);
        Assert.Equal(atOnce, string.Concat(diary));

        slow.FinishExit();
        RunFrames();
        // Still one entry: a state that was already entered must not be entered again when the old
        // one finishes.
        Assert.Single(diary);
        Assert.IsType<Noting>(control.currentState);
    }

    [Fact]
    public void Two_objects_of_one_class_are_the_same_state()
    {
        Control control = Start<Control>();
        // This state gets a list of its own, so what lands in the diary can only come from the
        // later ones.
        control.ForceState(new Noting([]));
        control.ChangeState(new Noting(diary), skipIfSame: true);
        Assert.Empty(diary);

        control.ChangeState(new Noting(diary), skipIfSame: false);
        Assert.Equal(["enter"], diary);
    }

    [Fact]
    public void A_second_single_instance_removes_its_whole_object()
    {
        Only first = Start<Only>(), second = Start<Only>();
        Assert.Same(first, Only.instance);
        Assert.True(second.Owner.IsDestroyed);
    }

    private sealed class Control : StateMachine;

    private sealed class Only : ComponentSingleton<Only>;

    private sealed class SlowToLeave : State
    {
        /// <summary>
        /// Begins an exit that does not end by itself; the test ends it with FinishExit.
        /// </summary>
        public override void BeginExit() => transitioning = true;
    }

    private sealed class Noting(List<string> diary) : State
    {
        public override void BeginEnter() => diary.Add("enter");

        public override void ForceEnter() => diary.Add("force");
    }
}
