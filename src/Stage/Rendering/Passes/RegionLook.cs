namespace Stage.Rendering;

/// <summary>How a map of regions is laid over a surface.</summary>
/// <param name="Chosen">The colour of the region that is singled out, and how much of the surface's own colour it covers.</param>
/// <param name="Former">The same for the one before it.</param>
/// <param name="Cover">The same share for all other regions.</param>
internal readonly record struct RegionLook(Texture Map, int MapVersion, Vector4 Chosen, Vector4 Former, float Cover)
{
    private const float CoverAtRest = 0.36f, CoverBesideChosen = 0.13f;

    public static RegionLook? Of(MeshRenderer renderer)
    {
        (Texture? map, Texture? atRest) = (null, null);
        (Color? chosen, Color light, Color former) = (null, Color.Black, Color.Black);
        (Color own, Color second) = (Color.Black, Color.Black);
        foreach ((string property, ShaderInput input) in renderer.SharedMaterial.Shader.Inputs)
        {
            switch (input)
            {
                case ShaderInput.RegionMap: map = renderer.GetTexture(property); break;
                case ShaderInput.RegionMapAtRest: atRest = renderer.GetTexture(property); break;
                case ShaderInput.ChosenRegion: chosen = renderer.GetColor(property); break;
                case ShaderInput.ChosenRegionLight: light = renderer.GetColor(property); break;
                case ShaderInput.OwnRegion: own = renderer.GetColor(property); break;
                case ShaderInput.SecondOwnRegion: second = renderer.GetColor(property); break;
                case ShaderInput.FormerRegion: former = renderer.GetColor(property); break;
            }
        }

        map = atRest is not null && Sum(chosen ?? Color.Black) + Sum(former) == 0 ? atRest : map;
        if (map is null || map == atRest || chosen is not { } key)
        {
            return map is null ? null : new RegionLook(
                map, map.Version, Covering(own, 1), Covering(second, 1), Sum(own) + Sum(second) > 0 ? CoverAtRest : 1);
        }

        float share = Sum(key) > 0 ? Maths.Clamp01(Sum(light) / Sum(key)) : 0;
        float cover = float.Lerp(CoverAtRest, CoverBesideChosen, Sum(former) > 0 ? 1 : share);
        return new RegionLook(map, map.Version, Covering(key, float.Lerp(cover, 1, share)),
            Covering(former, float.Lerp(1, cover, share)), cover);
    }

    private static float Sum(Color color) => color.R + color.G + color.B;

    private static Vector4 Covering(Color key, float cover) => new(key.R, key.G, key.B, cover);
}
