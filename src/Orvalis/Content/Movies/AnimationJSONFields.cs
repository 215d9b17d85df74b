namespace Orvalis.Content;

/// <summary>The stored members of a movie's record.</summary>
public sealed class AnimationJSONFields : IMapped
{
    public string? id;
    public string? name;
    public string? nameLink;
    public int pack;
    public bool isFree;

    /// <summary>Ends in ".mp4".</summary>
    public string? fileName;

    public ContentfulReferenceLinkJSON? srtFile;
    public string? app;
    public LocalizedString? associatedWords;
    public ContentfulReferenceLinkJSON[]? associatedStructures;
    public List<string>? thumbnails;
    public List<string>? iapAssets;

    /// <summary>The path of the subtitle file, ending in ".json".</summary>
    public LocalizedString? subtitleData;

    public string? video;
    public string? videoLength;

    /// <summary>In bytes.</summary>
    public float videoSize;

    public List<string> getAssociatedStructureContentfulEntryIDs() => ContentfulReferenceLinkJSON.EntryIDs(associatedStructures);

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("name", ref name);
        map.Text("nameLink", ref nameLink);
        map.Number("pack", ref pack);
        map.Flag("isFree", ref isFree);
        map.Text("fileName", ref fileName);
        map.Link("srtFile", ref srtFile);
        map.Text("app", ref app);
        map.Nested("associatedWords", ref associatedWords);
        map.Links("associatedStructures", ref associatedStructures);
        map.Texts("thumbnails", ref thumbnails);
        map.Texts("iapAssets", ref iapAssets);
        map.Nested("subtitleData", ref subtitleData);
        map.Text("video", ref video);
        map.Text("videoLength", ref videoLength);
        map.Number("videoSize", ref videoSize);
    }
}
