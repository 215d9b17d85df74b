namespace Orvalis.InfoPanel;

/// <summary>The box is on screen, where the user last dragged it to, and can be dragged once it has arrived.</summary>
public sealed class InfoBoxPositionerOpenedState(InfoBoxPositioner positioner) : InfoBoxPositionerState(positioner)
{
    protected override float Target => Positioner.GetBoxPositionIsSet()
        ? Maths.Clamp(Positioner.GetReopenReturnPositionX(), Positioner.GetOpenPosition(), Positioner.GetMinimumOpenScreenPosition())
        : Positioner.GetOpenPosition();

    public override void BeginEnter()
    {
        base.BeginEnter();
        Positioner.CloseTrayIfCovered(Target);
        Positioner.NarrowNavigationIfCovered(Target);
    }

    public override void FinishEnter()
    {
        Positioner.EnableInfoBoxDrag(true);
        base.FinishEnter();
    }
}
