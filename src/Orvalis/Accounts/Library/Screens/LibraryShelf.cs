using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>One of the library's three lists: the kind of item that a type of menu node shows, and its title.</summary>
internal sealed record LibraryShelf(string ItemType, string TitleKey)
{
    /// <summary>A type of node that is none of the three lists nothing.</summary>
    public static LibraryShelf Of(string? containerType) => containerType switch
    {
        MenuTypes.Favorites => new(ShareableContent.SHAREABLE_CONTENT_VIEW, "favorites"),
        MenuTypes.Tours => new(ShareableContent.SHAREABLE_CONTENT_TOUR, "tours"),
        MenuTypes.Notes => new(ShareableContent.SHAREABLE_CONTENT_NOTECARD, "notecards"),
        _ => new("", "mycontent"),
    };

    public List<KestruneAsset> Assets() =>
        ShareableContentManager.instance.GetShareableContentViewAssetsByType(ItemType, AssetKind.UserItem);

    /// <summary>A text about this list: its title stands for "[variable]".</summary>
    public string Message(string textID) => LocalizationManager.Text(textID)
        .Replace(Constants.LINE_BREAK_CODE, "\n")
        .Replace("[variable]", LocalizationManager.Text(TitleKey));
}
