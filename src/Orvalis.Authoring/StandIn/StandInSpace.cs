/*
 * Keeps content types, entries and assets as JSON trees in memory and answers requests on them.
 * Answer picks a handler by method and path; a handler that changes an item finds it with
 * Existing, checks the version that the caller sent, validates, and then alters the stored node in
 * place. What cannot be done is thrown as a Refusal with its HTTP status. The public instance
 * methods that read or change the items take the same lock and give out copies, text or a count,
 * never a stored node. The private methods rely on their caller to hold that lock.
 */
using System.Security.Cryptography;

namespace Orvalis.Authoring.StandIn;

/// <summary>
/// The state of the stand-in service: content types, entries and assets, each with its version. It is as strict as the jobs
/// must expect a real service to be. Any thread may use it.
/// </summary>
public sealed partial class StandInSpace
{
    private const string IDLetters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";

    /// <summary>
    /// Guards the trees, the dictionaries and the revision together. A new method that touches them
    /// from outside Answer must take it too.
    /// </summary>
    private readonly Lock gate = new();
    private readonly JsonObject contentTypes;
    /// <summary>
    /// Ordered, because lists and pages come out in the order of creation. Since nodes are altered
    /// in place and never replaced, they can also serve as keys by reference while an asset's files
    /// are processed.
    /// </summary>
    private readonly OrderedDictionary<string, JsonNode> entries;
    private readonly OrderedDictionary<string, JsonNode> assets;

    /// <param name="stored">{"contentTypes":{type:{field:kind}},"entries":[…],"assets":[…]}, which it keeps.</param>
    /// <exception cref="FormatException">It is not of that form.</exception>
    public StandInSpace(JsonNode? stored)
    {
        contentTypes = stored.Member("contentTypes") as JsonObject ?? throw new FormatException("It has no content types.");
        (entries, assets) = (ByID(stored.Member("entries")), ByID(stored.Member("assets")));
    }

    /// <summary>Grows with every change.</summary>
    public int Revision { get; private set; }

    /// <summary>The number of items that each list claims to have, right or not; none for the right one.</summary>
    public int? FalseTotal { get; set; }

    /// <summary>A new entry's "sys"; an asset's, without a content type.</summary>
    public static JsonObject NewSys(string id, string? contentType)
    {
        var sys = new JsonObject { ["id"] = id, ["type"] = contentType is null ? "Asset" : "Entry", ["version"] = 1 };
        if (contentType is not null)
        {
            sys["contentType"] = EntryJson.Link("ContentType", contentType);
        }

        return sys;
    }

    /// <summary>Publishing is a change like any other: it raises the version.</summary>
    public static void MarkPublished(JsonNode item) =>
        (item["sys"]!["publishedVersion"], item["sys"]!["version"]) = (item.Version(), item.Version() + 1);

    /// <summary>Copies, in the order of their creation. Without a type, the assets.</summary>
    public List<JsonNode> All(string? contentType)
    {
        lock (gate)
        {
            // The query is lazy; spreading it into a list makes the copies while the lock is still
            // held.
            return [.. (contentType is null ? assets.Values : OfType(contentType)).Select(item => item.DeepClone())];
        }
    }

    /// <summary>A copy of the entry or asset with that sys.id.</summary>
    public JsonNode? Find(string id)
    {
        lock (gate)
        {
            // Entries are searched first, so an entry hides an asset of the same ID. Loading
            // checks for repeated IDs within each list, not across the two.
            return (entries.GetValueOrDefault(id) ?? assets.GetValueOrDefault(id))?.DeepClone();
        }
    }

    /// <summary>What an editor would do on the service's own pages between two jobs. Answers how many there were.</summary>
    public int PublishDrafts()
    {
        lock (gate)
        {
            // Collected before any is marked, so the count is that of the drafts found. Assets are
            // left as they are.
            List<JsonNode> drafts = [.. entries.Values.Where(entry => !entry.IsPublished())];
            drafts.ForEach(MarkPublished);
            Revision++;
            return drafts.Count;
        }
    }

