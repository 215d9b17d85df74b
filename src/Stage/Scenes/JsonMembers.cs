/*
 * Lets callers read optional JSON members without testing each level first. The readers go through
 * Member, whose undefined element can itself be asked for members, so a chain of calls ends in
 * null or an empty array.
 */
using System.Text.Json;

namespace Stage.Scenes;

/// <summary>
/// Reads the optional members of a scene file's description. One that is absent or of another type gives nothing.
/// </summary>
internal static class JsonMembers
{
    /// <summary>
    /// TryGetProperty throws on anything but an object, hence the test of the kind before it.
    /// </summary>
    public static JsonElement Member(this JsonElement parent, string name) =>
        parent.ValueKind == JsonValueKind.Object && parent.TryGetProperty(name, out JsonElement member) ? member : default;

    public static bool Has(this JsonElement parent, string name) => parent.Member(name).ValueKind != JsonValueKind.Undefined;

    public static string? Text(this JsonElement parent, string name) =>
        parent.Member(name) is { ValueKind: JsonValueKind.String } text ? text.GetString() : null;

    public static float? Number(this JsonElement parent, string name) =>
        parent.Member(name) is { ValueKind: JsonValueKind.Number } number ? number.GetSingle() : null;

    /// <summary>
    /// Going through double accepts 4.0, which GetInt32 would refuse; 4.7 becomes 4.
    /// </summary>
    public static int? Whole(this JsonElement parent, string name) =>
        parent.Member(name) is { ValueKind: JsonValueKind.Number } number ? (int)number.GetDouble() : null;

    public static bool? Flag(this JsonElement parent, string name) => parent.Member(name).ValueKind switch
    {
        JsonValueKind.True => true,
        JsonValueKind.False => false,
        _ => null,
    };

    public static JsonElement[] Items(this JsonElement parent, string name) =>
        parent.Member(name) is { ValueKind: JsonValueKind.Array } list ? [.. list.EnumerateArray()] : [];

    /// <summary>
    /// The list may be absent, but an item in it that is not a number throws.
    /// </summary>
    public static float[] Numbers(this JsonElement parent, string name) =>
        Array.ConvertAll(parent.Items(name), item => item.GetSingle());

    /// <summary>
    /// Stricter than Whole: an item written as 2.0 throws.
    /// </summary>
    public static int[] Indices(this JsonElement parent, string name) =>
        Array.ConvertAll(parent.Items(name), item => item.GetInt32());
}
