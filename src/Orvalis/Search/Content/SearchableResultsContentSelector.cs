/*
 * Puts a search field above a list of the main menu and shows the groups that match what is typed.
 * Template builds the list and ties the field to Search. InitializeSelector keeps a full copy of
 * the groups, and each search starts again from that copy, so deleting a letter brings groups
 * back. Arrange decides which groups stay and in what order, and Search then applies this to the
 * elements and the scroll position.
 */
using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.Search;

/// <summary>A list of the main menu whose groups stand in alphabetical order, with a field that narrows them.</summary>
public sealed class SearchableResultsContentSelector : ResultsContentSelector
{
    private const float BarHeight = SearchField.Height + (2 * Space.Medium);

    /// <summary>
    /// All groups, whether shown or not. Search reorders childElements but leaves this list alone.
    /// </summary>
    private List<ResultsSelectorElement> childElementsMaster = [];
    private SceneObject nothingFound = null!;

    public SearchField inputField { get; private set; } = null!;

    public static SceneObject Template()
    {
        SceneObject list = Template<SearchableResultsContentSelector, ResultsSelectorElement>(
            ContainerTemplates.Grid<GridAssetContainerElement>, ContainerTemplates.Row<SingleRowAssetContainerElement>);
        var selector = list.Require<SearchableResultsContentSelector>();
        // The bar lies over the top of the list, so the viewport begins below it and the notice
        // moves down by the same height.
        selector.scrollRect.Viewport.Stretch(top: BarHeight);
        selector.nothingFound = SearchField.AddNothingFound(list);
        selector.nothingFound.Rect.AnchoredPosition -= new Vector2(0, BarHeight);
        float side = UniversalAppMaster.IsIPad() ? ContainerTemplates.SideMargin(0) : Space.Large;
        SceneObject bar = list.Row("Search Bar", padding: new Edges(side, 0)).AlongTop(BarHeight);
        SearchField field = selector.inputField = SearchField.AddTo(bar, "label_search");
        field.ValueChanged += selector.Search;
        field.EditEnded += _ => selector.OnEndSearchbarInteraction();
        field.clearButton.OnClick(selector.ClearButton);
        return list;
    }

    /// <summary>
    /// The groups that a text finds: by the beginning of their title, by the rest of it, by their views' names, by their views'
    /// words. Equal ones, and all of them for an empty text, stand in alphabetical order.
    /// </summary>
    public static List<T> Arrange<T>(IEnumerable<(T Group, string Title, IndexSearchResult[] Views)> groups, string text,
        string language)
    {
        string folded = SearchText.Fold(text, language);
        var term = new SearchTerm(folded, language);
        bool Holds(string other) => term.Rank(other, 1, 1, 1) > 0;
        // The arms are tried in order. An empty text puts each group in pass 1, so that only the
        // alphabet orders them. For other texts a group without views is dropped, even if its
        // title matches. A title that is or begins with the text gives 1, one that holds it
        // further in 2, a view's name 3, an associated word 4, and 0 drops the group.
        int PassOf(string title, IndexSearchResult[] views) =>
            term.Rank(SearchText.Fold(title, language), whole: 1, beginning: 1, inside: 2) switch
            {
                _ when folded == "" => 1,
                _ when views.Length == 0 => 0,
                > 0 and var pass => pass,
                _ when views.Any(view => view.Names.Any(Holds)) => 3,
                _ => views.Any(view => view.AssociatedWords.Any(Holds)) ? 4 : 0,
            };

        // Matching uses the whole title, ordering the shortened one: in German "Musculus biceps
        // brachii" is sorted as "biceps brachii".
        return
        [
            .. groups.Select(group => (group.Group, group.Title, Pass: PassOf(group.Title, group.Views)))
                .Where(group => group.Pass > 0)
                .OrderBy(group => group.Pass)
                .ThenBy(group => SortTitle(group.Title, language), SearchText.OrderOf(language))
                .Select(group => group.Group),
        ];
    }

    public override void InitializeSelector(MenuNode node, bool waitAnimation)
    {
        base.InitializeSelector(node, waitAnimation);
        // The copy is taken after the base has set up the node, and before ClearButton, whose
        // search reads it.
        childElementsMaster = [.. Results];
        ClearButton();
    }

    public void Search(string text)
    {
        string language = LocalizationManager.Language;
        // OfType leaves out ids for which no QuickviewJSON comes back, null included.
        IndexSearchResult[] ViewsOf(ResultsSelectorElement group) =>
        [
            .. group.GetQuickviewIdsFromContainer().Select(ViewManager.instance.GetViewByID).OfType<QuickviewJSON>()
                .Select(view => IndexSearchResult.Of(view, language)),
        ];

        List<ResultsSelectorElement> shown = Arrange(
            childElementsMaster.Select(group => (group, LocalizationManager.Text(group.m_mNode.TitleKey), ViewsOf(group))),
            text, language);
        childElementsMaster.ForEach(group => group.Owner.SetActive(group.Active = shown.Contains(group)));
        nothingFound.SetActive(shown.Count == 0);
        // The shown groups go to the front in their new order and the hidden ones stay behind
        // them: with A, B, C, D and the result D, B the list becomes D, B, A, C.
        childElements.RemoveAll(shown.Contains);
        childElements.InsertRange(0, shown);
        // Sending each to the end in turn leaves the scene objects in the same order as the
        // result.
        shown.ForEach(group => group.Owner.MoveToLast());
        // A list that is still gliding would otherwise move on from the top, which is 1.
        scrollRect.StopMovement();
        m_mNode.ScrollPosition = m_mNode.ScrollPosition with { Y = 1 };
        UpdateDisplay(animate: false, fromRotation: false);
    }

    public void ClearButton()
    {
        // Set silently, since ValueChanged would run Search a second time.
        inputField.SetWithoutNotify("");
        Search("");
    }

    public override void LanguageChange()
    {
        if (!IsAvailable)
        {
            ClearButton();
        }
    }

    // Nearly every muscle's German name begins alike, which is no help in finding it.
    private static string SortTitle(string title, string language) =>
        language == Languages.German && title.Split(' ', 2) is ["Musculus" or "Musculi", var rest] ? rest : title;

    /// <summary>
    /// The English title keeps the event's name the same in all languages.
    /// </summary>
    private void OnEndSearchbarInteraction() =>
        KestruneAnalyticsWrapper.doEventHit(
            "Menu", LocalizationManager.instance.GetEnglishTextForHash(m_mNode.TitleKey) + " Search");
}
