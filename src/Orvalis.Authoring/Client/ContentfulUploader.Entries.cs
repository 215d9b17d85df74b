namespace Orvalis.Authoring;

// The requests about entries. None throws when it fails: it logs, and leaves currentJSON absent.
public sealed partial class ContentfulUploader
{
    public const int PageSize = 1000;

    private const int TriesOfALaterPage = 5;
    private const float SecondsBetweenTries = 0.5f;

    /// <summary>What the last save was answered with, before it was published.</summary>
    private JsonNode? lastSaved;

    public static JsonObject MakeEntryLink(JsonNode entry) => EntryJson.Link("Entry", RequireSysID(entry));

    public static JsonObject MakeAssetLink(JsonNode asset) => EntryJson.Link("Asset", RequireSysID(asset));

    public static EntryMap MakeSysIDDictionaryFromList(IEnumerable<JsonNode> list) =>
        new EntryMap("entry of the expected type with the ID").Fill(list, EntryJson.SysID);

    public IEnumerator GetContentType(string contentTypeID) =>
        Ask("GetContentType", Get($"content_types/{Segment(contentTypeID)}{accessToken}") with { Expects = "fields" });

    /// <param name="contentType">May be empty.</param>
    public IEnumerator GetEntry(string entryID, string contentType) => Ask("GetEntry",
        Get($"entries/{Segment(entryID)}{accessToken}{(contentType == "" ? "" : "&content_type=" + Escape(contentType))}"));

    public IEnumerator GetAllEntriesWithContentType(string contentType, int limit)
    {
        Log.Info("Get Content Type: " + contentType);
        yield return GetPages("GetAllEntriesWithContentType", limit,
            skip => Get($"entries{accessToken}&content_type={Escape(contentType)}&limit={limit}&skip={skip}"));
    }

    /// <summary>A single hit goes to <see cref="currentJSON"/>, several to <see cref="currentJSONList"/>.</summary>
    public IEnumerator QueryEntriesWithValue(string contentType, string fieldName, string value, bool valueIsSubstring)
    {
        currentJSONList.Clear();
        string filter = $"fields.{Escape(fieldName)}{(valueIsSubstring ? "[match]" : "")}={Escape(value)}";
        yield return Ask("QueryEntriesWithValue",
            Get($"entries{accessToken}&content_type={Escape(contentType)}&{filter}") with { Expects = "items" });

        List<JsonNode> hits = [.. currentJSON.Member("items").Elements().OfType<JsonNode>()];
        currentJSON = hits is [var single] ? single : null;
        currentJSONList.AddRange(hits.Count > 1 ? hits : []);
    }

    /// <summary>The new entry is not published.</summary>
    public IEnumerator CreateEntry(string contentType, JsonNode entry)
    {
        yield return Ask("CreateEntry", Write(HttpMethod.Post, "entries", entry, (ContentTypeHeader, contentType)));
        if (currentJSON is null)
        {
            Log.Info("ContentType: " + contentType);
            Log.Info("Entry:\n" + entry.Compact());
            yield break;
        }

        Run.Created++;
    }

    /// <summary>Saves and publishes. The given object loses its "sys", whatever the outcome.</summary>
    public IEnumerator SaveEntry(JsonNode entry)
    {
        if (entry.SysID() is not { } id)
        {
            Refuse("SaveEntry");
            yield break;
        }

        (string, string)[] headers = [(ContentTypeHeader, entry.ContentType() ?? ""), VersionHeader(entry.Version())];
        entry.AsObject().Remove("sys");
        yield return Ask("SaveEntry", Write(HttpMethod.Put, "entries/" + Segment(id), entry, headers));
        if (currentJSON is null)
        {
            Log.Info(entry.Compact());
            yield break;
        }

        Run.Saved++;
        lastSaved = currentJSON;
        yield return PublishEntry(currentJSON);
    }

    public IEnumerator PublishEntry(JsonNode entry) =>
        Ask("PublishEntry", Command($"entries/{Segment(RequireSysID(entry))}/published", entry.Version()));

    private static string RequireSysID(JsonNode entry) =>
        entry.SysID() ?? throw new JobStoppedException("This entry has no ID on the service: " + entry.Compact());

    private void Refuse(string operation)
    {
        Log.Error($"{operation} - Failed: there is no sys.id. Has it been saved already?");
        (currentJSON, LastRequestFailed) = (null, true);
    }

    private IEnumerator GetPages(string operation, int limit, Func<int, Request> page)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(limit);
        currentJSONList.Clear();
        LastListIsIncomplete = true;
        int total = 0, skip = 0, failures = 0;
        HashSet<string?> known = [];
        bool bringsMore = true;
        do
        {
            yield return Send(page(skip) with { Expects = "items" });
            if (!LastRequestFailed)
            {
                total = total == 0 ? answer.Member("total").WholeNumber() : total;
                (skip, failures) = (skip + limit, 0);
                int before = currentJSONList.Count;
                currentJSONList.AddRange(
                    answer.Member("items").Elements().OfType<JsonNode>().Where(item => known.Add(item.SysID())));

                // However many the service says that there are.
                bringsMore = currentJSONList.Count > before;
                continue;
            }

            Log.Error($"{operation} - Failed: {errorText}");
            if (skip == 0 || ++failures == TriesOfALaterPage)
            {
                break;
            }

            yield return Wait.Seconds(SecondsBetweenTries);
        }
        while (skip < total && bringsMore);

        LastListIsIncomplete = LastRequestFailed || currentJSONList.Count < total;
        if (currentJSONList.Count < total)
        {
            Log.Error($"{operation} - Incomplete: {currentJSONList.Count} of {total} arrived.");
        }
    }
}
