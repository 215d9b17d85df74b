using Orvalis.Anatomy;
using Orvalis.Menus;
using Orvalis.Search;

namespace Orvalis.Overlays;

// The landmarks' and the explore views' share of the application's search.
public sealed partial class GenericLandmarkManager
{
    /// <summary>
    /// One hit for each landmark, and for each explore view of one piece, whose name or Latin name holds the text. A landmark's
    /// "system" is the place of its subview, or -1, and its own place there, joined by "|".
    /// </summary>
    public static List<KestruneAsset> Search(string searchVal)
    {
        string wanted = SearchText.Lower(searchVal);
        List<KestruneAsset> hits = [];
        foreach ((QuickviewJSON explored, string id) in StructuresByExploreView())
        {
            if (explored.HasLandmarks())
            {
                AddLandmarks(explored, -1, id, wanted, hits);
            }
            else if (Score(StructureManager.GetStructureName(id), StructureManager.GetStructureLatinName(id), wanted)
                is > 0 and var score)
            {
                hits.Add(Hit(AssetKind.Explore, id, score | AppSearchPriority.MuscleDetail));
            }
        }

        return hits;
    }

    /// <summary>0 when neither name holds the text.</summary>
    public static int Score(string? name, string? latin, string wanted) =>
        AppSearchPriority.OfName(wanted, SearchText.Lower(name ?? "")) is > 0 and var score
            ? score
            : AppSearchPriority.OfLatin(wanted, SearchText.Lower(latin ?? ""));

    private static KestruneAsset Hit(string system, string id, int priority) =>
        new() { type = AssetKind.Explore, system = system, id = id, priority = priority, matchingWord = "" };

    private static void AddLandmarks(QuickviewJSON holder, int subviewIndex, string id, string wanted, List<KestruneAsset> hits)
    {
        for (int index = 0; index < holder.GetLandmarks()!.Count; index++)
        {
            if (Score(holder.GetLandmarkName(index), holder.GetLandmarkLatin(index), wanted) is > 0 and var score)
            {
                hits.Add(Hit($"{Numbers.Format(subviewIndex)}|{Numbers.Format(index)}", id, score | AppSearchPriority.Landmark));
            }
        }

        foreach ((int index, QuickviewJSON subview) in (holder.GetSubviews() ?? []).Index()
            .Where(each => each.Item.HasLandmarks()))
        {
            AddLandmarks(subview, index, id, wanted, hits);
        }
    }

    private static OrderedDictionary<QuickviewJSON, string> StructuresByExploreView()
    {
        OrderedDictionary<QuickviewJSON, string> structures = [];
        foreach (string id in StructureManager.GetAllStructureIDs().Where(StructureManager.DoesStructureHaveExploreBone))
        {
            QuickviewJSON explored = StructureManager.GetStructureExploreView(id)!;
            if (!structures.TryGetValue(explored, out string? known) || StandsBetterFor(explored, id, known))
            {
                structures[explored] = id;
            }
        }

        return structures;
    }

    // A whole stands for its parts, this body's bone for the other's, and the bone that a view shows for those of its kind.
    private static bool StandsBetterFor(QuickviewJSON explored, string id, string known)
    {
        GenderController genders = GenderController.instance;
        if (KestruneSceneManager.instance.GetStructureByID(id) is not { } structure
            || genders.IsObjectsGenderMismatchedWithCurrentGender(id))
        {
            return false;
        }

        return KestruneSceneManager.instance.GetStructureByID(known) is not { } other || other.IsWithin(structure)
            || genders.IsObjectsGenderMismatchedWithCurrentGender(known) || id == explored.GetTrackedStructureObjectID();
    }
}
