namespace Orvalis.Menus;

/// <summary>A panel that covers the window and slides in and out: the main menu and the screens of search results.</summary>
public abstract class ViewScreen : Component
{
    protected const float SlideSeconds = 0.5f;

    private Routine? pendingFinish;

    public ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    public bool doneLoading { get; protected set; }

    /// <summary>The curve of a slide.</summary>
    public static Curve GenerateAnimationCurve(float start, float end, float time) =>
        new(new CurveKey(0, start), new CurveKey(time, end, InSlope: 6, OutSlope: 100));

    public virtual bool IsOpen() => Owner.IsActive;

    public virtual bool IsAnimating() => animation.IsPlaying;

    public abstract void AnimateIn();

    public abstract void AnimateOut();

    public void MakeWay()
    {
        if (IsOpen())
        {
            AnimateOut();
        }
    }

    public abstract void UpdateColors(string theme);

    /// <summary>Stops the slide under way, and drops what was to happen at its end.</summary>
    protected void CancelSlide()
    {
        pendingFinish?.Stop();
        animation.Stop();
        animation.Clear();
    }

    /// <summary>Plays the curves that have been set. The last step comes even if the panel is switched off meanwhile.</summary>
    protected void PlaySlide(Action? finish = null)
    {
        animation.Play();
        pendingFinish = UniversalAppMaster.instance.StartRoutine(FinishSlide(finish));
    }

    private IEnumerator FinishSlide(Action? finish)
    {
        yield return Wait.While(() => animation.IsPlaying);
        animation.Finish();
        finish?.Invoke();
    }
}
