using System.Text.Encodings.Web;
using System.Text.Json;

namespace Orvalis.Authoring;

/// <summary>
/// Entries and assets as the service keeps them: {"sys":{…},"fields":{field:{locale:value}}}. A missing key, a JSON null
/// and no node all read as null. This is not the form of the application's records.
/// </summary>
public static class EntryJson
{
    private const string English = Languages.English;

    private static readonly JsonSerializerOptions FourSpaces = new()
    {
        WriteIndented = true,
        IndentSize = 4,
        NewLine = "\n",
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    /// <summary>A new entry that has nothing but the ID that people read.</summary>
    public static JsonNode Named(string? id) => new JsonObject().Set("id", id);

    /// <param name="linkType">"Entry", "Asset", "Upload" or "ContentType".</param>
    public static JsonObject Link(string linkType, string? id) =>
        new() { ["sys"] = new JsonObject { ["type"] = "Link", ["linkType"] = linkType, ["id"] = id } };

    public static JsonArray ArrayOf(IEnumerable<JsonNode?> nodes) => [.. nodes.Select(Loose)];

    public static string Indented(this JsonNode? node) => node?.ToJsonString(FourSpaces) ?? "null";

    public static string Compact(this JsonNode? node) => node?.ToText() ?? "null";

    /// <summary>Of an entry, an asset or a link.</summary>
    public static string? SysID(this JsonNode? entry) => entry.Member("sys").Member("id").Text();

    public static string? ContentType(this JsonNode? entry) => entry.Member("sys").Member("contentType").SysID();

    public static int Version(this JsonNode? entry) => entry.Member("sys").Member("version").WholeNumber();

    /// <summary>At least once; later changes may still be unpublished.</summary>
    public static bool IsPublished(this JsonNode? entry) => entry.Member("sys").Member("publishedVersion") is not null;

    /// <summary>0 for anything else.</summary>
    public static int WholeNumber(this JsonNode? node) =>
        int.TryParse(node.Text(), NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : 0;

    /// <summary>Whatever its value, null too.</summary>
    public static bool HasField(this JsonNode? entry, string field) => entry.Member("fields").Has(field);

    /// <summary>The field with all its locales.</summary>
    public static JsonNode? Field(this JsonNode? entry, string field) => entry.Member("fields").Member(field);

    public static JsonNode? Value(this JsonNode? entry, string field, string locale = English) =>
        entry.Field(field).Member(locale);

    public static string? TextOf(this JsonNode? entry, string field, string locale = English) =>
        entry.Value(field, locale).Text();

    /// <summary>The ID that people read, as against <see cref="SysID"/>.</summary>
    public static string? ID(this JsonNode? entry) => entry.TextOf("id");

    /// <exception cref="JobStoppedException">The entry has no such value.</exception>
    public static string RequireText(this JsonNode entry, string field, string locale = English) =>
        entry.TextOf(field, locale)
        ?? throw new JobStoppedException($"The entry {entry.SysID()} has no \"{field}\" in the locale {locale}.");

    /// <summary>Neither absent nor the empty text.</summary>
    public static bool IsSet(this JsonNode? entry, string field) =>
        entry.Value(field) is { } value && (value is not JsonValue || value.Text() != "");

    /// <summary>The elements of a list field; none when it is absent.</summary>
    public static List<JsonNode?> Items(this JsonNode? entry, string field) => [.. entry.Value(field).Elements()];

    /// <summary>Leaves the other locales as they are. An absent value is written as a JSON null.</summary>
    public static JsonNode Set(this JsonNode entry, string field, JsonNode? value, string locale = English)
    {
        entry.Below("fields").Below(field)[locale] = Loose(value);
        return entry;
    }

    /// <summary>Replaces the field in all locales.</summary>
    public static JsonNode SetWhole(this JsonNode entry, string field, JsonNode? locales)
    {
        entry.Below("fields")[field] = Loose(locales);
        return entry;
    }

    /// <summary>Takes over the English values of the fields of the same names.</summary>
    public static JsonNode Copy(this JsonNode entry, JsonNode source, params string[] fields) =>
        fields.Aggregate(entry, (target, field) => target.Set(field, source.Value(field)));

    public static JsonNode CopyWhole(this JsonNode entry, JsonNode source, string field) =>
        entry.SetWhole(field, source.Field(field));

    /// <summary>The field's own list, to be added to. It is made if need be.</summary>
    public static JsonArray ListIn(this JsonNode entry, string field) =>
        entry.Value(field) as JsonArray ?? (JsonArray)entry.Set(field, new JsonArray()).Value(field)!;

    /// <summary>The view's own custom data, to be changed. It is made if need be.</summary>
    public static JsonObject CustomData(this JsonNode entry) => entry.Below("fields").Below("customData").Below(English);

    public static bool LinksTo(this IEnumerable<JsonNode?> links, JsonNode target) =>
        links.Any(link => link.SysID() == target.SysID());

    private static JsonObject Below(this JsonNode parent, string key) =>
        parent[key] as JsonObject ?? (JsonObject)(parent[key] = new JsonObject());

    // A node can have only one parent.
    private static JsonNode? Loose(JsonNode? node) => node?.Parent is null ? node : node.DeepClone();
}
