namespace Journeys.Tests.Menus;

/// <summary>What the journeys about the main menu do and read.</summary>
internal static class MenuUser
{
    public static MainMenuScreen Menu => MainMenuScreen.instance;

    public static ResultsContentSelector Page => (ResultsContentSelector)Menu.levels.Shown[^1];

    /// <summary>The names of the nodes whose levels stand on the screen, without the root's.</summary>
    public static string[] Levels => [.. Menu.levels.Shown.Skip(1).Select(level => level.m_mNode.Name!)];

    public static List<AssetContainerContentElement> Cells => Page.Owner.GetAllInChildren<AssetContainerContentElement>();

    /// <summary>The nodes that end a branch, but for the making of a tour.</summary>
    public static IEnumerable<MenuNode> Pages => MainMenuManager.Instance.MenuRootNode!.SelfAndDescendants().Where(node =>
        node.containerType != MenuTypes.TourCreator && MenuTypes.IsBlock(node.childNodes.FirstOrDefault()?.containerType));

    /// <summary>Clicks tabs and chips by the names of their nodes.</summary>
    public static void GoTo(this User user, params string[] nodes) => Array.ForEach(nodes, node => user.Click(user.Find(node)));

    /// <summary>Turns the wheel until the view's thumbnail is in sight, and clicks it.</summary>
    public static void Pick(this User user, string view)
    {
        Vector2 middle = Page.Rect.ScreenRect.Center;
        AssetContainerContentElement? Found() =>
            Cells.Find(cell => cell.content.id == view && Page.Rect.ContainsScreenPoint(cell.Rect.ScreenRect.Center));
        for (int turns = 0; turns < 30 && Found() is null; turns++)
        {
            user.TurnWheel(middle, -2);
        }

        user.Click(Found()!.Owner);
        user.Until(() => !ViewManager.instance.IsLaunching);
        user.Settle();
    }

    public static void TurnWheel(this User user, Vector2 point, float notchesUp, float notchesRight = 0)
    {
        SyntheticInput.MoveTo(point);
        SyntheticInput.Scroll(notchesUp, notchesRight);
        user.Settle();
    }
}
