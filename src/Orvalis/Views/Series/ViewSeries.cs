using System.Text.Json.Nodes;
using Orvalis.Anatomy;

namespace Orvalis.Views;

/// <summary>The views that the user has visited, oldest first, and the place among them that back and forward move.</summary>
public sealed class ViewSeries
{
    private readonly List<ViewSeriesData> m_viewList = [];
    private int m_currentIndex = -1;

    /// <summary>The entry that is being launched again, and so must not be added again.</summary>
    private ViewSeriesData? reopening;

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

    private ViewSeriesData? Current => GetQuickviewAtIndex(m_currentIndex);

    public JsonObject? GetCurrentViewAsJSONObject() => RequireCurrent()?.ConvertToJSONObject();

    public ViewSeriesData? GetQuickviewAtIndex(int i) => m_viewList.ElementAtOrDefault(i);

    public ViewSeriesData? GetPreviousViewSeriesData() => GetQuickviewAtIndex(m_currentIndex - 1);

    public ViewSeriesData? GetNextViewSeriesData() => GetQuickviewAtIndex(m_currentIndex + 1);

    public bool HasPreviousView() => m_currentIndex > 0;

    public bool HasNextView() => m_currentIndex < m_viewList.Count - 1;

    /// <summary>Asks for that very record, not for a copy of it.</summary>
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

        m_currentIndex = index;
        return currentQuickview;
    }

    public QuickviewJSON? SetPreviousView() => SetCurrentView(m_currentIndex - 1);

    public QuickviewJSON? SetNextView() => SetCurrentView(m_currentIndex + 1);

    /// <inheritdoc cref="AddViewWithJSONObject"/>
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
            active.fields.gender = GenderController.instance.getGender();
        }

        m_viewList.Add(view);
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
        m_viewList.RemoveRange(m_currentIndex + 1, m_viewList.Count - m_currentIndex - 1);
        var copy = QuickviewJSON.CreateFromQuickviewJSON(quickview);
        viewModifyAction?.Invoke(copy);
        copy.UpdateAllFirstSubviewIndexValues();
        AddNewViewSeriesData(new ViewSeriesData(copy), updateIndex: true);
        ViewManager.instance.OverrideRootView(copy);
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
        m_currentIndex = index;
    }

    /// <summary>Writes what is on the screen into the current entry. While a view loads, the screen is nobody's.</summary>
    public void UpdateCurrentViewData()
    {
        if (Current is not { } entry || ViewManager.instance.CurrentlyLoadingView())
        {
            return;
        }

        ScreenState.WriteInto(entry);
        onFinishUpdateViewSeries?.Invoke(entry.ConvertToJSONString());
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

    private ViewSeriesData? RequireCurrent()
    {
        if (Current is null)
        {
            Log.Error("Current ViewSeries Index is OOB");
        }

        return Current;
    }
}
