namespace Orvalis.Bench;

/// <summary>Measures what the program costs while nobody touches it.</summary>
internal static class RestBench
{
    private const float Seconds = 5;

    public static IEnumerator Measure(Report report)
    {
        yield return Wait.Until(() => SceneRenderer.IsSettled);

        // The runtime goes on compiling what the other measurements ran.
        yield return Wait.RealSeconds(Seconds);
        (TimeSpan used, double start) = (Environment.CpuUsage.TotalTime, Clock.RealTime);
        yield return Wait.RealSeconds(Seconds);
        double percent = 100 * (Environment.CpuUsage.TotalTime - used).TotalSeconds / (Clock.RealTime - start);
        report.AddTime("at rest", percent, $"{percent:F1} % of one core", 2, "%");
    }
}
