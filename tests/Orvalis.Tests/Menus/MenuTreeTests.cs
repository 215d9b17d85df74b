/*
 * Checks the tree of menu nodes that is built from linked content records, and its saved state, a
 * line of JSON. The constructor ships a small tree: the root holds "atlas" and "mine", and "mine"
 * leads through "tours" to a viewer and a creator. Tests that need other records replace them
 * before they first touch Menu. Path then tells which children are chosen, and onMenuStateUpdate
 * delivers the saved text.
 */
using Orvalis.Menus;

namespace Orvalis.Tests.Menus;

public sealed class MenuTreeTests : LogicTest
{
    public MenuTreeTests()
    {
        Bucket(MainMenuManager.MENU_ROOT_FILE_NAME, "tabs", "atlas", "mine");
        Bucket("atlas", "asset_container", "grid", "row");
        Bucket("grid", "content_grid");
        Bucket("row", "content_row");
        Bucket("mine", "subsections", "views", "tours");
        Bucket("views", "favorites");
        Bucket("tours", "invisible", "viewer", "creator");
        Bucket("viewer", "tours");
        Bucket("creator", "tours_creator");
    }

    private static MainMenuManager Menu => MainMenuManager.Instance;

    [Fact]
    public void The_state_is_one_line_of_the_whole_tree_and_comes_back_from_it()
    {
        string saved = "";
        Menu.onMenuStateUpdate += text => saved = text;
        // Scroll positions are held between 0 and 1: here 1.5 becomes 1, and the -1 below becomes
        // 0.
        Node("row").ScrollPosition = new Vector2(0.5f, 1.5f);
        Node("atlas").ScrollPosition = new Vector2(-1, 0.25f);
        // Closing the menu also sends out the state, which fills saved.
        Menu.MenuOpenState = false;

        Assert.StartsWith(
            """{"id":"orvalis_menu_root","currentChild":"atlas","ScrollPosition":{"x":"0","y":"1"},"childNodes":["""
            + """{"id":"atlas","ScrollPosition":{"x":"0","y":"0.25"},"childNodes":["""
            + """{"id":"grid","ScrollPosition":{"x":"0","y":"1"}},"""
            + """{"id":"row","ScrollPosition":{"x":"0.5","y":"1"}}]},{"id":"mine","currentChild":"views",""",
            saved);
        Assert.EndsWith("""],"menuOpen":false}""", saved);

        // A copy is needed because the steps below change the menu and may overwrite saved.
        string before = saved;
        Menu.Initialize();
        Menu.MenuOpenState = true;
        Menu.LoadMenuStateFromJSONString(before);
        Menu.UpdateMenuState();
        Assert.Equal(before, saved);
    }

    /// <summary>
    /// An unknown name returns false and leaves the choice alone.
    /// </summary>
    [Fact]
    public void Only_the_chosen_branch_is_restored_and_never_the_making_of_a_tour()
    {
        string saved = "";
        Menu.onMenuStateUpdate += text => saved = text;
        Node("atlas").ScrollPosition = Vector2.Zero;
        Assert.False(Menu.SetMenuNodeActiveByName("nowhere"));
        Assert.Equal("atlas", Path());
        Assert.True(Menu.SetMenuNodeActiveByName("creator"));
        Assert.Equal("mine tours creator", Path());
        Menu.UpdateMenuState();

        Menu.Initialize();
        Menu.LoadMenuStateFromJSONString(saved);

        // The creator was chosen when the state was saved, but restoring falls back to its
        // sibling, the viewer. The scroll position of "atlas", outside the chosen branch, returns
        // to its default of 1.
        Assert.Equal(("mine tours viewer", 1), (Path(), Node("atlas").ScrollPosition.Y));
    }

    /// <summary>
    /// Text that is no JSON object leaves the menu open, whereas an object without menuOpen closes
    /// it. Without an ID, the named child is ignored as well. In the last row the bad scroll
    /// position and child nodes are passed over, but "mine" is still chosen.
    /// </summary>
    [Theory]
    [InlineData("", "atlas", true)]
    [InlineData("{\"id\":", "atlas", true)]
    [InlineData("[1]", "atlas", true)]
    [InlineData("""{"currentChild":"mine"}""", "atlas", false)]
    [InlineData("""{"id":"x","currentChild":"gone","menuOpen":true}""", "atlas", true)]
    [InlineData("""{"id":"x","currentChild":"mine","ScrollPosition":{"x":"a"},"childNodes":[7,null]}""", "mine views", false)]
    public void A_saved_state_that_is_spoilt_or_out_of_date_leaves_the_defaults(string saved, string path, bool isOpen)
    {
        Menu.LoadMenuStateFromJSONString(saved);

        Assert.Equal((path, isOpen, Vector2.UnitY), (Path(), Menu.MenuOpenState, Menu.MenuRootNode!.ScrollPosition));
        Logged.Clear();
    }

    [Fact]
    public void A_record_that_is_missing_broken_or_its_own_ancestor_is_left_out_and_the_rest_stands()
    {
        Bucket("atlas", "subsections", "missing", "broken", "loop", "row");
        // Both links lead back to a node on the way down from the root. They are cut, or the tree
        // would never end; "ATLAS" shows that case is ignored.
        Bucket("loop", "invisible", "ATLAS", "loop");
        Ship(ContentPaths.ContentBucket("broken"), "{\"fields\":");

        Menu.LoadMenuStateFromJSONString("");

        // "loop" itself stays, only without children, and so does "row", which follows the bad
        // links.
        Assert.Equal(["atlas", "loop", "row"], Node("atlas").SelfAndDescendants().Select(node => node.Name));
        Assert.Equal("atlas loop", Path());
        Assert.All(["Node missing", "Node broken", "ATLAS contains", "loop contains"],
            complaint => Assert.Contains(Errors, error => error.Contains(complaint)));
        Logged.Clear();
    }

    /// <summary>
    /// A default that names no existing child leaves nothing chosen; it does not fall back to the
    /// first one.
    /// </summary>
    [Theory]
    [InlineData("mine", "mine views")]
    [InlineData("gone", "")]
    public void A_record_may_name_the_child_that_is_chosen_at_first(string named, string path)
    {
        string file = ContentPaths.ContentBucket(MainMenuManager.MENU_ROOT_FILE_NAME);
        // The quotes around the word keep the replacement away from "contentType" in the links.
        Ship(file, Resources.LoadText(file)!.Replace("\"content\"", $"\"defaultMenuNode\":\"{named}\",\"content\""));

        Assert.Equal(path, Path());
    }

    private static MenuNode Node(string name) => Menu.MenuRootNode!.SelfAndDescendants().First(node => node.Name == name);

    /// <summary>
    /// Follows the chosen children down from the given node, or from the root, and joins their
    /// names, as in "mine tours viewer". It is empty when nothing is chosen.
    /// </summary>
    private static string Path(MenuNode? from = null) =>
        (from ?? Menu.MenuRootNode!).CurrentChild is { } child ? $"{child.Name} {Path(child)}".Trim() : "";

    /// <summary>
    /// Writes one record whose children are mere links by ID, so each child needs a record of its
    /// own. A second call with the same ID replaces the first record.
    /// </summary>
    private void Bucket(string id, string type, params string[] children)
    {
        var links = children.Select(child => $$$"""{"sys":{"id":"{{{child}}}","contentType":"contentBucket"}}""");
        Ship(ContentPaths.ContentBucket(id),
            $$$"""{"fields":{"id":"{{{id}}}","containerType":"{{{type}}}","content":[{{{string.Join(',', links)}}}]}}""");
    }
}
