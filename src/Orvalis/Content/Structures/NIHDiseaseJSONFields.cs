namespace Orvalis.Content;

/// <summary>The stored members of <see cref="NIHDiseaseJSON"/>.</summary>
public sealed class NIHDiseaseJSONFields : IMapped
{
    public string? id;
    public string? gender;
    public string? name;
    public string? text;

    /// <summary>Values of 1 and more order the list; the others go by name.</summary>
    public int sort;

    /// <summary>The disease holds for these and for everything below them.</summary>
    public ContentfulReferenceLinkJSON[]? structuresThatApplyToAllChildren;

    public ContentfulReferenceLinkJSON[]? structuresThatAreSpecific;
    public string? hiraganaText;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("gender", ref gender);
        map.Text("name", ref name);
        map.Text("text", ref text);
        map.Number("sort", ref sort);
        map.Links("structuresThatApplyToAllChildren", ref structuresThatApplyToAllChildren);
        map.Links("structuresThatAreSpecific", ref structuresThatAreSpecific);
        map.Text("hiraganaText", ref hiraganaText);
    }
}
