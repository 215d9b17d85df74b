/*
 * Builds the panel for the simulated room and turns input into changes of its scene. Two switches
 * choose whether the sheet and the cards lie in the room, dragging turns and tilts the view,
 * scrolling changes the distance, and the keys I, J, K and L move the target. All of them replace
 * room.Scene with an altered copy, so each change keeps the values set by the others.
 */
using Orvalis.Input;
using Stage.Tracking;

namespace Orvalis.AR;

/// <summary>
/// Says that the room is a simulation, and is the handle by which one moves in it: drags on the body move the body.
/// </summary>
public sealed class RoomSimulationPanel(SimulatedRoom room)
    : ComponentSingleton<RoomSimulationPanel>, IDragHandler, IScrollHandler
{
    private const float MetresPerSecond = 0.3f, DegreesPerPixel = 0.25f;

    /// <summary>
    /// The farthest the target may go from the origin along each axis, in both directions.
    /// </summary>
    private static readonly Vector2 Reach = new(0.75f, 0.42f);

    public static void Open(SimulatedRoom room, int[] cards) => ARButton.instance.AddBehind(() =>
    {
        bool isTablet = UniversalAppMaster.IsIPad();
        SceneObject panel = LayoutBlocks.Column(null, "Room Simulation", Space.Tight, new Edges(Space.Medium)).FitHeight();

        // Clear of the AR button and of the tray's tab, and on a tablet of the open tray too.
        panel.Rect.Place(
            Vector2.Zero, isTablet ? new Vector2(360, 140) : new Vector2(60, 250), new Vector2(isTablet ? 440 : 380, 0));
        panel.Panel(Sizes.PanelRadius);
        panel.Label("message_ar_simulation", TextStyle.PanelTitle);
        panel.Label("ar_simulation_moves", new TextStyle(TextStyle.Caption.Size));

        SceneObject switches = panel.FilledRow("Switches", Space.Tight);
        void AddSwitch(string name, string textID, bool isOn, Func<bool, RoomScene> change)
        {
            AnimatedButton button =
                switches.TextButton(name, textID, look: ButtonLook.Special, style: TextStyle.Caption).AsSwitch();
            // The scene is read when the switch is pressed, not when the panel is built, so moves
            // made in between are kept.
            button.ShareWidth().OnClick(() => room.Scene = change(button.IsOn()));
            if (isOn)
            {
                button.TurnOn();
            }
        }

        AddSwitch("Sheet", "ar_sheet", room.Scene.HasSheet, isOn => room.Scene with { HasSheet = isOn });
        // Switching off leaves an empty list, and switching on restores the cards given to Open.
        AddSwitch("Cards", "ar_cards", room.Scene.Cards.Count > 0, isOn => room.Scene with { Cards = isOn ? cards : [] });
        return panel.Add(new RoomSimulationPanel(room)).Owner;
    });

    /// <summary>
    /// A drag of 100 pixels to the right adds 25 degrees of bearing. The tilt is held between 10
    /// and 80 degrees, while the bearing has no limit.
    /// </summary>
    public void OnDrag(PointerEvent pointer) => room.Scene = room.Scene with
    {
        Bearing = room.Scene.Bearing + DegreesPerPixel * pointer.Delta.X,
        Tilt = Math.Clamp(room.Scene.Tilt + DegreesPerPixel * pointer.Delta.Y, 10, 80),
    };

    /// <summary>
    /// Each unit of scrolling multiplies the distance by 0.92, so steps shrink as one gets closer:
    /// 1 becomes 0.92 and then about 0.85. The result stays between 0.25 and 1.2.
    /// </summary>
    public void OnScroll(PointerEvent pointer) =>
        room.Scene =
            room.Scene with { Distance = Math.Clamp(room.Scene.Distance * MathF.Pow(0.92f, pointer.ScrollDelta.Y), 0.25f, 1.2f) };

    protected override void OnUpdate()
    {
        // Gives -1, 0 or 1; two opposite keys held together cancel out.
        static int Along(Key less, Key more) => (InputState.IsHeld(more) ? 1 : 0) - (InputState.IsHeld(less) ? 1 : 0);
        var way = new Vector2(Along(Key.J, Key.L), Along(Key.I, Key.K));
        if (way != Vector2.Zero && UIDetection.CanUseKeyboard)
        {
            // Turning the step by the bearing makes the keys follow the view instead of the room's
            // fixed axes.
            way = Vector2.Transform(way, Matrix3x2.CreateRotation(float.DegreesToRadians(room.Scene.Bearing)));
            Vector2 target = room.Scene.Target + MetresPerSecond * Clock.FrameTime * way;
            room.Scene = room.Scene with { Target = Vector2.Clamp(target, -Reach, Reach) };
        }
    }
}
