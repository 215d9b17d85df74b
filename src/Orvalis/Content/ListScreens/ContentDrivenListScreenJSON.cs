using System.Text.Json.Nodes;

namespace Orvalis.Content;

/// <summary>A list screen that is described by content, such as settings or help. Its texts are text keys.</summary>
public sealed class ContentDrivenListScreenJSON : ContentRecord<ContentDrivenListScreenJSON, ContentDrivenListScreenJSONFields>
{
    [Promised]
    public static ContentDrivenListScreenJSON GetListScreenJSON(JsonNode? node) =>
        RecordMap.Read<ContentDrivenListScreenJSON>(node);

    /// <summary>List screens are never saved with a user's items. Content tools write them with ToFileText.</summary>
    public override string GetSaveJSON()
    {
        Log.Error("GetSaveJSON() has not been implemented for ContentDrivenListScreenJSON.");
        return "";
    }
}
