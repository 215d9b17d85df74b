namespace Orvalis.InfoPanel;

/// <summary>The panel that speaks of the selected structure.</summary>
[Placeholder]
public sealed class InfoBox : ComponentSingleton<InfoBox>
{
    public void UpdateAfterSelectionChange() { }

    public void DetermineActiveState(bool force) { }
}
