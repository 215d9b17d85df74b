namespace Stage.Tests.Core;

public class CrewTests
{
    [Fact]
    public void Several_callers_at_once_each_get_all_their_work_done_and_hear_of_a_failure()
    {
        const int Count = 1000;
        Parallel.For(0, 8, _ =>
        {
            int[] visits = new int[Count];
            var failure = Assert.Throws<InvalidDataException>(() => Crew.ForEach(Count, number =>
            {
                Interlocked.Increment(ref visits[number]);
                if (number == Count / 2)
                {
                    throw new InvalidDataException("A broken mesh");
                }
            }));
            Assert.Equal("A broken mesh", failure.Message);
            Assert.All(visits, visit => Assert.Equal(1, visit));
        });
    }

    [Fact]
    public void It_returns_only_once_what_others_do_is_done_too()
    {
        // Each of the two begins only when the other has, so somebody else does one of them.
        using var bothBegun = new Barrier(2);
        int caller = Environment.CurrentManagedThreadId, done = 0;

        Crew.ForEach(2, _ =>
        {
            bothBegun.SignalAndWait();
            Thread.Sleep(Environment.CurrentManagedThreadId == caller ? 0 : 50);
            Interlocked.Increment(ref done);
        });

        Assert.Equal(2, done);
    }
}
