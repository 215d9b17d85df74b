namespace Orvalis.InfoPanel;

/// <summary>A layout of the info box. Entering it has every section decide again.</summary>
public abstract class InfoBoxState(InfoBox box) : State
{
    protected InfoBox Box => box;

    public override void BeginEnter()
    {
        box.UpdateSectionStates(false);
        FinishEnter();
    }

    public override void ForceEnter()
    {
        box.UpdateSectionStates(true);
        FinishEnter();
    }
}
