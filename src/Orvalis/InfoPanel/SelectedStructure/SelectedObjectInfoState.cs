namespace Orvalis.InfoPanel;

/// <summary>An open state of the selected-structure section. It lays the texts out anew each time that it is entered.</summary>
public abstract class SelectedObjectInfoState(SelectedObjectInfoControl control) : InfoBoxSectionState(control)
{
    private const float OpenCaretAngle = -90;

    // An object's own angle reads from 0 to 360, and the caret would turn back the long way round.
    private static readonly AnimatedProperty<SceneObject> CaretAngle =
        new(caret => Maths.Repeat(Placement.Roll.Read(caret) + 180, 360) - 180, Placement.Roll.Write);

    protected SelectedObjectInfoControl Control { get; } = control;

    protected virtual bool ShowsCaret => Control.SelectionHasParents;

    protected virtual float TextLeft => SelectedObjectInfoTemplate.TextLeft;

    /// <summary>What the round button takes from the texts.</summary>
    protected virtual Vector2 ButtonRoom =>
        Control.radiusBlastButton.Owner is { IsActive: true } button ? button.Rect.Size + new Vector2(Space.Tight, 0) : default;

    public override void FinishEnter()
    {
        if (!Control.IsOpen())
        {
            Control.DestroyBreadcrumb();
        }

        base.FinishEnter();
    }

    protected override void Prepare(bool force)
    {
        CanvasRect button = Control.radiusBlastButton.Owner.Rect;
        button.Size = SelectedObjectInfoTemplate.ButtonSize;
        Control.Texts.Arrange(InfoBox.SectionWidth - TextLeft - Space.Medium, ButtonRoom, InfoBox.instance is { IsLow: true });
        Control.breadcrumbArrow.SetActive(ShowsCaret);

        // Texts that are lower than the section stand in its middle.
        float top = (Control.GetBreadcrumbButtonHeight() - Control.Texts.Height) / 2;
        Control.Texts.Owner.Rect.AnchoredPosition = new Vector2(TextLeft, -top);
        CanvasRect caret = Control.breadcrumbArrow.Rect;
        caret.AnchoredPosition = caret.AnchoredPosition with { Y = -top - Control.Texts.FirstLineMiddle };
        float buttonTop = top + Control.Texts.ButtonTop ?? (Control.desiredHeightData.desiredHeight - button.Height) / 2;
        button.AnchoredPosition = button.AnchoredPosition with { Y = -buttonTop };
    }

    protected override void AddCurves(ClipPlayer clip)
    {
        LayoutElement button = Control.breadcrumbButton.Owner.Require<LayoutElement>();
        clip.EaseTo(button, CanvasProperties.PreferredHeight, Control.GetBreadcrumbButtonHeight(), defaultAnimationSpeed);
        clip.EaseTo(Control.breadcrumbArrow, CaretAngle, Control.IsOpen() ? OpenCaretAngle : 0, defaultAnimationSpeed);
    }
}
