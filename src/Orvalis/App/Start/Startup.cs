namespace Orvalis.App;

/// <summary>The boot scene: it waits, saying so, until the content pack is there, and then gives way to the main scene.</summary>
public sealed class Startup(StartOptions options) : Component
{
    private const float SecondsBetweenLooks = 0.25f;

    private readonly string folder = ContentPack.Locate(options.ContentFolder);

    /// <summary>Starts the application. The host calls this once, before the first frame.</summary>
    public static void Begin(StartOptions options)
    {
        Log.Threshold = options.KeepsLog ? LogLevel.Info : LogLevel.Warning;
        DataFolder.Use(options.DataFolder ?? DataFolder.StandardFor("Orvalis"));
        StoreChoices(options);
        if (!options.HasOwnSize && !options.Phone)
        {
            new SceneObject("Window").Add<WindowKeeper>();
        }

        new SceneObject("Startup").Add(new Startup(options));
    }

    protected override void OnFirstFrame() => StartRoutine(LoadOnAndroid());

    // The managers read these keys at their creation, so an option is just a choice made before they look.
    private static void StoreChoices(StartOptions options)
    {
        (string Key, string? Value)[] choices =
            [("_zq_gender", options.Gender), (LocalizationManager.LanguageKey, options.Language), (Theme.SettingKey, options.Theme)];
        foreach ((string key, string? value) in choices.Where(choice => choice.Value is not null))
        {
            Settings.SetText(key, value!);
        }
    }

    private IEnumerator LoadOnAndroid()
    {
        Resources.AddRoot(folder);
        string? missing;
        while ((missing = Directory.Exists(folder) ? ContentPack.FindMissing() : "") is not null)
        {
            StartTrouble.Show(missing == "" ? StartProblem.NoPack : StartProblem.Unreadable, Path.Join(folder, missing));
            yield return Wait.RealSeconds(SecondsBetweenLooks);
        }

        StartTrouble.Hide();
        FinishLoading();
    }

    private void FinishLoading()
    {
        Log.Info("FinishLoading");
        MainScene.Build(options);
        Owner.Destroy();
    }
}
