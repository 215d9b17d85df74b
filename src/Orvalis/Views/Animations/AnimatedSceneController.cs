using Orvalis.InfoPanel;
using Orvalis.Menus;
using Orvalis.Overlays;

namespace Orvalis.Views;

/// <summary>Plays, pauses and seeks the animation of the scene that it lives in, and keeps the time bar in step.</summary>
public sealed class AnimatedSceneController : Component
{
    private const string Play = "PLAY", Pause = "PAUSE";

    /// <summary>To ask whether a label's structure is covered costs a pick, so it is not asked in every frame.</summary>
    private const float CoverTestSeconds = 0.3f;

    private float? movedUntestedSince, framedAt;

    /// <summary>The one made last; absent once its scene has been unloaded.</summary>
    public static AnimatedSceneController? instance
    {
        get => field.OrNull();
        private set;
    }

    public required SceneAnimation? loadedAnimation { get; init; }

    public float animationLength => loadedAnimation?.Length ?? 0;

    public float currentTime => loadedAnimation?.Time ?? 0;

    public string playState { get; private set; } = Pause;

    /// <summary>Under a hand on the slider the model must not run away, and under the menu it would only cost power.</summary>
    private static bool IsHeld =>
        TimelineControl.instance is { slider.IsHeld: true } || MainMenuScreen.instance?.IsOpen() == true;

    public bool isPlaying() => playState == Play;

    public void playAnimation()
    {
        if (loadedAnimation is null)
        {
            return;
        }

        if (loadedAnimation.HasRunOut)
        {
            loadedAnimation.Time = 0;
        }

        playState = Play;
    }

    public void pauseAnimation() => playState = Pause;

    public void playOrPauseAnimation()
    {
        (isPlaying() ? (Action)pauseAnimation : playAnimation)();
        ViewNavigationController.UpdateViewNavigatorData();
    }

    public void togglePlayPauseButton(bool isPlaying) => TimelineControl.instance?.SetPlayPauseState(isPlaying);

    /// <param name="t">From 0 to 1; anything else, as from a stored view, is brought into that range.</param>
    public void seekAnimation(float t)
    {
        loadedAnimation?.Time = t * animationLength;
        ShowTime();
        ViewNavigationController.UpdateViewNavigatorData();
    }

    public float GetNormalizedCurrentTime()
    {
        if (animationLength == 0)
        {
            Log.Once(LogLevel.Warning, "Warning! Animation length is 0.");
            return 0;
        }

        return currentTime / animationLength;
    }

    /// <summary>Has the scene stand as it did when this was asked for first, until that is disposed. No frame may pass before.</summary>
    public static FramedMoment AtFramedMoment() => new(instance);

    public void enableLoopMode(bool on) => loadedAnimation?.IsLooping = on;

    [Promised]
    public bool isLoopModeOn() => loadedAnimation is { IsLooping: true };

    protected override void OnCreate()
    {
        instance = this;
        loadedAnimation?.Time = 0;
        enableLoopMode(true);
        playAnimation();
    }

    /// <summary>Or its scene would stay in memory.</summary>
    protected override void OnDestroy() => instance = instance == this ? null : instance;

    protected override void OnFirstFrame()
    {
        togglePlayPauseButton(isPlaying());
        InfoBox.instance?.DetermineActiveState();
    }

    protected override void OnUpdate()
    {
        if (loadedAnimation is not null && isPlaying() && !IsHeld)
        {
            loadedAnimation.Advance(Clock.FrameTime);
            ShowTime();
            if (loadedAnimation.HasRunOut)
            {
                pauseAnimation();
                TimelineControl.instance?.AnimationIsDone();
            }
        }

        if (Clock.Time - movedUntestedSince > CoverTestSeconds)
        {
            movedUntestedSince = null;
            StructureTagManager.instance?.DetermineObscuredStructuresWithTags();
        }
    }

    private void ShowTime()
    {
        TimelineControl.instance?.UpdateSlider(GetNormalizedCurrentTime());
        StructureTagManager.instance?.UpdateAllTags();
        movedUntestedSince ??= Clock.Time;
    }

    public readonly struct FramedMoment : IDisposable
    {
        private readonly SceneAnimation? animation;
        private readonly float now;

        internal FramedMoment(AnimatedSceneController? scene)
        {
            animation = scene?.loadedAnimation;
            now = scene?.currentTime ?? 0;
            animation?.Time = scene!.framedAt ??= now;
        }

        public void Dispose() => animation?.Time = now;
    }
}
