using System.Runtime.CompilerServices;

namespace Orvalis.Bench;

/// <summary>
/// Tells how slow this machine is at the moment, by work that uses nothing of the program, so that no change to that moves it.
/// On a slower machine the goals grow by as much; on a quicker one they stay.
/// </summary>
internal static class Yardstick
{
    /// <summary>
    /// Milliseconds on the machine for which the goals were set, while it did nothing else: eight virtual cores of a server, which
    /// also do the drawing. There every goal holds as it is written.
    /// </summary>
    private const double UsualWork = 24, UsualWindow = 250;

    private const int WorkRounds = 31, WindowRounds = 5;

    /// <summary>With a second between them: a neighbour who disturbs only some of them must not lower the goals.</summary>
    private const int Series = 4;

    private const int StepsOfWalk = 1_600_000;

    /// <summary>Four megabytes, which a core does not have to itself.</summary>
    private const int BitsOfMemory = 20;

    /// <summary>For all that happens inside the program: sums, and a walk through memory that follows from them, on one core.</summary>
    public static double MeasureWork()
    {
        uint[] memory = [.. Enumerable.Range(0, 1 << BitsOfMemory).Select(number => (uint)number)];
        return Measure("yardstick, work", UsualWork, WorkRounds, () => Report.Milliseconds(() => Walk(memory)));
    }

    /// <summary>For starts: a process that only opens a window and shows an empty picture in it.</summary>
    public static double MeasureWindow() => Measure("yardstick, window", UsualWindow, WindowRounds, BareWindow.Time);

    private static double Measure(string name, double usual, int rounds, Func<double> time)
    {
        double median = Enumerable.Range(0, Series).Min(series =>
        {
            Thread.Sleep(series > 0 ? 1000 : 0);

            // The first round only fills the caches.
            return Report.Median([.. Enumerable.Range(0, rounds + 1).Select(_ => time()).ToArray().Skip(1)]);
        });
        Console.WriteLine(FormattableString.Invariant($"{name,-24}{median:F1} ms; {usual} ms where the goals were set"));
        return Math.Max(1, median / usual);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Walk(uint[] memory)
    {
        uint place = 0;
        for (int step = 0; step < StepsOfWalk; step++)
        {
            place = (place * 1_664_525 + 1_013_904_223) ^ memory[place >> (32 - BitsOfMemory)];
        }

        memory[0] = place;
    }
}
