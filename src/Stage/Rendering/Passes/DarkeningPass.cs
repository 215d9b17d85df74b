namespace Stage.Rendering;

/// <summary>Works out from the depths of the solid things how much light reaches into their hollows.</summary>
internal static class DarkeningPass
{
    public static void Draw(PictureLayers layers, CameraPlan plan)
    {
        DrawTarget target = layers.Darkening;
        GpuTexture depths = layers.Solid.Depths!;
        Lens lens = plan.Setup.Lens;
        target.Clear(Vector4.One, withDepths: false, layers.Around(target, plan.Covered));

        var program = GpuProgram.Get("screen.vert", "darkening.frag", layers.Effort.IsHurried ? "SPARSE" : "");
        program.Use();
        program.SetTexture("depths", 0, depths.Id);
        program.Set("range", new Vector4(lens.Near, lens.Far, plan.Setup.DarkeningReach, layers.Effort.DarkeningPairs));
        program.Set("scale", new Vector4(lens.FocalLength * layers.Effort.Scale, depths.Width, depths.Height, IsStaggered(layers) ? 1 : 0));
        GpuState.CoverViewport();
    }

    /// <summary>The shift at which one sample of the result averages the four pixels that looked in different directions.</summary>
    public static Vector2 Smoothing(PictureLayers layers) =>
        IsStaggered(layers) ? new Vector2(0.5f / layers.Width, 0.5f / layers.Height) : default;

    // Only pixels that match the picture's can be averaged four at a time without a pattern showing.
    private static bool IsStaggered(PictureLayers layers) => layers.Effort.DarkeningScale == 1;
}
