namespace Orvalis.InfoPanel;

/// <summary>Shows what the active view has to say about itself.</summary>
public sealed class DefinitionsAndDiseasesExpandedForInfoState(
    DefinitionsAndDiseasesControl control, bool nihNeedsUpdate = false) : DefinitionsAndDiseasesState(control, nihNeedsUpdate)
{
    protected override void Fill()
    {
        Control.DestroyDiseasesContent();
        Control.UpdateContentWithInfo();
    }
}
