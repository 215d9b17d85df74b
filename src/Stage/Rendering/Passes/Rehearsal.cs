namespace Stage.Rendering;

/// <summary>
/// Picks and fades in a picture that nobody sees. A program is compiled when it first draws, which on a software
/// renderer would hold up the first click and the first fade by several frames.
/// </summary>
internal static class Rehearsal
{
    private const int Side = 8;

    /// <summary>One step for each frame at rest.</summary>
    public static IEnumerable<Action> StepsFor(CameraPlan plan)
    {
        yield return () =>
        {
            if (Camera.InDrawingOrder().LastOrDefault() is { } camera)
            {
                Picking.At(camera, plan.Covered.Center);
            }
        };

        foreach (DrawItem item in plan.Solid.DistinctBy(item => SurfacePainter.FeaturesOf(item, item.Mesh, SurfaceFeatures.Lit)))
        {
            yield return () => Draw(plan.WithOnlySeeThrough(item, opacity: 0.9f), Effort.Finished(Side, Side));
            yield return () => Draw(plan.WithOnlySeeThrough(item, opacity: 0.9f), Effort.Draft(Side, Side));
            yield return () => Draw(plan.WithOnlySeeThrough(item, opacity: 0.5f), Effort.Draft(Side, Side));
        }
    }

    private static void Draw(CameraPlan plan, Effort effort)
    {
        using var layers = new PictureLayers(Side, Side, effort);
        new PictureJob(layers, [plan]).DrawRest();
    }
}
