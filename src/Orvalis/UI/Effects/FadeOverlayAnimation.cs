namespace Orvalis.UI;

/// <summary>
/// Shows and hides content by fading a cover that lies over it. Once the content is in, the cover is switched off.
/// </summary>
[Promised]
public sealed class FadeOverlayAnimation : TwoStateAnimation
{
    public required Graphic fadeBox { get; init; }

    public override void SetAnimationCurves(bool animateIn)
    {
        base.SetAnimationCurves(animateIn);
        AnimationComponent.SetCurve(fadeBox, CanvasProperties.Alpha, CurveFor(animateIn));
    }

    public override void OnAnimationStart(bool animateIn) => fadeBox.Owner.SetActive(true);

    public override void OnAnimationEnd(int animateInInt)
    {
        if (animateInInt == 1)
        {
            fadeBox.Owner.SetActive(false);
        }
    }
}
