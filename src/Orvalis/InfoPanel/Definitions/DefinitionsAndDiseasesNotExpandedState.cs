namespace Orvalis.InfoPanel;

/// <summary>The closed definitions section. Its content is seen until it has closed.</summary>
public sealed class DefinitionsAndDiseasesNotExpandedState(DefinitionsAndDiseasesControl control)
    : InfoBoxSectionOffState(control)
{
    public override void FinishEnter()
    {
        control.DestroyDiseasesContent();
        control.DestroyDefinitionContent();
        base.FinishEnter();
    }
}
