/*
 * Builds the main menu's records from screens/menu.tsv. Write first checks the order of the tree
 * and the nodes that the views name, then keeps the nodes that pass IsShown and turns each into a
 * record through FieldsOf. The checks come first because IsShown walks down the tree and
 * IsFilledByUser walks up it, and both rely on parents standing above their children. FieldsOf
 * filters children by the same IsShown, so a record links only to nodes that get a record
 * themselves.
 */
using System.Text.Json.Nodes;
using Orvalis.Menus;

namespace Orvalis.ContentKit.Records;

/// <summary>
/// Writes the tree of the main menu, one file a node. The application reads these as plain JSON, without a record class.
/// A node with nothing in or below it is left out, so a tab appears with its first content.
/// </summary>
public sealed class MenuRecords(Sources sources, IReadOnlyList<PreparedView> views, PackFiles files)
{
    public const string Root = "orvalis_menu_root";

    private const string IconFolder = "contentBuckets/icons/";

    /// <summary>
    /// Kept in table order: the position of a row proves the tree sound, and children appear in the
    /// menu in that order.
    /// </summary>
    private readonly OrderedDictionary<string, TableRow> nodes = sources.Read("screens/menu.tsv").By("id");

    public void Write()
    {
        foreach ((int index, TableRow node) in nodes.Values.Index())
        {
            // IndexOf gives -1 for an unknown parent. At index 3, a parent at 0 to 2 passes, while
            // one at 3 or 5 throws, which rules out loops.
            int parent = nodes.IndexOf(node["parent"]);
            bool isPlaced = index == 0 ? node["id"] == Root : parent >= 0 && parent < index;
            if (!isPlaced)
            {
                throw node.Error($"the first node is \"{Root}\"; every other has a parent that stands above it");
            }
        }

        // Without this check a view with a mistyped node would just be absent from the menu, since
        // ViewsOf only compares IDs.
        if (views.FirstOrDefault(view => view.MenuNode is { } node && !nodes.ContainsKey(node.Id))?.MenuNode is { } missing)
        {
            throw missing.Source.Error($"there is no node \"{missing.Id}\" in menu.tsv");
        }

        foreach (TableRow node in nodes.Values.Where(IsShown))
        {
            var record = new JsonObject { ["sys"] = new JsonObject { ["id"] = node.Word("id") }, ["fields"] = FieldsOf(node) };
            files.AddRecord(ContentPaths.ContentBucket(node["id"]), record);
        }
    }

    private static JsonNode Link(string entryId, string contentType) =>
        new JsonObject { ["sys"] = new JsonObject { ["id"] = entryId, ["contentType"] = contentType } };

    private IEnumerable<TableRow> ChildrenOf(TableRow node) => nodes.Values.Where(child => child["parent"] == node["id"]);

    /// <summary>
    /// Views listed by the node come first, in its order, then those that name the node themselves.
    /// Union drops repeats, so a view named from both sides appears once.
    /// </summary>
    private IEnumerable<PreparedView> ViewsOf(TableRow node) =>
        node.List("views").Select(id => ViewNamed(id, node)).Union(views.Where(view => view.MenuNode?.Id == node["id"]));

    /// <summary>
    /// The root is shown even when empty. Any other node needs a view, a movie, a user's content or
    /// a shown node at some depth below.
    /// </summary>
    private bool IsShown(TableRow node) =>
        node["id"] == Root || ViewsOf(node).Any() || node["movies"] != "" || IsFilledByUser(node)
            || ChildrenOf(node).Any(IsShown);

    /// <summary>
    /// The answer is inherited: a node below one that lists user content counts as filled too. The
    /// climb ends at the root.
    /// </summary>
    private bool IsFilledByUser(TableRow node) =>
        MenuTypes.ListsUserContent(node["type"]) || node["type"] == MenuTypes.TourCreator
        || (node["id"] != Root && nodes.TryGetValue(node["parent"], out TableRow? parent) && IsFilledByUser(parent));

    private JsonObject FieldsOf(TableRow node)
    {
        var children = ChildrenOf(node).Where(IsShown).Select(child => Link(child["id"], "contentBucket"));
        // Within a node, child nodes come first, then views, then movies.
        var items = ViewsOf(node).Select(view => Link(view.EntryId, "quickview"))
            .Concat(node.List("movies").Select(id => Link(EntryIds.Animation(id), "animation")));
        var fields = new JsonObject
        {
            ["id"] = node["id"],
            ["containerType"] = node.Word("type"),
            ["content"] = new JsonArray([.. children, .. items]),
            ["titleLink"] = sources.Texts.KeyIn(node, "title"),
            ["isMenuLinkInContentSearch"] = node.IsYes("link"),
        };
        if (sources.Texts.OptionalKeyIn(node, "instructions") is { } instructions)
        {
            var area = new JsonObject { ["id"] = instructions, ["description"] = instructions };
            // Instructions can be hidden only where they carry no action, and the button's text is
            // read only where there is one.
            area["isHideable"] = node["action"] == "";
            if (node.Optional("action") is { } action)
            {
                (area["buttonAction"], area["buttonText"]) = (action, sources.Texts.KeyIn(node, "button"));
            }

            fields["instructionsArea"] = new JsonObject { ["fields"] = area };
        }

        if (node.Optional("icon") is { } icon)
        {
            // The file is written below "Contentful/", but the record names it without that
            // folder.
            sources.Icons.WritePicture(files, $"Contentful/{IconFolder}{icon}", icon, node);
            fields["upIcon"] = IconFolder + icon;
            fields["downIcon"] = IconFolder + icon;
        }

        return fields;
    }

    private PreparedView ViewNamed(string id, TableRow naming) =>
        views.FirstOrDefault(view => view.Id == id) ?? throw naming.Error($"there is no view \"{id}\" in views.tsv");
}
