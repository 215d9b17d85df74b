using System.Text.Json.Nodes;

namespace Orvalis.Menus;

/// <summary>
/// Shows an <see cref="AssetContainer"/> under its title. Its host tells it which stretch of the list is in sight, counted
/// downwards from the list's top; a cell is made when that stretch first reaches it, and kept.
/// </summary>
public class AssetContainerElement : Component
{
    private bool isListening;

    /// <summary>The cells made so far: the first so many items, in their order.</summary>
    public List<AssetContainerContentElement> contents { get; } = [];

    public AssetContainer container { get; set; } = null!;

    /// <summary>None in the menu.</summary>
    public AssetViewScreen? screen { get; set; }

    /// <summary>None outside the menu.</summary>
    public MenuNode? m_mNode { get; set; }

    /// <summary>Switched off unless a subclass has a use for it.</summary>
    public SceneObject? editButton { get; set; }

    public SceneObject? expandButton { get; set; }

    public SceneObject? showLessButton { get; set; }

    public SceneObject? topArea { get; set; }

    public Text? title { get; set; }

    public LayoutGroup? layoutGroup { get; set; }

    public SceneObject contentParent { get; set; } = null!;

    /// <summary>Shaded in every other container of a list, if the template has one.</summary>
    public KestruneImageCS? background { get; set; }

    public float expandTime { get; set; } = 1;

    protected bool expanded { get; set; }

    protected bool forceExpanded { get; private set; }

    protected bool initialized { get; private set; }

    protected bool currentlyExpanding { get; private set; }

    protected float drawWidth { get; set; }

    protected int maxPerRow { get; set; } = 1;

    protected int maxToShow { get; set; }

    protected float targetSize { get; set; }

    protected float lastTopPos { get; private set; }

    protected float lastBottomPos { get; private set; }

    protected float lastCurrPos { get; private set; }

    protected float TopAreaHeight => topArea?.Rect.Height ?? 0;

    /// <summary>Taken from the host's list, since this element may not have been laid out yet.</summary>
    protected float HostWidth => Owner.Parent?.GetInParents<ScrollView>()?.Viewport.Width ?? ScalingManager.ScaledScreenWidth;

    /// <summary>Between the list's sides and title and cells, the unsafe strips included.</summary>
    protected virtual float SideMargin => ContainerTemplates.SideMargin(HostWidth) + SetCanvasBounds.instance.Left();

    /// <summary>The title bar, and the button below the cells while one shows.</summary>
    public float HeaderHeight =>
        TopAreaHeight + (expandButton is { IsActive: true } || showLessButton is { IsActive: true } ? ButtonHeight : 0);

    private float ButtonHeight => expandButton?.Rect.Height ?? 0;

    /// <summary>Without a node, <see cref="container"/> must have been set.</summary>
    public virtual void Initialize(MenuNode? node, bool animate, float topPos, float bottomPos, float currPos, bool isLight)
    {
        m_mNode = node;
        FinishInitialize(animate, topPos, bottomPos, currPos, isLight);
    }

    public virtual void FinishInitialize(bool animate, float topPos, float bottomPos, float currPos, bool isLight)
    {
        container.element = this;
        LanguageChange();
        (lastTopPos, lastBottomPos, lastCurrPos) = (topPos, bottomPos, currPos);
        initialized = true;
        UpdateSize(init: true);
        UpdateBackgroundLight(isLight);
        Listen(IsRunning);
    }

    public virtual void LanguageChange()
    {
        if (LocalizationManager.HasText(container.title))
        {
            title?.Value = LocalizationManager.Text(container.title);
        }
    }

    /// <summary>The height that it has, or is growing or shrinking to.</summary>
    public virtual float GetSize() => targetSize;

    public bool IsExpanded() => expanded;

    public virtual void UpdateFromRotation(bool landscape) => UpdateSize(init: false, fromRotation: true);

    public virtual void UpdateSize(bool init = false, bool fromRotation = false)
    {
        UpdateSafeAreas();
        drawWidth = HostWidth + contentParent.Rect.SizeOffset.X - (layoutGroup?.Padding.Sum(Axis.Horizontal) ?? 0);
        container.FollowTextSize();
        container.UpdateLayout(layoutGroup, drawWidth);
        maxPerRow = container.GetMaxPerRow(drawWidth);

        bool gainsNothing = container.GetMaxToShow(expanded: false, drawWidth) >= container.contents.Count;
        expanded = forceExpanded || (expanded && !gainsNothing);
        maxToShow = container.GetMaxToShow(expanded, drawWidth);
        expandButton?.SetActive(container.GetMaxToShowFloored(expanded, drawWidth) < container.contents.Count);
        showLessButton?.SetActive(expanded && !forceExpanded);
        targetSize = container.GetTotalHeight(expanded, drawWidth) + HeaderHeight;
        if (!currentlyExpanding)
        {
            Owner.Rect.Height = targetSize;
        }
    }

