using Orvalis.Input;
using Orvalis.Views;
using Stage.Input;

namespace Orvalis.Authoring.DevTools;

/// <summary>
/// On "q", opens each view in turn and saves a numbered picture of it in the data folder; the whole series once under each
/// name.
/// </summary>
public sealed class AutomatedScreenshotFunctions : Component
{
    private const float SecondsBeforeAShot = 3, SecondsBetweenLooks = 1;

    private Routine? series;

    /// <summary>View IDs.</summary>
    public string[] viewsArray { get; init; } = [];

    /// <summary>What the files' names begin with: one for each view.</summary>
    public string[] namesArray { get; init; } = [];

    /// <summary>Two at once would photograph each other's views, so it does nothing while one runs.</summary>
    public void takeShots()
    {
        if (series is { IsRunning: true })
        {
            Log.Warning("The pictures are still being taken.");
            return;
        }

        series = StartRoutine(shootViews());
    }

    protected override void OnUpdate()
    {
        if (InputState.WentDown(Key.Q) && !Focus.IsEditingText)
        {
            takeShots();
        }
    }

    private IEnumerator shootViews()
    {
        string? unknown = Array.Find(viewsArray, id => ViewManager.instance.GetViewByID(id) is null);
        if (unknown is not null || namesArray.Length < viewsArray.Length)
        {
            Log.Error($"No pictures are taken: {(unknown is null ? "a view has no name" : "there is no view " + unknown)}.");
            yield break;
        }

        foreach (string imageName in namesArray.Take(viewsArray.Length))
        {
            foreach ((int index, string view) in viewsArray.Index())
            {
                yield return Shoot(view, $"{imageName}{index + 1:00}.png");
            }

            Log.Info($"{imageName} has views {string.Join(", ", viewsArray)}");
        }
    }

    private IEnumerator Shoot(string viewID, string imagePath)
    {
        yield return Wait.EndOfFrame;

        // The launch sets the flag again when the view's timeline has been set up.
        TimelineManagerFunctions.instance.initialized = false;
        ViewManager.instance.LaunchQuickview(ViewManager.instance.GetViewByID(viewID));
        yield return Wait.Seconds(SecondsBeforeAShot);
        while (CameraFunctions.instance.animating || ViewManager.instance.IsLaunching)
        {
            yield return Wait.Seconds(SecondsBetweenLooks);
        }

        yield return Wait.EndOfFrame;
        if (DataFolder.Resolve(imagePath) is { } file)
        {
            Screenshot.Take().SavePng(file);
            Log.Info("Saved " + file);
        }
    }
}