    /// <summary>In the form that the constructor takes, with one entry a line.</summary>
    public string ToText()
    {
        static string Lines(IEnumerable<JsonNode> items) => string.Join(",\n", items.Select(EntryJson.Compact));

        lock (gate)
        {
            return $"{{\"contentTypes\":{contentTypes.Compact()},\n\"entries\":[\n{Lines(entries.Values)}\n],\n"
                + $"\"assets\":[\n{Lines(assets.Values)}\n]}}\n";
        }
    }

    /// <summary>The text of the reply; none if it has no body.</summary>
    /// <exception cref="Refusal">Nothing has changed.</exception>
    internal string? Answer(ServiceRequest request)
    {
        // Reads need the lock as well: getting a single asset goes through Poll, which counts the
        // reads and may finish a file and raise the version.
        lock (gate)
        {
            Revision += request.Method == "GET" ? 0 : 1;
            // The path comes without the space's own two segments. A list pattern matches the
            // exact length, so ["entries"] is the list and ["entries", id] a single entry. Process
            // returns null, which the server turns into a 204 without a body.
            return (request.Method, request.Path) switch
            {
                ("GET", ["content_types", var type]) => Describe(type).Compact(),
                ("GET", ["entries"]) => Page(Matching(request), request),
                ("GET", ["entries", var id]) => Existing(entries, id).Compact(),
                ("POST", ["entries"]) =>
                    Create(entries, request, request.Headers[ContentfulUploader.ContentTypeHeader] ?? "").Compact(),
                ("PUT", ["entries", var id]) => Update(Existing(entries, id), request).Compact(),
                ("PUT", ["entries", var id, "published"]) => Publish(Existing(entries, id), request).Compact(),
                ("POST", ["uploads"]) => Upload(request).Compact(),
                ("GET", ["assets"]) => Page([.. assets.Values], request),
                ("GET", ["assets", var id]) => Poll(Existing(assets, id)).Compact(),
                ("POST", ["assets"]) => Create(assets, request, null).Compact(),
                ("PUT", ["assets", var id]) => Update(Existing(assets, id), request).Compact(),
                ("PUT", ["assets", var id, "published"]) => Publish(Existing(assets, id), request).Compact(),
                ("PUT", ["assets", var id, "files", var locale, "process"]) => Process(Existing(assets, id), locale, request),
                _ => throw new Refusal(404, $"The service has nothing at {request}."),
            };
        }
    }

    /// <summary>
    /// With 62 letters and 22 places there are about 10^39 IDs, so a new one is not compared with
    /// those in use. Should one repeat nevertheless, adding the item to its dictionary would throw.
    /// </summary>
    private static string NewID() => RandomNumberGenerator.GetString(IDLetters, 22);

    /// <summary>
    /// The test fills the dictionary as it goes: TryAdd answers false for an ID already taken, and
    /// All stops there. The half-filled dictionary is then dropped with the exception.
    /// </summary>
    private static OrderedDictionary<string, JsonNode> ByID(JsonNode? list)
    {
        var items = new OrderedDictionary<string, JsonNode>();
        return list.Elements().All(item => item.SysID() is { } id && items.TryAdd(id, item!))
            ? items
            : throw new FormatException("An entry has no ID, or that of another.");
    }

    private static JsonNode Existing(OrderedDictionary<string, JsonNode> items, string id) =>
        items.GetValueOrDefault(id) ?? throw new Refusal(404, $"Nothing has the ID {id}.");

