namespace Orvalis.InfoPanel;

/// <summary>The box has nothing to show.</summary>
public sealed class InfoBoxPositionerOffScreenState(InfoBoxPositioner positioner) : InfoBoxPositionerState(positioner)
{
    public override void BeginEnter()
    {
        base.BeginEnter();
        InfoBoxPositioner.PhoneNavigation?.AnimateToLargeState(false);
    }
}
