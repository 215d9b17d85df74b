/*
 * Shows one shelf of the library as a grid; the parent node's containerType picks the LibraryShelf
 * that supplies title, assets and instructions.
 */
using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>A grid of all items of the kind that the node above it stands for.</summary>
public class FavoriteContainerElement : AssetContainerElement
{
    public virtual string containerTitle => LibraryShelf.Of(ContainerType).TitleKey;

    /// <summary>
    /// Null when there is no node or no parent.
    /// </summary>
    private string? ContainerType => m_mNode?.Parent?.containerType;

    public override void Initialize(MenuNode? node, bool animate, float topPos, float bottomPos, float currPos, bool isLight)
    {
        // Must be set before GetAssetContainer, which reaches ContainerType through this node.
        m_mNode = node;
        container = GetAssetContainer();
        // A subclass that returns another kind of container gets no edit button.
        editButton?.SetActive(container is FavoriteAssetContainer own && own.AreContentsEditable());
        base.Initialize(node, animate, topPos, bottomPos, currPos, isLight);
        LibraryShelf.Of(ContainerType).OfferInstructionsIn(this);
        ForceExpand();
    }

    public virtual List<KestruneAsset> GetAssetList() => LibraryShelf.Of(ContainerType).Assets();

    public virtual AssetContainer GetAssetContainer() =>
        new FavoriteAssetContainer(GetAssetList(), containerTitle, editableContents: true);

    public override void UI_EditButton() =>
        OrvalisContentDrivenListManager.instance.OpenUserContentContainerEditListScreen(ContainerType);
}
