namespace Orvalis.InfoPanel;

/// <summary>Limits selecting the others to the same systems or regions.</summary>
[Placeholder]
public sealed class OptionsDropdownControl : InfoBoxSection<OptionsDropdownControl>
{
    public bool IsSameSystemOnly() => false;

    public bool IsSameRegionOnly() => false;

    public override void DetermineActiveState(bool force = false) { }
}