    /// <summary>
    /// Without parameters a page starts at 0 and has up to 100 items. NumberStyles.None takes
    /// digits alone, so "-1" or " 5" gets a 400. Of 7 items, skip=5 and limit=3 give the last two
    /// with a total of 7; a skip beyond the end gives an empty list, not an error.
    /// </summary>
    private string Page(List<JsonNode> all, ServiceRequest request)
    {
        int Number(string name, int standard) => request.Query[name] is not { } given ? standard
            : int.TryParse(given, NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number
            : throw new Refusal(400, $"{name} must be a whole number.");

        (int skip, int limit) = (Number("skip", 0), Number("limit", 100));
        string items = limit <= ContentfulUploader.PageSize
            ? string.Join(',', all.Skip(skip).Take(limit).Select(EntryJson.Compact))
            : throw new Refusal(400, $"A page has at most {ContentfulUploader.PageSize} items.");
        // With two dollar signs a single brace is literal and a double one holds a value. The
        // items are JSON text already and go in as they are. FalseTotal changes the claimed total,
        // not the items sent.
        return $$"""{"sys":{"type":"Array"},"total":{{FalseTotal ?? all.Count}},"skip":{{skip}},"limit":{{limit}},"items":[{{items}}]}""";
    }

    /// <summary>
    /// Compares the header as text, so a missing one is refused like a wrong one. alsoGood serves
    /// assets with several files: ordered at version 3, the first file may be done and have raised
    /// the version to 4, and an order for the second that still says 3 is accepted.
    /// </summary>
    private static void RequireVersion(JsonNode item, ServiceRequest request, int? alsoGood = null)
    {
        string? given = request.Headers[ContentfulUploader.VersionHeaderName];
        if (given != $"{item.Version()}" && (alsoGood is null || given != $"{alsoGood}"))
        {
            throw new Refusal(409, $"Version mismatch: {item.SysID()} is at version {item.Version()}.");
        }
    }

    private static JsonNode Publish(JsonNode item, ServiceRequest request)
    {
        RequireVersion(item, request);
        // An item without a content type is an asset. Its files get their "url" in Poll, so a
        // caller must read the asset until they are processed before publishing it. An asset
        // without files passes.
        if (item.ContentType() is null && FilesOf(item).Any(file => !file.Has("url")))
        {
            throw new Refusal(422, "An asset cannot be published before its files are processed.");
        }

        // From version 4 the item goes to publishedVersion 4 and version 5, so the next change
        // must name version 5.
        MarkPublished(item);
        return item;
    }

    private IEnumerable<JsonNode> OfType(string contentType) => entries.Values.Where(entry => entry.ContentType() == contentType);

    /// <summary>
    /// Several conditions must hold together. "fields.name=ab" wants exactly that text;
    /// "fields.name[match]=ab" finds it anywhere, in capitals or not. Keys without the prefix, such
    /// as skip, are passed over, and OfType drops the null key that a query part without "="
    /// yields.
    /// </summary>
    private List<JsonNode> Matching(ServiceRequest request)
    {
        string type = request.Query["content_type"] ?? "";
        JsonObject declared = FieldsOf(type);
        IEnumerable<JsonNode> hits = OfType(type);
        foreach (string key in request.Query.AllKeys.OfType<string>()
            .Where(key => key.StartsWith("fields.", StringComparison.Ordinal)))
        {
            (string field, string wanted) = (key["fields.".Length..].Replace("[match]", ""), request.Query[key]!);
            if (!declared.ContainsKey(field))
            {
                throw new Refusal(422, $"{type} has no field {field}.");
            }

            // Each turn wraps one more lazy filter around the last. The field and the wanted text
            // are declared inside the loop, so each filter keeps its own pair.
            hits = key.EndsWith(']')
                ? hits.Where(entry => entry.TextOf(field)?.Contains(wanted, StringComparison.OrdinalIgnoreCase) == true)
                : hits.Where(entry => entry.TextOf(field) == wanted);
        }

        // The filters run here, while Answer still holds the lock.
        return [.. hits];
    }

    private JsonObject Create(OrderedDictionary<string, JsonNode> items, ServiceRequest request, string? contentType)
    {
        // ValidFields may throw, and does so before the item is added, so a refused request leaves
        // no trace among the items.
        var item = new JsonObject { ["sys"] = NewSys(NewID(), contentType), ["fields"] = ValidFields(request, contentType) };
        items.Add(item.SysID()!, item);
        return item;
    }

    private JsonNode Update(JsonNode item, ServiceRequest request)
    {
        RequireVersion(item, request);
        // The new fields replace the old ones as a whole: a field that the request leaves out is
        // gone. Validation comes before the assignment, so a refusal leaves the item as it was.
        item["fields"] = ValidFields(request, item.ContentType());
        item["sys"]!["version"] = item.Version() + 1;
        // Forgets the version remembered for processing. Otherwise an order to process could still
        // pass with a version from before this edit.
        versionsBeforeProcessing.Remove(item);
        return item;
    }
}
