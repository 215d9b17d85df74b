using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Orvalis.Accounts;

// The item's JSON file. It is what makes the item exist: its pictures are deleted after it.
public sealed partial class ShareableContent
{
    internal const string SaveFailure = "Error Saving Shareable Content Data:";

    private const string ContentKey = "content";

    private readonly Lock files = new();

    /// <summary>Most items are never opened in a session, and parsing them all would hold up the menu.</summary>
    private byte[]? unreadContent;

    /// <summary>How often it has been saved or deleted.</summary>
    internal int FileChanges { get; private set; }

    /// <summary>The library's folder.</summary>
    public static string GetFilePath() => Path.Combine(DataFolder.Location, "ShareableContent");

    /// <summary>None, with a line in the log, for a file that is missing, damaged, or not named after its item.</summary>
    public static ShareableContent? CreateFromFile(string path)
    {
        if (!File.Exists(path))
        {
            Log.Error("File not found: " + path);
            return null;
        }

        (JsonObject? head, byte[]? content) = SplitOffContent(LibraryFiles.Read(path) ?? []);
        ShareableContent? item = CreateFromJSON(head, loadContent: false);
        if (item is null || content is null || item.m_contentID != Path.GetFileName(path))
        {
            Log.Warning($"Error Loading Shareable Content Data:\nError: {path} is no whole item and is left alone.");
            return null;
        }

        item.unreadContent = content;
        item.Past = ItemPast.Read(head);
        return item;
    }

    /// <summary>None when its type, its ID or a date is not valid, or when content is wanted and it has none.</summary>
    public static ShareableContent? CreateFromJSON(JsonNode? json, bool loadContent)
    {
        if (CreateFromShareLink(json) is not { } item
            || DateIn(json, "creation_date") is not { } created
            || DateIn(json, "last_modified") is not { } modified)
        {
            return null;
        }

        (item.m_creationDate, item.m_lastModified) = (created, modified);
        item.m_oldID = json.Member("old_id").Text();
        item.m_contentName = json.Member("content_name").Text() ?? "";
        if (!loadContent || item.m_contentType is SHAREABLE_CONTENT_SHAREDVIEW or SHAREABLE_CONTENT_SHAREDTOUR)
        {
            return item;
        }

        JsonNode? content = json.Member(ContentKey);
        item.m_content = item.ReadContent(content is JsonValue ? Json.Parse(content.Text(), "an item's content") : content);
        return item.m_content is null ? null : item;
    }

    /// <summary>Only ID, link, type, product and version. None when the type or the ID is not valid.</summary>
    public static ShareableContent? CreateFromShareLink(JsonNode? json)
    {
        string TextOf(string key) => json.Member(key).Text() ?? "";
        string link = TextOf("content_link");
        var item = new ShareableContent
        {
            m_contentID = TextOf("content_id"),
            m_contentLink = link == "" || link.Contains("http") ? TextOf("content_id") : link,
            m_contentType = TextOf("content_type"),
            m_app = TextOf("app"),
            m_appVersion = TextOf("version"),
        };
        return item.IsValidType() && IsValidID(item.m_contentID) ? item : null;
    }

    public string GetSavePath() => Path.Combine(GetFilePath(), m_contentID);

    public string GetNotecardPath() => GetSavePath() + "_notecard.png";

    public string ConvertToJSON()
    {
        var json = new JsonObject
        {
            ["content_id"] = m_contentID,
            ["old_id"] = GetOldId(),
            ["creation_date"] = m_creationDate.ToString(Numbers.Culture),
            ["last_modified"] = m_lastModified.ToString(Numbers.Culture),
            ["content_name"] = m_contentName,
            ["content_type"] = m_contentType,
            ["app"] = m_app,
            ["version"] = m_appVersion,
        };
        (Past with { Content = Fingerprint }).WriteInto(json);
        json[ContentKey] = ContentAsJSON();
        return json.ToText();
    }

    /// <summary>False, with a line in the log, when the disk refuses; the file is then as it was.</summary>
    public bool Save()
    {
        lock (files)
        {
            FileChanges++;
            return Write(ConvertToJSON());
        }
    }

