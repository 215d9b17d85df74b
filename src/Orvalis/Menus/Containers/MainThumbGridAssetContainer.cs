namespace Orvalis.Menus;

/// <summary>A grid of thumbnails that shows two lines while it is collapsed.</summary>
public class MainThumbGridAssetContainer(List<AssetContainerContent> contents, string title)
    : ThumbGridAssetContainer(contents, title)
{
    public override int GetMaxToShow(bool expanded, float drawWidth) =>
        expanded ? contents.Count : Math.Min(contents.Count, 2 * GetMaxPerRow(drawWidth));

    public override float GetTotalHeight(bool expanded, float drawWidth) =>
        !expanded && contents.Count > GetMaxPerRow(drawWidth) ? 2 * minHeight : base.GetTotalHeight(expanded, drawWidth);
}
