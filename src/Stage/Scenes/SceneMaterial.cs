/*
 * Turns one entry of a scene file's material list into a record, using defaults for whatever the
 * entry leaves out. SceneFile calls Read for each entry in file order, so a material's place in
 * its array is its number in the file.
 */
using System.Text.Json;

namespace Stage.Scenes;

/// <summary>What a scene file says about one material.</summary>
/// <param name="PlainShader">The nearest of our own shaders, for a file that names none.</param>
internal sealed record SceneMaterial(string Name, string? ShaderName, Shader PlainShader)
{
    private static readonly Shader blended = new("Lit, blended") { IsBlended = true, RenderQueue = Shader.BlendedQueue };

    private static readonly Shader blendedBothSides =
        new("Lit, blended, both sides") { IsBlended = true, ShowsBackFaces = true, RenderQueue = Shader.BlendedQueue };

    public string Kind { get; private init; } = "";

    public Color Color { get; private init; }

    /// <summary>
    /// A place in SceneFile.Textures, where the entry may be null; null here when the material
    /// names no texture.
    /// </summary>
    public int? Texture { get; private init; }

    /// <summary>
    /// Taken from the extras unclamped, else 0.85 minus roughness, held to 0..1: roughness 0.3
    /// gives 0.55, while a missing one counts as 1 and gives 0.
    /// </summary>
    public float Gloss { get; private init; }

    public float Fibres { get; private init; }

    /// <summary>
    /// Nothing is caught here, so an exception ends the reading of the whole file.
    /// </summary>
    public static SceneMaterial Read(JsonElement material)
    {
        JsonElement surface = material.Member("pbrMetallicRoughness");
        JsonElement extras = material.Member("extras");
        // Cut-out materials are drawn blended too; the others get alpha 1 below, whatever their
        // factor says.
        bool isBlended = material.Text("alphaMode") is "BLEND" or "MASK";
        Vector4 linear = surface.Numbers("baseColorFactor") is { Length: 4 } factor ? new Vector4(factor) : Vector4.One;
        Shader plain = (isBlended, material.Flag("doubleSided") ?? false) switch
        {
            (true, true) => blendedBothSides,
            (true, false) => blended,
            (false, true) => Shader.LitBothSides,
            (false, false) => Shader.Lit,
        };
        return new SceneMaterial(material.Text("name") ?? "", extras.Text("shader"), plain)
        {
            Kind = extras.Text("kind") ?? "",
            Color = LinearLight.ToColor(isBlended ? linear : linear with { W = 1 }),
            Texture = surface.Member("baseColorTexture").Whole("index"),
            Gloss = extras.Number("gloss") ?? Maths.Clamp01(0.85f - (surface.Number("roughnessFactor") ?? 1)),
            Fibres = extras.Number("fibres") ?? 0,
        };
    }
}
