/*
 * Gives AR tests a visitor's actions as extension methods on User, and the readings to check them
 * by. The properties look their singletons up at each use, so they need a running app, and Table
 * also needs a SimulatedRoom as the mode's source. Arrange changes that room, while EnterAndPlace
 * and ChooseOption both begin with PressAR.
 */
using Stage.Tracking;

namespace Journeys.Tests.AR;

/// <summary>What someone does in the simulated room.</summary>
internal static class Visitor
{
    public static readonly StartOptions InRoom = new() { SimulatesRoom = true };

    public static ARModeController Mode => ARModeController.instance!;

    public static SceneObject Body => KestruneSceneManager.instance.Owner;

    public static Vector3 Bottom => ARModeController.GetTargetConfig()!.GetBottomCenter();

    public static RoomScene Table
    {
        get => ((SimulatedRoom)Mode.Source).Scene;
        set => ((SimulatedRoom)Mode.Source).Scene = value;
    }

    public static bool IsUp(PopupID popup) => OrvalisPopupManager.instance.IsOpen(popup);

    public static Vector2 OnScreen(Vector3 point) => Mode.GetARBodyCamera().WorldToScreenPoint(point).AsVector2();

    public static void PressAR(this User user) => user.Click(ARButton.instance.arModeButton.Owner);

    public static void Arrange(this User user, RoomScene scene)
    {
        Table = scene;
        user.Settle();
        user.Settle();
    }

    /// <summary>
    /// The click waits until the focus square targets a plane, since there is nothing to place on
    /// before. The last step answers the popup that follows.
    /// </summary>
    public static void EnterAndPlace(this User user)
    {
        user.PressAR();
        user.Until(() => Mode.arFocusSquare!.IsTargetingFoundPlane());
        user.Click(user.Middle);
        user.Answer("dont_show_again");
    }

    public static void ChooseOption(this User user, string textID)
    {
        user.PressAR();
        // Single throws unless exactly one button of the front window bears the text.
        user.Click(OrvalisPopupManager.instance.FrontWindow!.Owner.GetAllInChildren<PopupDisplayButton>()
            .Single(button => button.buttonUIText.upTextID == textID).Owner);
    }

    public static void AssertNear(Vector3 expected, Vector3 actual, float within = 0.001f) =>
        Assert.True(Vector3.Distance(expected, actual) <= within, $"{actual} is not at {expected}");
}
