namespace Orvalis.UI;

/// <summary>Grows and shrinks its object.</summary>
public class ScaleAnimation : CustomAnimation
{
    /// <summary>The scale that <see cref="PlayReverse"/> goes to.</summary>
    public Vector3 start { get; set; } = Vector3.One;

    /// <summary>The scale that <see cref="PlayForward"/> goes to.</summary>
    public Vector3 end { get; set; } = Vector3.One;

    public Vector3 StartValue { get; set; }

    public Vector3 EndValue { get; set; }

    public virtual void Show(float start, float end, float duration, float startTime = 0) =>
        Show(new Vector3(start), new Vector3(end), duration, startTime);

    public virtual void Show(Vector3 start, Vector3 end, float duration, float startTime = 0) =>
        Run(start, end, duration, startTime, isIn: true);

    public virtual void Hide(Vector3 start, Vector3 end, float duration, float startTime = 0) =>
        Run(start, end, duration, startTime, isIn: false);

    /// <summary>Hides along the last run, backwards.</summary>
    public override void Hide() => Run(EndValue, StartValue, Duration, 0, isIn: false);

    public override void PlayForward(float duration) => Run(Owner.LocalScale, end, duration, 0, isIn: true);

    public override void PlayReverse(float duration) => Run(Owner.LocalScale, start, duration, 0, isIn: false);

    protected override void ShowProgress(float progress) =>
        Owner.LocalScale = Vector3.Lerp(StartValue, EndValue, progress) with { Z = Owner.LocalScale.Z };

    protected override void ShowEnd() => Owner.LocalScale = EndValue;

    private void Run(Vector3 from, Vector3 to, float duration, float startTime, bool isIn)
    {
        (StartValue, EndValue, Duration, ElapsedTime) = (from, to, duration, startTime);
        Start(isIn);
    }
}
