namespace Orvalis.UI;

/// <summary>
/// Moves its object between anchored positions, or between positions on the screen in pixels. Without a duration the
/// object is put at the end at once, and nobody is told.
/// </summary>
public class TranslateAnimation : CustomAnimation
{
    private bool isAnchored;

    public enum Axis
    {
        X,
        Y,
        Z,
    }

    /// <summary>The anchored position that <see cref="PlayReverse(float)"/> goes to.</summary>
    public Vector3 start { get; set; }

    /// <summary>The anchored position that <see cref="PlayForward"/> goes to.</summary>
    public Vector3 end { get; set; }

    public Vector3 StartValue { get; set; }

    public Vector3 EndValue { get; set; }

    public Vector2 positionDiff => (EndValue - StartValue).AsVector2();

    private Vector3 AnchoredNow => new(rect.AnchoredPosition, 0);

    public virtual void Play(Vector3 start, float amount, float duration, float startTime, Axis axis, bool anchored) =>
        Run(start, start + Vector3.Zero.WithElement((int)axis, amount), duration, startTime, anchored, isIn: true);

    public virtual void Show(Vector3 start, Vector3 end, float duration, float startTime, bool useAnchors) =>
        Run(start, end, duration, startTime, useAnchors, isIn: true);

    public virtual void Hide(Vector3 start, Vector3 end, float duration, float startTime, bool useAnchors) =>
        Run(start, end, duration, startTime, useAnchors, isIn: false);

    /// <summary>Hides along the last run, backwards.</summary>
    public virtual void PlayReverse()
    {
        (StartValue, EndValue, ElapsedTime) = (EndValue, StartValue, 0);
        Hide();
    }

    public override void PlayForward(float duration) => Run(AnchoredNow, end, duration, 0, anchored: true, isIn: true);

    /// <summary>Counts as a run in.</summary>
    public override void PlayReverse(float duration) => Run(AnchoredNow, start, duration, 0, anchored: true, isIn: true);

    protected override void OnCreate()
    {
        if (!IsPlaying)
        {
            StartValue = EndValue = new Vector3(rect.ScreenPosition, 0);
        }
    }

    protected override void ShowProgress(float progress) => MoveTo(StartValue.AsVector2() + positionDiff * progress);

    protected override void ShowEnd() => MoveTo(EndValue.AsVector2());

    private void Run(Vector3 from, Vector3 to, float duration, float startTime, bool anchored, bool isIn)
    {
        (StartValue, EndValue, Duration, ElapsedTime, isAnchored) = (from, to, duration, startTime, anchored);
        if (duration > 0)
        {
            Start(isIn);
        }
        else
        {
            ShowEnd();
        }
    }

    private void MoveTo(Vector2 position)
    {
        if (isAnchored)
        {
            rect.AnchoredPosition = position;
        }
        else
        {
            rect.ScreenPosition = position;
        }
    }
}
