namespace Orvalis.Content;

/// <summary>The stored members of <see cref="ContentfulAssetEntryJSON"/>.</summary>
public sealed class ContentfulAssetEntryJSONFields : IMapped
{
    public string? title;
    public ContentfulFileJSON? file;

    public void Map(RecordMap map)
    {
        map.Text("title", ref title);
        map.Nested("file", ref file);
    }
}
