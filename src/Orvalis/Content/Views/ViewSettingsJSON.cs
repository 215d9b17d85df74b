using System.Text.Json.Nodes;

namespace Orvalis.Content;

/// <summary>The feature flags of a view: texts by key, in the order of the file. A key may be there without a value.</summary>
public sealed class ViewSettingsJSON : ContentfulEntryJSON
{
    /// <summary>Loaded records are shared between views: change only one made by <see cref="CreateFromTemplate"/>.</summary>
    public OrderedDictionary<string, string?> fields = [];

    public static ViewSettingsJSON CreateFromJSON(string? json) =>
        RecordMap.Read<ViewSettingsJSON>(Json.ParseObject(json, nameof(ViewSettingsJSON)));

    /// <summary>Null when the resource is missing (not logged) or broken (logged).</summary>
    public static ViewSettingsJSON? Load(string path) => RecordMap.Load<ViewSettingsJSON>(path);

    public static ViewSettingsJSON CreateFromTemplate(ViewSettingsJSON template) =>
        new() { sys = new ContentfulSystemDataJSON { id = template.EntryID }, fields = new(template.fields) };

    /// <summary>Empty text for a key that is absent or has no value.</summary>
    public string GetStringValue(string key) => fields.GetValueOrDefault(key) ?? "";

    public override string ToString() => string.Concat(fields?.Select(flag => $"{flag.Key}:{flag.Value}\n") ?? []);

    public override void Map(RecordMap map)
    {
        base.Map(map);
        JsonObject record = map.AllMembers();
        if (!map.IsReading)
        {
            record["fields"] = new JsonObject(fields.Select(flag => KeyValuePair.Create(flag.Key, WriteValue(flag.Value))));
            return;
        }

        foreach ((string key, JsonNode? value) in record["fields"] as JsonObject ?? [])
        {
            fields[key] = ReadValue(value);
        }
    }

    private static JsonNode? WriteValue(string? value) => value switch
    {
        ViewSettings.YES => true,
        ViewSettings.NO => false,
        _ => value,
    };

    private static string? ReadValue(JsonNode? value) => value switch
    {
        JsonArray { Count: 0 } => null,
        JsonArray elements => string.Join('|', elements.Select(ReadSingleValue)),
        _ => ReadSingleValue(value),
    };

    private static string? ReadSingleValue(JsonNode? value)
    {
        if (value is JsonValue single && single.TryGetValue(out bool isOn))
        {
            return isOn ? ViewSettings.YES : ViewSettings.NO;
        }

        return value.Text();
    }
}
