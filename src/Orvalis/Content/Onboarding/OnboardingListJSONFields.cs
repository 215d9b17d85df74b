namespace Orvalis.Content;

/// <summary>The stored members of <see cref="OnboardingListJSON"/>.</summary>
public sealed class OnboardingListJSONFields : IMapped
{
    public string? id;
    public ContentfulReferenceLinkJSON[]? slideshows;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Links("slideshows", ref slideshows);
    }
}
