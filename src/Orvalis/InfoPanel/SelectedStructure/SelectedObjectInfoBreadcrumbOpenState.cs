namespace Orvalis.InfoPanel;

/// <summary>The name with the list of its parents below it.</summary>
/// <param name="skipBreadcrumbToggle">The caret has been pressed, and so has turned itself on.</param>
public sealed class SelectedObjectInfoBreadcrumbOpenState(SelectedObjectInfoControl control, bool skipBreadcrumbToggle)
    : SelectedObjectInfoState(control)
{
    protected override void Prepare(bool force)
    {
        base.Prepare(force);
        Control.LoadBreadcrumb();
        if (!skipBreadcrumbToggle)
        {
            Control.breadcrumbButton.TurnOn(force, changeClicking: true);
        }
    }

    protected override void AddCurves(ClipPlayer clip)
    {
        Control.FitBreadcrumb();
        base.AddCurves(clip);
    }
}
