namespace Journeys.Tests.Views;

/// <summary>What the journeys about back and forward do and read.</summary>
internal static class SeriesUser
{
    public static ViewNavigationController Navigation => ViewNavigationController.instance!;

    public static ViewSeries Series => Navigation.m_currentViewSeries!;

    public static Vector2 BackButton => Navigation.backButton.Owner.Rect.ScreenRect.Center;

    public static Vector2 ForwardButton => Navigation.forwardButton.Owner.Rect.ScreenRect.Center;

    public static (bool Back, bool Forward) Offered => (Navigation.backButton.IsActive(), Navigation.forwardButton.IsActive());

    /// <summary>The IDs of the views in the series, the current one in brackets. It has to be the one that is showing.</summary>
    public static string Trail()
    {
        Assert.Same(Series.currentQuickview, ViewManager.instance.GetCurrentRootView());
        return string.Join(' ', Enumerable.InfiniteSequence(0, 1).Select(Series.GetQuickviewAtIndex)
            .TakeWhile(entry => entry is not null)
            .Select((entry, i) => i == Series.currentIndex ? $"[{entry!.quickview.GetViewID()}]" : entry!.quickview.GetViewID()));
    }

    public static void Visit(this User user, params string[] views)
    {
        foreach (string view in views)
        {
            user.Launch(ViewManager.instance.GetViewByID(view));
            user.Settle();
        }
    }

    /// <summary>The answer asserts that scene, body, structures, selection and camera are again as they are now.</summary>
    public static Action Remember()
    {
        static string[] Everything() =>
        [
            KestruneSceneManager.instance.GetLatestScene(),
            GenderController.instance.getGender(),
            Model.Orbit.GetCameraString(),
            "named: " + SelectionFunctions.instance.LastSelectedObject?.Name,
            "box open: " + (InfoBoxPositioner.instance!.currentState is InfoBoxPositionerOpenedState),
            .. Model.Drawn().Select(mesh => $"{mesh.Name} {Model.Looks.IsFaded(mesh)} {Model.Looks.IsSelected(mesh)}"),
        ];

        string[] then = Everything();
        return () => Assert.Equal(then, Everything());
    }
}
