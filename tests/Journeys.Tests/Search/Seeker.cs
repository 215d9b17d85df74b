namespace Journeys.Tests.Search;

/// <summary>What the journeys about searching do and read.</summary>
internal static class Seeker
{
    public static AnatomySearchScreen Finder => AnatomySearchScreen.instance!;

    public static SearchScreen Content => SearchScreen.instance!;

    public static List<AnatomySearchElement> Rows => [.. Finder.list.Rows];

    public static string[] GroupTitles => [.. Content.elements.Select(group => group.container.title)];

    public static void OpenIndex(this User user) => user.Click(UIBarManager.instance!.searchToggle.Owner);

    public static void OpenSearch(this User user)
    {
        user.Click(MainMenuScreen.instance.bottomBar.menuButton!.Owner);
        user.Click(MainMenuScreen.instance.bottomBar.searchButton.Owner);
    }

    /// <summary>Types over what the field holds, and waits the two frames that results may take.</summary>
    public static void Retype(this User user, string text)
    {
        Focus.Selected!.Require<InputField>().SelectAll();
        SyntheticInput.Type(text);
        SyntheticInput.RunUntilTaken();
        user.Frames();
    }
}
