namespace Orvalis.InfoPanel;

/// <summary>Shows the definition of the selected structure or landmark.</summary>
public sealed class DefinitionsAndDiseasesExpandedForDefinitionsState(
    DefinitionsAndDiseasesControl control, bool nihNeedsUpdate = false) : DefinitionsAndDiseasesState(control, nihNeedsUpdate)
{
    protected override void Fill()
    {
        Control.DestroyDiseasesContent();
        Control.UpdateContentWithDefinitions();
    }
}
