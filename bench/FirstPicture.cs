/*
 * Runs the viewer and f3d in turn on one scene and compares the medians of their times, leaving
 * out the first round. Time starts a command, waits until it has exited and gives NaN unless a
 * picture is there. Measure looks for NaN before it reports a ratio, so a ratio stands only on
 * rounds that all left pictures.
 */
using System.ComponentModel;
using Orvalis.Desktop.Viewer;

namespace Orvalis.Bench;

/// <summary>Times whole processes that open a scene and write its picture: ours, and f3d where it is installed.</summary>
internal static class FirstPicture
{
    private const int Rounds = 5;

    public static void Measure(string scene, Report report)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory();
        string picture = Path.Combine(folder.FullName, "picture.png");
        string program = typeof(SceneViewer).Assembly.Location;
        string[] ours = ["dotnet", program, "--scene", scene, "--picture", picture, "--size", "1280x800"];
        string[] theirs = ["xvfb-run", "-a", "f3d", scene, $"--output={picture}", "--resolution=1280,800"];

        // In turns, so that both meet the same load; the first round only fills the caches.
        (double Ours, double Theirs)[] rounds =
            [.. Enumerable.Range(0, Rounds + 1).Select(_ => (Time(ours, picture), Time(theirs, picture)))];
        folder.Delete(recursive: true);
        double own = Report.Median(rounds.Skip(1).Select(round => round.Ours));
        double other = Report.Median(rounds.Skip(1).Select(round => round.Theirs));
        // The first round counts here, though the medians skip it: one missing picture fails the
        // row.
        if (rounds.Any(round => double.IsNaN(round.Ours)))
        {
            report.Add("first picture", $"the program wrote no picture", "at most 0.67", false);
        }
        else if (rounds.Any(round => double.IsNaN(round.Theirs)))
        {
            report.Add("first picture", $"{own:F0} ms; f3d did not run under xvfb-run", "at most 0.67", null);
        }
        else
        {
            // 300 ms against 500 ms gives 0.60 and passes; 350 ms gives 0.70 and fails.
            double ratio = own / other;
            report.Add("first picture", $"{ratio:F2} of f3d ({own:F0} ms, {other:F0} ms)", "at most 0.67", ratio <= 2 / 3.0);
        }
    }

    /// <summary>Not a number when the command left no picture.</summary>
    private static double Time(string[] command, string picture)
    {
        // Both commands write to this path, so the picture of the one before would pass for this
        // one's.
        File.Delete(picture);
        try
        {
            double time = Report.Milliseconds(() =>
            {
                var start = new ProcessStartInfo(command[0], command[1..]) { RedirectStandardError = true };
                using Process process = Process.Start(start)!;
                // Read before the wait, since a process that has filled the pipe would block and
                // never exit.
                process.StandardError.ReadToEnd();
                process.WaitForExit();
            });
            return File.Exists(picture) ? time : double.NaN;
        }
        catch (Win32Exception)
        {
            return double.NaN;
        }
    }
}
