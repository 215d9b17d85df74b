namespace Orvalis.Content;

/// <summary>The stored members of <see cref="GenericLandmarkJSON"/>.</summary>
public sealed class GenericLandmarkJSONFields : IMapped
{
    public string? id;
    public LocalizedString? name;
    public string? latinName;
    public LocalizedString? text;
    public ContentfulAssetEntryJSON? pronunciationFile;
    public string? type;
    public ContentfulReferenceLinkJSON? definition;
    public int red;
    public int blue;
    public int green;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Nested("name", ref name);
        map.Text("latinName", ref latinName);
        map.Nested("text", ref text);
        map.Nested("pronunciationFile", ref pronunciationFile);
        map.Text("type", ref type);
        map.Link("definition", ref definition);
        map.Number("red", ref red);
        map.Number("blue", ref blue);
        map.Number("green", ref green);
    }
}
