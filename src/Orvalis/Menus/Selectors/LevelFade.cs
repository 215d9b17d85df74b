namespace Orvalis.Menus;

/// <summary>How a level of the menu and its widgets come and go. Leaving is brief, since presses are dropped meanwhile.</summary>
public sealed class LevelFade : TwoStateAnimation
{
    public const float OutSeconds = 0.1f;

    private const float InSeconds = 0.25f;

    public static LevelFade AddTo(SceneObject level) =>
        level.Add(new LevelFade { inCurve = Curve.Ease(0, 1, InSeconds), outCurve = Curve.Ease(1, 0, OutSeconds) });

    public override void SetAnimationCurves(bool animateIn)
    {
        base.SetAnimationCurves(animateIn);
        AnimationComponent.SetCurve(Owner.Require<CanvasGroup>(), CanvasProperties.GroupAlpha, CurveFor(animateIn));
    }

    protected override void OnAttached() => Owner.GetOrAdd<CanvasGroup>();

    // A fade that is cut short must not leave the level half seen.
    protected override void OnDisable() => Owner.Get<CanvasGroup>()?.Alpha = 1;
}
