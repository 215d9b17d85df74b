/*
 * Drives the movie player's controls and keeps them in step with the video. OnAfterUpdate lays the
 * player out anew if the window changed, then shows the current moment, takes the space key and
 * lets FollowInput fade the controls. Starting and stopping go through SetPlaying, which keeps the
 * video, the icon and the waking screen together. While m_dragging is set the slider leads and the
 * video waits; otherwise the slider follows the video.
 */
using System.Globalization;

namespace Orvalis.Views;

// What the buttons, the slider and the keys do, and how the controls come and go.
public sealed partial class MoviePlayer
{
    private const string Category = "Movie Player";
    private const float FadeSeconds = AnimationHelper.moviePlayerUIfadeDuration;
    private const float SignSeconds = AnimationHelper.moviePlayerPlayStateAnimationDuration;

    private bool m_dragging;
    private Vector2 m_mouseLastPos;
    /// <summary>
    /// Seconds without input. They stop counting once the idle limit is reached, and any input or
    /// use of the controls sets them back to 0.
    /// </summary>
    private float m_timeSinceLastInput;
    private (Vector2 Size, float Scale, Insets Safe) laidOutFor;

    public static bool closedCaptionsOn => Settings.GetInt(LocalizationManager.ClosedCaptionsKey) == 1;

    /// <summary>On the layer that holds the controls.</summary>
    public required FadeAnimation m_uiFadeAnimation { get; init; }

    public required CanvasRect topBar { get; init; }

    public required CanvasRect bottomBgRect { get; init; }

    /// <summary>They wait until the controls are fully there. The slider is none of them: it works once it shows.</summary>
    public required IReadOnlyList<CanvasGroup> buttons { get; init; }

    public required Text title { get; init; }

    public required Slider slider { get; init; }

    public required Text timestamp { get; init; }

    /// <summary>The large sign that answers a tap on the picture. Its parent fades and grows.</summary>
    public required Image playStateDisplayImage { get; init; }

    public required Image playPauseImage { get; init; }

    public required Image closedCaptionImage { get; init; }

    public required Image audioImage { get; init; }

    public bool IsMuted => m_videoPlayer.IsMuted;

    public float ControlsAlpha => m_uiFadeAnimation.canvasGroup.Alpha;

    /// <summary>
    /// The setter gives all buttons the same value, so the first can speak for the rest. The list
    /// must not be empty.
    /// </summary>
    public bool Interactable
    {
        get => buttons[0].Interactable;
        private set
        {
            foreach (CanvasGroup button in buttons)
            {
                button.Interactable = value;
            }
        }
    }

    /// <summary>
    /// In seconds: 1500 frames at 25 per second give 60. Without a movie it is 0.
    /// </summary>
    private double Length => m_videoPlayer.Movie is { } movie ? movie.FrameCount / movie.FrameRate : 0;

    /// <summary>Nobody wants the controls gone from a paused movie, or from under the mouse.</summary>
    private bool AreControlsInUse => !m_videoPlayer.IsPlaying
        || (InputState.IsPointerInside
            && (topBar.ContainsScreenPoint(m_mouseLastPos) || bottomBgRect.ContainsScreenPoint(m_mouseLastPos)));

    /// <summary>Hours are not shown.</summary>
    public static string TimestampOf(double seconds, double length)
    {
        (TimeSpan now, TimeSpan whole) = (TimeSpan.FromSeconds(seconds), TimeSpan.FromSeconds(length));
        // A moment at 3725 seconds, which is 1:02:05, reads 2:05.
        return string.Create(CultureInfo.InvariantCulture,
            $"{now.Minutes}:{now.Seconds:D2} / {whole.Minutes}:{whole.Seconds:D2}");
    }

    /// <summary>
    /// During a drag the video has not moved yet, so the time is taken from the slider to show
    /// where it would land.
    /// </summary>
    public string GetCurrentTimestamp() => TimestampOf(m_dragging ? slider.Value * Length : m_videoPlayer.Time, Length);

    public void Play() => SetPlaying(true);

