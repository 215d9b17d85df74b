/*
 * Runs the index window: slides it in and out, turns typing into searches and shows what they
 * find. A change in the field starts a routine of AnatomySearch, which calls back into
 * FinishPerformSearch; that tells the filter the systems found and passes the rows on to
 * PopulateResults. Whether the window counts as open is kept apart from whether its stage is
 * active, since the stage stays on until the slide out has ended. OnFirstFrame connects the events
 * that drive all this.
 */
using Orvalis.Anatomy;
using Orvalis.InfoPanel;
using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.Search;

/// <summary>The index: a window that lists the structures whose names match what is typed, and goes to the chosen one.</summary>
public sealed class AnatomySearchScreen : ComponentSingleton<AnatomySearchScreen>
{
    public const string Category = "Anatomy Search aka Index";

    /// <summary>
    /// Text of the last search begun by typing, until PopulateResults empties it. While "rib" is
    /// still being looked for, "rib " starts no second search.
    /// </summary>
    private string lastQuery = "";
    private Routine? search;
    private Routine? closing;
    private bool isOpen;

    /// <summary>Holds the veil and the window, and is switched off while they are closed.</summary>
    public required SceneObject stage { get; init; }

    public required PopupBackdrop background { get; init; }

    public required SceneObject windowObj { get; init; }

    public required SearchField inputField { get; init; }

    public required AnatomyFilter filter { get; init; }

    public required AnatomySearchList list { get; init; }

    public required SceneObject nothingFound { get; init; }

    /// <summary>Says what to type, while the field is empty.</summary>
    public required SceneObject invitation { get; init; }

    /// <summary>Where the filter hangs on a phone on its side.</summary>
    public required SceneObject leftLayoutSection { get; init; }

    /// <summary>Holds field, filter and list.</summary>
    public required SceneObject rightLayoutSection { get; init; }

    public IReadOnlyList<AnatomySearchResult> currentResults => list.Results;

    public ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    /// <summary>False from the start of its way out, so that the button that closed it can open it again at once.</summary>
    public bool IsOpen() => isOpen;

    public void Open()
    {
        if (isOpen)
        {
            return;
        }

        // Left running, this routine would wait for the new slide to end and then switch off the
        // window just opened again.
        closing?.Stop();
        isOpen = true;
        stage.SetActive(true);
        UpdateFromRotation(OrientationManager.IsLandscape);
        // Opened again on its way out, the window turns round where it is. Otherwise it comes in
        // from the right, while Close sends it off to the left.
        Slide(animation.IsPlaying ? windowObj.Rect.AnchoredPosition.X : ScalingManager.ScaledScreenWidth, 0);
        // Close leaves the text in the field, but scene or body may have changed since. Works only
        // once isOpen is set.
        Refresh();
        StartRoutine(AnatomySearch.Instance.GetReadyForErrors());

        // Not after the slide: whoever begins to type at once must not lose the first letters.
        inputField.TakeCaret();
    }

    public void Close()
    {
        if (!isOpen)
        {
            return;
        }

        // Set before Slide, which reads it to choose whether the veil fades in or out and whether
        // the stage takes input.
        isOpen = false;
        search?.Stop();
        Focus.Clear();
        Slide(windowObj.Rect.AnchoredPosition.X, -ScalingManager.ScaledScreenWidth);
        // Must follow Slide: the routine waits only while the clip plays, and would otherwise
        // switch the stage off too early.
        closing = StartRoutine(SwitchOffWhenOut());
        SystemsTray.instance?.DetermineActiveState();
        UIBarManager.instance?.searchToggle.TurnOff();
        BottomBarIPhone.instance?.UpdateButtonAvailability(force: false);
    }

    public void CloseOnCancel()
    {
        KestruneAnalyticsWrapper.doEventHit(Category, "Cancel search");
        Close();
    }

    public void ClearButton()
    {
        inputField.Text = "";
        inputField.TakeCaret();
        KestruneAnalyticsWrapper.doEventHit(Category, "Clear search results");
    }

    public void Refresh()
    {
        if (isOpen && inputField.Text.Trim() != "")
        {
            PerformSearch();
        }
    }

    public void OnQueryWasChanged(string text)
    {
        filter.Owner.SetActive(text != "");
        if (text.Trim() == "")
        {
            // Otherwise the results for letters just deleted would still arrive and fill the list
            // under an empty field.
            search?.Stop();
            PopulateResults([]);
        }
        else if (text.Trim() != lastQuery.Trim())
        {
            PerformSearch();
            lastQuery = text;
        }
    }

    /// <summary>The results of an earlier text that are still on their way are dropped.</summary>
    public void PerformSearch()
    {
        search?.Stop();
        // Null asks for unfiltered results; FinishPerformSearch narrows them once the filter knows
        // which systems there are.
        search = StartRoutine(AnatomySearch.Instance.PerformSearchCoroutine(inputField.Text, null));
    }

    public void FinishPerformSearch(List<AnatomySearchResult> results, List<string> availableSystems)
    {
        filter.UpdateAvailableFilters(availableSystems);
        PopulateResults(filter.GetActiveFilters() is { } lit
            ? AnatomySearch.Instance.UpdateSearchResultsWithFilters(lit, false)
            : results);
    }

