/*
 * Adds only a typed reader to the record base; AppDataRootListJSONFields maps the entries and
 * handles an absent list.
 */
using System.Text.Json.Nodes;

namespace Orvalis.Content;

/// <summary>A list of root records.</summary>
public sealed class AppDataRootListJSON : ContentRecord<AppDataRootListJSON, AppDataRootListJSONFields>
{
    [Promised]
    public static AppDataRootListJSON GetAppDataRootListJSON(JsonNode? node) => RecordMap.Read<AppDataRootListJSON>(node);
}
