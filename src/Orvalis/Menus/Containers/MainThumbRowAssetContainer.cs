namespace Orvalis.Menus;

/// <summary>Thumbnails in one line, however many they are.</summary>
public class MainThumbRowAssetContainer(List<AssetContainerContent> contents, string title)
    : ThumbGridAssetContainer(contents, title)
{
    public override int GetMaxToShow(bool expanded, float drawWidth) => contents.Count;

    public override float GetTotalHeight(bool expanded, float drawWidth) => contentHeight;
}
