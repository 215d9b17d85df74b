namespace Orvalis.InfoPanel;

/// <summary>The texts across the whole width, in a view that offers no breadcrumb.</summary>
public sealed class SelectedObjectInfoBreadcrumbTextOnlyState(SelectedObjectInfoControl control)
    : SelectedObjectInfoState(control)
{
    protected override bool ShowsCaret => false;

    protected override float TextLeft => Space.Large;

    protected override Vector2 ButtonRoom => Vector2.Zero;

    protected override void Prepare(bool force)
    {
        base.Prepare(force);
        Control.breadcrumbButton.Disable(force);
    }
}
