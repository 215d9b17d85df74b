using System.Text.Json.Nodes;

namespace Orvalis.Content;

/// <summary>A list of views.</summary>
public sealed class QuickviewListJSON : ContentRecord<QuickviewListJSON, QuickviewListJSONFields>
{
    [Promised]
    public static QuickviewListJSON GetQuickviewListJSON(JsonNode? node) => RecordMap.Read<QuickviewListJSON>(node);
}
