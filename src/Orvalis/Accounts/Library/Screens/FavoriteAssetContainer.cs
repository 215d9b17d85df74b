/*
 * Groups assets into a titled thumbnail grid and remembers whether the user may edit them, which
 * FavoriteContainerElement asks when it shows its edit button.
 */
using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>A block of the user's own items.</summary>
public sealed class FavoriteAssetContainer : ThumbGridAssetContainer
{
    private readonly bool editableContents;

    public FavoriteAssetContainer(IEnumerable<KestruneAsset> assets, string title, bool editableContents)
        : base(AssetFactory.MakeContentFromList(assets), title) => this.editableContents = editableContents;

    /// <summary>
    /// The key under which LibrarySetup registers the thumbnail template.
    /// </summary>
    public override string ItemTemplate => nameof(LibraryContentElement);

    public bool AreContentsEditable() => editableContents;
}
