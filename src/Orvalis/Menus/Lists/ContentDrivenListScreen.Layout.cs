namespace Orvalis.Menus;

// The size of the window and the room within it.
public abstract partial class ContentDrivenListScreen
{
    private const float LeastTitleSize = 24;
    private const float ShareOfRoomBelow = 0.55f;

    private static Rect Insets => SetCanvasBounds.instance.GetScaledSafeAreaOffsets();

    private float RoomBesideTitle => (topBar.Rect.Width - title.GetTextComponent().Rect.PreferredSize(Axis.Horizontal)) / 2;

    public abstract void DetermineWindowSize();

    public virtual bool DetectBackButtonCollision() => ReachOf(backButton) > RoomBesideTitle;

    /// <summary>Lets the rows scroll if they overflow, and else fills the rest of the window with stripes.</summary>
    public virtual void UpdateDisplay()
    {
        ResetBlankElements();
        windowObj.Rect.LayOutNow();
        float room = scrollView.Rect.Height - minimumScrollHeight;
        scrollView.Vertical = room < -0.5f;
        if (!scrollView.Vertical)
        {
            scrollView.Offset = Vector2.Zero;
        }

        // The stripes lie outside the scrolled length, or the last one would bring up the scroll bar.
        SceneObject stripes = scrollView.Content.Owner.Children[^1];
        for (int shade = ShownElements.Count() % 2; room > 0.5f && elements.Count > 0; shade = 1 - shade)
        {
            blankElements.Add(Templates.Instantiate(ListTemplates.RowPath, stripes)!.Require<ContentDrivenListElement>());
            blankElements[^1].SetEmpty(shade);
            room -= Sizes.RowHeight;
        }
    }

    /// <summary>The whole screen, with the title bar clear of the unsafe strips.</summary>
    protected void FillScreen()
    {
        float slid = windowObj.Rect.AnchoredPosition.X;
        windowObj.Rect.Stretch().AnchoredPosition = new Vector2(slid, 0);
        topBar.Parent!.Require<ColumnLayout>().Padding = new Edges(Insets.X, Insets.Height, Insets.Width, 0);
    }

    /// <summary>Between the two bars and a little above the middle, as high as wanted if there is room. It covers its parent.</summary>
    /// <param name="wantedHeight">Asked once the window has its width, since long texts wrap.</param>
    protected void Float(Func<float> wantedHeight)
    {
        CanvasRect window = windowObj.Rect;
        window.Width = Math.Min(Sizes.ListWindowWidth, ScalingManager.ScaledScreenWidth);
        window.LayOutNow();
        float screen = ScalingManager.ScaledScreenHeight;
        float bars = MainMenuScreen.instance.GetBottomBarHeight() + (UIBarManager.instance?.Owner.Rect.Height ?? 0);
        window.Height = Math.Max(parentScreen?.windowObj.Rect.Height ?? 0, Math.Min(wantedHeight(), screen - bars));
        window.AnchoredPosition = window.AnchoredPosition with { Y = (ShareOfRoomBelow - 0.5f) * (screen - window.Height) };
    }

    private static float ReachOf(AnimatedButton button) =>
        button.Owner.IsActive ? Space.Tight + button.Owner.Rect.PreferredSize(Axis.Horizontal) : Space.Large;

    private void FitWindow()
    {
        topInstructionsObj.Require<ColumnLayout>().Padding =
            new Edges(Space.Wide + (int)Insets.X, Space.Medium, Space.Wide + (int)Insets.Width, Space.Medium);
        DetermineWindowSize();
        UpdateDisplay();
        FitTitleBar();
        childScreen?.FitWindow();
    }

    // The way back is named after the screen that it leads to, or "Back", or not at all: whichever leaves the title its room.
    private void FitTitleBar()
    {
        Text heading = title.GetTextComponent();
        title.UpdateData();
        if (parentScreen?.title is { } above)
        {
            UITextCS label = backButton.text!.Owner.Require<UITextCS>();
            label.Owner.SetActive(true);
            label.ShowKey(above.upTextID ?? "");
            if (above.upTextID is null)
            {
                label.ShowWords(above.GetText());
            }

            if (DetectBackButtonCollision())
            {
                label.ShowKey("back");
            }

            label.Owner.SetActive(!DetectBackButtonCollision());
        }

        (float left, float right) = (ReachOf(backButton), ReachOf(closeButton));
        if (Math.Max(left, right) <= RoomBesideTitle)
        {
            left = right = Math.Max(left, right);
        }

        heading.Rect.Stretch(left: left, right: right);
        heading.FitFontSize(heading.FontSize, LeastTitleSize, heading.Rect.Width, lines: 1);
    }
}
