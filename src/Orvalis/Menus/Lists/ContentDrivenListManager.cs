namespace Orvalis.Menus;

/// <summary>Opens list screens below its object and knows which are open.</summary>
public class ContentDrivenListManager : Component
{
    /// <summary>In the order of their opening. A screen stays here until it has slid out.</summary>
    public List<ContentDrivenListScreen> openListScreens { get; } = [];

    /// <summary>The screen that takes keys and presses; none while all are leaving.</summary>
    public ContentDrivenListScreen? FrontScreen => openListScreens.FindLast(screen => !screen.IsClosing);

    public bool IsScreenOpen() => openListScreens.Count > 0;

    public bool IsScreenActive(string screenID) => openListScreens.Exists(screen => screen.listScreenID == screenID);

    public void OpenListScreenWithJSON(ContentDrivenListScreenJSON? record, ContentDrivenListScreen? parent = null)
    {
        if (record?.fields.id is { Length: > 0 } id && Staying(id) is not null)
        {
            return;
        }

        ContentDrivenListScreen screen = AddNewContentDrivenListScreen().Require<ContentDrivenListScreen>();
        screen.LoadFromJSON(this, record, parent);
        if (!screen.IsDestroyed)
        {
            openListScreens.Add(screen);
        }
    }

    public SceneObject AddNewContentDrivenListScreen() => Templates.Instantiate(ListTemplates.ScreenPath, Owner)!;

    /// <summary>Slides in a screen that code has set up and filled.</summary>
    public void Show(ContentDrivenListScreen screen)
    {
        screen.FinishSetup(animate: true);
        openListScreens.Add(screen);
    }

    public void CloseScreen(string screenID) => Staying(screenID)?.CloseButton();

    public void TriggerBackOrCloseButtonOnVisibleScreen() => FrontScreen?.BackButton();

    public void UpdateListScreen(string screenID) => Staying(screenID)?.UpdateElementsAndButtons();

    public void UpdateListScreenValuesFromPlayerPrefs(string screenID) => Staying(screenID)?.UpdateButtonValuesFromPlayerPrefs();

    private ContentDrivenListScreen? Staying(string id) =>
        openListScreens.Find(screen => screen.listScreenID == id && !screen.IsClosing);
}
