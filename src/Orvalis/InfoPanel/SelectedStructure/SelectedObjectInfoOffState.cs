namespace Orvalis.InfoPanel;

/// <summary>There is nothing to name, or the view keeps names secret.</summary>
public sealed class SelectedObjectInfoOffState(SelectedObjectInfoControl control) : InfoBoxSectionOffState(control)
{
    public override void FinishEnter()
    {
        control.DestroyBreadcrumb();
        base.FinishEnter();
    }

    // A name that is secret must not be read even in the moment that the section takes to close.
    protected override void Prepare(bool force)
    {
        if (!ViewSettings.IsFeatureOn(ViewSettings.SHOW_STRUCTURE_NAME))
        {
            control.Texts.Show("");
        }
    }
}
