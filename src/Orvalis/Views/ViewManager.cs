namespace Orvalis.Views;

/// <summary>Knows all views and launches them.</summary>
[Placeholder]
public class ViewManager : ComponentSingleton<ViewManager>
{
    public QuickviewJSON? m_currentViewRoot;

    public QuickviewJSON? GetCurrentActiveView() => m_currentViewRoot?.GetCurrentActiveView();

    public QuickviewJSON? GetExploreViewForStructure(string entryID) => null;

    public virtual void LaunchQuickview(QuickviewJSON quickview) { }
}
