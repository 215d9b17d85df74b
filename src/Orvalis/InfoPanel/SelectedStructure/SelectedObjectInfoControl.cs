namespace Orvalis.InfoPanel;

/// <summary>The name of the selected structure.</summary>
[Placeholder]
public sealed class SelectedObjectInfoControl : InfoBoxSection<SelectedObjectInfoControl>
{
    public void UpdateRadiusBlast(bool changeClicking) { }

    public override void DetermineActiveState(bool force = false) { }
}
