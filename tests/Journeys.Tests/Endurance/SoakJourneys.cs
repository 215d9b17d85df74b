/*
 * Passes when SoakRun.Play throws nothing: seed 1 runs with Phone off, seed 2 with it on, one
 * minute each.
 */
using Orvalis.Bench.Soak;

namespace Journeys.Tests.Endurance;

[Trait(Slow.Name, Slow.Value)]
public class SoakJourneys
{
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void A_minute_of_random_use_leaves_no_complaint_nothing_stuck_and_memory_flat(int seed, bool phone) =>
        Journey.Run(_ => SoakRun.Play(new SoakOptions(seed, Minutes: 1), Console.Out), new StartOptions { Phone = phone });
}
