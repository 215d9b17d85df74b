using System.Text.Json.Nodes;
using Orvalis.Anatomy;

namespace Orvalis.Views;

/// <summary>The views that the user has visited, oldest first, and the place among them that back and forward move.</summary>
public sealed class ViewSeries
{
    /// <summary>Older ones go, but for those that hold work.</summary>
    private const int MostVisited = 100, MostCharacters = 50_000_000;

    private readonly List<ViewSeriesData> m_viewList = [];
    private int m_currentIndex = -1;

    /// <summary>The entry that is being launched again, and so must not be added again.</summary>
    private ViewSeriesData? reopening;

    /// <summary>None after the series has changed.</summary>
    private string? viewsAroundAsText;

    /// <summary>The view manager must exist.</summary>
    public ViewSeries()
    {
        ViewManager.instance.onInitializeQuickview += OnInitializeQuickview;
        ViewManager.instance.onFinishLaunchQuickview += OnFinishLaunchQuickview;
    }

    public delegate void OnFinishUpdateViewSeries(string saveData);

    /// <summary>The current entry has been brought up to date; with its JSON text.</summary>
    public event OnFinishUpdateViewSeries? onFinishUpdateViewSeries;

    /// <summary>-1 until the first view has been opened.</summary>
    public int currentIndex => m_currentIndex;

    public QuickviewJSON? currentQuickview => RequireCurrent()?.quickview;

    /// <summary>None for a view without subviews.</summary>
    public QuickviewJSON? currentSubview =>
        currentQuickview is { } view && view.HasSubviews() ? view.GetSubviewAtIndex(view.GetFirstSubviewIndex()) : null;

    /// <summary>What resuming needs besides the current entry. It changes only with the series.</summary>
    public string ViewsAroundAsText => viewsAroundAsText ??=
        new ViewsAround([.. m_viewList.Take(m_currentIndex)], [.. m_viewList.Skip(m_currentIndex + 1)]).ToText();

    private bool IsFull =>
        m_viewList.Count >= MostVisited || m_viewList.Sum(entry => (long)entry.StoredText.Length) > MostCharacters;

    private ViewSeriesData? Current => GetQuickviewAtIndex(m_currentIndex);

    public JsonObject? GetCurrentViewAsJSONObject() => RequireCurrent()?.ConvertToJSONObject();

    public ViewSeriesData? GetQuickviewAtIndex(int i) => m_viewList.ElementAtOrDefault(i);

    [Promised]
    public ViewSeriesData? GetPreviousViewSeriesData() => GetQuickviewAtIndex(m_currentIndex - 1);

    [Promised]
    public ViewSeriesData? GetNextViewSeriesData() => GetQuickviewAtIndex(m_currentIndex + 1);

    public bool HasPreviousView() => m_currentIndex > 0;

    public bool HasNextView() => m_currentIndex < m_viewList.Count - 1;

    /// <summary>Asks for that very record, not for a copy of it.</summary>
    [Promised]
    public bool ContainsParentQuickview(QuickviewJSON? parentQuickview) =>
        m_viewList.Exists(entry => ReferenceEquals(entry.quickview, parentQuickview));

    /// <summary>Moves the place without launching anything.</summary>
    public QuickviewJSON? SetCurrentView(int index)
    {
        if (GetQuickviewAtIndex(index) is null)
        {
            Log.Error($"Cannot set current view: View index: {index} OOB");
            return null;
        }

        MoveTo(index);
        return currentQuickview;
    }

    [Promised]
    public QuickviewJSON? SetPreviousView() => SetCurrentView(m_currentIndex - 1);

    public QuickviewJSON? SetNextView() => SetCurrentView(m_currentIndex + 1);

    /// <inheritdoc cref="AddViewWithJSONObject"/>
    [Promised]
    public ViewSeriesData AddViewWithJSONString(string jsonString) =>
        AddViewWithJSONObject(Json.ParseObject(jsonString, "the stored view"));

    /// <summary>Appends a stored entry; the place stays.</summary>
    /// <exception cref="FormatException">It is no stored entry.</exception>
    public ViewSeriesData AddViewWithJSONObject(JsonObject? json)
    {
        var entry = new ViewSeriesData(json);
        AddNewViewSeriesData(entry, updateIndex: false);
        return entry;
    }

    /// <summary>A view for either body is tied to the one that is showing.</summary>
    public void AddNewViewSeriesData(ViewSeriesData view, bool updateIndex)
    {
        QuickviewJSON active = view.quickview.GetCurrentActiveView();
        if (active.GetGender() is null or "" or "both" && !ViewSettings.IsFeatureOn(ViewSettings.IGNORE_GENDER))
        {
            active.NoteGender(GenderController.instance.getGender());
            view.ForgetStoredText();
        }

        m_viewList.Add(view);
        viewsAroundAsText = null;
        if (updateIndex)
        {
            SetNextView();
        }
    }

    /// <summary>
    /// Drops what lies ahead and appends a copy of the view. The copy becomes the view manager's root, so that nothing is
    /// ever written into a prepared view.
    /// </summary>
    public void AddViewToSeries(QuickviewJSON quickview, Action<QuickviewJSON>? viewModifyAction)
    {
        DropViewsAhead();
        var copy = QuickviewJSON.CreateFromQuickviewJSON(quickview);
        viewModifyAction?.Invoke(copy);
        copy.UpdateAllFirstSubviewIndexValues();
        copy.BeginWithoutWork();
        AddNewViewSeriesData(new ViewSeriesData(copy), updateIndex: true);
        ViewManager.instance.OverrideRootView(copy);
    }

