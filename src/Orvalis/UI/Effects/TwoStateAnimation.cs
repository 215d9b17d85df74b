namespace Orvalis.UI;

/// <summary>
/// Animates an element in or out by a clip whose curves a subclass writes, and calls back at its first and last key.
/// </summary>
public abstract class TwoStateAnimation : Component
{
    public required Curve inCurve { get; set; }

    public required Curve outCurve { get; set; }

    public ClipPlayer AnimationComponent => Owner.GetOrAdd<ClipPlayer>();

    public bool IsAnimating => AnimationComponent.IsPlaying;

    /// <summary>Starts from the first key, also in the middle of a run.</summary>
    public void Animate(bool animateIn)
    {
        AnimationComponent.Stop();
        SetAnimationCurves(animateIn);
        SetAnimationEvents(animateIn);
        AnimationComponent.Play();
    }

    public virtual void OnAnimationStart(bool animateIn) { }

    /// <param name="animateInInt">1 after animating in, 0 after animating out.</param>
    public virtual void OnAnimationEnd(int animateInInt) { }

    /// <summary>An override calls this first: it empties the clip, events included.</summary>
    public virtual void SetAnimationCurves(bool animateIn) => AnimationComponent.Clear();

    protected Curve CurveFor(bool animateIn) => animateIn ? inCurve : outCurve;

    private void SetAnimationEvents(bool animateIn)
    {
        Curve curve = CurveFor(animateIn);
        AnimationComponent.AddEvent(curve.Keys is [var first, ..] ? first.Time : 0, () => OnAnimationStart(animateIn));
        AnimationComponent.AddEvent(curve.EndTime, () => OnAnimationEnd(animateIn ? 1 : 0));
    }
}