    /// <summary>Deletes the item's file and its pictures. False when the item's file is still there.</summary>
    public bool Delete()
    {
        IEnumerable<string> stops = Enumerable.Range(0, IsTour ? StopCount : 0).Select(GetThumbPath);
        lock (files)
        {
            FileChanges++;
            LibraryFiles.Try("Error Deleting Shareable Content Data:",
                () => LibraryFiles.DeleteAll([GetSavePath(), GetThumbPath(), GetNotecardPath(), .. stops]));
        }

        return !File.Exists(GetSavePath());
    }

    /// <summary>Saves it as it is now, without a frame waiting for the disk.</summary>
    internal Pending<bool> SaveInBackground()
    {
        string json = ConvertToJSON();
        return WriteInBackground(() => Write(json));
    }

    /// <summary>Has another thread write its files, unless it is saved or deleted before that thread's turn.</summary>
    internal Pending<bool> WriteInBackground(Func<bool> write)
    {
        int changes = FileChanges;
        return Background.Run(() =>
        {
            lock (files)
            {
                return changes != FileChanges || write();
            }
        });
    }

    private static long? DateIn(JsonNode? json, string key) =>
        long.TryParse(json.Member(key).Text()?.Replace("\"", ""), NumberStyles.None, Numbers.Culture, out long ticks)
            && ticks <= DateTime.MaxValue.Ticks ? ticks : null;

    /// <summary>Reads the whole file through, so that one which is cut short gives nothing.</summary>
    private static (JsonObject? Head, byte[]? Content) SplitOffContent(ReadOnlySpan<byte> file)
    {
        file = file.StartsWith(Encoding.UTF8.Preamble) ? file[Encoding.UTF8.Preamble.Length..] : file;
        var reader = new Utf8JsonReader(file, new JsonReaderOptions { MaxDepth = Json.MaxDepth });
        JsonObject head = [];
        byte[]? content = null;
        try
        {
            reader.Read();
            while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
            {
                string key = reader.GetString()!;
                reader.Read();
                (JsonTokenType kind, int start) = (reader.TokenType, (int)reader.TokenStartIndex);
                reader.Skip();
                ReadOnlySpan<byte> value = file[start..(int)reader.BytesConsumed];
                if (key == ContentKey && kind == JsonTokenType.StartObject)
                {
                    content = value.ToArray();
                }
                else if (kind is JsonTokenType.String or JsonTokenType.Number)
                {
                    head[key] = kind == JsonTokenType.String ? reader.GetString() : Encoding.UTF8.GetString(value);
                }
            }

            return reader.Read() ? default : (head, content);
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            return default;
        }
    }

    // Of a record that cannot be read, the file holds all that there is.
    private bool Write(string json) =>
        m_content is not null && LibraryFiles.Try(
            SaveFailure, () => SafeFile.Write(GetSavePath(), Encoding.UTF8.GetBytes(json.Replace('\u00A0', ' '))));

    private JsonObject ContentAsJSON()
    {
        // A view made in code has no entry ID, which is as it should be and not worth the writer's warning.
        View?.EntryID ??= "customView";
        View?.GetSubviews()?.ForEach(stop => stop.EntryID ??= "customView");
        return m_content?.ConvertToJSONObject() ?? [];
    }

    private ContentfulEntryJSON? ReadContent(byte[] text) =>
        ReadContent(Json.Parse(Encoding.UTF8.GetString(text), "the item " + m_contentID));

    private ContentfulEntryJSON? ReadContent(JsonNode? content)
    {
        if (content is not JsonObject)
        {
            return null;
        }

        if (m_contentType != SHAREABLE_CONTENT_NOTECARD)
        {
            return m_contentType is SHAREABLE_CONTENT_VIEW or SHAREABLE_CONTENT_TOUR
                ? Prepared(QuickviewJSON.GetQuickviewJSON(content))
                : null;
        }

        var notecard = ShareableNotecard.GetShareableNotecard(content);
        notecard.targetImagePath = Path.GetFileName(GetNotecardPath());
        return notecard;
    }
}
