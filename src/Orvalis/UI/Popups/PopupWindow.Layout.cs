namespace Orvalis.UI;

// How large the sheet is, and when its middle scrolls. The layout pass does the sums, so they hold after any change.
public partial class PopupWindow
{
    private const float ScreenMargin = Space.Large;

    private CanvasRect? toReveal;

    public required ScrollView scrollViewScrollRect { get; init; }

    public SceneObject scrollView => scrollViewScrollRect.Owner;

    public CanvasRect scrollViewRect => scrollView.Rect;

    [Promised] public LayoutElement scrollViewLayoutElement => scrollView.GetOrAdd<LayoutElement>();

    /// <summary>What scrolls: the elements with the margins around them.</summary>
    public CanvasRect displayRect => scrollViewScrollRect.Content;

    /// <summary>Its padding is the margin around the elements. Set it to none for a row of buttons from edge to edge.</summary>
    public ColumnLayout middleAreaLayout => displayRect.Owner.Require<ColumnLayout>();

    public required SceneObject displayBox { get; init; }

    [Promised] public CanvasRect displayBoxRect => displayBox.Rect;

    /// <summary>Its spacing is the gap between elements.</summary>
    public ColumnLayout displayBoxVerticalLayout => displayBox.Require<ColumnLayout>();

    public required Scrollbar scrollBar { get; init; }

    public CanvasRect scrollBarRect => scrollBar.Handle;

    public SceneObject scrollBarBackground => scrollBar.Owner;

    /// <summary>The tallest the sheet grows at the small font size. Like its width, this grows with the type.</summary>
    public float maxHeight { get; set; } = 640;

    /// <summary>Makes all sizes valid now, without waiting for the frame.</summary>
    public void UpdateDisplayBox()
    {
        FitToScreen();
        windowObjRect.LayOutNow();
        FollowContent();
    }

    /// <summary>The thumb follows the scrolling by itself; this has it placed once more.</summary>
    public void UpdateScrollbar() => scrollBarRect.MarkForLayout();

    /// <summary>Lays out at the end of this frame; with a bottom bar to build, after that at the end of the next.</summary>
    public IEnumerator WaitToUpdateDisplayBox(Action? buttonEvent = null)
    {
        yield return Wait.EndOfFrame;
        if (buttonEvent is not null)
        {
            yield return Wait.EndOfFrame;
        }

        if (!IsDestroyed)
        {
            buttonEvent?.Invoke();
            UpdateDisplayBox();
        }
    }

    /// <summary>Scrolls the element that holds this into view. Of several in one frame the first counts.</summary>
    internal void Reveal(SceneObject part) => toReveal ??= displayElements.Find(part.IsWithin)?.Rect;

    private void FitToScreen()
    {
        float typeScale = UniversalAppMaster.GetAppSettingScaledFontSize(100) / 100f;
        Insets unsafeArea = Screen.SafeArea;
        var insets = new Vector2(Math.Max(unsafeArea.Left, unsafeArea.Right), Math.Max(unsafeArea.Top, unsafeArea.Bottom));
        Vector2 room = (Screen.Size - 2 * insets) / ScalingManager.ScaleFactor - new Vector2(2 * ScreenMargin);
        Vector2 limit = Vector2.Min(new Vector2(Sizes.PopupWidth, maxHeight) * typeScale, room);
        windowObj.Require<PopupSheetFitter>().Limit = limit;
        ArrangeButtonRow(limit.X);

        CanvasRect? element = toReveal.OrNull();
        toReveal = null;
        if (element is not null)
        {
            scrollViewScrollRect.Reveal(element);
        }
    }

    private void FollowContent()
    {
        bool overflows = scrollViewScrollRect.Range.Y > 0.5f;
        scrollViewScrollRect.Vertical = overflows;
        scrollBarBackground.SetActive(overflows);
        midBottomTextObj.FindChild("UpperLine")?.SetActive(overflows);
        if (!overflows)
        {
            scrollViewScrollRect.Offset = Vector2.Zero;
        }
    }
}
