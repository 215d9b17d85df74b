/*
 * Answers for a movie from the fields of its record, and passes pictures and playback on to the
 * AnimationsObject that the loader holds under the same ID.
 */
namespace Orvalis.Views;

/// <summary>A movie in the list of movies.</summary>
public sealed class AnimationJSON : ContentRecord<AnimationJSON, AnimationJSONFields>
{
    /// <summary>
    /// Looked up at each use. It is null without a loader or for an unknown ID, and then
    /// GetThumbnail and LaunchAsRelatedContent do nothing.
    /// </summary>
    private AnimationsObject? Item => AnimationsLoader.instance?.GetAnimationsObjectByID(fields.id ?? "");

    public override string? GetEntryID() => fields.id;

    [Promised]
    public string? GetAnimationID() => fields.id;

    public string GetVideoFileName() => (fields.fileName ?? "").Replace(".mp4", "");

    public string GetSubtitlePathForCurrentLocale()
    {
        // An empty path counts as missing, just like null.
        if (fields.subtitleData?.ReturnStringForLocale(LocalizationManager.Language) is { Length: > 0 } path)
        {
            return path.Replace(".json", "");
        }

        // A movie may do without subtitles, but not in just some of the languages.
        if (fields.subtitleData is not null)
        {
            Log.Error("Invalid subtitle filepath for animation " + fields.id);
        }

        return "";
    }

    public override void GetThumbnail(Action? onDownloadStart, Action<Sprite>? onLoadComplete) =>
        Item?.GetThumbnail(onDownloadStart, onLoadComplete);

    public override void LaunchAsRelatedContent() => Item?.Watch();
}
