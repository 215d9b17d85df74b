using Orvalis.Desktop.Viewer;

namespace Orvalis.Bench;

/// <summary>Times the real program, in its real window, from the start of the process until the body is showing.</summary>
internal static class FirstSight
{
    private const int Rounds = 5;

    public static void Measure(Report report)
    {
        // The first round only fills the system's caches.
        double[] times = [.. Enumerable.Range(0, Rounds + 1).Select(_ => TimeOneStart()).ToArray().Skip(1)];
        if (times.Any(double.IsNaN))
        {
            report.Add("first sight", $"the program showed no body; is there a display?", "under 2000 ms", false);
            return;
        }

        double median = Report.Median(times);
        report.Add("first sight", $"{median:F0} ms, median (longest {times.Max():F0} ms)", "under 2000 ms", median < 2000);
    }

    /// <summary>Not a number when the program ended or complained first.</summary>
    private static double TimeOneStart()
    {
        DirectoryInfo home = Directory.CreateTempSubdirectory("orvalis-bench-");
        string[] arguments = [typeof(SceneViewer).Assembly.Location, "--log", "--data", home.FullName];
        long start = Stopwatch.GetTimestamp();
        using Process program = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardError = true })!;
        string? line;
        do
        {
            line = program.StandardError.ReadLine();
        }
        while (line is not null && !line.EndsWith(LoadingScreen.InSightMessage) && !line.StartsWith("error"));

        double time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        program.Kill();
        program.WaitForExit();
        home.Delete(recursive: true);
        return line?.EndsWith(LoadingScreen.InSightMessage) == true ? time : double.NaN;
    }
}
