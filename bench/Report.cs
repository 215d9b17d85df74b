namespace Orvalis.Bench;

/// <summary>Prints one line for each goal and remembers whether all were met.</summary>
internal sealed class Report
{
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

    /// <param name="isMet">Nothing when it could not be judged.</param>
    public void Add(string what, FormattableString measured, string goal, bool? isMet)
    {
        AllMet &= isMet != false;
        string verdict = isMet switch { true => "met", false => "MISSED", null => "not judged" };
        Console.WriteLine($"{what,-24}{FormattableString.Invariant(measured),-62}{goal,-20}{verdict}");
    }
}