    public void Pause() => SetPlaying(false);

    public void TogglePlayState(bool fromButton)
    {
        Log.Info("TogglePlayState");
        // Controls that are not fully shown ignore the press. A tap on the picture must also get
        // its sign started, so quick taps during the last sign change nothing, while the button
        // needs no sign.
        if (ControlsAlpha == 1 && (fromButton || ShowSign()))
        {
            Toggle();
        }
    }

    public void StartDrag()
    {
        Log.Info("Begin dragging");
        m_dragging = true;
        Pause();
    }

    public void EndDrag()
    {
        if (m_dragging)
        {
            // Cleared before the seek, because PlayWhenBufferingComplete does not start the movie
            // while it is set.
            m_dragging = false;
            Log.Info(slider.Value == 0 ? "Done dragging, restart." : "Done dragging, need to wait for buffering...");
            SeekToSlider();
        }
    }

    public void ToggleMuteState() => SetMuted(!IsMuted);

    public void SetMuted(bool muted)
    {
        m_videoPlayer.IsMuted = muted;
        audioImage.Sprite = Icons.Get(muted ? "sound_off" : "pronunciation");
    }

    public void ToggleClosedCaptions()
    {
        Log.Info("ToggleClosedCaptions");
        Settings.SetInt(LocalizationManager.ClosedCaptionsKey, closedCaptionsOn ? 0 : 1);
        // The setting is read again after the change, so this reports the new state.
        KestruneAnalyticsWrapper.doEventHit(Category, "Movie Player: Closed Captioning", closedCaptionsOn ? "On" : "Off");
        UpdateClosedCaptionToggle();
        ShowMoment();
    }

    /// <summary>
    /// Coming back does not resume the movie; the user has to start it.
    /// </summary>
    protected override void OnPauseChanged(bool paused)
    {
        if (paused)
        {
            Pause();
        }
    }

    protected override void OnAfterUpdate()
    {
        // Checked even while the player is inactive, so the layout already fits when it appears.
        if (laidOutFor != (Screen.Size, ScalingManager.ScaleFactor, Screen.SafeArea))
        {
            laidOutFor = (Screen.Size, ScalingManager.ScaleFactor, Screen.SafeArea);
            Resize();
        }

        if (IsActive && screen.Owner.IsActive)
        {
            ShowMoment();
            // Comes before FollowInput, which then judges by the new play state whether the
            // controls are in use.
            TakeSpaceKey();
            FollowInput();
        }
    }

    private void UpdateClosedCaptionToggle() =>
        closedCaptionImage.Sprite = Icons.Get(closedCaptionsOn ? "captions_on" : "captions_off");

    private void SetPlaying(bool plays)
    {
        Action change = plays ? m_videoPlayer.Play : m_videoPlayer.Pause;
        change();
        // The button shows what a press would do, not what the movie is doing.
        playPauseImage.Sprite = Icons.Get(plays ? "pause" : "play");
        Window.KeepsScreenAwake = plays;
    }

    private void Toggle()
    {
        SetPlaying(!m_videoPlayer.IsPlaying);
        // Stopping is not reported, just starting.
        if (m_videoPlayer.IsPlaying)
        {
            KestruneAnalyticsWrapper.doEventHit(Category, "Movie Player: Play/Pause", "Play");
        }
    }

    /// <returns>False while the last sign is still to be seen.</returns>
    private bool ShowSign()
    {
        SceneObject sign = playStateDisplayImage.Owner.Parent!;
        (FadeAnimation fade, ScaleAnimation growth) = (sign.Require<FadeAnimation>(), sign.Require<ScaleAnimation>());
        if (fade.IsPlaying || growth.IsPlaying)
        {
            return false;
        }

        // The sign shows the coming change, so ShowSign has to run before Toggle.
        playStateDisplayImage.Sprite = Icons.Get(m_videoPlayer.IsPlaying ? "pause" : "play");
        fade.Hide(1, 0, SignSeconds);
        growth.Show(0.75f, 1.2f, SignSeconds);
        return true;
    }

