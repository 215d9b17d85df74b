using System.Text.Json.Nodes;

namespace Orvalis.Content;

/// <summary>The root of the content pack: the application's title, and links to everything that start-up needs.</summary>
public sealed class AppDataRootJSON : ContentRecord<AppDataRootJSON, AppDataRootJSONFields>
{
    [Promised]
    public static AppDataRootJSON GetAppDataRootJSON(JsonNode? node) => RecordMap.Read<AppDataRootJSON>(node);

    public override JsonObject ConvertToJSONObject()
    {
        if (EntryID is null)
        {
            Log.Error("The application data root has no sys.id.");
        }

        JsonObject record = base.ConvertToJSONObject();
        if (record["fields"] is JsonObject { Count: 0 })
        {
            record.Remove("fields");
        }

        return record;
    }
}
