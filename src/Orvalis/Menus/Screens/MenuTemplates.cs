namespace Orvalis.Menus;

/// <summary>The panel of the main menu, and the templates of its levels and widgets by name.</summary>
public static class MenuTemplates
{
    public const string ScreenPath = "universal_assets/prefabs/CanvasPrefabs/Shared/MainMenu";

    /// <summary>Followed by a type of node.</summary>
    public const string Selectors = "SelectorContainerPrefabs/";

    public const string Divider = "Widgets/Divider";
    public const string Instructions = "Widgets/InstructionsArea";
    public const string SignIn = "Widgets/UserAccountSignInWidget";

    private const string Folder = "universal_assets/prefabs/Main Menu/";
    private const string OwnFolder = Folder + "Orvalis/";

    /// <summary>For a feature that brings a level or a widget of its own.</summary>
    public static void Register(string name, Func<SceneObject> builder) => Templates.Register(OwnFolder + name, builder);

    /// <summary>None, with a line in the log, when there is no such template.</summary>
    public static T? Make<T>(string name, SceneObject parent)
        where T : Component
    {
        T? made = (Templates.Instantiate(OwnFolder + name, parent) ?? Templates.Instantiate(Folder + name, parent))?.Get<T>();
        if (made is null)
        {
            Log.Error($"The menu has no template \"{name}\".");
        }

        return made;
    }

    public static SceneObject Screen()
    {
        SceneObject panel = LayoutBlocks.Box(null, "Main Menu").Rect.Stretch().Owner;
        SceneObject sheet = panel.Box("Sheet").Rect.Stretch().Owner;
        sheet.Add(new FixedTheme(Theme.White));
        sheet.Fill(Tone.Bar);
        return panel.Add(new MainMenuScreen
        {
            sheet = sheet,
            levels = sheet.Column("Levels").Rect.Stretch(bottom: Sizes.TopBarHeight).Owner.Add<SelectorStack>(),
            bottomBar = MenuBar.AddTo(panel),
            saveCancelButtonsBar = OrvalisSaveCancelButtonsWidget.AddTo(panel),
        }).Owner;
    }
}
