using System.Diagnostics.CodeAnalysis;

namespace Orvalis.Views;

// The current path leads from the root, layer 0, through each view's current subview to the active view, the one shown.
public partial class ViewManager
{
    public const string ERROR_NULL_QUICKVIEW = "Null quickview";
    public const string ERROR_NO_SUBVIEWS = "No subviews";
    public const string ERROR_SUBVIEW_INDEX_OOB = "Subview index out of bounds";
    public const string ERROR_NULL_SUBVIEW = "Target subview is null";

    /// <summary>The root of the view that is showing or being launched.</summary>
    public QuickviewJSON? m_currentViewRoot { get; set; }

    /// <summary>What is wrong with a view or, if asked, with its subview at that index; null when nothing is.</summary>
    public static string? DetectQuickviewErrors(
        QuickviewJSON? quickview, bool checkSubviews, int subviewIndex, bool canSubviewBeNegative)
    {
        if (quickview is null)
        {
            return ERROR_NULL_QUICKVIEW;
        }

        if (!checkSubviews)
        {
            return null;
        }

        if (quickview.GetSubviews() is not { Count: > 0 } subviews)
        {
            return ERROR_NO_SUBVIEWS;
        }

        if ((subviewIndex == -1 && !canSubviewBeNegative) || subviewIndex >= subviews.Count)
        {
            return ERROR_SUBVIEW_INDEX_OOB;
        }

        return subviewIndex >= 0 && quickview.GetSubviewAtIndex(subviewIndex) is null ? ERROR_NULL_SUBVIEW : null;
    }

    /// <summary>Logs what is wrong. With a negative index that is not allowed to be, only the view itself is checked.</summary>
    public static bool CheckQuickviewValidity(
        [NotNullWhen(true)] QuickviewJSON? quickview, int subviewIndex, bool canSubviewBeNegative)
    {
        bool checkSubviews = subviewIndex >= 0 || canSubviewBeNegative;
        if (DetectQuickviewErrors(quickview, checkSubviews, subviewIndex, canSubviewBeNegative) is not { } error)
        {
            return quickview is not null;
        }

        Log.Error(error);
        return false;
    }

    public bool CheckCurrentQuickviewValidity(int subviewIndex, bool canSubviewBeNegative) =>
        CheckQuickviewValidity(GetCurrentActiveView(), subviewIndex, canSubviewBeNegative);

    public QuickviewJSON? GetCurrentRootView() => m_currentViewRoot;

    [Promised]
    public void ClearCurrentViewData() => m_currentViewRoot = null;

    /// <summary>Raises no event.</summary>
    public void OverrideRootView(QuickviewJSON? newRoot) => m_currentViewRoot = newRoot;

    public QuickviewJSON? GetCurrentActiveView() => m_currentViewRoot?.GetCurrentActiveView();

    public QuickviewJSON? GetActiveSubviewParent() => m_currentViewRoot?.GetActiveSubviewParent();

    /// <summary>-1 when the view has no subviews.</summary>
    public int GetCurrentSubviewIndex() => GetActiveSubviewParent()?.currentSubviewIndex ?? -1;

    public int GetSubviewCount() =>
        CheckCurrentQuickviewValidity(-1, false) ? GetActiveSubviewParent()?.GetSubviews()?.Count ?? 0 : 0;

    public QuickviewJSON? GetSubviewAtLayer(int layer) => CurrentPath().ElementAtOrDefault(layer);

    /// <summary>-1 when that very record is not on the current path.</summary>
    public int GetLayerOfView(QuickviewJSON? quickview)
    {
        List<QuickviewJSON> path = CurrentPath();
        int layer = path.FindIndex(view => ReferenceEquals(view, quickview));
        if (layer == -1 && path is [.., var last] && !last.HasSubviews())
        {
            Log.Error("Quickview not found");
        }

        return layer;
    }

    /// <summary>The kinds of control by which subviews are chosen along the current path, the root's first.</summary>
    public List<string> GetActiveSubviewSelectionInterfaces() =>
        [.. CurrentPath().Select(view => view.GetSubviewSelectionInterface() ?? "").Where(name => name != "").Distinct()];

    /// <summary>-1 when no view on the current path uses that kind of control.</summary>
    public int GetSubviewSelectionQuickviewLayer(string subviewInterface) =>
        CurrentPath().FindIndex(view => view.GetSubviewSelectionInterface() == subviewInterface);

    /// <summary>The entry ID of the structure around which the active view is built, or empty text.</summary>
    public string GetTrackedStructureID() => GetCurrentActiveView()?.GetTrackedStructureID() ?? "";

    public string? GetTrackedStructureObjectID() => GetCurrentActiveView()?.GetTrackedStructureObjectID();

    public SceneObject? GetTrackedObject() => KestruneSceneManager.instance.GetStructureByID(GetTrackedStructureObjectID());

    public bool IsExploreView() => GetTrackedStructureID() != "";

    private List<QuickviewJSON> CurrentPath()
    {
        List<QuickviewJSON> path = [];
        for (QuickviewJSON? view = m_currentViewRoot; view is not null; view = view.GetCurrentIndexSubview())
        {
            path.Add(view);
        }

        return path;
    }
}
