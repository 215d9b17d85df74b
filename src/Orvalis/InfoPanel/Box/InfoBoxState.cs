namespace Orvalis.InfoPanel;

/// <summary>
/// A layout of the info box. It moves the two sections that have no states of their own: header and timeline controls.
/// </summary>
public abstract class InfoBoxState(InfoBox box) : State
{
    public abstract float TimelineHeight { get; }

    protected InfoBox Box => box;

    public override void BeginEnter()
    {
        FillClip();
        box.UpdateSectionStates(false);
        box.animation.Play();
        base.BeginEnter();
        box.StartRoutine(WaitForAnimation());
    }

    public override void ForceEnter()
    {
        FillClip();
        box.animation.Finish();
        box.UpdateSectionStates(true);
    }

    private void FillClip()
    {
        box.animation.Stop();
        box.animation.Clear();
        Ease(InfoBoxSlot.TopHeader, box.topHeaderData?.desiredHeight ?? 0);
        Ease(InfoBoxSlot.TimelineControls, TimelineHeight);
    }

    private void Ease(InfoBoxSlot slot, float height)
    {
        if (box.GetSection(slot) is { } section)
        {
            box.animation.EaseTo(section.layoutElement, CanvasProperties.PreferredHeight, height, defaultAnimationSpeed);
        }
    }

    private IEnumerator WaitForAnimation()
    {
        yield return Wait.While(() => box.animation.IsPlaying);
        if (box.currentState == this)
        {
            FinishEnter();
        }
    }
}
