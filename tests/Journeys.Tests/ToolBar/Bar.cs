namespace Journeys.Tests.ToolBar;

/// <summary>What the journeys about the tool bar read from it.</summary>
internal static class Bar
{
    public static UIBarManager Manager => UIBarManager.instance!;

    public static Rect OnScreen => Manager.Owner.Rect.ScreenRect;

    public static List<AnimatedButton> Buttons => Manager.Owner.GetAllInChildren<AnimatedButton>();

    public static string[] Usable => [.. Buttons.Where(button => button.button.IsUsable).Select(button => button.Owner.Name)];

    public static Vector2 MiddleOf(Component control) => control.Owner.Rect.ScreenRect.Center;

    /// <summary>Checks the modes, the switches' states and the colours that the user sees of them.</summary>
    public static void AssertModes(bool dissects, bool selectsSeveral)
    {
        Assert.Equal((dissects, selectsSeveral), (Main_ZQ.instance.MultiHideMode, SelectionFunctions.instance.MultiSelect));
        (AnimatedButton, bool)[] switches = [(Manager.dissectToggle, dissects), (Manager.multiSelectToggle, selectsSeveral)];
        foreach ((AnimatedButton toggle, bool isOn) in switches)
        {
            Assert.Equal(isOn, toggle.IsOn());
            Assert.Equal(isOn ? 1 : 0, toggle.background!.Color.A, 2);
            Assert.Equal(1, toggle.image!.Owner.LocalScale.X, 2);
        }
    }
}
