using System.Text.Json.Nodes;

namespace Orvalis.Content;

/// <summary>One row of a list screen.</summary>
public sealed class ContentDrivenListElementJSON : ContentRecord<ContentDrivenListElementJSON, ContentDrivenListElementJSONFields>
{
    [Promised]
    public static ContentDrivenListElementJSON GetListElementJSON(JsonNode? node) =>
        RecordMap.Read<ContentDrivenListElementJSON>(node);
}
