/*
 * Carries what is known of an item between three shapes: a submitted form, a database row and a
 * JSON reply. From checks a form and builds an entry only if link, ID, type and both times hold;
 * Values and Read are the way into and out of a row, and ToJson makes the reply. Times are Unix
 * seconds inside and UTC text outside, with Format and ParseTime as the two directions.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Microsoft.Data.Sqlite;

namespace Orvalis.Server;

/// <summary>What is known of an item or a shared view apart from its payload.</summary>
internal sealed partial record Entry(
    string ID, string Link, string OldID, string Type, string Name, string App, string Version, long Created, long Modified)
{
    /// <summary>
    /// Values and Read go by position, so a column added or moved here must be added or moved in
    /// both.
    /// </summary>
    public const string Columns = "id, link, old_id, type, name, app, version, created, modified";

    private const string TimeForm = "yyyy-MM-dd HH:mm:ss";

    /// <summary>In the order of <see cref="Columns"/>.</summary>
    public object[] Values => [ID, Link, OldID, Type, Name, App, Version, Created, Modified];

    public static string Format(long time) =>
        DateTimeOffset.FromUnixTimeSeconds(time).ToString(TimeForm, CultureInfo.InvariantCulture);

    /// <summary>
    /// Text without an offset counts as UTC, so "1970-01-01 00:01:00" gives 60; text in any other
    /// form gives null, on which From refuses the form.
    /// </summary>
    public static long? ParseTime(string text) =>
        DateTimeOffset.TryParseExact(text, TimeForm, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var time)
            ? time.ToUnixTimeSeconds()
            : null;

    /// <summary>The ID that a content link begins with; none if it is no link.</summary>
    public static string? IDIn(string link) => LinkForm().Match(link) is { Success: true } found ? found.Groups[1].Value : null;

    /// <summary>None for a form with a field that is not as it must be.</summary>
    public static Entry? From(Call call) =>
        IDIn(call["contentLink"]) == call["contentId"]
        && call["contentType"] is "view" or "tour" or "notecard" or "sharedView" or "sharedTour"
        && ParseTime(call["creationDate"]) is { } created && ParseTime(call["lastModified"]) is { } modified
            ? new Entry(call["contentId"], call["contentLink"], call.Line("old_id"), call["contentType"],
                call.Line("contentName", 1000),
                call.Line("app"), call.Line("appVersion"), created, modified)
            : null;

    public static Entry Read(SqliteDataReader row) => new(row.GetString(0), row.GetString(1), row.GetString(2), row.GetString(3),
        row.GetString(4), row.GetString(5), row.GetString(6), row.GetInt64(7), row.GetInt64(8));

    public JsonNode ToJson() => new JsonObject
    {
        ["content_id"] = ID,
        ["content_link"] = Link,
        ["old_id"] = OldID,
        ["content_type"] = Type,
        ["content_name"] = Name,
        ["app"] = App,
        ["version"] = Version,
        ["creation_date"] = Format(Created),
        ["last_modified"] = Format(Modified),
    };

    /// <summary>
    /// The first group leaves the version out: "12_34_v5" gives "12_34". Unlike $, \z also refuses
    /// a line break at the end.
    /// </summary>
    [GeneratedRegex(@"\A([0-9]{1,20}_[0-9]{1,10})(_v[0-9]{1,10})?\z")]
    private static partial Regex LinkForm();
}
