namespace Orvalis.Bench.Cross;

/// <summary>What somebody reads on the panels around the body: their texts, and the state of their buttons.</summary>
internal static class Panels
{
    private static IEnumerable<SceneObject?> All =>
    [
        InfoBoxPositioner.instance?.Owner, SystemsTray.instance.Owner, ViewNavigationController.instance?.Owner,
        MainMenuScreen.instance.bottomBar.Owner, UIBarManager.instance?.Owner, BottomBarIPhone.instance?.Owner,
    ];

    /// <summary>None where there is only an alert, which goes by itself.</summary>
    public static SceneObject? At(Vector2 point) =>
        HitTest.TopmostAt(point)?.Owner is { } panel && SlidingAlertManager.instance?.currentAlert is var alert
        && (alert is null || !panel.IsWithin(alert.Owner)) ? panel : null;

    public static HashSet<string> Read() =>
        [.. All.OfType<SceneObject>().Where(panel => panel.IsActiveInHierarchy).SelectMany(panel => Read(panel))];

    private static IEnumerable<string> Read(SceneObject panel)
    {
        // Not only within the window: a long title runs, and the box may stand aside.
        static bool Shows(SceneObject part) => part.Rect.ScreenRect is { Width: > 1, Height: > 1 };

        IEnumerable<string> texts = panel.GetAllInChildren<Text>()
            .Where(text => text.IsRunning && text.Value != "" && Shows(text.Owner)).Select(text => text.Value);
        IEnumerable<string> buttons = panel.GetAllInChildren<AnimatedButton>()
            .Where(button => button.IsRunning && Shows(button.Owner))
            .Select(button => $"{button.Owner.Name} {(!button.IsActive() ? "disabled" : button.IsOn() ? "lit" : "unlit")}");
        return texts.Concat(buttons);
    }
}
