namespace Orvalis.UI;

/// <summary>
/// Fades its object's canvas group. On the way the alpha follows the curve between 0 and 1, whatever the start and end
/// values: to go on from alpha a, start a fade in at a × duration and a fade out at (1 − a) × duration.
/// </summary>
public class FadeAnimation : CustomAnimation
{
    // Straight curves, since only with those does an interrupted fade go on without a jump.
    public FadeAnimation() => inCurve = outCurve = Curve.Linear(0, 1, 1);

    public CanvasGroup canvasGroup { get; set; } = null!;

    public float StartValue { get; set; }

    public float EndValue { get; set; }

    public virtual void Show(float start, float end, float duration, float startTime = 0)
    {
        (StartValue, EndValue, Duration, ElapsedTime) = (start, end, duration, startTime);
        Show();
    }

    public virtual void Hide(float start, float end, float duration, float startTime = 0)
    {
        (StartValue, EndValue, Duration, ElapsedTime) = (start, end, duration, startTime);
        Hide();
    }

    /// <summary>Hides along the last run, backwards.</summary>
    public virtual void PlayReverse() => Hide(EndValue, StartValue, Duration);

    protected override void OnAttached() => canvasGroup ??= Owner.GetOrAdd<CanvasGroup>();

    protected override void ShowProgress(float progress) => canvasGroup.Alpha = IsAnimatingIn ? progress : 1 - progress;

    protected override void ShowEnd() => canvasGroup.Alpha = EndValue;
}
