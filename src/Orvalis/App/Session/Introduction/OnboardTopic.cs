namespace Orvalis.App;

/// <summary>A slideshow as the screen shows it. Its texts are keys, so that they follow the language.</summary>
public sealed record OnboardTopic(string id, IReadOnlyList<OnboardSlide> slides)
{
    /// <summary>None when its record is missing, broken or has no slides.</summary>
    public static OnboardTopic? Load(string entryID) =>
        OnboardingSlideshowJSON.Load(ContentPaths.Slideshow(entryID))?.fields is { slides: [_, ..] slides } record
            ? new OnboardTopic(record.id ?? "", [.. slides.Select(slide => SlideOf(slide.fields))])
            : null;

    private static OnboardSlide SlideOf(OnboardingSlideJSONFields slide) => new(
        slide.id ?? "", slide.titleLink ?? "", slide.continueCallback ?? "", slide.icon ?? "",
        [.. (slide.bullets ?? []).Select(bullet => BulletOf(bullet.fields))]);

    private static OnboardBullet BulletOf(OnboardingBulletJSONFields bullet) => new(
        bullet.titleLink ?? "", bullet.descriptionLink ?? "", (bullet.icon ?? "").Replace(".png", "").Replace(".jpg", ""),
        bullet.ignoreChangingImageColor, bullet.onlyShowInEnglish, bullet.relatedVersion ?? "");
}

/// <param name="continue_callback">What happens when the user goes past it; empty for simply the next slide.</param>
/// <param name="picture">Empty for none.</param>
public sealed record OnboardSlide(string id, string title, string continue_callback, string picture, IReadOnlyList<OnboardBullet> bullets);

/// <param name="ignoreColor">The icon keeps its own colours.</param>
/// <param name="relatedVersion">The version that it is new in; empty for none.</param>
public sealed record OnboardBullet(string subtitle, string text, string icon, bool ignoreColor, bool onlyInEnglish, string relatedVersion);

/// <summary>A slideshow in the list of all.</summary>
/// <param name="name">The key of its title.</param>
/// <param name="file">Its entry ID.</param>
public sealed record TopicIndex(string id, string name, string file, bool hidden);
