namespace Orvalis.Content;

/// <summary>A link to another record by its entry ID. A link without an ID counts as no link.</summary>
public sealed class ContentfulReferenceLinkJSON : IMapped
{
    public ContentfulSystemDataJSON? sys;

    public ContentfulReferenceLinkJSON() { }

    public ContentfulReferenceLinkJSON(string? entryID) => sys = new ContentfulSystemDataJSON { id = entryID };

    /// <summary>The IDs of those links that have one, in order.</summary>
    public static List<string> EntryIDs(IEnumerable<ContentfulReferenceLinkJSON?>? links) =>
        [.. (links ?? []).Select(link => link?.getLinkEntryID()).OfType<string>()];

    public string? getLinkEntryID() => sys?.id;

    public ContentfulReferenceLinkJSON Copy() => new(sys?.id);

    public void Map(RecordMap map) => map.Nested("sys", ref sys);
}
