namespace Orvalis.Anatomy;

/// <summary>The shaders that scene files and the application ask for by name, and the names of their properties.</summary>
public static class AnatomyShaders
{
    public const string MainTexture = "_MainTex";
    public const string Saturation = "_SaturationEffect";
    public const string Paint = "_PaintTex";
    public const string OwnPatch = "_OwnPatchColor";
    public const string SecondOwnPatch = "_SecondOwnPatchColor";
    public const string TargetSelection = "_TargetSelectionColor";
    public const string CurrentSelection = "_CurrentSelectionColor";
    public const string LastSelection = "_LastSelectionColor";

    private const string Family = "Matcap Modifier/Super MatCap ";

    private static readonly Dictionary<string, ShaderInput> tissue = new()
    {
        [MainTexture] = ShaderInput.Texture,
        [Saturation] = ShaderInput.Saturation,
        [Paint] = ShaderInput.RegionMap,
        [OwnPatch] = ShaderInput.OwnRegion,
        [SecondOwnPatch] = ShaderInput.SecondOwnRegion,
        ["_MatCap"] = ShaderInput.Stored,
    };

    private static readonly Dictionary<string, ShaderInput> landmarks = new(tissue)
    {
        [Paint] = ShaderInput.RegionMapAtRest,
        [QuickviewJSON.landmarkPropertyID] = ShaderInput.RegionMap,
        [TargetSelection] = ShaderInput.ChosenRegion,
        [CurrentSelection] = ShaderInput.ChosenRegionLight,
        [LastSelection] = ShaderInput.FormerRegion,
    };

    public static Shader LandmarkSolid { get; } = new(Family + "Bumped Landmark Modifier") { Properties = landmarks };

    public static Shader LandmarkTransparent { get; } =
        new(Family + "Bumped Landmark No Cull Modifier") { Properties = landmarks, ShowsBackFaces = true };

    public static Shader SkinTransparent { get; } = Blended(Family + "Alpha No Cull Modifier", showsBackFaces: true);

    /// <summary>To be called before the first scene loads.</summary>
    public static void Register()
    {
        Shader[] all =
        [
            new(Family + "Bumped Specular Modifier") { Properties = tissue },
            new(Family + "NoCull Modifier") { Properties = tissue, ShowsBackFaces = true },
            Blended(Family + "Alpha Modifier", showsBackFaces: false),
            Blended("Matcap/Super MatCap Alpha", showsBackFaces: false),
            new(Family + "Alpha Glass", Shading.Glass) { Properties = tissue },
            SkinTransparent,
            LandmarkSolid,
            LandmarkTransparent,
            new("Secret-Shader", Shading.Unlit),
            new("Secret-Shader-Landmark", Shading.Unlit),
        ];
        Array.ForEach(all, shader => Shader.Register(shader));
    }

    private static Shader Blended(string name, bool showsBackFaces) =>
        new(name) { Properties = tissue, IsBlended = true, ShowsBackFaces = showsBackFaces, RenderQueue = Shader.BlendedQueue };
}
