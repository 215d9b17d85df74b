/*
 * Holds the facts of one movie, taken from its record at construction, and works out its download
 * state on demand. That state comes from the content pack, checked once in the constructor; from
 * the settings, where completion and progress stand under keys made from the file name; and from
 * the download property, which the loader sets while a transfer runs. Watch chooses the way of
 * playing by whether the movie is in the pack.
 */
using Orvalis.Menus;
using Stage.Web;

namespace Orvalis.Views;

/// <summary>One movie, and whether it is here: in the content pack, downloaded, or on its way.</summary>
public sealed class AnimationsObject : MenuObject
{
    public const int BytesPerMB = 1 << 20;

    /// <param name="packKey">Empty for a movie that belongs to no pack.</param>
    public AnimationsObject(AnimationJSONFields record, bool isFree, string packKey)
    {
        (name, category, index) = (record.id ?? "", "aniPack_" + pack, -1);
        (file, fullName) = (record.fileName ?? "", (record.nameLink ?? "").Replace("[br]", "\n"));
        (free, iap, videoLength, videoSize) = (isFree, packKey, record.videoLength ?? "", record.videoSize);
        (thumbnails, iapAssets) = (record.thumbnails ?? [], record.iapAssets ?? []);
        // Needs the file name assigned above.
        IsInPack = Resources.Exists(ContentPaths.FreeMovie(file.Replace(".mp4", "")), MoviePlayer.Extensions);
    }

    public string file { get; }

    /// <summary>The text key of its title.</summary>
    public string fullName { get; }

    /// <summary>
    /// Keeps this value, so category reads "aniPack_-1".
    /// </summary>
    public int pack { get; } = -1;

    public bool free { get; }

    public string iap { get; }

    public string videoLength { get; }

    /// <summary>
    /// In bytes, as GetAnimationFileSizeInMB divides it by BytesPerMB.
    /// </summary>
    public float videoSize { get; }

    public IReadOnlyList<string> thumbnails { get; }

    public IReadOnlyList<string> iapAssets { get; }

    public WebTransfer? download { get; set; }

    /// <summary>It came with the application, so it is never fetched and cannot be removed.</summary>
    public bool IsInPack { get; }

    private string CompleteKey => "anim_download_complete_" + file;

    private string ProgressKey => "anim_download_progress_" + file;

    /// <summary>
    /// Flag and file must agree: the flag alone may outlive a deleted file, and a file alone has
    /// not been confirmed by the loader's checks.
    /// </summary>
    public bool IsDownloaded() => IsInPack || (Settings.GetInt(CompleteKey) == 1 && File.Exists(GetMovieFilePath()));

    public bool IsDownloading() => download is not null;

    public bool CanBeRemoved() => !IsInPack && IsDownloaded();

    public void SetDownloaded(bool isComplete) => Settings.SetInt(CompleteKey, isComplete ? 1 : 0);

    /// <summary>
    /// Gives -1 when there is no progress to show: no transfer runs, the file is already in place,
    /// or nothing was stored yet.
    /// </summary>
    public float GetDownloadProgress() =>
        !IsDownloading() || File.Exists(GetMovieFilePath()) ? -1 : Settings.GetFloat(ProgressKey, -1);

    public void SetDownloadProgressForFile(float progress)
    {
        // NaN differs from every number, so the first value is written whatever it is, even -1.
        if (progress != Settings.GetFloat(ProgressKey, float.NaN))
        {
            Log.Info("Setting Download Progress: " + Numbers.Format(progress));
            Settings.SetFloat(ProgressKey, progress);
        }
    }

    /// <summary>
    /// 1,572,864 bytes give 1.5.
    /// </summary>
    public float GetAnimationFileSizeInMB() => (float)Math.Round((double)videoSize / BytesPerMB, 2);

    /// <inheritdoc cref="MoviePlayer.DownloadPathOf"/>
    public string? GetMovieFilePath() => MoviePlayer.DownloadPathOf(file);

    public void GetThumbnail(Action? onDownloadStart, Action<Sprite>? onLoadComplete)
    {
        // The first thumbnail is the one used. Without any, neither callback is called.
        if (thumbnails is [var address, ..])
        {
            AssetAddressLoader.instance?.StartGetAddressableAsset<Sprite>(address, onDownloadStart, Loaded, showSpinner: false,
                "");
        }

        // A picture that failed to load arrives as null, and onLoadComplete is then left out.
        void Loaded(Sprite? picture) => (picture is null ? null : onLoadComplete)?.Invoke(picture!);
    }

    public void Watch()
    {
        if (IsInPack)
        {
            MoviePlayer.Instance?.LoadFreeAnimation(this);
        }
        else
        {
            MoviePlayer.Instance?.LoadIAPAnimation(this);
        }
    }
}
