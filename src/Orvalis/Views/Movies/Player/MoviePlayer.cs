using Stage.Video;

namespace Orvalis.Views;

/// <summary>Plays one movie over the whole window. This file opens and closes it; the other has the controls.</summary>
public sealed partial class MoviePlayer : Component
{
    public static readonly string[] Extensions = [".mp4", ".webm"];

    private const float FlySeconds = AnimationHelper.moviePlayerAnimationDuration;
    private const float SecondsBeforePlaying = 0.5f;

    /// <summary>The window's longer side in the player's own units.</summary>
    private const float ReferenceSide = 2048;

    private readonly SubtitlesManager m_subtitleManager = new();
    private string m_movieName = "";
    private string m_moviePath = "";
    private string m_movieTitle = "";
    private string m_subtitleAddress = "";
    private Routine? opening;
    private bool hasToldOfSilence;

    public static MoviePlayer? Instance
    {
        get => field.OrNull();
        private set;
    }

    public static bool IsOpen => Instance is { IsActive: true };

    /// <summary>Pixels to one of the player's units.</summary>
    public static float ScaleFactor => Math.Max(Screen.Width, Screen.Height) / ReferenceSide;

    public required VideoPlayer m_videoPlayer { get; init; }

    /// <summary>Holds all else, and turns the canvas's units into the player's.</summary>
    public required CanvasRect frame { get; init; }

    public required RawImage screen { get; init; }

    public required AdditionalTexts additionalTextHolder { get; init; }

    public required SubtitlesDisplayer subtitle { get; init; }

    public required ScaleAnimation scaleAnimation { get; init; }

    /// <summary>The way out while there are no controls.</summary>
    public required SceneObject leaveButton { get; init; }

    /// <summary>Says why a movie does not play.</summary>
    public required Text trouble { get; init; }

    /// <summary>From a load until it exits.</summary>
    public bool IsActive { get; private set; }

    public static string ConvertMovieFileNameToAssetBundleName(string fileName) =>
        fileName.ToLowerInvariant().Replace(".mp4", "");

    /// <summary>Where the downloaded movie lies; nothing for a name that would lead out of their folder.</summary>
    public static string? DownloadPathOf(string fileName) =>
        ConvertMovieFileNameToAssetBundleName(fileName) is { Length: > 0 } stored && stored.IndexOfAny(['/', '\\']) < 0
        && !stored.Contains("..") && DataFolder.Resolve(stored) is not null && StoreManager.movieDirectory is { } folder
            ? folder + stored
            : null;

    public void LoadIAPAnimation(AnimationsObject animation) => Load(animation, name => StoreManager.movieDirectory + name);

    public void LoadFreeAnimation(AnimationsObject animation) => Load(animation, ContentPaths.FreeMovie);

    [Promised]
    public void LoadIAPAssetPreview(IAPAssetJSON pack) =>
        Load(pack.GetId(), pack.GetMovieFilePath().Replace(".mp4", ""), pack.GetDisplayTitle(), pack.GetSubtitleFilePath());

    /// <param name="movieTitle">A text key, or the title itself.</param>
    public void Load(string movieName, string moviePath, string movieTitle, string subtitlePath)
    {
        PutMovieAway();
        (m_movieName, m_moviePath, m_movieTitle) = (movieName, moviePath, movieTitle);
        m_subtitleAddress = subtitlePath.Replace(".mp4", "");
        Log.Info($"Movie Name: {m_movieName}\nMovie Title: {m_movieTitle}\nSubtitle Address: {m_subtitleAddress}\n");
        IsActive = true;
        Focus.Clear();
        StandBehindPopups();
        Owner.SetActive(true);
        Owner.LocalScale = Vector3.Zero;
        leaveButton.SetActive(true);
        Resize();
        scaleAnimation.Show(0, 1, FlySeconds);
    }

    public void Exit()
    {
        if (IsActive)
        {
            IsActive = false;
            PutMovieAway();
            scaleAnimation.Hide(Owner.LocalScale, Vector3.Zero, FlySeconds);
        }
    }

    public void Resize()
    {
        float scale = ScaleFactor;
        frame.Owner.LocalScale = new Vector3(scale / ScalingManager.ScaleFactor);
        frame.Size = Screen.Size / scale;
        Insets safe = Screen.SafeArea;
        m_uiFadeAnimation.rect.Stretch(safe.Left / scale, safe.Top / scale, safe.Right / scale, safe.Bottom / scale);
        bottomBgRect.OffsetMin = bottomBgRect.OffsetMin with { Y = -safe.Bottom / scale };
        Vector2 movieSize = m_videoPlayer.Movie is { } movie ? new(movie.Width, movie.Height) : new(4, 3);
        screen.Owner.Require<AspectFitter>().Ratio = movieSize.X / movieSize.Y;
        frame.LayOutNow();
        additionalTextHolder.ResizeAdditionalText(movieSize);
        subtitle.UpdateStartAndEndPositions(safe.Bottom / scale);
        subtitle.ResetPosition();
        if (ControlsAlpha == 0)
        {
            subtitle.ShiftDown();
        }
    }

