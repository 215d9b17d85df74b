namespace Orvalis.Menus;

/// <summary>All the items of a menu node, in as many lines as they need.</summary>
public sealed class GridAssetContainerElement : AssetContainerElement
{
    public override void Initialize(MenuNode? node, bool animate, float topPos, float bottomPos, float currPos, bool isLight)
    {
        container = new MainThumbGridAssetContainer(AssetLoader.ItemsOf(node), node?.TitleKey ?? "");
        base.Initialize(node, animate, topPos, bottomPos, currPos, isLight);
        ForceExpand();
    }
}
