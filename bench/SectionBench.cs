/*
 * Opens four views one after another, times each until a frame with it is finished, and reports
 * only the slowest. The wait for animations lies outside the timing and lets the next opening
 * begin at rest. At the end it opens the view "human_body" and waits for the camera.
 */
namespace Orvalis.Bench;

/// <summary>Times the largest series of cross sections and the fullest view of the lab, each opened for the first time.</summary>
internal static class SectionBench
{
    private static readonly string[] Views = ["xs_thorax_t7", "xs_head_basal_nuclei", "xs_abdomen_l1", "lab_abdomen"];

    public static IEnumerator Measure(Report report)
    {
        // The time stands first because Max compares tuples by their first item and looks at the
        // name only on a tie: 820 ms beats 640 ms, whatever the views are called.
        List<(double Time, string View)> openings = [];
        foreach (string id in Views)
        {
            long start = Stopwatch.GetTimestamp();
            yield return ViewManager.instance.LaunchQuickviewAsync(ViewManager.instance.GetViewByID(id));
            yield return null;
            yield return Wait.EndOfFrame;
            Gpu.GL.Finish();
            openings.Add((Stopwatch.GetElapsedTime(start).TotalMilliseconds, id));
            yield return Wait.While(() =>
                CameraFunctions.instance.animating || CrossSectionController.instance is { m_isAnimating: true });
        }

        (double time, string slowest) = openings.Max();
        report.AddTime("sections and lab", time, $"{time:F0} ms at most ({slowest})", 1000);
        yield return ViewManager.instance.LaunchQuickviewAsync(ViewManager.instance.GetViewByID("human_body"));
        yield return Wait.While(() => CameraFunctions.instance.animating);
    }
}