    protected override void OnCreate()
    {
        Instance = this;
        m_videoPlayer.Prepared += PlayWhenLoadingComplete;
        m_videoPlayer.Failed += VideoPlayerError;
        m_videoPlayer.Ended += Exit;
        m_videoPlayer.SeekCompleted += PlayWhenBufferingComplete;
        scaleAnimation.onAnimationComplete += flewIn =>
        {
            Owner.SetActive(flewIn);
            opening = flewIn ? StartRoutine(PreparePlayer()) : null;
        };
        m_uiFadeAnimation.onAnimationStart += _ => Interactable = false;
        m_uiFadeAnimation.onAnimationComplete += isShown => Interactable = isShown;
        Owner.LocalScale = Vector3.Zero;
    }

    protected override void OnFirstFrame() => Owner.SetActive(IsActive);

    private void Load(AnimationsObject animation, Func<string, string> pathOf)
    {
        if (AnimationsLoader.instance.GetAnimationByID(animation.name) is { } record)
        {
            string name = record.GetVideoFileName();
            Load(name, pathOf(name), record.fields.nameLink ?? "", record.GetSubtitlePathForCurrentLocale());
        }
    }

    // In front of every screen, but a popup that comes meanwhile takes the keys and so must be seen.
    private void StandBehindPopups()
    {
        SceneObject? popups = OrvalisPopupManager.instance?.Owner;
        while (popups is not null && popups.Parent != Owner.Parent)
        {
            popups = popups.Parent;
        }

        Owner.MoveToLast();
        Owner.SiblingIndex = popups?.SiblingIndex ?? Owner.SiblingIndex;
    }

    private IEnumerator PreparePlayer()
    {
        Log.Info("PreparePlayer");
        if (FindMovieFile() is not { } file)
        {
            yield break;
        }

        closedCaptionImage.Owner.Parent!.SetActive(false);
        if (m_subtitleAddress != "" && AssetAddressLoader.instance is { } assets)
        {
            (string address, string? text) = (m_subtitleAddress, null);
            yield return assets.StartGetAddressableAsset<string>(address, null, loaded => text = loaded, showSpinner: true, "");
            assets.Release<string>(address);
            PrepareSubtitles(text);
        }

        PronunciationManager.instance?.soundSource?.Stop();
        m_videoPlayer.Prepare(file);
    }

    private string? FindMovieFile()
    {
        string? file = Path.IsPathRooted(m_moviePath) ? null : Resources.Locate(m_moviePath, Extensions);
        if (file is null && m_moviePath.Contains(ContentPaths.FreeMoviesFolder))
        {
            Log.Error("Error loading video clip at location : " + m_moviePath);
            Exit();
            MediaNotices.Show("message_movie_damaged");
            return null;
        }

        file ??= DownloadPathOf(m_movieName);
        if (!File.Exists(file))
        {
            Log.Error("Bundle failed to load: " + (file ?? m_movieName));
            ShowTrouble("message_movie_not_played");
            return null;
        }

        return file;
    }

    private void PrepareSubtitles(string? text)
    {
        if (text is null)
        {
            Log.Error("Failed to load subtitle data: " + m_subtitleAddress);
        }

        if (text is null || !m_subtitleManager.ReadSubtitles(text))
        {
            MediaNotices.Show("message_subtitles_damaged");
        }

        additionalTextHolder.CreateAdditionalText(m_subtitleManager.AdditionalTextData ?? []);
        closedCaptionImage.Owner.Parent!.SetActive(text is not null);
        UpdateClosedCaptionToggle();
    }

    private void PlayWhenLoadingComplete()
    {
        Log.Info("MoviePlayer - PlayWhenLoadingComplete");
        SetMuted(false);
        screen.Texture = m_videoPlayer.Texture;
        title.Value = LocalizationManager.HasText(m_movieTitle) ? LocalizationManager.Text(m_movieTitle) : m_movieTitle;
        leaveButton.SetActive(false);
        ShowControls();
        Resize();
        ShowMoment();

        // Once is enough: the notice covers the subtitles, which is all that this user has.
        if (m_videoPlayer.Movie!.HasSound && !hasToldOfSilence)
        {
            hasToldOfSilence = MediaNotices.MindSoundDevice();
        }

        opening = StartRoutine(WaitThenPlay());
    }

    private IEnumerator WaitThenPlay()
    {
        yield return Wait.Seconds(SecondsBeforePlaying);
        screen.Owner.SetActive(true);
        Resize();
        if (!m_dragging)
        {
            Play();
        }
    }

    private void VideoPlayerError(string reason)
    {
        Log.Error("VideoPlayerError: " + reason);
        ShowTrouble(!VideoFile.DecoderIsInstalled ? "message_install_ffmpeg"
            : m_moviePath.Contains(ContentPaths.FreeMoviesFolder) ? "message_movie_damaged"
            : "message_movie_not_played");
    }

    private void ShowTrouble(string textID)
    {
        PutMovieAway();
        leaveButton.SetActive(true);
        trouble.Owner.SetActive(true);
        trouble.Value = LocalizationManager.Text(textID).Replace("[COMMAND]", ExternalTool.InstallationOf("ffmpeg"));
    }

    /// <summary>Leaves the bare backdrop, and nothing under way that could bring the movie back.</summary>
    private void PutMovieAway()
    {
        opening?.Stop();
        Pause();
        SetMuted(true);
        m_videoPlayer.Close();
        (screen.Texture, m_dragging) = (null, false);
        Array.ForEach([screen.Owner, m_uiFadeAnimation.Owner, trouble.Owner, leaveButton], part => part.SetActive(false));
        subtitle.SetSubtitle("");
        m_subtitleManager.ClearData();
        additionalTextHolder.Clear();
    }
}
