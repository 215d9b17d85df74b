namespace Orvalis.Authoring;

// What the jobs share: list, map, look up, create, save.
public sealed partial class ContentfulUploader
{
    private AuthoringProject Project => new(settings.Require(ToolSettings.ProjectFolder));

    /// <summary>Whether the last query got an answer, and that was "none" or "several".</summary>
    private bool IsKnownToBeMissing => currentJSON is null && !LastRequestFailed;

    private static void ReportDuplicateObjectID(string key, JsonNode later, JsonNode kept) =>
        Log.Error("Duplicate Object ID found: " + key);

    private static Action<string, JsonNode, JsonNode> ReportBoth(string complaint) => (key, later, kept) =>
    {
        Log.Error(complaint + key);
        Log.Info($"Contentful Entries: {later.SysID()} and {kept.SysID()}");
    };

    private static Action<JsonNode> ReportWithoutID(string contentType) =>
        entry => Log.Error($"Hey this {contentType} has no field ID: {entry.SysID()}");

    /// <summary>The pieces between bars that are not blank, with their spaces.</summary>
    private static string[] Pieces(string? cell) =>
        [.. (cell ?? "").Split('|').Where(piece => !string.IsNullOrWhiteSpace(piece))];

    /// <summary>Of "label~ID"; all of it when it has no label.</summary>
    private static string AfterLabel(string reference) => reference[(reference.IndexOf('~') + 1)..];

    private static string PinCommands(string objectID) => "{0||showPins|" + objectID + "}{0||showPaintForAllPins}";

    private static JsonObject StateIcons(string up, string down) =>
        new() { ["thumbUpStateIcon"] = up, ["thumbDownStateIcon"] = down };

    private static JsonArray AssetLinks(EntryMap assets, params string[] titles) =>
        EntryJson.ArrayOf(titles.Select(title => MakeAssetLink(assets[title])));

    /// <summary>Lists a content type for a job that builds on the list being whole, and stops the job if it is not.</summary>
    private IEnumerator FetchAll(string contentType)
    {
        yield return GetAllEntriesWithContentType(contentType, PageSize);
        RequireWholeList(contentType + " entries");
    }

    private IEnumerator FetchAssets(bool announce = true)
    {
        yield return GetAllAssets("sys.id,fields", "*");
        RequireWholeList("assets");
        if (announce)
        {
            Log.Info($"Pulled: {currentJSONList.Count} assets");
        }
    }

    private void RequireWholeList(string what)
    {
        if (LastListIsIncomplete)
        {
            throw new JobStoppedException($"The {what} could not be listed.{Reason}");
        }
    }

    private void ReportAllWithoutID(string contentType) =>
        currentJSONList.FindAll(entry => entry.TextOf("id") is null).ForEach(ReportWithoutID(contentType));

    /// <summary>A copy of the last listing, which the next request would clear.</summary>
    private List<JsonNode> Listed() => [.. currentJSONList];

    private EntryMap ListedBySysID() => MakeSysIDDictionaryFromList(currentJSONList);

    private EntryMap ListedBy(string field, string what, Action<string, JsonNode, JsonNode>? onRepeat = null,
        Action<JsonNode>? onKeyless = null) =>
        new EntryMap($"{what} with the {field}").Fill(currentJSONList, entry => entry.TextOf(field), onRepeat, onKeyless);

    private EntryMap PublishedBy(string field, string what, Action<string, JsonNode, JsonNode>? onRepeat = null) =>
        new EntryMap($"published {what} with the {field}")
            .Fill(currentJSONList.Where(EntryJson.IsPublished), entry => entry.TextOf(field), onRepeat);

    /// <summary>Published or not, with a word about each that is left out.</summary>
    private EntryMap ListedStructures() => ListedBy("objectId", Names.Structure,
        ReportBoth("Hey I found a duplicate Structure Object ID: "),
        entry => Log.Error("Hey this structure has no Ob ject ID: " + entry.SysID()));

    /// <summary>Looks for exactly one entry: a structure by its object ID, anything else by its ID.</summary>
    private IEnumerator Find(string contentType, string id) =>
        QueryEntriesWithValue(contentType, contentType == Names.Structure ? "objectId" : "id", id, valueIsSubstring: false);

    /// <summary>
    /// Looks up each ID and adds a link to it. One that does not exist is reported and left out. A lookup that fails ends
    /// this with <see cref="LastRequestFailed"/> set: the list is then too short and must not be saved.
    /// </summary>
    private IEnumerator FindLinks(string contentType, IEnumerable<string> ids, JsonArray links, string complaint)
    {
        LastRequestFailed = false;
        foreach (string id in ids)
        {
            yield return Find(contentType, id);
            if (LastRequestFailed)
            {
                yield break;
            }

            if (currentJSON is { } found)
            {
                links.Add(MakeEntryLink(found));
            }
            else
            {
                Log.Error(complaint + id);
            }
        }
    }

    /// <summary>Creates an entry and adds a link to it to <paramref name="links"/>, or logs the complaint.</summary>
    private IEnumerator CreateAndLink(string contentType, JsonNode entry, JsonArray? links, string complaint)
    {
        yield return CreateEntry(contentType, entry);
        if (currentJSON is null)
        {
            Log.Error(complaint);
        }
        else
        {
            links?.Add(MakeEntryLink(currentJSON));
        }
    }

    private IEnumerator CreateAndPublish(string contentType, JsonNode entry, string complaint)
    {
        yield return CreateAndLink(contentType, entry, null, complaint);
        if (currentJSON is { } created)
        {
            yield return PublishEntry(created);
        }
    }

    /// <summary>Saves each entry once, with all its changes, however often the list names it.</summary>
    private IEnumerator SaveEach(IEnumerable<JsonNode> entries)
    {
        foreach (JsonNode entry in Each(entries.Distinct()))
        {
            yield return SaveEntry(entry);
        }
    }

    /// <summary>For a listed entry that a later row may name again: it keeps its ID and takes on its new version.</summary>
    private IEnumerator SaveAndKeep(JsonNode entry)
    {
        JsonNode? before = entry["sys"];
        lastSaved = null;
        yield return SaveEntry(entry);

        // A save raises the version even if its publishing fails.
        entry["sys"] = ((currentJSON ?? lastSaved).Member("sys") ?? before)?.DeepClone();
    }

    /// <summary>
    /// Offers each entry of a type to <paramref name="change"/> and saves those for which it says so. An entry is changed
    /// from itself alone, so a listing that broke off does no harm.
    /// </summary>
    private IEnumerator Rewrite(string contentType, Func<JsonNode, bool> change, Action<int>? onListed = null)
    {
        yield return GetAllEntriesWithContentType(contentType, PageSize);
        onListed?.Invoke(currentJSONList.Count);
        foreach (JsonNode entry in Each(Listed()))
        {
            bool hasChanged = change(entry);
            if (hasChanged)
            {
                yield return SaveEntry(entry);
            }
        }
    }
}
