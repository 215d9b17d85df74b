namespace Orvalis.Content;

/// <summary>The stored members of <see cref="OnboardingSlideshowJSON"/>.</summary>
public sealed class OnboardingSlideshowJSONFields : IMapped
{
    public string? id;
    public string? helpTitle;
    public string? helpTitleLink;
    public bool hiddenFromHelpMenu;
    public OnboardingSlideJSON[]? slides;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("helpTitle", ref helpTitle);
        map.Text("helpTitleLink", ref helpTitleLink);
        map.Flag("hiddenFromHelpMenu", ref hiddenFromHelpMenu);
        map.Records("slides", ref slides);
    }
}
