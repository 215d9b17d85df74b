using Orvalis.Anatomy;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.Search;

/// <summary>Finds structures by their names and Latin names, for the index window and for the content search.</summary>
public sealed class AnatomySearch
{
    private static AnatomySearch? _instance;

    private List<AnatomySearchResult> allResults = [];
    private List<AnatomySearchResult> currentResults = [];
    private SearchTexts names = new([]);
    private Routine? loading;
    private bool initialized;
    private string sortedForGender = "";

    static AnatomySearch() => World.Cleared += () => _instance = null;

    public static AnatomySearch Instance => _instance ??= new();

    /// <summary>The form in which names are compared. The extra form exists only in German.</summary>
    public static string? ModifySearchTerm(string term, bool isExtraSearchTerm = false) => isExtraSearchTerm
        ? SearchText.FoldShort(term, LocalizationManager.Language)
        : SearchText.Fold(term, LocalizationManager.Language);

    /// <summary>Builds the list once the start is over. Until then searches find nothing.</summary>
    public void Initialize() => loading ??= UniversalAppMaster.instance.StartRoutine(LoadAllResults());

    public bool IsInitialized() => initialized;

    /// <param name="availableFilters">The systems of all that matches, whatever the filters.</param>
    /// <param name="fromContentSearch">Nothing is left out for belonging to another scene or to the other body.</param>
    public List<AnatomySearchResult> PerformSearch(string searchTerm, List<string>? filters, out List<string> availableFilters,
        bool fromContentSearch)
    {
        string scene = KestruneSceneManager.instance.GetLatestScene();
        var term = new SearchTerm(ModifySearchTerm(searchTerm)!);
        List<AnatomySearchResult> found = AnatomyRanking.Rank(ThatMayMatch(term), term);
        found = found.Count > 0 ? found : FindByLandmark(searchTerm);
        found = found.Count > 0 ? found : FindNearest(searchTerm);
        if (!fromContentSearch)
        {
            found.RemoveAll(result => result.scene != scene || (result.uniqueToGender && IsOfOtherBody(result)));
            currentResults = found;
        }

        availableFilters = [.. found.Where(result => result.systems is [not ("" or "none"), ..])
            .SelectMany(result => result.systems!).Distinct()];
        return fromContentSearch ? found : UpdateSearchResultsWithFilters(filters, fromContentSearch);
    }

    /// <summary>All that match, in alphabetical order: for whoever ranks them in another way.</summary>
    public List<AnatomySearchResult> Find(SearchTerm term) =>
        ThatMayMatch(term).FindAll(result => AnatomyRanking.IsMatch(result, term));

    /// <summary>For what nothing matches. The nearest comes first.</summary>
    public List<AnatomySearchResult> FindNearest(string searchTerm)
    {
        PutCurrentBodyFirst();
        return NearestNames.Find(ModifySearchTerm(searchTerm)!, LocalizationManager.Language, allResults, names);
    }

    /// <summary>Reads, aside, what the first word that no name holds is looked for in.</summary>
    public IEnumerator GetReadyForErrors()
    {
        yield return ViewManager.instance.ReadExploreViewsAhead();
        PutCurrentBodyFirst();
        SearchTexts texts = names;
        yield return Background.Run(() => texts.Spelling);
        GenericLandmarkManager.ListSearchables();
    }

    /// <summary>Searches at the end of this frame, and hands the results to the index window in the next.</summary>
    public IEnumerator PerformSearchCoroutine(string searchTerm, List<string>? filters)
    {
        yield return Wait.EndOfFrame;
        List<AnatomySearchResult> results =
            PerformSearch(searchTerm, filters, out List<string> systems, fromContentSearch: false);
        yield return null;
        AnatomySearchScreen.instance?.FinishPerformSearch(results, systems);
    }

    /// <summary>The window's last results, of those systems only. A close-up model knows no filters.</summary>
    public List<AnatomySearchResult> UpdateSearchResultsWithFilters(List<string>? filters, bool fromContentSearch) =>
        fromContentSearch || filters is null || !KestruneSceneManager.instance.OnlyDefaultScenesLoaded()
            ? currentResults
            : currentResults.FindAll(result => result.systems?.Exists(filters.Contains) == true);

    public void LanguageChange()
    {
        if (initialized)
        {
            ReadStructures();
        }
    }

    private static bool IsOfOtherBody(AnatomySearchResult result) =>
        result.IsOfBody && GenderController.instance.GetBodyOfObject(result.id) == GenderController.instance.OtherGender;

    // "adductor tubercle" is no structure, but leads to the femur. The bones of the landmark that is called so most exactly come first.
    private List<AnatomySearchResult> FindByLandmark(string searchTerm)
    {
        PutCurrentBodyFirst();
        ILookup<QuickviewJSON, AnatomySearchResult>? explored = null;
        return
        [
            .. GenericLandmarkManager.Search(searchTerm).OrderByDescending(landmark => landmark.priority)
                .SelectMany(landmark => (explored ??= ByExploreView())[StructureManager.GetStructureExploreView(landmark.id)!])
                .Distinct(),
        ];
    }

    private ILookup<QuickviewJSON, AnatomySearchResult> ByExploreView() =>
        allResults.Where(result => StructureManager.DoesStructureHaveExploreBone(result.id))
            .ToLookup(result => StructureManager.GetStructureExploreView(result.id)!);

    private List<AnatomySearchResult> ThatMayMatch(SearchTerm term)
    {
        PutCurrentBodyFirst();
        return names.ThatMayHold(term).ConvertAll(index => allResults[index]);
    }

    private IEnumerator LoadAllResults()
    {
        yield return SystemLoader.UntilBodyIsInSight;
        yield return Wait.Until(() => StructureManager.doneLoading);
        ReadStructures();
        initialized = true;
    }

    private void ReadStructures()
    {
        (string language, string scene) = (LocalizationManager.Language, AppDataRootManager.GetDefaultSceneName());
        List<string> ids = [.. StructureManager.GetAllStructureIDs()];
        allResults =
        [
            .. ids.Select(id => new AnatomySearchResult(StructureManager.Find(id)!, language, scene)
            {
                WholeID = UtilityFunctions.getID(KestruneSceneManager.instance.GetStructureByID(id)?.Parent),
            }).OrderBy(result => result.searchTerm, SearchText.Order),
        ];
        sortedForGender = "";
    }

    // Most bones are there once for each body, under one name. The one that is showing is the one that is meant.
    private void PutCurrentBodyFirst()
    {
        if (sortedForGender == GenderController.instance.m_gender)
        {
            return;
        }

        sortedForGender = GenderController.instance.m_gender;
        for (int i = 1; i < allResults.Count; i++)
        {
            if (allResults[i - 1].searchTerm == allResults[i].searchTerm && IsOfOtherBody(allResults[i - 1]))
            {
                allResults.Reverse(i - 1, 2);
            }
        }

        names = new SearchTexts(allResults.ConvertAll(result => result.AllTerms));
    }
}
