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

    /// <summary>Puts a button that explains the library's filter into the title bar of the first list.</summary>
    public void OfferInstructionsIn(AssetContainerElement list)
    {
        if (ItemType == ShareableContent.SHAREABLE_CONTENT_VIEW && list.editButton is { IsActive: true } options)
        {
            SceneObject.Build(() => list.topArea.IconButton("Filter Instructions", "info", Sizes.SmallIcon))
                .OnClick(OrvalisPopupManager.instance.OpenMyLibraryFilterInstructions).Owner.SiblingIndex = options.SiblingIndex;
        }
    }

    /// <summary>A text about this list: its title stands for "[variable]".</summary>
    public string Message(string textID) => LocalizationManager.Text(textID)
        .Replace(Constants.LINE_BREAK_CODE, "\n")
        .Replace("[variable]", LocalizationManager.Text(TitleKey));
}
