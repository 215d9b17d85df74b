namespace Stage.Rendering;

/// <summary>Works out from the depths of the solid things how much light reaches into their hollows.</summary>
internal static class DarkeningPass
{
    /// <summary>However near a surface comes, it darkens no farther than this share of the camera's height in pixels.</summary>
    public const float MostReach = 0.09f;

    /// <summary>Pixels without anything solid are left as they are.</summary>
    public static void Draw(PictureLayers layers, CameraSetup setup, Rect pixels)
    {
        DrawTarget target = layers.Darkening;
        GpuTexture depths = layers.Solid.Depths!;
        Lens lens = setup.Lens;
        target.Begin(target.Whole, layers.Around(target, pixels));

        var program = GpuProgram.Get("screen.vert", "darkening.frag", layers.Effort.IsHurried ? "SPARSE" : "");
        program.Use();
        program.SetTexture("depths", 0, depths.Id);
        program.Set("range", new Vector4(lens.Near, lens.Far, setup.DarkeningReach, layers.Effort.DarkeningPairs));
        float focalLength = lens.FocalLength * layers.Effort.Scale;
        program.Set("scale", new Vector4(focalLength, depths.Width, depths.Height, IsStaggered(layers) ? 1 : 0));
        program.Set("limit", new Vector4(MostReach * lens.Area.Height / lens.FocalLength));
        GpuState.CoverViewport();
    }

    /// <summary>
    /// The shift at which one sample of the result averages the four pixels that looked in different directions.
    /// </summary>
    public static Vector2 Smoothing(PictureLayers layers) =>
        IsStaggered(layers) ? new Vector2(0.5f / layers.Width, 0.5f / layers.Height) : default;

    // Only pixels that match the picture's can be averaged four at a time without a pattern showing.
    private static bool IsStaggered(PictureLayers layers) => layers.Effort.DarkeningScale == 1;
}
