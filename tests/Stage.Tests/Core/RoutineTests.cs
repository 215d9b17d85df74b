namespace Stage.Tests.Core;

public class RoutineTests : StageTest
{
    private readonly List<string> diary = [];
    private readonly Component host;

    public RoutineTests() => host = new SceneObject("host").Add(new Witness([]));

    [Theory]
    [InlineData("next frame", 1)]
    [InlineData("half a second", 30)]
    [InlineData("a condition that holds", 0)]
    [InlineData("an iterator of two frames", 2)]
    [InlineData("a routine of two frames", 2)]
    [InlineData("a routine that ends at once", 0)]
    public void A_wait_begun_between_frames_takes_exactly_its_frames(string what, int frames)
    {
        Routine routine = host.StartRoutine(WaitFor(what switch
        {
            "half a second" => Wait.Seconds(0.5f),
            "a condition that holds" => Wait.Until(() => true),
            "an iterator of two frames" => WaitFor(null, null),
            "a routine of two frames" => host.StartRoutine(WaitFor(null, null)),
            "a routine that ends at once" => host.StartRoutine(WaitFor()),
            _ => null,
        }));

        int ran = 0;
        for (; routine.IsRunning && ran < 100; ran++)
        {
            RunFrames();
        }

        Assert.Equal(frames, ran);
    }

    [Fact]
    public void Two_waits_for_the_end_of_the_frame_take_two_frames()
    {
        Routine routine = host.StartRoutine(WaitFor(Wait.EndOfFrame, Wait.EndOfFrame));
        RunFrames();
        Assert.True(routine.IsRunning);
        RunFrames();
        Assert.False(routine.IsRunning);
    }

    [Fact]
    public void A_stall_counts_for_real_seconds_but_not_for_movements()
    {
        Routine real = host.StartRoutine(WaitFor(Wait.RealSeconds(1)));
        Routine moved = host.StartRoutine(WaitFor(Wait.Seconds(1)));
        Frame.Run(5);
        Assert.False(real.IsRunning);
        Assert.True(moved.IsRunning);
    }

    [Fact]
    public void A_failure_ends_those_who_wait_unless_they_wait_for_any_outcome()
    {
        Routine failing = host.StartRoutine(FailSoon());
        Routine follower = host.StartRoutine(Then(failing, "follower went on"));
        host.StartRoutine(Then(follower, "second follower went on"));
        host.StartRoutine(Then(Wait.Settled(failing), "tolerant went on"));
        RunFrames(3);

        Assert.Equal(["tolerant went on"], diary);
        Assert.True(follower.HasFailed);
        Assert.Contains("broken", Assert.Single(Errors));
    }

    [Fact]
    public void Stopping_a_routine_cleans_up_after_it_and_frees_whoever_waits_for_it()
    {
        Routine endless = host.StartRoutine(Guarded());
        host.StartRoutine(Then(endless, "went on"));
        endless.Stop();
        RunFrames();
        Assert.Equal(["cleaned up", "went on"], diary);
    }

    [Fact]
    public void A_routine_does_not_start_on_an_inactive_object_nor_come_back_with_it()
    {
        host.StartRoutine(Then(null, "old one went on"));
        host.Owner.SetActive(false);
        Routine refused = host.StartRoutine(Then(Wait.Until(() => true), "new one ran"));
        host.Owner.SetActive(true);
        RunFrames(2);

        Assert.False(refused.IsRunning);
        Assert.Empty(diary);
    }

    [Fact]
    public void Work_of_another_thread_arrives_in_a_frame_with_its_result_or_its_error()
    {
        int thread = Environment.CurrentManagedThreadId;
        Pending<bool> good = Background.Run(() => 6, six => six == 6 && Environment.CurrentManagedThreadId == thread);
        Pending<int> bad = Background.Run<int>(() => throw new IOException("gone"));
        Thread.Sleep(50);
        Assert.False(good.IsDone);

        Assert.True(SpinWait.SpinUntil(() => { RunFrames(); return !Background.IsBusy; }, 10_000));
        Assert.True(good.Result);
        Assert.IsType<IOException>(bad.Error);
    }

    private static IEnumerator WaitFor(params object?[] waits) => waits.GetEnumerator();

    private static IEnumerator FailSoon()
    {
        yield return null;
        throw new InvalidOperationException("broken");
    }

    private IEnumerator Then(object? wait, string note)
    {
        yield return wait;
        diary.Add(note);
    }

    private IEnumerator Guarded()
    {
        try
        {
            yield return Wait.Until(() => false);
        }
        finally
        {
            diary.Add("cleaned up");
        }
    }
}
