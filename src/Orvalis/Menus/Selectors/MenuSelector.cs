using System.Text.Json;
using Orvalis.Search;

namespace Orvalis.Menus;

/// <summary>The links into the main menu that the content search offers while nothing has been typed.</summary>
public sealed class MenuSelector : ComponentSingleton<MenuSelector>
{
    public required ScrollView scrollRect { get; init; }

    public SceneObject contentArea => scrollRect.Content.Owner;

    /// <summary>For the search screen's template. Place or size its object.</summary>
    public static MenuSelector AddTo(SceneObject parent)
    {
        ScrollView list = parent.ScrollList("Menu Links", Space.Hair, new Edges(Space.Large));
        return list.Owner.Add(new MenuSelector { scrollRect = list });
    }

    public static void GoToMenuLink(string nodeID, string titleKey)
    {
        KestruneAnalyticsWrapper.doEventHit("Search", "Content Search: Menu Selector", titleKey);
        MainMenuScreen.instance.MenuSelectionFromNodeName(nodeID);

        // A phone's bar opens the search without the menu.
        if (!MainMenuScreen.instance.IsOpen())
        {
            MainMenuScreen.instance.AnimateIn();
        }

        SearchScreen.instance?.AnimateOut();
    }

    public bool IsOpen() => Owner.IsActive;

    public void Open()
    {
        Owner.SetActive(true);
        scrollRect.VerticalNormalizedPosition = 1;
    }

    public void Close() => Owner.SetActive(false);

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (MenuNode node in MainMenuManager.Instance.MenuRootNode?.SelfAndDescendants() ?? [])
        {
            if (node.Fields.Member("isMenuLinkInContentSearch")?.GetValueKind() == JsonValueKind.True)
            {
                Templates.Instantiate(() => Link(node), contentArea).Name = "Link " + node.Name;
            }
        }
    }

    private static SceneObject Link(MenuNode node)
    {
        // What lies within a tab stands indented below it: two tabs have a "Tours".
        bool isTab = node.Parent?.Parent is null;
        AnimatedButton link = ButtonBlocks.TextButton(
            null, "Link", node.TitleKey, style: isTab ? TextStyle.PanelTitle : null, alignment: Alignment.MiddleLeft);
        RowLayout row = link.Owner.Require<RowLayout>();
        row.Padding = row.Padding with { Left = row.Padding.Left + (isTab ? 0 : Space.Huge) };
        link.Sized(height: Sizes.RowHeight).OnClick(() => GoToMenuLink(node.Name ?? "", node.TitleKey)).text!.Grow();
        link.Owner.Icon("caret_right", Sizes.SmallIcon, Tone.Quiet, "Caret");
        return link.Owner;
    }
}
