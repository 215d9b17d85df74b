namespace Orvalis.InfoPanel;

/// <summary>A section with one button for each subview. They stand in rows of equal length.</summary>
public abstract class SubviewSelectionControl<T> : SubviewControl<T>
    where T : SubviewSelectionControl<T>
{
    private const float Padding = Space.Tight, Gap = Space.Hair;

    /// <summary>Full rows on each device. More follow as the list is scrolled to them.</summary>
    private const int ButtonsAtOnce = 24;

    private QuickviewJSON? shownView;

    public List<SubviewButtonWithIcon> m_buttons { get; } = [];

    public SceneObject buttonParent { get; private set; } = null!;

    /// <summary>What is said of a selection comes first. Letting go of the selection brings the buttons back.</summary>
    public override HeightRank Rank =>
        MainButtonsControl.instance is { m_hasSelection: true } ? HeightRank.Choices : HeightRank.Firm;

    protected override bool FollowsLanguage => true;

    /// <summary>The side of a button's picture, in canvas units.</summary>
    protected abstract float PictureSize { get; }

    /// <summary>What the section holds below the buttons.</summary>
    protected virtual float FooterHeight => 0;

    private static int MostInARow => UniversalAppMaster.IsIPhone() ? 3 : 4;

    public virtual void SetContentsWithQuickview(QuickviewJSON quickview)
    {
        // The same buttons stay, or a selection that changes under a finger would take the press away.
        if (quickview != shownView)
        {
            ReleaseButtons();
            shownView = quickview;
            AddButtons(quickview);
        }

        UpdateFromButtonPress(quickview.currentSubviewIndex);
        Arrange();
    }

    public void UpdateFromButtonPress(int index)
    {
        foreach ((int place, SubviewButtonWithIcon button) in m_buttons.Index())
        {
            button.SetDown(place == index);
        }
    }

    public void ReleaseButtons()
    {
        m_buttons.ForEach(button => button.Owner.Destroy());
        m_buttons.Clear();
        shownView = null;
    }

    public override void FitToLowBox() => DetermineActiveState();

    protected override void UpdateFromStateChange()
    {
        if (activeQuickview is { } view)
        {
            SetContentsWithQuickview(view);
        }
    }

    /// <returns>The column, for what comes below the buttons.</returns>
    protected SceneObject BuildButtons()
    {
        SceneObject content = Owner.SectionContent();
        content.Divider();
        ScrollView list = content.ScrollList<SectionScrollView>("Buttons");
        list.ValueChanged += _ => FollowScrolling(list);
        buttonParent = list.Content.Owner.Box("Grid");
        buttonParent.Add(new GridLayout { Padding = new Edges(Padding), Spacing = new Vector2(Gap) });
        return content;
    }

    private void AddButtons(QuickviewJSON quickview)
    {
        int first = m_buttons.Count;
        foreach ((int place, QuickviewJSON subview) in (quickview.GetSubviews() ?? []).Skip(first).Take(ButtonsAtOnce).Index())
        {
            SubviewButtonWithIcon button = Templates
                .Instantiate(() => SubviewButtonWithIcon.Template(PictureSize), buttonParent)
                .Require<SubviewButtonWithIcon>();
            button.Initialize(first + place, quickview, subview);
            button.onSubviewButtonPress += UpdateFromButtonPress;
            m_buttons.Add(button);
        }
    }

    private void FollowScrolling(ScrollView list)
    {
        bool isNearEnd = list.Range.Y - list.Offset.Y < list.Viewport.Height;
        if (isNearEnd && shownView is { } view && m_buttons.Count < view.GetSubviews()?.Count)
        {
            AddButtons(view);
            Arrange();
        }
    }

    private void Arrange()
    {
        int rows = (m_buttons.Count + MostInARow - 1) / MostInARow, columns = (m_buttons.Count + rows - 1) / rows;
        float width = MathF.Floor((InfoBox.SectionWidth - 2 * Padding + Gap) / columns - Gap);
        float nameSize = Math.Max(TextStyle.Caption.Size, m_buttons.Min(button => button.FitName(width)));
        bool showsPictures = InfoBox.instance is not { IsLow: true };
        float height = m_buttons.Max(button => button.Fit(width, nameSize, showsPictures));
        buttonParent.Require<GridLayout>().CellSize = new Vector2(width, height);

        // A view from a link may have any number of subviews: beyond two rows, and a glimpse of the third, they scroll.
        float shown = Math.Min(rows, 2.4f) * (height + Gap) - Gap + 2 * Padding;
        ScrollView list = buttonParent.GetInParents<ScrollView>()!.Sized(height: shown);
        list.Vertical = rows > 2;
        desiredHeightData.desiredHeight = Sizes.Line + shown + FooterHeight;
    }
}
