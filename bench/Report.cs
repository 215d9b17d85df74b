namespace Orvalis.Bench;

/// <summary>Prints one line for each goal and remembers whether all were met.</summary>
internal sealed class Report
{
    /// <summary>The share of its goal that a time must leave, since another machine of the same kind may be that much slower.</summary>
    private const double LeastReserve = 0.15;

    /// <summary>Frames a second.</summary>
    private const double GoodRate = 30;

    private readonly double slowness = Yardstick.MeasureWork();

    public bool AllMet { get; private set; } = true;

    public static double Median(IEnumerable<double> values)
    {
        double[] sorted = [.. values.Order()];
        return sorted[sorted.Length / 2];
    }

    public static double Milliseconds(Action work)
    {
        long start = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>For what does not depend on how quick the machine is: sizes, counts and rates that have an upper limit.</summary>
    /// <param name="isMet">Nothing when it could not be judged.</param>
    public void Add(string what, FormattableString measured, string goal, bool? isMet) => Print(what, measured, goal, "", isMet);

    /// <summary>For a time, which has to leave a reserve.</summary>
    /// <param name="goal">On the machine for which the goals were set, in the unit of the time.</param>
    /// <param name="isSound">Whether what took that time was done at all.</param>
    /// <param name="slownessHere">How much slower than that machine this one is, where the yardstick of work does not tell.</param>
    public void AddTime(string what, double time, FormattableString measured, double goal, string unit = "ms", bool isSound = true,
        double? slownessHere = null)
    {
        double goalHere = goal * (slownessHere ?? slowness), reserve = 1 - time / goalHere;
        string digits = goalHere < 10 ? "F1" : "F0";
        Print(what, measured, $"under {goalHere.ToString(digits, CultureInfo.InvariantCulture)} {unit}",
            FormattableString.Invariant($"{100 * reserve:F0} % left"), isSound && reserve >= LeastReserve);
    }

    /// <summary>For a moving picture, which may also wait for the screen, and so needs no reserve.</summary>
    /// <param name="longest">Milliseconds of one frame.</param>
    public void AddRate(string what, double rate, double longest, string where = "")
    {
        double goalHere = GoodRate / slowness;
        Print(what, $"{rate:F0} frames a second (longest {longest:F0} ms{where})",
            FormattableString.Invariant($"at least {goalHere:F0}"), "", rate >= goalHere);
    }

    private void Print(string what, FormattableString measured, string goal, string reserve, bool? isMet)
    {
        AllMet &= isMet != false;
        string verdict = isMet switch { true => "met", false => "MISSED", null => "not judged" };
        Console.WriteLine($"{what,-24}{FormattableString.Invariant(measured),-62}{goal,-24}{reserve,-12}{verdict}");
    }
}
