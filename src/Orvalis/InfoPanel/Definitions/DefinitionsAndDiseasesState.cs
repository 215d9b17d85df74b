namespace Orvalis.InfoPanel;

/// <summary>An open state of the definitions section: it fills in its content and takes the height that is left for it.</summary>
/// <param name="nihNeedsUpdate">Only language or font size have changed, so the reader keeps the place and the open rows.</param>
public abstract class DefinitionsAndDiseasesState(DefinitionsAndDiseasesControl control, bool nihNeedsUpdate)
    : InfoBoxSectionState(control)
{
    private float? placeInText;

    protected DefinitionsAndDiseasesControl Control { get; } = control;

    protected bool KeepsPlace { get; } = nihNeedsUpdate;

    protected abstract void Fill();

    protected override void Prepare(bool force)
    {
        placeInText = KeepsPlace ? Control.scrollRect.VerticalNormalizedPosition : 1;
        Fill();
        InfoBox.instance?.Favour(Control);
    }

    protected override void AddCurves(ClipPlayer clip)
    {
        Control.UpdateScrollbar();
        if (placeInText is { } place)
        {
            Control.ScrollTo(place);
            placeInText = null;
        }

        Control.AddContentCurves(clip, defaultAnimationSpeed);
    }
}
