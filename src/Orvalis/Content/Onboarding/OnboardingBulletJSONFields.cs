namespace Orvalis.Content;

/// <summary>The stored members of <see cref="OnboardingBulletJSON"/>.</summary>
public sealed class OnboardingBulletJSONFields : IMapped
{
    public string? id;
    public string? title;
    public string? titleLink;
    public string? description;
    public string? descriptionLink;

    /// <summary>A picture in the onboarding icons folder; a ".png" or ".jpg" ending is dropped.</summary>
    public string? icon;

    public bool onlyShowInEnglish;
    public bool ignoreChangingImageColor;

    /// <summary>The version of the application that this point announces.</summary>
    public string? relatedVersion;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("title", ref title);
        map.Text("titleLink", ref titleLink);
        map.Text("description", ref description);
        map.Text("descriptionLink", ref descriptionLink);
        map.Text("icon", ref icon);
        map.Flag("onlyShowInEnglish", ref onlyShowInEnglish);
        map.Flag("ignoreChangingImageColor", ref ignoreChangingImageColor);
        map.Text("relatedVersion", ref relatedVersion);
    }
}
