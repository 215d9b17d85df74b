namespace Orvalis.InfoPanel;

/// <summary>The name with its caret, the list closed. A structure that belongs to nothing has no caret.</summary>
public sealed class SelectedObjectInfoBreadcrumbNormalState(SelectedObjectInfoControl control) : SelectedObjectInfoState(control)
{
    protected override void Prepare(bool force)
    {
        base.Prepare(force);
        if (ShowsCaret)
        {
            Control.breadcrumbButton.TurnOff(force, changeClicking: true);
        }
        else
        {
            Control.breadcrumbButton.Disable(force, changeClicking: true);
        }
    }
}
