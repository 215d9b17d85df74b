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
}
