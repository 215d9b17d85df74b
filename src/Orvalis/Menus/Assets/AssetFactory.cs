using Orvalis.Search;

namespace Orvalis.Menus;

/// <summary>Turns asset references into list items, and the groups of a search into containers.</summary>
public static class AssetFactory
{
    private const string MuscleActionSystem = "muscle_action";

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
            case AssetKind.Structure:
                return new StructureContent(system, id);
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

    /// <summary>In the order of the groups. Views of muscle actions get a container of their own after the other views.</summary>
    public static List<AssetContainer> ConvertSearchContent(
        IEnumerable<KeyValuePair<AssetContainerType, List<KestruneAsset>>> groups)
    {
        List<AssetContainer> containers = [];
        foreach ((AssetContainerType group, List<KestruneAsset>? found) in groups)
        {
            string title = GetSearchNameFromType(group);
            var hits = (found ?? []).ToLookup(hit => group == AssetContainerType.Views && hit.system == MuscleActionSystem);
            bool listsStructures =
                group is AssetContainerType.Structures or AssetContainerType.Landmarks or AssetContainerType.MuscleDetails;
            List<AssetContainerContent> items = MakeContentFromList(hits[false]);
            containers.Add(listsStructures
                ? new StructureAssetContainer(items, title)
                : new MainThumbRowAssetContainer(items, title));
            containers.Add(new MainThumbRowAssetContainer(
                MakeContentFromList(hits[true]), GetSearchNameFromType(AssetContainerType.MuscleActions)));
        }

        return containers.FindAll(container => container.contents.Count > 0);
    }

    /// <summary>The text key of a group's title.</summary>
    public static string GetSearchNameFromType(AssetContainerType type) => type switch
    {
        AssetContainerType.Structures => "structures",
        AssetContainerType.Landmarks => "landmarks",
        AssetContainerType.MuscleDetails => "muscle_details",
        AssetContainerType.Views => "views",
        AssetContainerType.Pathologies => "pathologies",
        AssetContainerType.MyContent => "mycontent",
        AssetContainerType.CrossSections => "xsections",
        AssetContainerType.MuscleActions => "muscleactions",
        AssetContainerType.Quizzes => "quizzes",
        _ => "ERROR",
    };
}
