using System.Text.Json.Nodes;

namespace Orvalis.Overlays;

/// <summary>The stored form of one label. Its place is a fraction of the range in which it can be dragged.</summary>
/// <param name="fixedStructureID">Written for information only.</param>
/// <param name="manualWidthOverride">0 for a label that has not been resized.</param>
public sealed record StructureTagData(
    string originalStructureID = "", string fixedStructureID = "", float rectX = 0, float rectY = 0,
    float manualWidthOverride = 0)
{
    /// <summary>Far beyond any screen, yet small enough to draw a line to.</summary>
    private const float Largest = 10_000;

    /// <inheritdoc cref="Read"/>
    public static StructureTagData? CreateFromJSON(string? text) => Read(Json.Parse(text, "a label"));

    public string ConvertToJSON() => ToNode().ToText();

    /// <summary>None for what is no object, or has something else in the place of a number.</summary>
    internal static StructureTagData? Read(JsonNode? node)
    {
        bool Number(string name, out float value) =>
            Numbers.TryParse(node.Member(name).Text() ?? "0", out value) && Math.Abs(value) <= Largest;

        return node is JsonObject && Number(nameof(rectX), out float x) && Number(nameof(rectY), out float y)
            && Number(nameof(manualWidthOverride), out float width)
            ? new(node.Member(nameof(originalStructureID)).Text() ?? "", node.Member(nameof(fixedStructureID)).Text() ?? "",
                x, y, width)
            : null;
    }

    internal JsonObject ToNode() => new()
    {
        [nameof(originalStructureID)] = originalStructureID,
        [nameof(fixedStructureID)] = fixedStructureID,
        [nameof(rectX)] = Json.Parse(Numbers.Format(rectX)),
        [nameof(rectY)] = Json.Parse(Numbers.Format(rectY)),
        [nameof(manualWidthOverride)] = Json.Parse(Numbers.Format(manualWidthOverride)),
    };
}
