namespace Orvalis.Content;

/// <summary>The stored members of <see cref="OnboardingSlideJSON"/>.</summary>
public sealed class OnboardingSlideJSONFields : IMapped
{
    public string? id;
    public string? title;
    public string? titleLink;

    /// <summary>The action of the continue button; empty for none.</summary>
    public string? continueCallback;

    /// <summary>The slide's picture, of which there is one for each language.</summary>
    public string? icon;

    public OnboardingBulletJSON[]? bullets;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("title", ref title);
        map.Text("titleLink", ref titleLink);
        map.Text("continueCallback", ref continueCallback);
        map.Text("icon", ref icon);
        map.Records("bullets", ref bullets);
    }
}
