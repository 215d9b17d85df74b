using Orvalis.Menus;

namespace Orvalis.Views;

/// <summary>Knows all prepared views and the one that is showing, and is the only way in which a view is opened.</summary>
public partial class ViewManager : Manager<ViewManager>
{
    private readonly OrderedDictionary<string, QuickviewJSON> m_viewsBySysID = [];
    private readonly Dictionary<string, QuickviewJSON> m_viewsByQvID = [];
    private readonly Dictionary<string, List<QuickviewJSON>> m_viewsBySystem = [];
    private readonly Dictionary<string, QuickviewJSON> m_exploreViews = [];

    /// <summary>The list of views has been read, or has turned out to be missing.</summary>
    public bool m_initialized { get; private set; }

    /// <summary>In the order of the list, each view followed by the entries that open it on one of its subviews.</summary>
    public IEnumerable<QuickviewJSON> AllViews => m_viewsBySysID.Values;

    public bool IsInitialized() => m_initialized;

    /// <summary>By entry ID or, failing that, by view ID. The views of single structures are not found here.</summary>
    public QuickviewJSON? GetViewByID(string? id) =>
        id is null ? null : m_viewsBySysID.GetValueOrDefault(id) ?? m_viewsByQvID.GetValueOrDefault(id);

    public bool CheckHasAsset(string sysID) => m_viewsBySysID.ContainsKey(sysID);

    /// <summary>The reference by which a list names the view of that entry ID; an empty one when there is none.</summary>
    public KestruneAsset GetAsset(string sysID) => m_viewsBySysID.TryGetValue(sysID, out QuickviewJSON? view)
        ? new KestruneAsset { type = AssetKind.View, system = "", id = view.GetViewID()!, matchingWord = "" }
        : default;

    /// <summary>The view of that ID. For the ID of a subview: a copy of the view that holds it, which opens there.</summary>
    public QuickviewJSON? GetViewOpeningOn(string id) => GetViewByID(id) ?? CopyOpeningOn(id);

    private QuickviewJSON? CopyOpeningOn(string subviewID)
    {
        bool Holds(QuickviewJSON view) => view.GetViewID() == subviewID || view.GetSubviews()?.Exists(Holds) == true;
        if (AllViews.FirstOrDefault(Holds) is not { } root)
        {
            return null;
        }

        var copy = QuickviewJSON.CreateFromQuickviewJSON(root);
        for (QuickviewJSON level = copy; level.GetSubviews()?.Find(Holds) is { } inner; level = inner)
        {
            level.SetFirstSubviewIndex(level.GetIndexOfSubview(inner));
        }

        return copy;
    }

    /// <summary>Replaces what was registered before.</summary>
    public void LoadAllQuickviewData()
    {
        m_viewsBySysID.Clear();
        m_viewsByQvID.Clear();
        m_viewsBySystem.Clear();
        LoadQuickviewData(ContentPaths.Quickviews, "");
        m_initialized = true;
    }

    public void LoadQuickviewData(string path, string systemOverride)
    {
        foreach (QuickviewJSON? view in ReadAhead.Take(path, () => ReadViews(path)) ?? [])
        {
            RegisterQuickview(view, systemOverride);
        }
    }

    /// <summary>The views of a list, in its order, with nothing for an entry that is null. Any thread may ask.</summary>
    public static List<QuickviewJSON?> ReadViews(string path) =>
        [.. ContentPaths.ReadJson(path).Elements().Select(record => record is null ? null : QuickviewJSON.GetQuickviewJSON(record))];

    /// <summary>Of two views with the same entry ID or view ID the first stays.</summary>
    public void RegisterQuickview(QuickviewJSON? quickview, string systemOverride = "")
    {
        if (!CheckQuickviewValidity(quickview, -1, false) || quickview is not { EntryID: { } entryID, fields.id: { } viewID })
        {
            Log.Error("Cannot Register QV: " + quickview?.GetViewID());
            return;
        }

        if (m_viewsBySysID.ContainsKey(entryID) || m_viewsByQvID.ContainsKey(viewID))
        {
            Log.Error($"Cannot Register QV: {viewID}. Another view has the same ID.");
            return;
        }

        if (systemOverride != "")
        {
            quickview.fields.system = systemOverride;
        }

        string system = quickview.GetSystem() ?? "";
        searchables = null;
        m_viewsBySysID[entryID] = quickview;
        m_viewsByQvID[viewID] = quickview;
        m_viewsBySystem.TryAdd(system, []);
        m_viewsBySystem[system].Add(quickview);

        if (quickview.GetSubviews() is { } subviews && quickview.GetBoolValue(ViewSettings.MAKE_SUBVIEWS_SEARCHABLE))
        {
            subviews.ForEach(subview => RegisterQuickview(MakeSearchAlias(quickview, subview)));
        }
    }

    /// <summary>The view built around one structure, read on first use.</summary>
    public QuickviewJSON? GetExploreViewForStructure(string entryID)
    {
        LoadExploreViewForStructure(entryID);
        if (!m_exploreViews.TryGetValue(entryID, out QuickviewJSON? view))
        {
            Log.Error("Missing Explore View for Structure: " + entryID);
        }

        return view;
    }

    public void LoadExploreViewForStructure(string entryID)
    {
        if (m_exploreViews.ContainsKey(entryID))
        {
            return;
        }

        if (QuickviewJSON.Load(ContentPaths.ExploreView(entryID)) is { } view)
        {
            m_exploreViews[entryID] = view;
        }
        else
        {
            Log.Info("Missing explore view: " + entryID);
        }
    }

    protected override void OnCreate()
    {
        LoadAllQuickviewData();
        StartRoutine(LoadQuickviewAssociatedWords());
        LocalizationManager.instance?.languageChangeEvent += OnLanguageChange;
    }

    /// <summary>A copy of the whole view that is named after one subview and opens on it.</summary>
    private static QuickviewJSON MakeSearchAlias(QuickviewJSON parent, QuickviewJSON subview)
    {
        int index = parent.GetIndexOfSubview(subview);
        if (index == -1)
        {
            Log.Error($"Invalid subview {subview.GetViewID()} for view {parent.GetViewID()}. How did this happen?");
        }

        string suffix = "_subview" + Numbers.Format(index);
        QuickviewJSON alias = QuickviewJSON.CreateFromQuickviewJSON(parent);
        alias.EntryID += suffix;
        alias.fields.id += suffix;
        alias.fields.nameLink = subview.fields.nameLink;
        alias.fields.secondarySearchTerm = subview.fields.secondarySearchTerm;
        alias.fields.system = subview.fields.system;
        alias.fields.associatedStructures = subview.fields.associatedStructures;
        alias.fields.associatedWords = subview.fields.associatedWords;
        alias.SetViewSettingsJSON(subview.GetViewSettings());
        alias.SetFirstSubviewIndex(index);
        alias.AddCustomDataKeyVal(ViewSettings.MAKE_SUBVIEWS_SEARCHABLE, false);
        return alias;
    }

    private void OnLanguageChange() => StartRoutine(LoadQuickviewAssociatedWords());
}
