/*
 * Starts the program as a process of its own and reads its standard error until a line tells that
 * the body is in sight. Each round gets a new data folder, which is deleted afterwards. One row
 * starts with that folder empty; for the other, LeaveSession first runs the program once in it, so
 * that there is a session to resume. Preparing is not part of the time.
 */
using Orvalis.Desktop.Viewer;

namespace Orvalis.Bench;

/// <summary>Times the real program, in its real window, from the start of the process until the body is showing.</summary>
internal static class FirstSight
{
    private const int Rounds = 5;
    private const double MostMilliseconds = 2000;

    public static void Measure(Report report)
    {
        double slowness = Yardstick.MeasureWindow();
        Measure(report, slowness, "first sight", prepare: _ => { });
        Measure(report, slowness, "resumed start", LeaveSession);
    }

    /// <summary>
    /// ToArray has to stand before Skip: on the lazy sequence, Skip may pass over the first element
    /// without running it, and the caches would stay cold. A failure in that first round does not
    /// count.
    /// </summary>
    private static void Measure(Report report, double slowness, string row, Action<string> prepare)
    {
        // The first round only fills the system's caches.
        double[] times = [.. Enumerable.Range(0, Rounds + 1).Select(_ => TimeInNewHome(prepare)).ToArray().Skip(1)];
        if (times.Any(double.IsNaN))
        {
            report.Add(row, $"the program showed no body; is there a display?", "", false);
            return;
        }

        double median = Report.Median(times);
        report.AddTime(
            row, median, $"{median:F0} ms, median (longest {times.Max():F0} ms)", MostMilliseconds, slownessHere: slowness);
    }

    /// <summary>As someone leaves it who has a view open and always resumes.</summary>
    private static void LeaveSession(string home)
    {
        TimeOneStart(["--data", home, "--view", "heart"], stay: TimeSpan.FromSeconds(4));
        // From here on this process itself writes into the folder that the killed program has
        // left, so that the next start finds the choice to resume.
        DataFolder.Use(home);
        OnboardingManager.OnCloseStartupOnboarding();
        Settings.SetText(StartupScreen.ChoiceKey, StartupScreen.Resume);
        // Has to be read before the world is cleared; without a view the round is still timed,
        // with only a warning.
        bool hasView = Settings.GetText(SaveStateManager.VIEW_SAVED_STATE_KEY) != "";
        World.Clear();
        if (!hasView)
        {
            Console.Error.WriteLine("No view was stored, so this start resumes only the menu.");
        }
    }

    private static double TimeInNewHome(Action<string> prepare)
    {
        DirectoryInfo home = Directory.CreateTempSubdirectory("orvalis-bench-");
        prepare(home.FullName);
        double time = TimeOneStart(["--data", home.FullName], stay: TimeSpan.Zero);
        home.Delete(recursive: true);
        return time;
    }

    /// <summary>Not a number when the program ended or complained first.</summary>
    private static double TimeOneStart(string[] options, TimeSpan stay)
    {
        string[] arguments = [typeof(SceneViewer).Assembly.Location, "--log", .. options];
        long start = Stopwatch.GetTimestamp();
        using Process program = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardError = true })!;
        // Stays null when the program ends before it has written either line that the loop waits
        // for.
        string? line;
        do
        {
            line = program.StandardError.ReadLine();
        }
        while (line is not null && !line.EndsWith(SystemLoader.InSightMessage) && !line.StartsWith("error"));

        // Taken before the stay, so the four seconds that LeaveSession grants are not in it.
        double time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        Thread.Sleep(stay);
        program.Kill();
        program.WaitForExit();
        return line?.EndsWith(SystemLoader.InSightMessage) == true ? time : double.NaN;
    }
}
