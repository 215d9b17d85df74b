namespace Orvalis.UI;

/// <summary>
/// Moves one property of its own object, a step a frame, in (towards shown) or out, and says when a run starts and ends.
/// </summary>
public abstract class CustomAnimation : Component
{
    /// <summary>With true for the direction in.</summary>
    public event Action<bool>? onAnimationStart;

    /// <summary>The end value is in place by then, so a listener may start the next run.</summary>
    public event Action<bool>? onAnimationComplete;

    /// <summary>From 0 to 1 over a time from 0 to 1.</summary>
    public Curve inCurve { get; set; } = Curve.Ease(0, 1, 1);

    /// <inheritdoc cref="inCurve"/>
    public Curve outCurve { get; set; } = Curve.Ease(0, 1, 1);

    public Curve CurrentCurve => IsAnimatingIn ? inCurve : outCurve;

    public bool IsPlaying { get; set; }

    public bool IsPaused { get; set; }

    public bool IsAnimatingIn { get; set; }

    public float ElapsedTime { get; set; }

    public float Duration { get; set; }

    public CanvasRect rect => Owner.Rect;

    /// <summary>Goes on from <see cref="ElapsedTime"/>, as do <see cref="Show"/> and <see cref="Hide"/>.</summary>
    public virtual void Play() => Start(isIn: true);

    public virtual void Show() => Start(isIn: true);

    public virtual void Hide() => Start(isIn: false);

    public virtual void PlayForward(float duration) => throw new NotSupportedException("Need to implement PlayForward");

    public virtual void PlayReverse(float duration) => throw new NotSupportedException("Need to implement PlayReverse");

    public virtual void Pause() => IsPaused = true;

    public virtual void Resume() => IsPaused = false;

    /// <summary>The property stays where it is, and nobody is told.</summary>
    public virtual void Stop() => IsPlaying = false;

    /// <summary>One step. A run ends in the step after the one that used up its time.</summary>
    protected virtual void DoAnimation()
    {
        if (ElapsedTime < Duration)
        {
            ElapsedTime += Clock.FrameTime;
            ShowProgress(CurrentCurve.Evaluate(ElapsedTime / Duration));
            return;
        }

        IsPlaying = false;
        ShowEnd();
        onAnimationComplete?.Invoke(IsAnimatingIn);
    }

    protected abstract void ShowProgress(float progress);

    protected abstract void ShowEnd();

    protected void Start(bool isIn)
    {
        (IsAnimatingIn, IsPlaying, IsPaused) = (isIn, true, false);
        onAnimationStart?.Invoke(isIn);
    }

    protected override void OnUpdate()
    {
        if (IsPlaying && !IsPaused)
        {
            DoAnimation();
        }
    }
}
