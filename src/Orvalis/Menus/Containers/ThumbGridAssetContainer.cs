namespace Orvalis.Menus;

/// <summary>A block of thumbnails, in cells of the size that menu, search and library share.</summary>
public class ThumbGridAssetContainer : AssetContainer
{
    public ThumbGridAssetContainer(List<AssetContainerContent> contents, string title)
        : base(contents, title)
    {
        contentWidth = CellSize.X;
        FollowTextSize();
    }

    /// <summary>A square picture, and below it room for a title, which grows with the chosen text size.</summary>
    public static Vector2 CellSize
    {
        get
        {
            (int picture, int title) = UniversalAppMaster.IsIPad() ? (256, 108) : (216, 100);
            return new Vector2(picture, picture + UniversalAppMaster.GetAppSettingScaledFontSize(title));
        }
    }

    // An empty block keeps the height that it was given.
    public sealed override void FollowTextSize()
    {
        if (contents.Count > 0 || contentHeight == 0)
        {
            contentHeight = CellSize.Y;
            minHeight = contentHeight + (UniversalAppMaster.IsIPad() ? 16 : 0);
        }
    }
}
