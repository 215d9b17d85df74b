namespace Orvalis.InfoPanel;

/// <summary>The tab that opens the options for selecting the others.</summary>
[Placeholder]
public sealed class OptionsDropdownTab : InfoBoxSection<OptionsDropdownTab>
{
    public bool IsActive() => false;

    public override void DetermineActiveState(bool force = false) { }
}
