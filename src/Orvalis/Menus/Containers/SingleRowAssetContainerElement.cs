namespace Orvalis.Menus;

/// <summary>Items in one line that scrolls sideways. In the menu its node remembers how far.</summary>
public class SingleRowAssetContainerElement : AssetContainerElement
{
    private const int UsualSpacing = 20;
    private const int EdgeAllowance = 30;

    private bool m_initializedContent;
    private float spacing = UsualSpacing;

    public ScrollView m_scrollRect { get; set; } = null!;

    /// <summary>A text key.</summary>
    public virtual string containerTitle => m_mNode?.TitleKey ?? "";

    private float Stride => container.contentWidth + spacing;

    /// <summary>Wider when the line would end on a whole cell, so that a cut one always says that there is more.</summary>
    public static int SpacingFor(float rowWidth, float cellWidth)
    {
        float stride = cellWidth + UsualSpacing, room = rowWidth - EdgeAllowance;
        bool endsOnWholeCell = room >= stride && room % stride >= stride - 2 * UsualSpacing;
        return endsOnWholeCell ? (int)(stride * 0.25f / MathF.Floor(room / stride) + UsualSpacing) : UsualSpacing;
    }

    public override void Initialize(MenuNode? node, bool animate, float topPos, float bottomPos, float currPos, bool isLight)
    {
        if (node is not null)
        {
            m_mNode = node;
            container = GetAssetContainer();
        }

        m_initializedContent = false;
        base.Initialize(node, animate, topPos, bottomPos, currPos, isLight);
    }

    public virtual AssetContainer GetAssetContainer() =>
        new MainThumbRowAssetContainer(AssetLoader.ItemsOf(m_mNode), containerTitle);

    public override void UpdateSize(bool init = false, bool fromRotation = false)
    {
        int count = container.contents.Count;
        container.FollowTextSize();
        Owner.Rect.Height = targetSize = container.contentHeight + TopAreaHeight;
        spacing = SpacingFor(HostWidth - SideMargin + EdgeAllowance, container.contentWidth);
        UpdateSafeAreas();
        m_scrollRect.Content.Width = container.contentWidth * count + spacing * (count + 2);
        drawWidth = HostWidth + contentParent.Rect.SizeOffset.X;
        m_scrollRect.Horizontal = spacing + count * Stride >= drawWidth;
        if (!m_scrollRect.Horizontal)
        {
            m_scrollRect.Offset = Vector2.Zero;
        }

        PlaceCells(from: 0);
    }

    // The first cell stands under the title, and the line runs out at the right, before the page's own scrollbar.
    public override void UpdateSafeAreas()
    {
        base.UpdateSafeAreas();
        float inset = UniversalAppMaster.IsIPad() ? ResultsContentSelector.ScrollbarInset : 0;
        float right = SetCanvasBounds.instance.Right() + LayoutBlocks.ScrollbarGutter + inset;
        contentParent.Rect.Stretch(Math.Max(0, SideMargin - spacing), TopAreaHeight, right, 0);
    }

    public override void UpdateContents(float topPos, float bottomPos, float currPos, bool animate)
    {
        if (!m_initializedContent)
        {
            float range = Math.Max(0, m_scrollRect.Content.Width - drawWidth);
            m_scrollRect.Content.AnchoredPosition = new Vector2(-range * (m_mNode?.ScrollPosition.X ?? 0), 0);
            m_initializedContent = true;
        }

        float left = -m_scrollRect.Content.AnchoredPosition.X, right = left + drawWidth + Stride;
        int made = contents.Count;
        MakeCells((int)Math.Clamp(MathF.Ceiling(right / Stride), 0, container.contents.Count), m_scrollRect.Content.Owner);
        PlaceCells(from: made);

        // Along a row, "top" and "bottom" are its left and right.
        for (int i = 0; i < contents.Count; i++)
        {
            contents[i].UpdateDisplay(left, right, i * Stride, animate, Stride);
        }
    }

    public void UI_OnScrollPositionChanged(Vector2 position)
    {
        if (m_initializedContent)
        {
            ShowCellsAgain();
            SaveScrollPosition();
        }
    }

    private void SaveScrollPosition()
    {
        float x = Maths.Clamp01(m_scrollRect.HorizontalNormalizedPosition);
        if (m_mNode is { } node && node.ScrollPosition.X != x)
        {
            node.ScrollPosition = node.ScrollPosition with { X = x };
            MainMenuManager.Instance.UpdateMenuState();
        }
    }

    private void PlaceCells(int from)
    {
        var size = new Vector2(container.contentWidth, container.contentHeight);
        for (int i = from; i < contents.Count; i++)
        {
            contents[i].Rect.Place(Vector2.UnitY, new Vector2(spacing + i * Stride, 0), size);
        }
    }
}
