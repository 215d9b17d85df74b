using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Scenes;

/// <summary>A material of a scene file. Either it has the colour, or it is white and all its meshes carry theirs.</summary>
internal sealed record SceneMaterial(string Name, MaterialKind Kind, bool IsTransparent, bool HasVertexColours,
    Vector3 TendonColour)
{
    // The application tells transparent materials by "lpha" in these names.
    private const string SolidShader = "Matcap Modifier/Super MatCap Bumped Specular Modifier";
    private const string SolidShaderBothSides = "Matcap Modifier/Super MatCap NoCull Modifier";
    private const string TransparentShader = "Matcap Modifier/Super MatCap Alpha Modifier";
    private const string TransparentShaderBothSides = "Matcap Modifier/Super MatCap Alpha No Cull Modifier";
    private const string GlassShader = "Matcap Modifier/Super MatCap Alpha Glass";
    private const string GlassBody = "Glass Body";
    private const float GlassOpacity = 150 / 255f;

    public Vector3 ColourAt(in Vertex vertex, float brightness)
    {
        // Mixed as the eye sees it; in amounts of light a little tendon would already bleach the flesh.
        Vector3 tissue = Vector3.Lerp(Kind.Colour * brightness, TendonColour, vertex.Tendon * vertex.Tendon);
        return Vector3.Min(tissue * (1 - vertex.Paint.W) + vertex.Paint.AsVector3(), Vector3.One);
    }

    public JsonObject ToJson()
    {
        Vector3 colour = HasVertexColours ? Vector3.One : Kind.Colour;
        (string shader, float opacity) = (Name, IsTransparent) switch
        {
            (GlassBody, _) => (GlassShader, GlassOpacity),
            (_, true) => (Kind.ShowsBothSides ? TransparentShaderBothSides : TransparentShader, Kind.Opacity),
            _ => (Kind.ShowsBothSides ? SolidShaderBothSides : SolidShader, 1),
        };
        return new JsonObject
        {
            ["name"] = Name,
            ["alphaMode"] = IsTransparent ? "BLEND" : "OPAQUE",
            ["doubleSided"] = Kind.ShowsBothSides,
            ["pbrMetallicRoughness"] = new JsonObject
            {
                ["baseColorFactor"] = new JsonArray(colour.X, colour.Y, colour.Z, opacity),
                ["metallicFactor"] = 0,
                ["roughnessFactor"] = 1 - Kind.Gloss,
            },
            ["extras"] = new JsonObject
            {
                ["kind"] = Kind.Name,
                ["shader"] = shader,
                ["gloss"] = Kind.Gloss,
                ["fibres"] = Kind.Fibres,
            },
        };
    }
}
