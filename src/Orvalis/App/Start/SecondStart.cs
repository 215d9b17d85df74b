/*
 * Passes the view and link of a later start on to the running application. Take raises the window
 * at once, but Open waits until loading is over, the loading screen is gone and no view is
 * launching. A temporary object carries that routine and is destroyed at its end.
 */
using Orvalis.Accounts;
using Orvalis.Views;

namespace Orvalis.App;

/// <summary>Does in the open window what a later start of the program was asked for.</summary>
public static class SecondStart
{
    public static void Take(StartOptions options)
    {
        Window.Raise();
        var errand = new SceneObject("Second Start").Add<Errand>();
        errand.StartRoutine(Open(options, errand));
    }

    private static IEnumerator Open(StartOptions options, Errand errand)
    {
        yield return Wait.Until(() => SystemLoader.instance is { finishedLoading: true } && LoadingScreen.instance is null
            && !ViewManager.instance.IsLaunching);
        // View and link are handled independently, the view first. An unknown view is only logged,
        // so the link still gets its turn.
        if (options.View is { } id)
        {
            OpenView(id);
        }

        if (options.Link is { } link)
        {
            AndroidShareLinkHandler.instance.handleSharedLinkReceived(link);
        }

        errand.Owner.Destroy();
    }

    private static void OpenView(string id)
    {
        if (ViewManager.instance.GetViewOpeningOn(id) is { } view)
        {
            guiMenu.instance.MakeWayForLink();
            ViewManager.instance.LaunchQuickview(view);
        }
        else
        {
            Log.Warning($"There is no view \"{id}\"; the present view stays.");
        }
    }

    private sealed class Errand : Component;
}
