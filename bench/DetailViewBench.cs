namespace Orvalis.Bench;

/// <summary>
/// Times the views of muscles, bones and teeth, each opened for the first time, and the first search of landmarks.
/// </summary>
internal static class DetailViewBench
{
    /// <summary>Biceps, latissimus dorsi, femur, hip bone, mandible and a molar: the largest maps are among theirs.</summary>
    private static readonly string[] Structures = ["400631", "400566", "000854", "001002", "001063", "400233"];

    public static IEnumerator Measure(Report report)
    {
        double search = Report.Milliseconds(() => GenericLandmarkManager.Search("tubercle"));
        report.AddTime("landmark search", search, $"{search:F0} ms for the first", 1000);

        List<(double Time, string? Name)> openings = [];
        foreach (string id in Structures)
        {
            long start = Stopwatch.GetTimestamp();
            yield return ViewManager.instance.LaunchQuickviewAsync(StructureManager.GetStructureExploreView(id));
            yield return Wait.While(() => GenericLandmarkManager.instance.IsSettingUp);
            yield return null;
            yield return Wait.EndOfFrame;
            Gpu.GL.Finish();
            openings.Add((Stopwatch.GetElapsedTime(start).TotalMilliseconds, StructureManager.GetStructureName(id)));
            yield return Wait.While(() => CameraFunctions.instance.animating);
        }

        (double time, string? slowest) = openings.Max();
        report.AddTime("detail views", time, $"{time:F0} ms at most ({slowest})", 1000);
    }
}
