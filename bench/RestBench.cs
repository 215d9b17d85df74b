namespace Orvalis.Bench;

/// <summary>Measures what the program costs while nobody touches it.</summary>
internal static class RestBench
{
    private const float Seconds = 5;
    private const int Times = 3;

    public static IEnumerator Measure(Report report)
    {
        yield return Wait.Until(() => SceneRenderer.IsSettled);

        // The runtime goes on compiling what the other measurements ran, now and then for longer.
        yield return Wait.RealSeconds(Seconds);
        List<double> percents = [];
        while (percents.Count < Times)
        {
            (TimeSpan used, double start) = (Environment.CpuUsage.TotalTime, Clock.RealTime);
            yield return Wait.RealSeconds(Seconds);
            percents.Add(100 * (Environment.CpuUsage.TotalTime - used).TotalSeconds / (Clock.RealTime - start));
        }

        double median = Report.Median(percents);
        report.AddTime("at rest", median, $"{median:F1} % of one core, median (at most {percents.Max():F1} %)", 2, "%");
    }
}
