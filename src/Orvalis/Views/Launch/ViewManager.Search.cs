using Orvalis.Anatomy;
using Orvalis.Menus;
using Orvalis.Search;

namespace Orvalis.Views;

// What the content search and the info box ask about the views.
public partial class ViewManager
{
    /// <summary>The longest numbering before a view's name, as in "123. Heart".</summary>
    private const int MostDigits = 3;

    /// <summary>The names of each view and of its structures, as a search compares them. They hold for one language.</summary>
    private readonly Dictionary<QuickviewJSON, (string Name, string[] Structures)> searchNames = [];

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
    public List<KestruneAsset> Search(string searchVal)
    {
        var term = new SearchTerm(SearchText.Plain(searchVal));
        List<KestruneAsset> hits = [];

        // A lab activity is a card's way to a view that is found by itself.
        foreach (QuickviewJSON view in AllViews.Where(view => !view.IsLabActivity()))
        {
            SearchQuickview(view, term, hits);
        }

        return hits;
    }

    /// <summary>Hands the words by which views are found to the application's search.</summary>
    public IEnumerator LoadQuickviewAssociatedWords()
    {
        yield return Wait.Until(() => m_initialized);
        searchNames.Clear();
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

    private static KestruneAsset HitOn(QuickviewJSON view, string kind, int priority) => new()
    {
        type = kind,
        system = view.GetSystem() ?? "",
        id = view.EntryID!,
        priority = priority,
        matchingWord = "",
    };

    private void SearchQuickview(QuickviewJSON view, SearchTerm term, List<KestruneAsset> hits)
    {
        if (!searchNames.TryGetValue(view, out (string Name, string[] Structures) names))
        {
            IEnumerable<string> structures = view.fields.getAssociatedStructureContentfulEntryIDs()
                .Select(StructureManager.GetStructureNameByContentfulID).OfType<string>();
            names = (WithoutNumbering(SearchText.Plain(view.GetName() ?? "")), [.. structures.Select(SearchText.Plain)]);

            // After a change of language the structures have their new names a few frames later than the views.
            if (StructureManager.doneLoading)
            {
                searchNames[view] = names;
            }
        }

        if (AppSearchPriority.OfName(term, names.Name) is > 0 and var byName)
        {
            hits.Add(HitOn(view, SearchKindOf(view), byName));
            return;
        }

        string? kind = null;
        foreach (string structure in names.Structures)
        {
            if (AppSearchPriority.OfWord(term, structure) is > 0 and var byStructure)
            {
                hits.Add(HitOn(view, kind ??= SearchKindOf(view), byStructure));
            }
        }
    }
}
