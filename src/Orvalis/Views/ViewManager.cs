namespace Orvalis.Views;

/// <summary>Knows all views and launches them.</summary>
[Placeholder]
public class ViewManager : Manager<ViewManager>
{
    public QuickviewJSON? m_currentViewRoot;

    public QuickviewJSON? GetCurrentActiveView() => m_currentViewRoot?.GetCurrentActiveView();

    public QuickviewJSON? GetExploreViewForStructure(string entryID) => null;

    public virtual void LaunchQuickview(QuickviewJSON quickview) { }

    public event Action? onPrepareForNewView { add { } remove { } }

    public event Action<int, bool, Action<QuickviewJSON>?>? onInitializeQuickview { add { } remove { } }

    public event Func<bool, bool, IEnumerator>? onFinishLaunchQuickview { add { } remove { } }

    public bool m_initialized => true;

    public void LoadAllQuickviewData() { }

    public QuickviewJSON? GetViewByID(string id) => new();

    public IEnumerator LaunchQuickviewAsync(QuickviewJSON quickview, bool launchInBackground = false, bool isFirstViewLoaded = false)
    {
        yield break;
    }

    public bool m_currentlyLoading => false;
}
