namespace Orvalis.Bench;

/// <summary>Measures what the program holds of the machine's memory once it has had a moment to tidy up.</summary>
internal static class MemoryBench
{
    private const long MostMegabytes = 700;

    public static IEnumerator Measure(Report report, string row)
    {
        yield return Wait.Until(() => SceneRenderer.IsSettled);
        yield return Wait.RealSeconds(5);
        using var program = Process.GetCurrentProcess();
        (long resident, long highest) = (program.WorkingSet64 >> 20, program.PeakWorkingSet64 >> 20);
        report.Add(row, $"{resident} MB resident (the highest so far {highest} MB)", $"under {MostMegabytes} MB", resident < MostMegabytes);
    }
}
