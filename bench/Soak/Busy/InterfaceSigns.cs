/*
 * Adds one sign for each control still pressed to two fixed ones, so a quiet interface yields just
 * those two.
 */
namespace Orvalis.Bench.Soak;

internal sealed class InterfaceSigns : IBusySigns
{
    public IEnumerable<(bool Holds, string Text)> Signs() =>
    [
        (ClipPlayer.AnyMoving, "a clip is still playing"),
        (!Pointers.Enabled, "the interface takes no pointers"),
        .. PressedControls().Select(control => (true, $"\"{control.Parent?.Name}/{control.Name}\" is still pressed")),
    ];

    /// <summary>
    /// Three kinds of control keep their pressed state in different places, hence the switch. Other
    /// components count as not pressed.
    /// </summary>
    private static IEnumerable<SceneObject> PressedControls() => World.FindAll<CanvasRoot>()
        .SelectMany(canvas => canvas.Owner.GetAllInChildren<Component>())
        .Where(part => part switch
        {
            AnimatedButton button => button.CurrentState is AnimatedUpPressedState or AnimatedDownPressedState,
            Selectable control => Pointers.IsPressing(control.Owner),
            DragManager panel => panel.IsDragging(),
            _ => false,
        })
        .Select(part => part.Owner);
}
