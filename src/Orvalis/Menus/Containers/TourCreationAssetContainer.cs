namespace Orvalis.Menus;

/// <summary>The saved views from which the stops of a new tour are picked.</summary>
public sealed class TourCreationAssetContainer(List<AssetContainerContent> contents, string title)
    : ThumbGridAssetContainer(contents, title)
{
    public override string ItemTemplate => ItemTemplates.TourStop;
}
