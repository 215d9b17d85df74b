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

    /// <summary>Where the texts begin and how wide they may get.</summary>
    protected virtual (float X, float Width) TextColumn => (SelectedObjectInfoTemplate.TextLeft, SelectedObjectInfoTemplate.TextWidth);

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
        Control.Texts.Arrange(TextColumn.Width);
        Control.breadcrumbArrow.SetActive(ShowsCaret);

        // Texts that are lower than the section stand in its middle.
        float top = (Control.GetBreadcrumbButtonHeight() - Control.Texts.Height) / 2;
        Control.Texts.Owner.Rect.AnchoredPosition = new Vector2(TextColumn.X, -top);
        CanvasRect caret = Control.breadcrumbArrow.Rect;
        caret.AnchoredPosition = caret.AnchoredPosition with { Y = -top - Control.Texts.FirstLineMiddle };
    }

    protected override void AddCurves(ClipPlayer clip)
    {
        LayoutElement button = Control.breadcrumbButton.Owner.Require<LayoutElement>();
        clip.EaseTo(button, CanvasProperties.PreferredHeight, Control.GetBreadcrumbButtonHeight(), defaultAnimationSpeed);
        clip.EaseTo(Control.breadcrumbArrow, CaretAngle, Control.IsOpen() ? OpenCaretAngle : 0, defaultAnimationSpeed);
    }
}
