namespace Orvalis.UI;

/// <summary>Fades the bubble from wherever an interrupted fade has left it.</summary>
public sealed class TooltipFadeAnimation : FadeAnimation
{
    public override void Show() => Run(isIn: true);

    public override void Hide() => Run(isIn: false);

    private void Run(bool isIn)
    {
        (StartValue, EndValue, Duration) = (canvasGroup.Alpha, isIn ? 1 : 0, TooltipManager.instance!.animationDuration);
        ElapsedTime = (isIn ? StartValue : 1 - StartValue) * Duration;
        Start(isIn);
    }
}

/// <summary>Slides the bubble a little way out from its control, and back.</summary>
public sealed class TooltipTranslateAnimation : TranslateAnimation
{
    private Vector3 Now => new(rect.ScreenPosition, 0);

    public void Show(TooltipAlignment alignment)
    {
        TooltipManager manager = TooltipManager.instance!;
        var way = new Vector3(TooltipManager.DirectionOf(alignment) * manager.translationDistance, 0);
        Show(Now - way, Now, manager.animationDuration, 0, useAnchors: false);
    }

    public void Hide(TooltipAlignment alignment)
    {
        TooltipManager manager = TooltipManager.instance!;
        Vector3 home = IsAnimatingIn ? StartValue : EndValue;
        float left = Math.Min(1, Vector3.Distance(home, Now) / manager.translationDistance);
        Hide(Now, home, manager.animationDuration, manager.animationDuration * (1 - left), useAnchors: false);
    }
}
