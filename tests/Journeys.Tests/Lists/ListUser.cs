namespace Journeys.Tests.Lists;

/// <summary>What a person does with the list screens.</summary>
internal static class ListUser
{
    public static OrvalisContentDrivenListManager Manager => OrvalisContentDrivenListManager.instance;

    public static List<ContentDrivenListScreen> Open => Manager.openListScreens;

    public static ContentDrivenListScreen Front => Manager.FrontScreen!;

    /// <summary>The title keys of the rows in front.</summary>
    public static string[] Titles =>
        [.. Front.elements.Where(row => row.Owner.IsActive).Select(row => row.leftTextTitle.upTextID!)];

    public static ContentDrivenListElement Row(string titleID) =>
        Front.elements.Single(row => row.leftTextTitle.upTextID == titleID);

    /// <summary>Scrolls to a row and clicks it.</summary>
    public static void PressRow(this User user, string titleID)
    {
        Front.scrollView.Reveal(Row(titleID).Owner.Rect);
        user.Frames(2);
        user.Click(Row(titleID).Owner);
    }

    /// <summary>Opens the choices behind a row, takes one and comes back.</summary>
    public static void Choose(this User user, string rowID, string choiceID)
    {
        user.PressRow(rowID);
        user.PressRow(choiceID);
        user.Click(Front.backButton.Owner);
    }
}
