using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>The card with the rows of a group of structures. Its button opens the whole group on a screen of its own.</summary>
public sealed class StructureContainerElement : AssetContainerElement
{
    private int placedRows;

    protected override float SideMargin =>
        SearchScreenBase.MarginIn(HostWidth, Space.Large + SetCanvasBounds.instance.Left());

    public override void LanguageChange()
    {
        base.LanguageChange();
        expandButton!.GetInChildren<UITextCS>(includeInactive: true)!.SetTextID("show_more_" + container.title);
    }

    public override void UpdateSize(bool init = false, bool fromRotation = false)
    {
        base.UpdateSize(init, fromRotation);
        placedRows = 0;

        // The container counts three rows, however few there are.
        Owner.Rect.Height = targetSize = HeaderHeight + container.topPadding + (maxToShow * container.contentHeight);
        contentParent.Rect.Stretch(SideMargin, TopAreaHeight + container.topPadding, SideMargin, 0);
    }

    public override void UpdateContents(float topPos, float bottomPos, float currPos, bool animate)
    {
        base.UpdateContents(topPos, bottomPos, currPos, animate);
        if (placedRows < contents.Count)
        {
            // Tab reaches it after the rows above it.
            expandButton!.MoveToLast();
        }

        for (; placedRows < contents.Count; placedRows++)
        {
            contents[placedRows].Owner.Rect.AnchoredPosition = new Vector2(0, -placedRows * container.contentHeight);
            contents[placedRows].Owner.Rect.Height = container.contentHeight;
            (contents[placedRows] as StructureContentElement)?.SetBGToggle(placedRows % 2 == 1);
        }
    }

    public override void ExpandButton()
    {
        KestruneAnalyticsWrapper.doEventHit(SearchScreenBase.Category, "Show more", container.title);
        List<AssetContainerContent> unnumbered = [.. container.contents.Select(CopyOf).OfType<AssetContainerContent>()];
        StructureSearchScreen.instance?.Open(
            new StructureAssetContainer(unnumbered, container.title), SearchScreen.instance?.input.Text ?? "");
    }

    private static AssetContainerContent? CopyOf(AssetContainerContent item) => item switch
    {
        StructureContent => new StructureContent(item.system, item.id),
        SensesStructureContent => new SensesStructureContent(item.system, item.id),
        ExploreStructureContent => new ExploreStructureContent(item.system, item.id),
        _ => null,
    };
}

/// <summary>A row of pictures among the results. It begins where the cards of the structures do.</summary>
public sealed class SearchRowContainerElement : SingleRowAssetContainerElement
{
    protected override float SideMargin =>
        SearchScreenBase.MarginIn(HostWidth, Space.Large + SetCanvasBounds.instance.Left());
}
