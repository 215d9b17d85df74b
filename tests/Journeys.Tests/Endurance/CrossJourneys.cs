using Orvalis.Bench.Cross;

namespace Journeys.Tests.Endurance;

[Trait(Slow.Name, Slow.Value)]
public class CrossJourneys
{
    /// <summary>By count, not by time, so that a slow machine tries no less. On a quiet one both take about a minute.</summary>
    private const int Sequences = 30;

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void Features_that_meet_in_random_sequences_leave_everything_in_agreement(int seed, bool phone) => Journey.Run(user =>
    {
        var report = new StringWriter();
        IReadOnlyDictionary<string, int> faults = CrossRun.Play(new CrossOptions(seed, Sequences), user.Options, report);
        Assert.True(faults.Count == 0, report.ToString());
    }, new StartOptions { Phone = phone });
}
