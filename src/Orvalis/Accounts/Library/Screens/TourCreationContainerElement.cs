using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>The grid of saved views from which a tour is put together.</summary>
public sealed class TourCreationContainerElement : FavoriteContainerElement
{
    public override string containerTitle => "favorites";

    public override List<KestruneAsset> GetAssetList() =>
        ShareableContentManager.instance.GetShareableContentViewAssetsByType(ShareableContent.SHAREABLE_CONTENT_VIEW,
            AssetKind.TourCreation);

    public override AssetContainer GetAssetContainer() =>
        new TourCreationAssetContainer(AssetFactory.MakeContentFromList(GetAssetList()), containerTitle);
}
