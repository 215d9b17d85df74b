using System.Globalization;
using System.Text;
using System.Text.Json.Nodes;

namespace Orvalis.Accounts;

// An item as it travels to and from the server.
public sealed partial class ShareableContent
{
    private const string WireTime = "yyyy-MM-dd HH:mm:ss";
    private const string PackageIdentifier = "org.orvalis.desktop";

    /// <summary>After it, a version may name anything. Servers of every age keep that, and list it again.</summary>
    private const char VersionEnd = '+';

    private const int LongestThumbSide = 1024, LongestName = 2000;

    private bool IsNotecard => m_contentType == SHAREABLE_CONTENT_NOTECARD;

    public static string ToWireTime(long ticks) => new DateTime(ticks).ToString(WireTime, Numbers.Culture);

    public static long? FromWireTime(string? text) =>
        DateTime.TryParse(text?.Replace("\"", ""), Numbers.Culture, DateTimeStyles.AdjustToUniversal, out DateTime time)
            ? time.Ticks : null;

    /// <summary>The fields that both metadata forms end with.</summary>
    /// <param name="content">The fingerprint, by which other devices know the copy from another of the same time.</param>
    internal (string, string)[] MetadataFields(long modified, string content = "") =>
    [
        ("contentId", m_contentID), ("old_id", GetOldId()), ("creationDate", ToWireTime(m_creationDate)),
        ("lastModified", ToWireTime(modified)), ("app", PackageIdentifier),
        ("appVersion", Constants.ModifiedVersionNumber + (content == "" ? "" : VersionEnd + content)),
        ("contentName", m_contentName), ("contentType", m_contentType), ("contentLink", GetContentLink()),
    ];

    /// <summary>An entry of the server's lists, without content. None if its type, its ID or a time is not valid.</summary>
    public static ShareableContent? CreateFromServerEntry(JsonNode? entry)
    {
        if (entry is not JsonObject)
        {
            return null;
        }

        foreach (string key in (string[])["creation_date", "last_modified"])
        {
            entry[key] = FromWireTime(entry[key].Text())?.ToString(Numbers.Culture);
        }

        if (entry["content_name"].Text() is { Length: > LongestName } name)
        {
            entry["content_name"] = name[..LongestName];
        }

        ShareableContent? listed = CreateFromJSON(entry, loadContent: false);
        if (listed?.m_appVersion.Split(VersionEnd) is [var version, var content])
        {
            (listed.m_appVersion, listed.Past) = (version, new() { Content = content });
        }

        return listed;
    }

    /// <summary>
    /// Takes the record as it is now. The pictures are read by the function that is answered, which is for another thread; one
    /// that is missing is left out. It answers nothing for an item that the server, or whoever fetches it, would refuse.
    /// </summary>
    public Func<string?> PreparePayload(bool withThumbnails)
    {
        static string? Encoded(string path) => LibraryFiles.Read(path) is { } file ? Convert.ToBase64String(file) : null;

        JsonObject record = ContentAsJSON();
        (int stops, ItemPast past) = (StopCount, Past with { ChangedFrom = null });
        return () =>
        {
            if (m_content is null || !RecordBounds.Admit(record)
                || (m_contentType == SHAREABLE_CONTENT_SHAREDVIEW && !RecordBounds.AdmitFromLink(record)))
            {
                return null;
            }

            var payload = new JsonObject { ["contentData"] = record.ToText() };
            past.WriteInto(payload);
            if (withThumbnails && IsNotecard && Encoded(GetNotecardPath()) is { } picture)
            {
                payload["notecardData"] = picture;
            }

            JsonNode? thumbnails = !withThumbnails ? null
                : IsTour ? new JsonArray(
                    [.. Enumerable.Range(0, stops).Select(stop => (JsonNode)(Encoded(GetThumbPath(stop)) ?? ""))])
                : Encoded(GetThumbPath());
            if (thumbnails is not null)
            {
                payload["thumbnailData"] = thumbnails;
            }

            string text = payload.ToText().Replace('\u00A0', ' ');
            return Encoding.UTF8.GetByteCount(text) <= RecordBounds.MostBytes ? text : null;
        };
    }

    /// <summary>
    /// Gives an entry its record, and answers the picture files that belong to it; none if the payload is not usable. For any
    /// thread. Nothing is written here, and every path is made of the item's ID alone.
    /// </summary>
    public List<(string Path, byte[] Bytes)>? TakePayload(JsonNode? message, bool withThumbnails)
    {
        JsonNode? payload = message is JsonValue ? Json.Parse(message.Text(), "User Content data string") : message;
        JsonObject? record = payload.Member("contentData").Text() is { Length: > 0 and <= RecordBounds.MostBytes } text
            && Json.ParseObject(text, "an item's content") is { } parsed && RecordBounds.Admit(parsed) ? parsed : null;
        m_content = IsNotecard ? ReadContent(record)
            : record.Member("fields") is not JsonObject ? null
            : m_contentType == SHAREABLE_CONTENT_SHAREDVIEW ? QuickviewJSON.GetQuickviewJSON(record) : ReadContent(record);
        Past = ItemPast.Read(payload) with { ChangedFrom = null };
        byte[]? card = IsNotecard ? PictureIn(payload.Member("notecardData"), int.MaxValue) : null;
        if (m_content is null || (IsNotecard && card is null && payload.Has("notecardData")))
        {
            Log.Warning(m_contentType == SHAREABLE_CONTENT_SHAREDTOUR
                ? "Cannot identify shareable content type: " + m_contentType
                : "Error with content data");
            return null;
        }

        JsonNode? thumbnails = withThumbnails && m_contentType != SHAREABLE_CONTENT_SHAREDVIEW ? payload.Member("thumbnailData")
            : null;
        IEnumerable<(string Path, byte[]? Bytes)> pictures = IsTour
            ? thumbnails.Elements().Take(StopCount)
            .Select((stop, index) => (GetThumbPath(index), PictureIn(stop, LongestThumbSide)))
            : [(GetThumbPath(), PictureIn(thumbnails, LongestThumbSide)), (GetNotecardPath(), card)];
        return [.. pictures.Where(picture => picture.Bytes is not null).Select(picture => (picture.Path, picture.Bytes!))];
    }

    /// <summary>None unless it is a picture that can be shown.</summary>
    private static byte[]? PictureIn(JsonNode? encoded, int longestSide)
    {
        string text = encoded.Text() ?? "";
        byte[] bytes = new byte[text.Length];
        return Convert.TryFromBase64String(text, bytes, out int length) && length > 0
            && Texture.TryDecode(bytes.AsSpan(0, length)) is { } picture && Math.Max(picture.Width, picture.Height) <= longestSide
                ? bytes[..length]
                : null;
    }
}
