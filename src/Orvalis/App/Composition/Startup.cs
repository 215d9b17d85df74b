using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.App;

/// <summary>The boot scene: it waits, saying so, until the content pack is there, and then gives way to the main scene.</summary>
public sealed class Startup(StartOptions options) : Component
{
    private const int IconSide = 128;

    private readonly string folder = ContentPack.Locate(options.ContentFolder);

    /// <summary>
    /// Has other threads read the body, the large records and the icons while the window opens. A guess: the pack's records and
    /// the choices made at the start decide.
    /// </summary>
    public static void ReadAhead(StartOptions options)
    {
        string folder = ContentPack.Locate(options.ContentFolder);
        SceneLoader.ReadAhead(Path.Combine(folder, ContentPack.ScenePath("default") + ".glb"));
        Resources.AddRoot(folder);
        try
        {
            DataFolder.Use(DataFolderFor(options));
        }
        catch (StartupException)
        {
            // Met again by Begin, whose failures the host can show.
            return;
        }

        string structures = ContentPaths.Structures(options.Language ?? LocalizationManager.LanguageAtStart);
        Content.ReadAhead.Begin(structures, () => StructureListJSON.Load(structures));
        Content.ReadAhead.Begin(ContentPaths.Quickviews, () => ViewManager.ReadViews(ContentPaths.Quickviews));
        Task.Run(ReadIcons);
    }

    public static string DataFolderFor(StartOptions options) => options.DataFolder ?? DataFolder.StandardFor("Orvalis");

    /// <summary>Starts the application. The host calls this once, before the first frame.</summary>
    public static void Begin(StartOptions options)
    {
        Log.Threshold = options.KeepsLog ? LogLevel.Info : LogLevel.Warning;
        DataFolder.Use(DataFolderFor(options));
        StoreChoices(options);
        ServerAddress.Choose(options.Server, options.Credential);
        if (!options.HasOwnSize && !options.Phone)
        {
            new SceneObject("Window").Add<WindowKeeper>();
        }

        new SceneObject("Startup").Add(new Startup(options));
    }

    /// <summary>Gives the window its icon, if the pack has one.</summary>
    public static void ShowIcon()
    {
        if (Window.Exists && Sprite.Load(LoadingScreen.IconPath) is { } icon)
        {
            Window.SetIcon(icon.ToPixels(IconSide, IconSide), IconSide, IconSide);
        }
    }

    protected override void OnFirstFrame() => StartRoutine(LoadOnAndroid());

    // Of a pack that is not whole nothing is kept: it may be mended while the program waits.
    private static void ReadIcons()
    {
        if (ContentPack.FindMissing() is null)
        {
            Sprite.LoadSheet(Icons.SheetPath);
            Sprite.Load(LoadingScreen.IconPath);
        }
    }

    // The managers read these keys at their creation, so an option is just a choice made before they look.
    private static void StoreChoices(StartOptions options)
    {
        if (options.Language is { } language && language != Settings.GetText(LocalizationManager.LanguageKey))
        {
            LocalizationManager.StoreChoice(language);
        }

        (string Key, string? Value)[] choices =
        [
            (GenderController.SettingKey, options.Gender),
            (Theme.SettingKey, options.Theme),
            (guiMenu.LinkKey, options.Link),
        ];
        foreach ((string key, string? value) in choices.Where(choice => choice.Value is not null))
        {
            Settings.SetText(key, value!);
        }
    }

    private IEnumerator LoadOnAndroid()
    {
        Resources.AddRoot(folder);
        while (ContentPack.FindMissing() is { } missing)
        {
            bool hasPack = Directory.Exists(folder);
            StartTrouble.Show(
                hasPack ? StartProblem.Unreadable : StartProblem.NoPack, hasPack ? Path.Join(folder, missing) : folder);

            // Looked at once more: a copy that was finished just before the watch began would never end it.
            Wait replacement = ContentPack.UntilReplaced(missing);
            yield return ContentPack.FindMissing() == missing ? replacement : null;
        }

        StartTrouble.Hide();
        FinishLoading();
    }

    private void FinishLoading()
    {
        Log.Info("FinishLoading");
        MainScene.Build(options);
        ShowIcon();
        Owner.Destroy();
    }
}
