namespace Orvalis.Content;

/// <summary>The stored members of <see cref="StructureJSON"/>.</summary>
public sealed class StructureJSONFields : IMapped
{
    /// <summary>The ID at the end of the scene object's name.</summary>
    public string? objectId;

    public string? name;

    /// <summary>"none" for a structure that belongs to no scene.</summary>
    public string? scene;

    public string[]? systems;
    public string[]? region;

    /// <summary>The same structure in the body of the other gender.</summary>
    public ContentfulReferenceLinkJSON[]? relatedGenderObjects;

    public bool isUniqueToGender;
    public string? latinName;
    public ContentfulAssetEntryJSON? pronunciationFile;
    public ContentfulReferenceLinkJSON? definition;
    public ContentfulReferenceLinkJSON[]? nihDiseases;
    public ContentfulReferenceLinkJSON[]? relatedContent;
    public bool isLandmark;
    public string? alphabeticalSortIndex;
    public string? alphabeticalString;

    /// <summary>Further search words, separated by "|".</summary>
    public string? associatedWords;

    /// <summary>"x|y|z" in the object's own coordinates.</summary>
    public string? meshCenterPosition;

    public string? secondarySearchName;
    public ContentfulReferenceLinkJSON? exploreView;
    public string? exploreViewIcon;

    public void Map(RecordMap map)
    {
        map.Text("objectId", ref objectId);
        map.Text("name", ref name);
        map.Text("scene", ref scene);
        map.Texts("systems", ref systems);
        map.Texts("region", ref region);
        map.Links("relatedGenderObjects", ref relatedGenderObjects);
        map.Flag("isUniqueToGender", ref isUniqueToGender);
        map.Text("latinName", ref latinName);
        map.Nested("pronunciationFile", ref pronunciationFile);
        map.Link("definition", ref definition);
        map.Links("nihDiseases", ref nihDiseases);
        map.Links("relatedContent", ref relatedContent);
        map.Flag("isLandmark", ref isLandmark);
        map.Text("alphabeticalSortIndex", ref alphabeticalSortIndex);
        map.Text("alphabeticalString", ref alphabeticalString);
        map.Text("associatedWords", ref associatedWords);
        map.Text("meshCenterPosition", ref meshCenterPosition);
        map.Text("secondarySearchName", ref secondarySearchName);
        map.Link("exploreView", ref exploreView);
        map.Text("exploreViewIcon", ref exploreViewIcon);
    }
}
