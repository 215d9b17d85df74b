using Orvalis.Anatomy;
using Orvalis.Menus;
using Orvalis.Search;

namespace Orvalis.Overlays;

// The landmarks' and the explore views' share of the application's search.
public sealed partial class GenericLandmarkManager
{
    private static List<Searchable> searchables = [];
    private static SearchTexts searchTexts = new([]);
    private static (string Language, string Gender) listedFor;

    static GenericLandmarkManager() => World.Cleared += () => listedFor = default;

    /// <summary>
    /// One hit for each landmark, and for each explore view of one piece, whose name or Latin name holds the text. A landmark's
    /// "system" is the place of its subview, or -1, and its own place there, joined by "|".
    /// </summary>
    public static List<KestruneAsset> Search(string searchVal) =>
        Find(new SearchTerm(SearchText.Plain(searchVal))).ConvertAll(hit => hit.AsAsset());

    /// <inheritdoc cref="Search"/>
    public static List<SearchHit> Find(SearchTerm wanted)
    {
        ListSearchables();
        List<SearchHit> hits = [];
        foreach (Searchable each in searchTexts.ThatMayHold(wanted).Select(index => searchables[index]))
        {
            if (Score(each.Name, each.Latin, wanted) is > 0 and var score)
            {
                hits.Add(new SearchHit(each.Content) { Priority = score | each.Kind });
            }
        }

        return hits;
    }

    /// <summary>0 when neither name holds the text.</summary>
    public static int Score(string? name, string? latin, SearchTerm wanted) =>
        AppSearchPriority.OfName(wanted, name) is > 0 and var score ? score : AppSearchPriority.OfLatin(wanted, latin);

    /// <summary>Each search does so first, but only the first one has to.</summary>
    // Some thousand names, which change with the language only; which body's bone is listed depends on the gender.
    public static void ListSearchables()
    {
        var current = (LocalizationManager.Language, GenderController.instance.m_gender);
        if (listedFor == current)
        {
            return;
        }

        searchables = [];
        foreach ((QuickviewJSON explored, string id) in StructuresByExploreView())
        {
            if (explored.HasLandmarks())
            {
                AddLandmarks(explored, -1, id);
            }
            else
            {
                AddSearchable(StructureManager.GetStructureName(id), StructureManager.GetStructureLatinName(id),
                    AssetKind.Explore, id, AppSearchPriority.MuscleDetail);
            }
        }

        searchTexts = new SearchTexts(searchables.ConvertAll(each => $"{each.Name}\n{each.Latin}"));

        // After a change of language the structures have their new names a few frames later than the views.
        listedFor = StructureManager.doneLoading ? current : default;
    }

    private static void AddSearchable(string? name, string? latin, string system, string id, int kind) =>
        searchables.Add(new Searchable(SearchText.Plain(name ?? ""), SearchText.Plain(latin ?? ""), new SearchContent(AssetKind.Explore, system, id), kind));

    private static void AddLandmarks(QuickviewJSON holder, int subviewIndex, string id)
    {
        for (int index = 0; index < holder.GetLandmarks()!.Count; index++)
        {
            AddSearchable(holder.GetLandmarkName(index), holder.GetLandmarkLatin(index),
                $"{Numbers.Format(subviewIndex)}|{Numbers.Format(index)}", id, AppSearchPriority.Landmark);
        }

        foreach ((int index, QuickviewJSON subview) in (holder.GetSubviews() ?? []).Index()
            .Where(each => each.Item.HasLandmarks()))
        {
            AddLandmarks(subview, index, id);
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

    /// <param name="Name">As searches compare it, like the Latin one.</param>
    /// <param name="Kind">The flag that its hits carry.</param>
    private sealed record Searchable(string Name, string Latin, SearchContent Content, int Kind);
}
