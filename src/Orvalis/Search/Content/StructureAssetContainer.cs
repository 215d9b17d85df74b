using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>A group of structures among the results of a search: three rows, or all of them.</summary>
public sealed class StructureAssetContainer : AssetContainer
{
    private const int RowsWhenCollapsed = 3;

    public StructureAssetContainer(List<AssetContainerContent> contents, string title)
        : base(contents, title) => (contentHeight, topPadding) = (RowHeight, 7);

    /// <summary>A phone has three lines in a row, and they grow with the chosen text size.</summary>
    public static float RowHeight => UniversalAppMaster.IsIPad() ? 130 : UniversalAppMaster.GetAppSettingScaledFontSize(112);

    public override string ItemTemplate => SearchTemplates.StructureRow;

    public override float GetTotalHeight(bool expanded, float drawWidth) =>
        topPadding + (GetIndividualHeight() * (expanded ? contents.Count : RowsWhenCollapsed));

    public override void FollowTextSize() => contentHeight = RowHeight;

    public override int GetMaxToShow(bool expanded, float drawWidth) =>
        expanded ? contents.Count : Math.Min(contents.Count, RowsWhenCollapsed);
}
