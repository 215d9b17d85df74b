using Orvalis.Bench.Soak;

namespace Orvalis.Bench.Cross;

/// <summary>Starts the application within this process: as on a new machine, or again on what a kill has left behind.</summary>
internal sealed class Starter(StartOptions options, Pace pace) : IDisposable
{
    private readonly (int Width, int Height) size = (Screen.Width, Screen.Height);
    private DirectoryInfo? home;
    private int accounts;

    public void StartAnew()
    {
        World.Clear();
        RemoveHome();
        home = Directory.CreateTempSubdirectory("orvalis-cross-");
        Screen.Resize(size.Width, size.Height);
        Start(options with { StartsAtBody = true, Language = Languages.English });

        // As somebody who has been here before: a hint or a question that comes once would make a step differ from its like.
        OnboardingManager.OnCloseStartupOnboarding();
        Settings.SetText(StartupScreen.ChoiceKey, StartupScreen.Resume);
        Settings.SetInt(UserAccountManager.PromptedKey, 1);
        Settings.SetText(AndroidPhotoExporter.FolderKey, home.FullName);
    }

    public void StartAfterKill()
    {
        // The key store holds no password, so the account would ask for it in front of the view.
        Settings.SetInt(UserAccountManager.LoggedInKey, 0);

        // A window comes back as large as it was, and the camera's distance hangs on its shape.
        (int width, int height) = (Screen.Width, Screen.Height);
        World.Clear();
        Screen.Resize(width, height);
        Start(options with { StartsAtBody = false });
    }

    public void Dispose()
    {
        World.Clear();
        RemoveHome();
    }

    private void Start(StartOptions choices)
    {
        Startup.Begin(choices with { DataFolder = home!.FullName, SimulatesRoom = true, HasOwnSize = true });
        Arrival.AwaitStart(pace);
        SceneRenderer.Quality = PictureQuality.Draft;
        Arrival.StartServer(pace);
        Arrival.SignIn($"cross{++accounts}@example.org", pace);
    }

    private void RemoveHome() => home?.Delete(recursive: true);
}