    private void SeekToSlider()
    {
        Pause();
        // The slider runs from 0 to 1: at 0.25 a movie of 60 seconds goes to 15.
        m_videoPlayer.Seek(slider.Value * Length);
    }

    private void PlayWhenBufferingComplete()
    {
        Log.Info("MoviePlayer - PlayWhenBufferingComplete");

        // The slider may have been taken hold of again meanwhile.
        if (!m_dragging)
        {
            Play();
        }
    }

    private void ShowMoment()
    {
        timestamp.Value = GetCurrentTimestamp();
        // The time text is renewed even now, but the slider is left alone: during a drag it would
        // be pulled from the user's hand, and during a seek it would jump back to the old frame.
        if (m_dragging || m_videoPlayer is not { IsSeeking: false, Movie: { } movie })
        {
            return;
        }

        float time = (float)(m_videoPlayer.Frame / movie.FrameRate);
        // Set without notice, so that following the video is not taken for a move by the user.
        // Frame 300 of 1200 gives 0.25.
        slider.SetWithoutNotify((float)m_videoPlayer.Frame / movie.FrameCount);
        additionalTextHolder.ShowAt(time, (float)Length);
        // Passing empty text when captions are off also clears a line that was still showing.
        subtitle.SetSubtitle(closedCaptionsOn ? m_subtitleManager.GetCurrentSubtitle(time) : "");
    }

    /// <summary>
    /// Shows the controls at once, without a fade. A running fade is stopped first, or it would go
    /// on changing the alpha set here.
    /// </summary>
    private void ShowControls()
    {
        m_uiFadeAnimation.Owner.SetActive(true);
        m_uiFadeAnimation.Stop();
        (m_uiFadeAnimation.canvasGroup.Alpha, m_uiFadeAnimation.canvasGroup.Interactable, Interactable) = (1, true, true);
        (m_timeSinceLastInput, m_mouseLastPos) = (0, InputState.PointerPosition);
    }

    private void TakeSpaceKey()
    {
        if (InputState.WentDown(Key.Space) && !m_dragging && OrvalisPopupManager.instance is not { IsCoveringScreen: true })
        {
            // The result is ignored, so unlike a tap the key toggles even while the last sign is
            // showing.
            ShowSign();
            Toggle();
        }
    }

    private void FollowInput()
    {
        FadeAnimation fade = m_uiFadeAnimation;
        // Compares with the pointer position of the frame before, so it must come before that is
        // overwritten. AreControlsInUse below then works with the new one.
        bool hasInput = InputState.AnyKeyWentDown || InputState.Touches.Count > 0
            || (InputState.IsPointerInside
                && (InputState.PointerPosition != m_mouseLastPos || InputState.WentDown(MouseButton.Left)));
        m_mouseLastPos = InputState.PointerPosition;
        if (hasInput || AreControlsInUse)
        {
            m_timeSinceLastInput = 0;
            // A running fade is turned round only if it is fading out; at rest, a fade starts only
            // if something is left to show. Without this test each frame with input would start it
            // again.
            if (fade.IsPlaying ? !fade.IsAnimatingIn : ControlsAlpha < 1)
            {
                fade.Show(ControlsAlpha, 1, FadeSeconds, ControlsAlpha * FadeSeconds);
                subtitle.ShiftUp();
            }
        }
        else if (!fade.IsPlaying && m_timeSinceLastInput < AnimationHelper.moviePlayerMouseIdleDuration)
        {
            // Time does not count during a fade, so the full idle span begins when the controls
            // have come to rest.
            m_timeSinceLastInput += Clock.FrameTime;
        }
        else if (!fade.IsPlaying && ControlsAlpha > 0)
        {
            // The subtitle moves down as the controls leave, matching the shift up when they
            // return.
            fade.Hide(ControlsAlpha, 0, FadeSeconds);
            subtitle.ShiftDown();
        }

        // The layer takes input while it fades or can be seen, and lets go once it is invisible.
        fade.canvasGroup.Interactable = fade.IsPlaying || ControlsAlpha > 0;
    }
}