    public virtual void UpdateSafeAreas()
    {
        float margin = SideMargin;
        topArea?.Get<RowLayout>()?.Padding = new Edges(margin, Space.Medium, margin, 0);
        contentParent.Rect.Stretch(margin, TopAreaHeight, margin, 0);
    }

    public virtual void UpdateDisplay(float topPos, float bottomPos, float currPos, bool animate)
    {
        (lastTopPos, lastBottomPos, lastCurrPos) = (topPos, bottomPos, currPos);
        bool isInView = container.WithinBounds(topPos, bottomPos, currPos, targetSize);
        topArea?.SetActive(isInView);
        if (isInView && !currentlyExpanding)
        {
            UpdateContents(topPos, bottomPos, currPos, animate);
        }
    }

    public virtual void UpdateContents(float topPos, float bottomPos, float currPos, bool animate)
    {
        float lineHeight = container.GetIndividualHeight();
        float firstLine = currPos + TopAreaHeight + container.topPadding;
        float linesReached = MathF.Floor((bottomPos - firstLine) / Math.Max(lineHeight, 1)) + 1;
        MakeCells((int)Math.Clamp(linesReached * maxPerRow, 0, maxToShow), contentParent);
        for (int i = 0; i < contents.Count; i++)
        {
            if (i < maxToShow)
            {
                contents[i].UpdateDisplay(topPos, bottomPos, firstLine + i / maxPerRow * lineHeight, animate, lineHeight);
            }
            else
            {
                contents[i].Disable();
            }
        }
    }

    /// <summary>Both "show more" and "show less". A press while the block still moves is ignored.</summary>
    public virtual void ExpandButton()
    {
        if (currentlyExpanding)
        {
            return;
        }

        (expanded, currentlyExpanding) = (!expanded, true);
        UpdateSize();
        if (expanded)
        {
            ShowCellsAgain();
        }

        StartRoutine(Expand());
    }

    public virtual void UI_EditButton() { }

    public void StartExpanded() => Open(forGood: false);

    /// <summary>Shows all lines for good, without buttons.</summary>
    public void ForceExpand() => Open(forGood: true);

    public void UpdateBackgroundLight(bool isLight) => background?.Toned(isLight ? Tone.PanelSpecial : Tone.Clear);

    public virtual void UpdateColors(string theme) => Themed.Apply(Owner, theme);

    /// <summary>The entry IDs of all that its node links to.</summary>
    public List<string> GetQuickviewIdsFromContent() =>
        [.. Links().Select(link => link.Member("sys").Member("id").Text()).OfType<string>()];

    /// <summary>Makes the cells that are still missing of the first so many items.</summary>
    protected void MakeCells(int count, SceneObject parent)
    {
        while (contents.Count < count
            && ContainerTemplates.Make<AssetContainerContentElement>(container.ItemTemplate, parent) is { } cell)
        {
            AssetContainerContent item = container.contents[contents.Count];
            cell.SetContent(item);
            contents.Add(cell);
        }
    }

    protected void ShowCellsAgain() => UpdateContents(lastTopPos, lastBottomPos, lastCurrPos, animate: false);

    // What changed while it was hidden is caught up with here, and by the host's next measuring.
    protected override void OnEnable()
    {
        if (initialized)
        {
            LanguageChange();
            Listen(true);
        }
    }

    protected override void OnDisable() => Listen(false);

    private IEnumerable<JsonNode?> Links() => m_mNode?.Fields.Member("content").Elements() ?? [];

    private void Listen(bool listens)
    {
        if (listens == isListening)
        {
            return;
        }

        isListening = listens;
        if (listens)
        {
            LocalizationManager.instance?.languageChangeEvent += LanguageChange;
            OrientationManager.Instance?.onOrientationChange += UpdateFromRotation;
        }
        else
        {
            LocalizationManager.instance?.languageChangeEvent -= LanguageChange;
            OrientationManager.Instance?.onOrientationChange -= UpdateFromRotation;
        }
    }

    private void Open(bool forGood)
    {
        (forceExpanded, expanded) = (forGood, true);
        UpdateSize();
    }

    private IEnumerator Expand()
    {
        try
        {
            yield return Easing.Move(Owner.Rect.Height, targetSize, expandTime, expanded ? Easing.In : Easing.Out,
                height => Owner.Rect.Height = height);
        }
        finally
        {
            currentlyExpanding = false;
            Owner.Rect.Height = targetSize;
        }

        ShowCellsAgain();
        screen?.UpdateSize(animate: false);
    }
}
