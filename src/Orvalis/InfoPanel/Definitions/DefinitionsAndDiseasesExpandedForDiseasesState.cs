namespace Orvalis.InfoPanel;

/// <summary>Lists the diseases of the selected structure.</summary>
public sealed class DefinitionsAndDiseasesExpandedForDiseasesState(
    DefinitionsAndDiseasesControl control, bool nihNeedsUpdate = false) : DefinitionsAndDiseasesState(control, nihNeedsUpdate)
{
    protected override void Fill()
    {
        Control.DestroyDefinitionContent();
        Control.UpdateContentWithDiseases(KeepsPlace);
    }
}
