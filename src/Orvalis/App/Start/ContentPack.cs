namespace Orvalis.App;

/// <summary>Finds the folder that holds the application's scenes, records and pictures.</summary>
public static class ContentPack
{
    public const string FolderName = "content-pack";
    public const string FolderVariable = "ORVALIS_CONTENT";

    /// <summary>A file that has changed more recently than this is taken to be still on its way.</summary>
    private const double RestSeconds = 0.25;

    /// <summary>
    /// The folder asked for, else the one named by the environment, else the one beside the program. A program that runs
    /// from a build's "artifacts" folder shares the pack that lies there. The folder need not exist yet.
    /// </summary>
    public static string Locate(string? asked = null)
    {
        if ((asked ?? Environment.GetEnvironmentVariable(FolderVariable)) is { Length: > 0 } named)
        {
            return Path.GetFullPath(named);
        }

        string beside = Path.Combine(AppContext.BaseDirectory, FolderName);
        var above = new DirectoryInfo(AppContext.BaseDirectory);
        while (above is { Name: not "artifacts" })
        {
            above = above.Parent;
        }

        return above is null || Directory.Exists(beside) ? beside : Path.Combine(above.FullName, FolderName);
    }

    public static string ScenePath(string name) => "scenes/" + name;

    /// <summary>The resource path of the first thing that start-up needs and cannot read, or none.</summary>
    public static string? FindMissing()
    {
        if (AppDataRootJSON.Load(ContentPaths.AppDataRoot) is not { } root)
        {
            return ContentPaths.AppDataRoot;
        }

        string settingsPath = ContentPaths.SceneSettings(root.fields.defaultSceneSettings?.getLinkEntryID());
        if (SceneSettingsJSON.Load(settingsPath)?.fields.scene is not { } scene)
        {
            return root.fields.defaultSceneSettings is null ? ContentPaths.AppDataRoot : settingsPath;
        }

        string textsPath = ContentPaths.UIText(LocalizationManager.LanguageAtStart);
        if (UITextListJSON.Load(textsPath)?.fields.uiText is not { Length: > 0 })
        {
            return textsPath;
        }

        // Without the next three the start would succeed, but with every tool switched off, unreadable or blank.
        string flagsPath = ContentPaths.ViewSettings(ViewSettings.DefaultEntryID);
        if (ViewSettingsJSON.Load(flagsPath) is not { fields.Count: > 0 })
        {
            return flagsPath;
        }

        if (!ColorManager.IsWholeTable(Resources.LoadText(ColorManager.TablePath) ?? ""))
        {
            return ColorManager.TablePath;
        }

        // Not by loading it: the stand-in for a broken sheet would be kept after the file has been mended.
        if (Resources.LoadText(Icons.SheetPath, ".svg")?.TrimEnd().EndsWith("</svg>", StringComparison.Ordinal) != true)
        {
            return Icons.SheetPath;
        }

        // These are large: whether they are sound shows when the loading sequence reads them.
        string[] needed = [ScenePath(scene), ContentPaths.Structures(Languages.English), ContentPaths.Quickviews];
        return needed.FirstOrDefault(path => !Resources.Exists(path));
    }

    /// <summary>
    /// A wait that ends once a resource differs from what it is now. Make it before reading the resource: a copy may be
    /// finished while its first half is being read.
    /// </summary>
    public static Wait UntilReplaced(string path)
    {
        FileStamp? Stamp() => Resources.Locate(path) is { } file ? FileStamp.Of(file) : null;

        FileStamp? before = Stamp(), latest = before;
        double changedAt = Clock.RealTime;
        return Wait.Until(() =>
        {
            if (Stamp() is var now && now != latest)
            {
                (latest, changedAt) = (now, Clock.RealTime);
            }

            return latest is not null && latest != before && Clock.RealTime - changedAt >= RestSeconds;
        });
    }
}
