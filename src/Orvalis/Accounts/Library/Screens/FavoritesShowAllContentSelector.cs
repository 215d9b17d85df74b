using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>The level that shows all of the user's items, a row for each kind.</summary>
public sealed class FavoritesShowAllContentSelector : UserContentSelector
{
    protected override bool HasContent => ShareableContentManager.instance.NumContent() > 0;

    public override void InitializeSelector(MenuNode node, bool waitAnimation) =>
        base.InitializeSelector(node, waitAnimation: true);
}
