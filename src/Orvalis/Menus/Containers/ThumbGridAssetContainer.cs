namespace Orvalis.Menus;

/// <summary>A block of thumbnails, in cells of the size that menu, search and library share.</summary>
public class ThumbGridAssetContainer : AssetContainer
{
    public ThumbGridAssetContainer(List<AssetContainerContent> contents, string title)
        : base(contents, title) => (contentWidth, contentHeight) = (CellSize.X, CellSize.Y);

    public static Vector2 CellSize => UniversalAppMaster.IsIPad() ? new Vector2(256, 364) : new Vector2(216, 316);
}
