/*
 * Turns grouped search hits into titled containers for display. Each group yields one container, a
 * structure list or a row of thumbnails depending on its type, and a second one for muscle
 * actions; those left without contents are removed at the end. Titles are text keys.
 */
using Orvalis.Search;

namespace Orvalis.Menus;

// The groups of a search become containers.
public static partial class AssetFactory
{
    private const string MuscleActionSystem = "muscle_action";

    /// <summary>In the order of the groups. Views of muscle actions get a container of their own after the other views.</summary>
    public static List<AssetContainer> ConvertSearchContent(
        IEnumerable<KeyValuePair<AssetContainerType, List<KestruneAsset>>> groups)
    {
        List<AssetContainer> containers = [];
        foreach ((AssetContainerType group, List<KestruneAsset>? found) in groups)
        {
            string title = GetSearchNameFromType(group);
            // Only the Views group can put hits under true. Of five views, two with the muscle
            // action system, three go to the first container and two to the second. A lookup gives
            // an empty sequence for a missing key, so other groups need no check.
            var hits = (found ?? []).ToLookup(hit => group == AssetContainerType.Views && hit.system == MuscleActionSystem);
            bool listsStructures =
                group is AssetContainerType.Structures or AssetContainerType.Landmarks or AssetContainerType.MuscleDetails;
            List<AssetContainerContent> items = MakeContentFromList(hits[false]);
            containers.Add(listsStructures
                ? new StructureAssetContainer(items, title)
                : new MainThumbRowAssetContainer(items, title));
            // Added for every group, mostly empty, and sorted out by the filter below.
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
