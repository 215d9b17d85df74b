namespace Orvalis.Menus;

/// <summary>Turns asset references into list items.</summary>
public static partial class AssetFactory
{
    private static readonly Dictionary<string, ItemMaker> makers = [];

    static AssetFactory() => World.Cleared += makers.Clear;

    /// <summary>Answers nothing for content that is no longer there.</summary>
    public delegate AssetContainerContent? ItemMaker(string system, string id);

    /// <summary>For the set-up of a feature that brings a kind of item of its own.</summary>
    public static void Register(string kind, ItemMaker maker) => makers[kind] = maker;

    public static AssetContainerContent? GetContent(KestruneAsset asset) => GetContent(asset.type, asset.system, asset.id);

    public static AssetContainerContent? GetContent(string type, string system, string id)
    {
        switch (type)
        {
            case var _ when AssetKind.IsView(type):
                return new ViewContent(system, id);
            case AssetKind.Explore:
                return new ExploreStructureContent(system, id);
            case AssetKind.Sense:
            case AssetKind.Structure when KestruneSceneManager.instance.GetStructureByID(id) is null:
                return new SensesStructureContent(system, id);
            case AssetKind.Animation:
                return new AnimationContent(system, id);
            case var _ when makers.TryGetValue(type, out ItemMaker? make):
                return make(system, id);
            default:
                Log.Error("Error type: " + type);
                return null;
        }
    }

    /// <summary>Numbered from "1. ". A reference without an item takes no number.</summary>
    public static List<AssetContainerContent> MakeContentFromList(IEnumerable<KestruneAsset> assets)
    {
        List<AssetContainerContent> items = [.. assets.Select(GetContent).OfType<AssetContainerContent>()];
        foreach ((int index, AssetContainerContent item) in items.Index())
        {
            item.numberStr = Numbers.Format(index + 1) + ". ";
        }

        return items;
    }
}
