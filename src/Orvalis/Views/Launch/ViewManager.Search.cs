using Orvalis.Anatomy;
using Orvalis.Menus;
using Orvalis.Search;

namespace Orvalis.Views;

// What the content search and the info box ask about the views.
public partial class ViewManager
{
    /// <summary>The longest numbering before a view's name, as in "123. Heart".</summary>
    private const int MostDigits = 3;

    // As a search compares them, for one language. Absent until one asks, and after a change.
    private List<Searchable>? searchables;
    private SearchTexts searchTexts = new([]);

    /// <summary>One of <see cref="AssetKind"/>: the group of results that a view belongs in.</summary>
    public static string SearchKindOf(QuickviewJSON view) => view switch
    {
        _ when view.IsQuiz() => AssetKind.Quiz,
        _ when view.IsCrossSection() => AssetKind.CrossSection,
        _ => view.GetStringValue("contentSearchContainerType") switch
        {
            "muscle_actions" => AssetKind.MuscleAction,
            "pathology" => AssetKind.Pathology,
            _ => AssetKind.View,
        },
    };

    /// <summary>One hit for a view whose name matches; else one for each matching structure that it is about.</summary>
    public List<KestruneAsset> Search(string searchVal) =>
        Find(new SearchTerm(SearchText.Plain(searchVal))).ConvertAll(hit => hit.AsAsset());

    /// <inheritdoc cref="Search"/>
    public List<SearchHit> Find(SearchTerm term)
    {
        List<Searchable> views = searchables ?? ListSearchables();
        List<SearchHit> hits = [];
        foreach (int index in searchTexts.ThatMayHold(term))
        {
            AddHits(views[index], term, hits);
        }

        return hits;
    }

    /// <summary>Hands the words by which views are found to the application's search.</summary>
    public IEnumerator LoadQuickviewAssociatedWords()
    {
        yield return Wait.Until(() => m_initialized);
        searchables = null;
        foreach (QuickviewJSON view in AllViews)
        {
            string? words = view.fields.associatedWords?.ReturnStringForLocale(LocalizationManager.Language);
            foreach (string word in SearchText.WordsIn(words))
            {
                AppSearchManager.Instance.AddWord(word, AssetKind.View, view.GetSystem() ?? "", view.GetViewID()!);
            }
        }
    }

    /// <summary>Reads the structures' own views on another thread. A search asks about hundreds of them at once.</summary>
    public IEnumerator ReadExploreViewsAhead()
    {
        List<string> missing =
        [
            .. StructureManager.GetAllStructureIDs().Select(id => StructureManager.Find(id)!.fields.exploreView?.getLinkEntryID())
                .OfType<string>().Distinct().Where(id => !m_exploreViews.ContainsKey(id)),
        ];
        Pending<List<QuickviewJSON?>> reading = Background.Run(() => missing.ConvertAll(ReadWithLandmarks));
        yield return reading;
        foreach ((string id, QuickviewJSON? view) in missing.Zip(reading.Result ?? []).Where(pair => pair.Second is not null))
        {
            m_exploreViews.TryAdd(id, view!);
        }
    }

    public bool DoesCurrentViewHaveRelatedContent() =>
        GetActiveSubviewParent()?.HasRelatedContent() == true || GetCurrentActiveView()?.HasRelatedContent() == true;

    /// <summary>That of the view above first, then the active view's own; none without links. An item may come twice.</summary>
    public List<ContentfulEntryJSON>? GetCurrentRelatedContent()
    {
        if (!DoesCurrentViewHaveRelatedContent())
        {
            return null;
        }

        List<ContentfulEntryJSON> related = [.. (GetActiveSubviewParent()?.GetRelatedContentIDs() ?? [])
            .Select(FindRelatedContent).OfType<ContentfulEntryJSON>()];
        foreach (string id in GetCurrentActiveView()!.GetRelatedContentIDs())
        {
            if (FindRelatedContent(id) is { } item)
            {
                related.Add(item);
            }
            else
            {
                Log.Once(LogLevel.Warning, "Missing link: " + id);
            }
        }

        return related;
    }

    /// <summary>The movie or, failing that, the view that a link leads to.</summary>
    public ContentfulEntryJSON? FindRelatedContent(string entryID) =>
        (ContentfulEntryJSON?)AnimationsLoader.instance?.GetAnimationByContentfulID(entryID) ?? GetViewByID(entryID);

    public bool HasTrackedObjectCenter() => IsExploreView();

    /// <summary>Its own, or the first below it.</summary>
    public MeshRenderer? GetTrackedObjectRenderer() => GetTrackedObject()?.GetInChildren<MeshRenderer>();

    public Vector3 GetTrackedObjectCenter() => GetTrackedObjectRenderer()?.Bounds.Center ?? Vector3.Zero;

    private static QuickviewJSON? ReadWithLandmarks(string entryID)
    {
        QuickviewJSON? view = QuickviewJSON.Load(ContentPaths.ExploreView(entryID));
        view?.GetLandmarks();
        view?.GetSubviews()?.ForEach(subview => subview.GetLandmarks());
        return view;
    }

    private static string WithoutNumbering(string name)
    {
        if (name.IndexOf('.') is < 0 or > MostDigits)
        {
            return name;
        }

        name = name[Math.Min(2, name.Length)..].Trim();
        return name.StartsWith('.') ? name[1..].Trim() : name;
    }

    private static void AddHits(Searchable found, SearchTerm term, List<SearchHit> hits)
    {
        if (AppSearchPriority.OfName(term, found.Name) is > 0 and var byName)
        {
            hits.Add(new SearchHit(found.Content) { Priority = byName });
            return;
        }

        foreach (string structure in found.Structures)
        {
            if (AppSearchPriority.OfWord(term, structure) is > 0 and var byStructure)
            {
                hits.Add(new SearchHit(found.Content) { Priority = byStructure });
            }
        }
    }

    private List<Searchable> ListSearchables()
    {
        // A lab activity is a card's way to a view that is found by itself.
        List<Searchable> views = [.. AllViews.Where(view => !view.IsLabActivity()).Select(view => new Searchable(
            new SearchContent(SearchKindOf(view), view.GetSystem() ?? "", view.EntryID!),
            WithoutNumbering(SearchText.Plain(view.GetName() ?? "")),
            [.. view.fields.getAssociatedStructureContentfulEntryIDs()
                .Select(StructureManager.GetStructureNameByContentfulID).OfType<string>().Select(SearchText.Plain)]))];
        searchTexts = new SearchTexts(views.ConvertAll(view => string.Join('\n', [view.Name, .. view.Structures])));

        // After a change of language the structures have their new names a few frames later than the views.
        searchables = StructureManager.doneLoading ? views : null;
        return views;
    }

    private sealed record Searchable(SearchContent Content, string Name, string[] Structures);
}
