/*
 * Measures a scene file in the viewer and turns the result into an exit code: 0 only if the host
 * ended with 0 and all goals were met. Run times the first picture before the host starts. Plain
 * frames, turning and picking are then measured directly in the host's start callback, the plain
 * frame before the panel is added, so that it does not carry the panel's cost. Rest needs time to
 * pass, so it runs as a routine, which quits the host at its end.
 */
using Orvalis.Desktop.Viewer;

namespace Orvalis.Bench;

/// <summary>Measures drawing, turning, picking and resting in the scene viewer, on a scene file.</summary>
internal sealed class SceneBench(Turntable turntable, Report report) : Component
{
    private const int PickPoints = 60;

    public static int Run(string scene, bool inWindow)
    {
        var report = new Report();
        FirstPicture.Measure(scene, report);
        int code = Host.Run(new HostOptions { Title = "Bench", Windowless = !inWindow }, () =>
        {
            Turntable turntable = SceneViewer.Show(SceneFile.Read(scene), Color.White);
            var bench = new SceneBench(turntable, report);
            bench.MeasurePlainFrame();
            new SceneObject("Panel").Add(new ViewerPanel(turntable, Path.GetFileName(scene)));
            bench.MeasureTurning();
            bench.MeasurePicking();
            new SceneObject("Bench").Add(bench).StartRoutine(bench.MeasureRest());
        });
        return code == 0 && report.AllMet ? 0 : 1;
    }

    /// <summary>
    /// Finish waits until the graphics commands are done; without it the time could cover little
    /// more than handing them over.
    /// </summary>
    private static double TimeDrawing(Action draw) => Report.Milliseconds(() =>
    {
        draw();
        Gpu.GL.Finish();
    });

    private double TimeTurnedFrame(float degrees) => TimeDrawing(() =>
    {
        turntable.Turn(degrees, 0);
        Frame.Run(1 / 30.0);
    });

    private void MeasurePlainFrame()
    {
        const int WarmUp = 5;
        SceneRenderer.Quality = PictureQuality.Plain;
        TimeTurnedFrame(0);
        using var bare = new BareLoop(CameraPlan.ForScreen(Screen.Width, Screen.Height)[0]);
        List<(double Frame, double Bare)> rounds = [];
        for (int round = 0; round < WarmUp + 31; round++)
        {
            // The turn goes back and forth by 0.1, so the view changes in each round without
            // drifting away. Frame and bare loop are timed side by side, so that a lasting
            // slowdown of the machine weighs on both and distorts their ratio less.
            rounds.Add((TimeTurnedFrame(round % 2 == 0 ? 0.1f : -0.1f), TimeDrawing(bare.Draw)));
        }

        // Of 36 rounds the first five are dropped. The 31 left are an odd number, so
        // Report.Median, which takes the element at half the length, gives the true middle, the
        // sixteenth.
        rounds.RemoveRange(0, WarmUp);
        double ratio = Report.Median(rounds.Select(round => round.Frame / round.Bare));
        double frame = Report.Median(rounds.Select(round => round.Frame));
        double loop = Report.Median(rounds.Select(round => round.Bare));
        report.Add("plain frame", $"{ratio:F2} of a bare loop ({frame:F1} ms, {loop:F1} ms)", "at most 1.15", ratio <= 1.15);
        SceneRenderer.Quality = PictureQuality.Automatic;
    }

    private void MeasureTurning()
    {
        TimeTurnedFrame(0);
        double[] frames = [.. Enumerable.Range(0, 120).Select(_ => TimeTurnedFrame(3))];
        double rate = 1000 / frames.Average();
        report.AddRate("turning", rate, frames.Max());
    }

    private void MeasurePicking()
    {
        Camera camera = turntable.Camera;
        IReadOnlyList<MeshRenderer> renderers = turntable.Renderers;
        // A renderer's index becomes its color, split into three bytes: 300 gives 44, 1 and 0.
        // White would need index 16,777,215, so it can stand for the background.
        Dictionary<MeshRenderer, Color> colors = renderers.Index().ToDictionary(
            entry => entry.Item, entry => Color.FromBytes(entry.Index & 255, entry.Index >> 8 & 255, entry.Index >> 16));
        Texture identities = Picking.Picture(camera, renderer => new Identity(colors[renderer]), Color.White);

        // Points on the background would be both too quick and too easy, so only every fourth may lie there.
        var random = new Random(1);
        List<Vector2> points = [];
        // The tries are counted over all points together. Past 100,000 any pixel is taken, so the
        // loop also ends when the scene covers little or nothing of the window.
        for (int tries = 0; points.Count < PickPoints; tries++)
        {
            (int x, int y) = (random.Next(Screen.Width), random.Next(Screen.Height));
            if (points.Count % 4 == 0 || identities.GetPixel(x, y) != Color.White || tries > 100_000)
            {
                points.Add(new Vector2(x, y));
            }
        }

        int right = 0;
        // The timed action also counts the agreements, so the value of right is complete only once
        // this statement has run.
        double median = Report.Median([.. points.Select(point => Report.Milliseconds(() =>
        {
            Color picked = Picking.At(camera, point) is { } renderer ? colors[renderer] : Color.White;
            right += picked == identities.GetPixel((int)point.X, (int)point.Y) ? 1 : 0;
        }))]);
        report.AddTime("pick", median, $"{median:F2} ms, median", 3);
        report.Add("right picks", $"{right} of {PickPoints} agree with a full identity picture", "all", right == PickPoints);
    }

    private IEnumerator MeasureRest()
    {
        yield return RestBench.Measure(report);
        Host.Quit();
    }
}
