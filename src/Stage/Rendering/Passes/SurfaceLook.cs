namespace Stage.Rendering;

/// <summary>A renderer's material, tint and property values, boiled down to what the surface program is given.</summary>
/// <param name="Color">Linear light and opacity.</param>
/// <param name="Mark">The colour that the tint pulls towards, and how far.</param>
/// <param name="Finish">Saturation, gloss, contrast of the fibres, share of the key light.</param>
internal readonly record struct SurfaceLook(
    Vector4 Color, Vector4 Mark, Vector4 Finish, Texture? Texture, int TextureVersion, int Stencil, RegionLook? Regions = null)
{
    /// <summary>A mark is a little darker than its tint, which leaves room for the light to show the form.</summary>
    private const float MarkBrightness = 0.7f;

    public static SurfaceLook Of(MeshRenderer renderer, bool isUnderKeyLight)
    {
        Material material = renderer.SharedMaterial;
        (Color color, Color tint, Texture? texture) = (material.Color, renderer.Tint, material.Texture);
        (float opacity, float saturation, float stencil) = (1, 1, 0);
        foreach ((string property, ShaderInput input) in material.Shader.Inputs)
        {
            switch (input, renderer.Get(property))
            {
                case (ShaderInput.Color, Color value): color = value; break;
                case (ShaderInput.Tint, Color value): tint *= value; break;
                case (ShaderInput.Opacity, float value): opacity *= value; break;
                case (ShaderInput.Saturation, float value): saturation = value; break;
                case (ShaderInput.Texture, Texture value): texture = value; break;
                case (ShaderInput.Stencil, float value): stencil = value; break;
            }
        }

        // Ahead of the tint's strength: an even mixture of a blue mark and red tissue would be grey, and no mark at all.
        float paleness = Maths.Clamp01(MathF.Min(tint.R, MathF.Min(tint.G, tint.B)));
        float pull = 1 - paleness * paleness;
        return new SurfaceLook(
            LinearLight.FromColor(color.WithAlpha(Maths.Clamp01(color.A * tint.A * opacity))),
            (LinearLight.FromColor(tint) * MarkBrightness) with { W = pull },
            new Vector4(saturation, material.Gloss, material.Fibres, isUnderKeyLight ? 1 : 0),
            texture,
            texture?.Version ?? 0,
            (int)stencil,
            RegionLook.Of(renderer));
    }
}
