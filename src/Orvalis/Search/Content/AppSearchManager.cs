/*
 * Gathers filed words and links between calls and turns a typed text into groups of assets.
 * AddWord and AddID fill the two stores; Search then asks the structures, the named content and
 * the filed words in turn, each adding flagged hits to one SearchHits. The hits are split by kind,
 * sorted within their group and returned in a fixed order, with near matches only if no group has
 * any. The word index and the explore views are caches built while searching, and AddWord drops
 * them when they may be stale.
 */
using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.Menus;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.Search;

/// <summary>
/// The search over all content: structures, landmarks, views and the user's own items, by their names and by the words that
/// others file here.
/// </summary>
public sealed class AppSearchManager
{
    /// <summary>
    /// Also supplies the keys of the dictionary in Search, so whatever GroupOf can return must be
    /// listed here, or the lookup there throws.
    /// </summary>
    private static readonly AssetContainerType[] GroupOrder =
    [
        AssetContainerType.Structures, AssetContainerType.Landmarks, AssetContainerType.MuscleDetails, AssetContainerType.Views,
        AssetContainerType.MyContent, AssetContainerType.CrossSections, AssetContainerType.Pathologies,
        AssetContainerType.MuscleActions, AssetContainerType.Quizzes,
    ];

    private static AppSearchManager? _instance;

    /// <summary>
    /// Keyed by the folded word. The order matters: AddWords takes positions from the index and
    /// reads the entries here by them.
    /// </summary>
    private readonly OrderedDictionary<string, List<Filed>> appSearchWords = [];
    private readonly Dictionary<string, HashSet<Filed>> appSearchIDs = [];

    // Each letter asks about hundreds of structures. It holds until the structures are read in another language. Nothing for one
    // without a view of its own.
    private readonly Dictionary<string, Explored?> exploreViews = [];
    /// <summary>
    /// The index over the keys of appSearchWords; null means that the next search has to build it.
    /// </summary>
    private SearchTexts? words;
    private string? lastLanguage;

    /// <summary>
    /// A cleared world drops the instance with all that was filed, and the next use starts with an
    /// empty one.
    /// </summary>
    static AppSearchManager() => World.Cleared += () => _instance = null;

    public static AppSearchManager Instance => _instance ??= new();

    /// <summary>The first word after a change of language replaces all earlier ones.</summary>
    public void AddWord(string word, string type, string system, string id)
    {
        // Words are checked for language only here, when one is added. Links by ID stay, as they
        // hold no text.
        if (lastLanguage != LocalizationManager.Language)
        {
            appSearchWords.Clear();
            lastLanguage = LocalizationManager.Language;
        }

        exploreViews.Clear();
        word = SearchText.Plain(word);
        // A new key makes the index stale, so it is dropped. A second filing under a known word
        // changes neither keys nor positions, and the index stays. After a Clear the key is always
        // new, so the old index goes as well.
        words = appSearchWords.TryAdd(word, []) ? null : words;
        appSearchWords[word].Add(new Filed(type, system, id));
    }

    /// <summary>Files content under a structure, to be found together with it.</summary>
    public void AddID(string objectID, string type, string system, string id)
    {
        appSearchIDs.TryAdd(objectID, []);
        appSearchIDs[objectID].Add(new Filed(type, system, id));
    }

    /// <summary>Searches, and has the search screen show what was found, all within the call.</summary>
    public void PerformSearch(string searchVal) =>
        SearchScreen.instance?.ShowResults(AssetFactory.ConvertSearchContent(Search(searchVal)));

    /// <summary>The groups that have hits, in the order in which they are shown, each sorted.</summary>
    public OrderedDictionary<AssetContainerType, List<KestruneAsset>> Search(string searchVal)
    {
        // Folded by the same method as the filed words, so that both sides compare in one form. If
        // nothing is left, no source is asked.
        string query = SearchText.Plain(searchVal).Trim();
        var hits = new SearchHits(query, SearchText.AlphabetOf(LocalizationManager.Language));
        if (query != "")
        {
            var term = new SearchTerm(query);
            // Gets the text as typed, because the structure search prepares its term in its own
            // way.
            AddStructures(hits, searchVal);
            AddNames(hits, term);
            AddWords(hits, term);
        }

        var groups = GroupOrder.ToDictionary(group => group, _ => new List<SearchHit>());
        foreach (SearchHit hit in hits.All)
        {
            // Content of a kind that belongs to no group is dropped here.
            if (GroupOf(hit.Content) is { } group)
            {
                groups[group].Add(hit);
            }
        }

        OrderedDictionary<AssetContainerType, List<KestruneAsset>> sorted = new(GroupOrder.Where(group => groups[group].Count > 0)
            .Select(group => KeyValuePair.Create(group, hits.Sort(groups[group]).ConvertAll(hit => hit.AsAsset()))));
        // Near matches stand in only when every group is empty. They go under Structures without a
        // look at their kind, and with no priority flags.
        if (sorted.Count == 0 && FindNearest(searchVal) is { Count: > 0 } nearest)
        {
            sorted.Add(AssetContainerType.Structures, nearest);
        }

        return sorted;
    }

    private static List<KestruneAsset> FindNearest(string query) =>
    [
        .. AnatomySearch.Instance.FindNearest(query).Select(found => found.Content).OfType<SearchContent>()
            .Select(content => new KestruneAsset(content.Type, content.System, content.ID, AppSearchPriority.None, "")),
    ];

