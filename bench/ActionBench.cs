namespace Orvalis.Bench;

/// <summary>Times the moving scenes: how soon each shows, and how smoothly it plays.</summary>
internal static class ActionBench
{
    /// <summary>
    /// The most triangles, the most flesh, the largest picture, the largest file; and the one that all try first.
    /// </summary>
    private static readonly string[] Views =
    [
        "qv_action_shoulder_elbow_flexion", "qv_action_spine_extension", "qv_action_shoulder_adduction",
        "qv_action_head_elevation", "exploded_skull",
    ];

    public static IEnumerator Measure(Report report)
    {
        List<(double Time, string View)> openings = [];
        List<(double Rate, double Longest, string View)> runs = [];
        foreach (string view in Views)
        {
            long start = Stopwatch.GetTimestamp();
            yield return ViewManager.instance.LaunchQuickviewAsync(ViewManager.instance.GetViewByID(view));
            yield return Wait.EndOfFrame;
            Gpu.GL.Finish();
            openings.Add((Stopwatch.GetElapsedTime(start).TotalMilliseconds, view));
            yield return Wait.While(() => CameraFunctions.instance.animating);

            // Only the way out is timed: in the rests at either end there is nothing to draw.
            AnimatedSceneController scene = AnimatedSceneController.instance!;
            yield return Wait.Until(() => scene.GetNormalizedCurrentTime() > 0.5f);
            yield return Wait.Until(() => scene.GetNormalizedCurrentTime() < 0.5f);
            List<double> frames = [];
            yield return ApplicationBench.TimeFrames(frames, () => scene.GetNormalizedCurrentTime() < 0.35f);
            runs.Add((1000 * frames.Count / frames.Sum(), frames.Max(), view));
        }

        (double time, string slowest) = openings.Max();
        report.AddTime("action opens", time, $"{time:F0} ms at most ({slowest})", 1000);
        (double rate, double longest, slowest) = runs.Min();
        report.AddRate("action plays", rate, longest, $", {slowest}");
    }
}
