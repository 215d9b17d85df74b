namespace Orvalis.InfoPanel;

/// <summary>The box is on screen, where the user last dragged it to, and can be dragged once it has arrived.</summary>
public sealed class InfoBoxPositionerOpenedState(InfoBoxPositioner positioner) : InfoBoxPositionerState(positioner)
{
    /// <summary>On its way in from outside the screen.</summary>
    public bool IsComingIn { get; private set; }

    protected override float Target => Positioner.PlaceToOpenAt;

    public override void BeginEnter()
    {
        IsComingIn = !Positioner.IsOnScreen;
        base.BeginEnter();
        Positioner.CloseTrayIfCovered(Target);
        Positioner.NarrowNavigationIfCovered(Target);
    }

    public override void FinishEnter()
    {
        IsComingIn = false;
        Positioner.EnableInfoBoxDrag(true);
        base.FinishEnter();
    }
}
