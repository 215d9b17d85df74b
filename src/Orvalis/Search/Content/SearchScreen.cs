using Orvalis.Accounts;
using Orvalis.Input;
using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.Search;

/// <summary>The screen that searches all content. While nothing is typed it offers links into the main menu.</summary>
public sealed class SearchScreen : SearchScreenBase
{
    private string lastQuery = "";
    private string savedQuery = "";
    private bool isReady;

    public static SearchScreen? instance
    {
        get => field.OrNull();
        private set;
    }

    public required SearchField input { get; init; }

    public required MenuSelector menuLinks { get; init; }

    public required SceneObject nothingFound { get; init; }

    /// <summary>Whether it is on its way out, or has gone.</summary>
    public bool IsLeaving { get; private set; }

    protected override bool OpensContainers => false;

    protected override bool IsInFront => IsOpen() && !IsLeaving && StructureSearchScreen.instance?.IsOpen() != true;

    protected override SceneObject[] Stops => [input.Owner, menuLinks.Owner, scrollContent];

    /// <summary>Whether a trimmed query starts a search. In Japanese and Chinese one character is a word.</summary>
    public static bool QueryChange(string query, string last) =>
        query != last && query.Length > (LocalizationManager.Language is Languages.Japanese or Languages.Chinese ? 0 : 1);

    public override void AnimateIn()
    {
        IsLeaving = false;
        base.AnimateIn();
        SlidingAlertManager.instance.CloseAlertsFromMenuIfNeeded();
        UIBarManager.instance?.UpdateNotesAndDraw();
        AssetStoreAnalytics.changeScreen("Content Search");
        UpdateFromRotation();
        StopAllRoutines();
        StartRoutine(GetReady());
        StartRoutine(CoverBody());

        // A single letter that was left in the field searches nothing, and then the links are what there is to see.
        menuLinks.Open();
        nothingFound.SetActive(false);

        // Not after the slide: whoever begins to type at once must not lose the first letters.
        lastQuery = "";
        input.SetWithoutNotify(savedQuery);
        OnQueryWasChanged(savedQuery);
        input.TakeCaret();
    }

    public override void AnimateOut()
    {
        if (!IsOpen() || IsLeaving)
        {
            return;
        }

        IsLeaving = true;
        savedQuery = input.Text;
        Focus.Clear();
        StructureSearchScreen.instance?.AnimateOut();
        if (!MainMenuScreen.instance.IsOpen())
        {
            ObjectInspectionCamera.instance.mainCamera.Enabled = true;
            guiMenu.instance.GoToScreenAnalytics();
        }

        base.AnimateOut();
    }

    public void CancelButton()
    {
        KestruneAnalyticsWrapper.doEventHit(Category, "Cancel search");
        AnimateOut();
    }

    public void ClearSearch()
    {
        KestruneAnalyticsWrapper.doEventHit(Category, "Clear search results");
        input.Text = "";
        input.TakeCaret();
    }

    public void OnQueryWasChanged(string query)
    {
        if (QueryChange(query.Trim(), lastQuery.Trim()))
        {
            lastQuery = query;
            AppSearchManager.Instance.PerformSearch(query);
        }
        else if (query.Trim() == "")
        {
            (lastQuery, savedQuery) = (query, "");
            SetWithContents(null, animate: false);
            nothingFound.SetActive(false);
            menuLinks.Open();
        }
    }

    /// <summary>From the top, except that the search with which the screen reopens is where it was left.</summary>
    public void ShowResults(List<AssetContainer> containers)
    {
        menuLinks.Close();
        rememberedState.lastScrollPos = savedQuery == lastQuery ? rememberedState.lastScrollPos : 1;
        savedQuery = "";
        SetWithContents(containers, animate: false);
        nothingFound.SetActive(containers.Count == 0);
    }

    protected override void OnAttached() => instance = this;

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        input.ValueChanged += OnQueryWasChanged;
        input.Submitted += _ => StartRoutine(TakeFirstResult());
        input.clearButton.OnClick(ClearSearch);
        ShareableContentManager.instance.onSortContent += SearchAgain;
        ViewManager.instance.onPrepareForNewView += () =>
        {
            if (IsOpen() && !IsLeaving)
            {
                KestruneAnalyticsWrapper.doEventHit(Category, "Search: Views");
                AnimateOut();
            }
        };
    }

    protected override void MoveScreenOut()
    {
        SetWithContents(null, animate: false);
        base.MoveScreenOut();
        guiMenu.instance.UpdateButtonAvailability();
    }

    // The field gives up its caret once it has told of the key.
    private IEnumerator TakeFirstResult()
    {
        yield return null;
        if (!IsLeaving && elements is [{ container.contents: [var first, ..] }, ..])
        {
            first.OnClick();
        }
        else
        {
            input.TakeCaret();
        }
    }

    // One of the user's items can be deleted among the results, and a synchronisation can take it away meanwhile.
    private void SearchAgain()
    {
        if (IsOpen() && !IsLeaving && lastQuery.Trim() != "")
        {
            savedQuery = lastQuery;
            AppSearchManager.Instance.PerformSearch(lastQuery);
        }
    }

    // The first search reads and compiles much. Done while nothing moves and nothing is typed yet, it is not felt.
    private IEnumerator GetReady()
    {
        if (isReady)
        {
            yield break;
        }

        yield return ViewManager.instance.ReadExploreViewsAhead();
        yield return Wait.While(IsAnimating);
        isReady = true;
        if (input.Text == "" && LocalizationManager.Text("structures") is [var first, ..])
        {
            var groups = AppSearchManager.Instance.Search(first.ToString());
            SetWithContents(AssetFactory.ConvertSearchContent(groups), animate: false);
            SetWithContents(null, animate: false);
        }
    }

    // What the screen covers need not be drawn.
    private IEnumerator CoverBody()
    {
        yield return Wait.While(IsAnimating);
        ObjectInspectionCamera.instance.mainCamera.Enabled &= IsLeaving;
    }
}
