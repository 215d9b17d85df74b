/*
 * Judges what a request may store. ValidFields checks the body of a create or an update against
 * declared kinds, those of a content type or the fixed ones of an asset, and returns a detached
 * copy for the caller to put into the item. Fits judges one value and calls itself for the items
 * of a list. FieldsOf looks up a type's declaration, for this check as well as for Describe and
 * for the search for entries. These methods take no lock themselves: Answer holds it while they
 * run.
 */
using System.Text.Json;

namespace Orvalis.Authoring.StandIn;

// What may be stored. A field's kind is a type of the service, or "Links", "Asset" or "Assets" for what it links.
public sealed partial class StandInSpace
{
    private static readonly JsonObject AssetFields = new() { ["title"] = "Text", ["file"] = "Object" };

    /// <summary>
    /// Null fits any kind, but not as an item of a list. A list kind loses its last letter for its
    /// items: "Links" becomes "Link", which wants the linkType "Entry", and "Assets" becomes
    /// "Asset". An "Integer" must parse as an int from its JSON text, so 2.5 fails, as does a
    /// number beyond 32 bits. A kind not named here, such as "Text", needs a string.
    /// </summary>
    private static bool Fits(JsonNode? value, string? kind) => value is null || kind switch
    {
        "Integer" => int.TryParse(value.Compact(), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out _),
        "Number" => value.GetValueKind() == JsonValueKind.Number,
        "Boolean" => value.GetValueKind() is JsonValueKind.True or JsonValueKind.False,
        "Object" => value is JsonObject,
        "Link" or "Asset" => value.SysID() is not null
            && value.Member("sys").Member("linkType").Text() == (kind == "Link" ? "Entry" : kind),
        "Array" or "Links" or "Assets" => value is JsonArray list
            && list.All(item => item is not null && Fits(item, kind == "Array" ? "Text" : kind[..^1])),
        _ => value.GetValueKind() == JsonValueKind.String,
    };

    private JsonObject FieldsOf(string contentType) =>
        contentTypes[contentType] as JsonObject ?? throw new Refusal(404, $"There is no content type \"{contentType}\".");

    /// <summary>
    /// "Links", "Assets" and "Asset" are kinds of this store alone, so a reader is told "Array" or
    /// "Link" instead.
    /// </summary>
    private JsonObject Describe(string contentType) => new()
    {
        ["sys"] = new JsonObject { ["id"] = contentType, ["type"] = "ContentType" },
        ["fields"] = EntryJson.ArrayOf(FieldsOf(contentType).Select(field => new JsonObject
        {
            ["id"] = field.Key,
            ["type"] = field.Value.Text() switch { "Links" or "Assets" => "Array", "Asset" => "Link", var type => type },
        })),
    };

    /// <param name="contentType">None for an asset.</param>
    private JsonObject ValidFields(ServiceRequest request, string? contentType)
    {
        JsonObject declared = contentType is null ? AssetFields : FieldsOf(contentType);
        if (request.Headers["Content-Type"] != ContentfulUploader.ManagementMediaType)
        {
            throw new Refusal(415, $"The body must be of the type {ContentfulUploader.ManagementMediaType}.");
        }

        // The clone has no parent. A JsonNode that still hung in the parsed body could not be put
        // into the stored item.
        JsonObject fields =
            Json.Parse(Encoding.UTF8.GetString(request.Body), "a request").Member("fields")?.DeepClone() as JsonObject
            ?? throw new Refusal(400, "The body has no fields.");
        foreach ((string field, JsonNode? locales) in fields)
        {
            string kind = declared[field].Text() ?? throw new Refusal(422, $"{contentType ?? "An asset"} has no field {field}.");
            // A null in place of the locales passes. Comparing with true also refuses what is no
            // object: "title":"x" gets a 422, while "title":{} passes, having no locale to fail.
            if (locales is not null
                && (locales as JsonObject)?.All(value => Languages.All.Contains(value.Key) && Fits(value.Value, kind)) != true)
            {
                throw new Refusal(422, $"The field {field} takes a value of the kind {kind} for each known locale.");
            }
        }

        return fields;
    }
}
