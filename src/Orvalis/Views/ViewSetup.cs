/*
 * Connects managers, navigation templates and back-key handlers to the main scene in one call to
 * Build. Each back-key handler returns true only if it acted, and finds its manager at the key
 * press rather than during Build.
 */
using Orvalis.Accounts;

namespace Orvalis.Views;

/// <summary>Joins scripts, undo, and back and forward to the main scene.</summary>
public static class ViewSetup
{
    public static void Build(SceneObject managers)
    {
        managers.Add<TimelineManagerFunctions>();
        managers.Add<HistoryManager>();
        CanvasScreens.Add(ScreenSlot.OnTopBar, ViewNavigationTemplate.TabletPath, ViewNavigationTemplate.Tablet,
            ShownOn.Tablet);
        CanvasScreens.Add(ScreenSlot.ViewNavigation, ViewNavigationTemplate.PhonePath, ViewNavigationTemplate.Phone,
            ShownOn.Phone);
        // A lambda, so the controller is looked up when the function runs, not here; with no
        // controller the list holds one null.
        CleanPicture.LeaveOut(() => [ViewNavigationController.instance?.Owner]);
        AndroidBackButtonManager.Add(BackKeyRule.Undo, Undo);
        AndroidBackButtonManager.Add(BackKeyRule.PreviousView, GoToPreviousView);
    }

    private static bool Undo()
    {
        if (!HistoryManager.instance.ShouldUndoBeAvailable())
        {
            return false;
        }

        HistoryManager.instance.Undo();
        return true;
    }

    private static bool GoToPreviousView()
    {
        if (ViewNavigationController.instance is not { } navigation || !navigation.HasPreviousView())
        {
            return false;
        }

        navigation.GoToPreviousView();
        return true;
    }
}