    private static void AddNames(SearchHits hits, SearchTerm query)
    {
        ViewManager.instance.Find(query).ForEach(Add);
        ShareableContentManager.instance.Find(query).ForEach(Add);
        GenericLandmarkManager.Find(query).ForEach(Add);

        void Add(SearchHit named) => hits.Add(named.Content, named.Priority);
    }

    /// <summary>
    /// The guarded explore case must stay ahead of the plain one, which takes all the others: a
    /// bone's view goes to Landmarks, any other to MuscleDetails.
    /// </summary>
    private AssetContainerType? GroupOf(SearchContent found) => found.Type switch
    {
        AssetKind.Structure or AssetKind.Sense => AssetContainerType.Structures,
        AssetKind.Explore when ExploredOf(found.ID)?.IsOfBone == true => AssetContainerType.Landmarks,
        AssetKind.Explore => AssetContainerType.MuscleDetails,
        AssetKind.View => AssetContainerType.Views,
        AssetKind.UserItem or AssetKind.Notecard or AssetKind.Favorite or AssetKind.Tour => AssetContainerType.MyContent,
        AssetKind.CrossSection => AssetContainerType.CrossSections,
        AssetKind.Pathology => AssetContainerType.Pathologies,
        AssetKind.MuscleAction => AssetContainerType.MuscleActions,
        AssetKind.Quiz => AssetContainerType.Quizzes,
        _ => null,
    };

    private Explored? ExploredOf(string id)
    {
        // A stored null counts as an answer too, so a structure without an explore view is not
        // asked about again until the cache is cleared.
        if (!exploreViews.TryGetValue(id, out Explored? explored))
        {
            explored = !StructureManager.DoesStructureHaveExploreView(id) ? null : new Explored(
                new SearchContent(AssetKind.Explore, AssetKind.Explore, id),
                StructureManager.DoesStructureHaveLandmarks(id) ? AppSearchPriority.Landmark : AppSearchPriority.MuscleDetail,
                StructureManager.DoesStructureHaveExploreBone(id));
            exploreViews.Add(id, explored);
        }

        return explored;
    }

    private void AddExploreView(SearchHits hits, string id)
    {
        // Needs the structure in the scene with a mesh of its own; a group that only holds others
        // gets no hit.
        if (ExploredOf(id) is { } view && KestruneSceneManager.instance.GetStructureByID(id)?.Get<MeshRenderer>() is not null)
        {
            hits.Add(view.Content, view.Kind);
        }
    }

    private void AddStructures(SearchHits hits, string query)
    {
        var term = new SearchTerm(AnatomySearch.ModifySearchTerm(query)!);
        foreach (AnatomySearchResult found in AnatomySearch.Instance.Find(term))
        {
            if (found.Content is not { } content)
            {
                continue;
            }

            // Being called by the term counts as a full name match, whatever the ranking of the
            // search text would give.
            int byName = found.IsCalled(term)
                ? AppSearchPriority.AssetNameMatching
                : AppSearchPriority.OfName(term, found.searchTerm);
            // Flags from both languages are joined: a full name match with a Latin beginning gives
            // 1024 | 16 = 1040, ahead of 1024 for the name alone.
            hits.Add(content, byName | AppSearchPriority.OfLatin(term, found.latinSearchTerm));
            AddExploreView(hits, found.id);
            if (appSearchIDs.TryGetValue(found.id, out HashSet<Filed>? filed))
            {
                foreach (Filed linked in filed)
                {
                    // Linked content gets only the flag 4 from this, below any match by name, word
                    // or Latin.
                    hits.Add(linked.Content, AppSearchPriority.IDMatching);
                }
            }
        }
    }

    private void AddWords(SearchHits hits, SearchTerm query)
    {
        words ??= new SearchTexts(appSearchWords.Keys);
        // The index gives candidates only. OfWord decides, and a word ranked None skips the loop
        // over its content.
        foreach (int index in words.ThatMayHold(query))
        {
            (string word, List<Filed> filed) = appSearchWords.GetAt(index);
            int priority = AppSearchPriority.OfWord(query, word);
            for (int i = 0; priority != AppSearchPriority.None && i < filed.Count; i++)
            {
                SearchContent named = filed[i].Content;
                // The explore view follows only if Add returns true and the content is a
                // structure.
                if (hits.Add(named, priority, word) && named.Type == AssetKind.Structure)
                {
                    AddExploreView(hits, named.ID);
                }
            }
        }
    }

    private sealed record Filed(string Type, string System, string ID)
    {
        /// <summary>
        /// Worked out at the first read, not on filing, and then kept. A view that is not found by
        /// then keeps the type and ID it was filed with.
        /// </summary>
        private SearchContent? content;

        // Words name a view by its view ID and know nothing of its kind; it must still be one hit with its name's.
        public SearchContent Content => content ??= Type == AssetKind.View && ViewManager.instance.GetViewByID(ID) is { } view
            ? new SearchContent(ViewManager.SearchKindOf(view), System, view.EntryID!)
            : new SearchContent(Type, System, ID);
    }

    /// <param name="Kind">The flag that its hits carry.</param>
    private sealed record Explored(SearchContent Content, int Kind, bool IsOfBone);
}
