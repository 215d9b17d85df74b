namespace Orvalis.InfoPanel;

/// <summary>An open state of the definitions section: it fills in its content and takes the height that is left for it.</summary>
/// <param name="nihNeedsUpdate">Only language or font size have changed, so the reader keeps the place and the open rows.</param>
public abstract class DefinitionsAndDiseasesState(DefinitionsAndDiseasesControl control, bool nihNeedsUpdate)
    : InfoBoxSectionState(control)
{
    protected DefinitionsAndDiseasesControl Control { get; } = control;

    protected bool KeepsPlace { get; } = nihNeedsUpdate;

    protected override float TargetHeight => Control.GetAllowedHeight();

    /// <summary>Moves to the height that is allowed now; the content stays as it is.</summary>
    public void Resize()
    {
        ClaimRoom();
        AnimateHeight();
    }

    protected abstract void Fill();

    protected override void Prepare(bool force)
    {
        float place = KeepsPlace ? Control.scrollRect.VerticalNormalizedPosition : 1;
        Fill();
        ClaimRoom();
        Control.ScrollTo(place);
    }

    protected override void AddCurves(ClipPlayer clip) => Control.AddContentCurves(clip, defaultAnimationSpeed);

    private void ClaimRoom()
    {
        InfoBox.instance?.UpdateLesserRows();
        if (Control.IsStarved)
        {
            SelectedObjectInfoControl.instance?.CloseBreadcrumb();
        }

        Control.UpdateScrollbar();
    }
}
