/*
 * Turns content records into a tree of MenuNode objects and moves the user's choices in and out of
 * it as JSON. The constructor reads the tree through ReadNode; LoadMenuStateFromJSONString lays a
 * saved state over the defaults, and UpdateMenuState hands the current state to listeners.
 * CurrentChild links these steps: reading sets it from content, while restoring and choosing by
 * name change it.
 */
using System.Text.Json.Nodes;

namespace Orvalis.Menus;

/// <summary>Owns the tree of the main menu, read from the content pack at first use, and its saved state.</summary>
public sealed class MainMenuManager
{
    public const string MENU_ROOT_FILE_NAME = "orvalis_menu_root";

    private static MainMenuManager? m_instance;

    /// <summary>
    /// Clearing the world drops the instance with its tree and listeners. The next use of Instance
    /// reads the content afresh, and listeners must subscribe again.
    /// </summary>
    static MainMenuManager() => World.Cleared += () => m_instance = null;

    private MainMenuManager() => Initialize();

    public delegate void OnMenuStateUpdate(string savedState);

    public event OnMenuStateUpdate? onMenuStateUpdate;

    public static MainMenuManager Instance => m_instance ??= new MainMenuManager();

    public bool m_menuOpenState { get; private set; } = true;

    /// <summary>None when its record is missing or broken.</summary>
    public MenuNode? MenuRootNode { get; set; }

    public bool MenuOpenState
    {
        get => m_menuOpenState;
        set
        {
            m_menuOpenState = value;
            UpdateMenuState();
        }
    }

    /// <summary>Reads a node and all below it. One that is missing, broken or its own ancestor is logged and left out.</summary>
    public static MenuNode? CreateMenuNodeFromFile(string? fileName, MenuNode? parent) => ReadNode(fileName ?? "", parent, []);

    public static void SetNodeState(MenuNode? node, JsonNode? state)
    {
        if (node is null || !state.Has("id"))
        {
            return;
        }

        // A position counts only when both numbers parse; otherwise the node keeps the one it has.
        JsonNode? scroll = state.Member("ScrollPosition");
        if (Numbers.TryParse(scroll.Member("x").Text(), out float x) && Numbers.TryParse(scroll.Member("y").Text(), out float y))
        {
            node.ScrollPosition = new Vector2(x, y);
        }

        IEnumerable<JsonNode?> childStates = state.Member("childNodes").Elements();
        // Without a saved choice, children and states are paired by position. A pair whose ids
        // differ passes null, which the guard above turns into no change, so a node does not take
        // on the state of another.
        if (state.Member("currentChild").Text() is not { } chosen)
        {
            foreach ((MenuNode child, JsonNode? childState) in node.childNodes.Zip(childStates))
            {
                SetNodeState(IsStateOf(childState, child) ? child : null, childState);
            }
        }
        else if (node.childNodes.FirstOrDefault(child => child.Name == chosen) is { } current)
        {
            node.CurrentChild = current;
            // Only the chosen branch is followed, and its state is found by id, not by position.
            // If none is found, the branch keeps its defaults.
            SetNodeState(current, childStates.FirstOrDefault(childState => IsStateOf(childState, current)));
        }
        else
        {
            Log.Info("Couldn't find an active menu node child. Default will be used instead.");
        }
    }

    /// <summary>A start never resumes in the middle of making a tour.</summary>
    public static void ApplyMenuLoadingExceptions(MenuNode? node)
    {
        // The first such node on a path ends the descent, so nothing below it is touched.
        if (node is { containerType: MenuTypes.Invisible, childNodes: [var first, ..] })
        {
            node.CurrentChild = first;
            return;
        }

        foreach (MenuNode child in node?.childNodes ?? [])
        {
            ApplyMenuLoadingExceptions(child);
        }
    }

    /// <summary>
    /// Searches depth first and sets CurrentChild on the way back, so nothing changes until a match
    /// is found. With B under A under the root, the name "B" makes A choose B, then the root choose
    /// A. The parent's own name is not tested.
    /// </summary>
    public static bool SetMenuNodeActiveByName(string name, MenuNode parent)
    {
        if (parent.childNodes.FirstOrDefault(child => child.Name == name || SetMenuNodeActiveByName(name, child)) is not { } way)
        {
            return false;
        }

        parent.CurrentChild = way;
        return true;
    }

    /// <summary>Chooses the whole path to the first node of that name. False, with nothing changed, when there is none.</summary>
    public bool SetMenuNodeActiveByName(string name) => MenuRootNode is { } root && SetMenuNodeActiveByName(name, root);

    public void Initialize() => MenuRootNode = CreateMenuNodeFromFile(MENU_ROOT_FILE_NAME, null);

    public void UpdateMenuState()
    {
        if (onMenuStateUpdate is not null && MenuRootNode?.GetSaveState() is { } state)
        {
            state["menuOpen"] = m_menuOpenState;
            onMenuStateUpdate(state.ToText());
        }
    }

    /// <summary>A text that cannot be read counts as none: the defaults of the content stay.</summary>
    public void LoadMenuStateFromJSONString(string? text)
    {
        if (string.IsNullOrEmpty(text) || Json.ParseObject(text, "the saved state of the menu") is not { } state)
        {
            Log.Info("No save menu state found. Using default.");
        }
        else
        {
            MenuOpenState = Json.IsTrue(state.Member("menuOpen").Text());
            SetNodeState(MenuRootNode, state);
            ShowOpenState(MainMenuScreen.instance);
        }

        // Comes last so that it overrides a restored choice; it also runs when only the defaults
        // are in place.
        ApplyMenuLoadingExceptions(MenuRootNode);
    }

    private static bool IsStateOf(JsonNode? state, MenuNode node) => state.Member("id").Text() == node.Name;

    private static MenuNode? ReadNode(string fileName, MenuNode? parent, string[] filesAbove)
    {
        string path = ContentPaths.ContentBucket(fileName);
        // The array holds the ancestors alone, so one file may appear in two branches but not
        // beneath itself. Letter case is ignored.
        if (filesAbove.Contains(fileName, StringComparer.OrdinalIgnoreCase))
        {
            Log.Error($"The Menu Node {fileName} contains itself.");
            return null;
        }

        if (ContentPaths.ReadObject(path) is not { } json)
        {
            Log.Error("Failed to parse JSON node for Menu Node " + fileName);
            return null;
        }

        var node = new MenuNode(json, parent);
        string? defaultChild = node.Fields.Member("defaultMenuNode").Text();
        foreach (JsonNode? link in node.Fields.Member("content").Elements().Select(link => link.Member("sys")))
        {
            string entryID = link.Member("id").Text() ?? "";
            if (link.Member("contentType").Text() == "contentBucket"
                && ReadNode(entryID, node, [.. filesAbove, fileName]) is { } child)
            {
                // Must precede the choice below, because CurrentChild accepts only a node already
                // among the children.
                node.AddChild(child);
                if (entryID == defaultChild)
                {
                    node.CurrentChild = child;
                }
            }
        }

        // With no default named, the first child is chosen, except in the two list types, which
        // start with none.
        if (defaultChild is null
            && node is { containerType: not (MenuTypes.Results or MenuTypes.Searchable), childNodes: [var first, ..] })
        {
            node.CurrentChild = first;
        }

        return node;
    }

    /// <summary>
    /// With no screen neither branch acts, since a null result of IsOpen does not equal false.
    /// </summary>
    private void ShowOpenState(MainMenuScreen? screen)
    {
        if (!m_menuOpenState)
        {
            screen?.SetToOutState();
        }
        else if (screen?.IsOpen() == false)
        {
            screen.AnimateIn();
        }
    }
}
