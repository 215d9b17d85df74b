using System.Text.Json.Nodes;
using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>The level of the saved views, of the tours or of the notecards: one grid.</summary>
public sealed class FavoritesContentSelector : UserContentSelector
{
    public string shareableContentType => m_mNode is null ? "" : LibraryShelf.Of(m_mNode.containerType).ItemType;

    protected override bool HasContent =>
        ShareableContentManager.instance.GetShareableContentCountByType(shareableContentType) > 0;

    public override void InitializeSelector(MenuNode node, bool waitAnimation)
    {
        base.InitializeSelector(node, waitAnimation);
        var fields = new JsonObject { ["titleLink"] = node.TitleKey, ["containerType"] = MenuTypes.Grid };
        AddChild(new MenuNode(new JsonObject { ["fields"] = fields }, node));
    }
}