    /// <summary>
    /// Opens a stored view, with those that lay round it, in place of the one that the application has started on.
    /// </summary>
    public void Resume(ViewSeriesData entry, ViewsAround around, bool launchInBackground)
    {
        // Earlier versions stored one view alone; back then leads to the start's.
        if (around.Before.Count > 0)
        {
            m_viewList.Clear();
        }

        m_viewList.AddRange([.. around.Before, entry, .. around.After]);

        // What shows now belongs to none of them.
        MoveTo(-1);
        LaunchViewSeriesDataAtIndex(m_viewList.IndexOf(entry), launchInBackground);
    }

    /// <summary>Puts stored views behind those of this start, whose first view makes way if another has followed it.</summary>
    public void PutBehind(IReadOnlyCollection<ViewSeriesData> entries)
    {
        if (entries.Count > 0 && m_currentIndex > 0)
        {
            m_viewList.RemoveAt(0);
            m_currentIndex--;
        }

        m_viewList.InsertRange(0, entries);
        MoveTo(m_currentIndex + entries.Count);
    }

    /// <summary>The view that is being set up is one that was visited before.</summary>
    public bool IsReopening() => reopening is not null && reopening.quickview == ViewManager.instance.GetCurrentRootView();

    /// <summary>Opens an entry as it was left. Refused during a launch, which may be about to change the series.</summary>
    public void LaunchViewSeriesDataAtIndex(int index, bool launchInBackground)
    {
        if (ViewManager.instance.IsLaunching)
        {
            return;
        }

        if (GetQuickviewAtIndex(index) is not { } entry)
        {
            Log.Info("LaunchViewSeriesDataAtIndex - Index OOB");
            return;
        }

        // The view being left is noted inside the call, so the place may move only after it.
        reopening = entry;
        ViewManager.instance.LaunchQuickview(entry.quickview, launchInBackground: launchInBackground);
        MoveTo(index);
    }

    /// <inheritdoc cref="QuickviewJSON.NoteAnnotation"/>
    public void NoteAnnotation()
    {
        if (!ViewManager.instance.CurrentlyLoadingView())
        {
            Current?.quickview.NoteAnnotation();
        }
    }

    /// <summary>Writes what is on the screen into the current entry. While a view loads, the screen is nobody's.</summary>
    public void UpdateCurrentViewData()
    {
        if (Current is not { } entry || ViewManager.instance.CurrentlyLoadingView())
        {
            return;
        }

        ScreenState.WriteInto(entry);
        entry.ForgetStoredText();
        onFinishUpdateViewSeries?.Invoke(entry.StoredText);
    }

    public void OnInitializeQuickview(int subviewLayer, bool hasRootChanged, Action<QuickviewJSON>? viewModifyAction)
    {
        QuickviewJSON? root = ViewManager.instance.GetCurrentRootView();
        if (root == reopening?.quickview)
        {
            return;
        }

        reopening = null;
        if (hasRootChanged && root is not null)
        {
            AddViewToSeries(root, viewModifyAction);
        }
        else if (subviewLayer <= 0)
        {
            Log.Error("View Series OnInitializeQV Error");
        }
    }

    public IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        ViewSeriesData? entry = reopening;
        reopening = null;
        if (AnimatedSceneController.instance is not { } scene || MomentOf(entry) is not var (isPlaying, time))
        {
            yield break;
        }

        // Two views may share the scene, and the other may have left it paused.
        (isPlaying ? (Action)scene.playAnimation : scene.pauseAnimation)();
        scene.togglePlayPauseButton(scene.isPlaying());
        scene.seekAnimation(time);
    }

    /// <summary>Of an entry that is opened again, or of a view that was saved or shared; none for a prepared view.</summary>
    private static (bool IsPlaying, float Time)? MomentOf(ViewSeriesData? entry) =>
        entry is not null ? (entry.animatedScenePlaying, entry.animatedSceneTime)
        : !ViewSettings.HasField(ViewSettings.ANIMATED_SCENE_TIME) ? null
        : (ViewSettings.GetBoolValue(ViewSettings.ANIMATED_SCENE_PLAYING),
            Numbers.ParseOr(ViewSettings.GetStringValue(ViewSettings.ANIMATED_SCENE_TIME), 0));

    private void MoveTo(int index) => (m_currentIndex, viewsAroundAsText) = (index, null);

    /// <summary>What somebody has made there stays within reach: behind the view that he goes on from.</summary>
    private void DropViewsAhead()
    {
        List<ViewSeriesData> ahead = m_viewList[(m_currentIndex + 1)..];
        m_viewList.RemoveRange(m_currentIndex + 1, ahead.Count);
        ahead.RemoveAll(entry => !entry.HoldsWork);
        m_viewList.InsertRange(Math.Max(0, m_currentIndex), ahead);
        m_currentIndex += ahead.Count;

        while (IsFull && m_viewList.FindIndex(entry => !entry.HoldsWork) is var oldest && oldest >= 0 && oldest < m_currentIndex)
        {
            m_viewList.RemoveAt(oldest);
            m_currentIndex--;
        }
    }

    private ViewSeriesData? RequireCurrent()
    {
        if (Current is null)
        {
            Log.Error("Current ViewSeries Index is OOB");
        }

        return Current;
    }
}
