namespace Orvalis.InfoPanel;

/// <summary>A place of the info box. The box cannot be dragged while it slides there.</summary>
public abstract class InfoBoxPositionerState(InfoBoxPositioner positioner) : State
{
    protected InfoBoxPositioner Positioner => positioner;

    protected virtual float Target => positioner.GetOffScreenPosition();

    public override void BeginEnter()
    {
        positioner.EnableInfoBoxDrag(false);
        positioner.SlideTo(Target);
        positioner.ResetTrayReturn();
        base.BeginEnter();
        positioner.StartRoutine(WaitForAnimation());
    }

    public override void ForceEnter()
    {
        positioner.EnableInfoBoxDrag(false);
        positioner.JumpTo(Target);
        positioner.ResetTrayReturn();
        FinishEnter();
    }

    private IEnumerator WaitForAnimation()
    {
        yield return Wait.While(() => positioner.animation.IsPlaying);

        // All states share one clip: an opening that was overtaken must not make a box draggable that has left.
        if (positioner.currentState == this)
        {
            FinishEnter();
        }
    }
}
