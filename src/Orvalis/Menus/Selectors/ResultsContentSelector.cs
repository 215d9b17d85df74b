namespace Orvalis.Menus;

/// <summary>The last level of the menu: a scrolling list of grids and rows, whose place its node remembers.</summary>
public class ResultsContentSelector : ContentSelector
{
    /// <summary>How far its scrollbar stands from the edge.</summary>
    public const float ScrollbarInset = 10;

    /// <summary>From here up the list counts as being at its top.</summary>
    private const float AtTop = 0.99f;

    private bool m_loadingComplete;
    private float m_lastVerticalScrollPos;

    public ScrollView scrollRect { get; private set; } = null!;

    public BackToTopBarManager BackToTopManager { get; private set; } = null!;

    /// <summary>For a subclass that has something to say in place of an empty list.</summary>
    public SelectorScreenWarningTextBox messagePanel { get; private set; } = null!;

    public float totalScrollRectHeight { get; private set; }

    protected IEnumerable<ResultsSelectorElement> Results => ElementsInUse.OfType<ResultsSelectorElement>();

    /// <param name="grid">The template of its grids; see <see cref="ContainerTemplates"/>.</param>
    /// <param name="row">The template of its rows.</param>
    public static SceneObject Template<TSelector, TElement>(Func<SceneObject> grid, Func<SceneObject> row)
        where TSelector : ResultsContentSelector, new()
        where TElement : ResultsSelectorElement, new()
    {
        ScrollView list = LayoutBlocks.ScrollList(null, "Results", padding: new Edges(0, 0, 0, Space.Large));
        list.Sized(height: 0).Grow(1, 1).Content.Owner.Require<ColumnLayout>().ControlsHeight = false;
        ResultsContentSelector selector = new TSelector
        {
            instantiationArea = list.Content.Owner,
            elementPrefab = () =>
                LayoutBlocks.Box(null, "Result").Add(new TElement { m_gridPrefab = grid, m_rowPrefab = row }).Owner,
            m_inOutAnimation = LevelFade.AddTo(list.Owner),
        };
        selector.scrollRect = list;
        selector.messagePanel = SelectorScreenWarningTextBox.AddTo(list.Owner);
        selector.BackToTopManager = BackToTopBarManager.AddTo(list.Owner, selector.UI_BackToTopButton);
        list.ValueChanged += _ => selector.UI_OnScrollValueChange();
        return list.Owner.Add(selector).Owner;
    }

    /// <summary>How long the way back to the top takes from a place in the list.</summary>
    public static float SecondsToTop(float position) => Maths.Clamp((1 - position) * 1.5f, 0.5f, 1.25f);

    public override void InitializeSelector(MenuNode node, bool waitAnimation)
    {
        (totalScrollRectHeight, m_loadingComplete) = (0, false);
        BackToTopManager.ForceOut();
        base.InitializeSelector(node, waitAnimation);
    }

    /// <summary>Every other container of the pool is the light one.</summary>
    public bool GetChildLightSetting(SelectorElement element) => childElements.IndexOf(element) % 2 == 1;

    public override void UpdateDisplay(bool animate, bool fromRotation)
    {
        // Once for the list's own size, by which the containers measure; once more for their heights.
        Owner.Rect.LayOutNow();
        foreach (ResultsSelectorElement result in Results)
        {
            result.UpdateSize(animate, fromRotation);
        }

        scrollRect.Content.LayOutNow();
        totalScrollRectHeight = scrollRect.Content.Height;
        scrollRect.Vertical = scrollRect.Range.Y > 0;
        scrollRect.VerticalNormalizedPosition = m_lastVerticalScrollPos = scrollRect.Vertical ? m_mNode.ScrollPosition.Y : 1;
        scrollRect.Owner.FindChild("Scrollbar")!.Rect.AnchoredPosition =
            new Vector2(-SetCanvasBounds.instance.Right() - ScrollbarInset, 0);
        if (m_lastVerticalScrollPos >= AtTop)
        {
            BackToTopManager.ForceOut();
        }
        else if (!m_loadingComplete)
        {
            BackToTopManager.AnimateIn();
        }

        m_loadingComplete = true;
        messagePanel.RefreshTextBoxSize(fromRotation);
        UpdateFromScrollChange(animate);
    }

    /// <summary>Cells show from two heights of the list above what is in sight, over three heights.</summary>
    public void UpdateFromScrollChange(bool animate)
    {
        float view = Owner.Rect.Height, top = Math.Max(0, scrollRect.Offset.Y - 2 * view), current = 0;
        foreach (ResultsSelectorElement result in Results)
        {
            result.UpdateFromScrollChange(top, top + 3 * view, current, animate);
            current += result.GetSize().Y;
        }
    }

    public override void Refresh()
    {
        foreach (ResultsSelectorElement result in Results)
        {
            result.Refresh();
        }

        UpdateDisplay(animate: false, fromRotation: false);
    }

    public virtual void LanguageChange() => DisplayMessageScreenIfNeeded();

    public virtual void DisplayMessageScreenIfNeeded() { }

    public void UI_OnScrollValueChange()
    {
        if (!m_loadingComplete)
        {
            return;
        }

        UpdateFromScrollChange(animate: true);
        float y = Maths.Clamp01(scrollRect.VerticalNormalizedPosition);
        if (MathF.Abs(y - m_lastVerticalScrollPos) < 1e-6f)
        {
            return;
        }

        if (scrollRect.Vertical)
        {
            (y < AtTop && y > m_lastVerticalScrollPos ? (Action)BackToTopManager.AnimateIn : BackToTopManager.AnimateOut)();
        }

        m_lastVerticalScrollPos = y;
        m_mNode.ScrollPosition = m_mNode.ScrollPosition with { Y = y };
        MainMenuManager.Instance.UpdateMenuState();
    }

    public void UI_BackToTopButton()
    {
        StartRoutine(GoBackToTop());
        BackToTopManager.AnimateOut();
    }

    protected override void OnCreate() => LocalizationManager.instance.languageChangeEvent += LanguageChange;

    protected override void OnDestroy() => LocalizationManager.instance?.languageChangeEvent -= LanguageChange;

    private IEnumerator GoBackToTop()
    {
        scrollRect.StopMovement();
        scrollRect.Vertical = false;
        float from = scrollRect.VerticalNormalizedPosition;
        try
        {
            yield return Easing.Move(from, 1, SecondsToTop(from), Easing.InOut, y => scrollRect.VerticalNormalizedPosition = y);
        }
        finally
        {
            scrollRect.Vertical = true;
        }
    }
}