    public void UpdateSearchWithFilters()
    {
        if (inputField.Text.Trim() != "")
        {
            PopulateResults(AnatomySearch.Instance.UpdateSearchResultsWithFilters(filter.GetActiveFilters(), false));
        }
    }

    public void PopulateResults(List<AnatomySearchResult> results)
    {
        lastQuery = "";
        // Structures without systems are dropped, so currentResults can be shorter than what was
        // found. Both notices count what is left and must be set afterwards: with no rows, an
        // empty field shows the invitation and "xyz" shows nothingFound; with rows, both are
        // hidden.
        list.Show(results.FindAll(result => result.systems is not null));
        invitation.SetActive(currentResults.Count == 0 && inputField.Text.Trim() == "");
        nothingFound.SetActive(currentResults.Count == 0 && !invitation.IsActive);
    }

    public void UpdateFromRotation(bool isLandscape)
    {
        bool isPhone = UniversalAppMaster.IsIPhone();
        if (isPhone)
        {
            // The bar stays in front, at the bottom or at the right edge.
            Rect insets = SetCanvasBounds.instance.GetScaledSafeAreaOffsets();
            windowObj.Require<RowLayout>().Padding =
                new Edges(insets.X, insets.Height, Math.Max(insets.Width, InfoBoxMargins.Right), InfoBoxMargins.Bottom);
        }
        else
        {
            stage.Rect.Stretch(
                top: MainMenuScreen.instance.GetBottomBarHeight(), bottom: UIBarManager.instance!.Owner.Rect.Height);
        }

        windowObj.Rect.Width = Math.Min(isPhone ? float.MaxValue : Sizes.ListWindowWidth, ScalingManager.ScaledScreenWidth);
        UpdateFilter(asColumn: isPhone && isLandscape);
        // The padding, the width and the filter's place have just changed, so the layout is
        // settled before FillView fits the rows to the list's height.
        windowObj.Rect.LayOutNow();
        list.FillView();
    }

    protected override void OnFirstFrame()
    {
        inputField.ValueChanged += OnQueryWasChanged;
        inputField.Submitted += _ => StartRoutine(TakeFirstResult());
        inputField.clearButton.OnClick(ClearButton);
        background.Clicked += CloseOnCancel;
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        ViewManager.instance.onPrepareForNewView += Close;
        Theme.Changed += theme => Themed.Apply(Owner, theme);
        UniversalAppMaster.appSettingFontSizeChangeEvent += Refresh;

        // The top bar stays within reach, and with it undo and the choice of the body.
        BodyHighlightManager.instance.onVisibilityChange += FollowBody;
        // Structures unique to the other body are left out of the results, so a change of body
        // needs a new search, where a change of visibility only redraws rows.
        GenderController.instance.genderChangeEvent += _ => Refresh();
        // Without a content list, null != true holds, so a missing one counts as closed and the
        // keys still work.
        windowObj.Add(new ListKeys([inputField.Owner, list.scrollElementsContent.Owner, filter.Owner], list.scroll, () =>
            isOpen && !MainMenuScreen.instance.IsOpen() && OrvalisContentDrivenListManager.instance?.IsScreenOpen() != true));
        stage.SetActive(false);
        AnatomySearch.Instance.Initialize();
    }

    private void FollowBody()
    {
        foreach (AnatomySearchElement row in isOpen ? list.Rows : [])
        {
            row.UpdateDisplay();
        }
    }

    private void UpdateFilter(bool asColumn)
    {
        filter.Owner.SetParent(asColumn ? leftLayoutSection : rightLayoutSection, keepWorldPlacement: false);
        if (asColumn)
        {
            filter.SwitchToVerticalLayout();
        }
        else
        {
            filter.Owner.SiblingIndex = 1;
            filter.SwitchToHorizontalLayout();
        }
    }

    private void Slide(float from, float to)
    {
        stage.GetOrAdd<CanvasGroup>().Interactable = isOpen;
        CanvasGroup veil = background.Owner.Require<CanvasGroup>();
        animation.Clear();
        animation.SetCurve(windowObj.Rect, CanvasProperties.AnchoredX, PopupWindow.SlideCurve(from, to));
        animation.EaseTo(veil, CanvasProperties.GroupAlpha, isOpen ? 1 : 0, PopupWindow.SlideSeconds);
        // Puts the window at its starting place at once, before the clip begins to play.
        animation.Sample(0);
        animation.Play();
    }

    private IEnumerator SwitchOffWhenOut()
    {
        yield return Wait.While(() => animation.IsPlaying);
        stage.SetActive(false);
    }

    /// <summary>
    /// Return can come before the results do. The search field is read anew at each check, so a
    /// search started meanwhile is waited for too, and isOpen is asked afterwards because the
    /// window may have closed during the wait.
    /// </summary>
    private IEnumerator TakeFirstResult()
    {
        yield return Wait.While(() => search is { IsRunning: true });
        if (isOpen && currentResults is [var first, ..])
        {
            AnatomySearchElement.Choose(first);
        }
        else if (isOpen)
        {
            inputField.TakeCaret();
        }
    }
}
