using System.Text.Json.Nodes;

namespace Orvalis.Menus;

/// <summary>One entry of the main menu: its record, its children, the chosen one, and how far its list is scrolled.</summary>
public sealed class MenuNode(JsonNode? json, MenuNode? parent)
{
    private readonly List<MenuNode> children = [];

    public IReadOnlyList<MenuNode> childNodes => children;

    public MenuNode? Parent => parent;

    public JsonNode? Fields => json.Member("fields");

    /// <summary>The name by which links and the saved state know it. Not the entry ID, which names its file.</summary>
    public string? Name => Fields.Member("id").Text();

    public string TitleKey => Fields.Member("titleLink").Text() ?? "";

    /// <summary>One of <see cref="MenuTypes"/>, or any other name of a selector template.</summary>
    public string? containerType
    {
        get
        {
            if (json is JsonObject)
            {
                return Fields.Member("containerType").Text();
            }

            Log.Error("No containerType found");
            return "unknown";
        }
    }

    /// <summary>Only one of its own children can be chosen.</summary>
    public MenuNode? CurrentChild
    {
        get;
        set
        {
            if (value is not null && children.Contains(value))
            {
                field = value;
                return;
            }

            Log.Error($"The menu node \"{value?.Name}\" is no child of \"{Name}\".");
        }
    }

    /// <summary>x of the row that shows its items (0 is left), y of the list that shows its children (1 is the top).</summary>
    public Vector2 ScrollPosition
    {
        get;
        set => field = new Vector2(Maths.Clamp01(value.X), Maths.Clamp01(value.Y));
    } = Vector2.UnitY;

    public void AddChild(MenuNode child) => children.Add(child);

    /// <summary>Depth first, each node before its children.</summary>
    public IEnumerable<MenuNode> SelfAndDescendants() => children.SelectMany(child => child.SelfAndDescendants()).Prepend(this);

    public JsonObject GetSaveState()
    {
        var state = new JsonObject { ["id"] = Name };
        if (CurrentChild is not null)
        {
            state["currentChild"] = CurrentChild.Name;
        }

        state["ScrollPosition"] = new JsonObject
        {
            ["x"] = Numbers.Format(ScrollPosition.X),
            ["y"] = Numbers.Format(ScrollPosition.Y),
        };
        if (children.Count > 0)
        {
            state["childNodes"] = new JsonArray([.. children.Select(child => child.GetSaveState())]);
        }

        return state;
    }
}
