using System.Text.Json.Nodes;

namespace Orvalis.Content;

/// <summary>A button below the rows of a list screen.</summary>
public sealed class ContentDrivenButtonJSON : ContentRecord<ContentDrivenButtonJSON, ContentDrivenButtonJSONFields>
{
    [Promised]
    public static ContentDrivenButtonJSON GetButtonJSON(JsonNode? node) => RecordMap.Read<ContentDrivenButtonJSON>(node);
}
