/*
 * Answers for one mouse button, or for pointer movement, from the readings in Devices. Up, Down
 * and Hold need no memory, but Move and DoublePress depend on Update running once in each frame
 * before Evaluate: it shifts the pointer positions and ages the wait that a first press starts. A
 * button outside 0 to 2 gives an event that is never true and always free.
 */
using Quorvane.EventSystem.Controls;

namespace Quorvane.EventSystem.Events.Inputs;

/// <summary>A mouse button going down, held, going up or pressed twice, or the pointer moving.</summary>
public sealed class MouseInputEvent : InputEvent
{
    private const int InvalidButton = -1;

    private Vector2 m_currentPos;
    private Vector2 m_previousPos;
    private bool m_waitForNextExecution;
    private float m_elapsedTime;

    public MouseInputEvent(
        InputState state, int mouseButton, OnInputEventStateChange? onStart = null, OnInputEventStateChange? onEnd = null)
        : base(state, onStart, onEnd)
    {
        MouseButton = mouseButton;
        if (mouseButton is < 0 or > 2)
        {
            Log.Warning($"Invalid mouse button.\nThere is no button {mouseButton}.");
            MouseButton = InvalidButton;
        }
    }

    /// <summary>0 left, 1 right, 2 middle.</summary>
    public int MouseButton { get; }

    // A press on a button is no first half of a double click on the body: the second would count as neither.
    private static bool IsOverInterface => Pointers.IsOverInterface(PointerEvent.MouseId);

    public override void Update()
    {
        // The time is compared before this frame's share is added, so the frame that crosses the
        // limit still accepts a second press and the wait ends in the next Update.
        if (m_waitForNextExecution)
        {
            m_waitForNextExecution = m_elapsedTime < ControlValues.MouseDoubleClickWait;
            m_elapsedTime = m_waitForNextExecution ? m_elapsedTime + Clock.SmoothedFrameTime : 0;
        }

        if (InputState == InputState.Move)
        {
            m_previousPos = m_currentPos;
            m_currentPos = Devices.MousePosition;
        }
    }

    /// <summary>
    /// The order of the tests in DoublePress matters: CountPress changes the wait, so only a new
    /// press that is not over the interface may reach it.
    /// </summary>
    public override bool Evaluate() => MouseButton != InvalidButton && InputState switch
    {
        InputState.Up => Devices.ButtonWentUp(MouseButton),
        InputState.Down => Devices.ButtonWentDown(MouseButton),
        InputState.Hold => Devices.IsButtonHeld(MouseButton),
        InputState.Move => Vector2.DistanceSquared(m_currentPos, m_previousPos) >= 1e-10f,
        InputState.DoublePress => Devices.ButtonWentDown(MouseButton) && !IsOverInterface && CountPress(),
        _ => RejectState(),
    };

    public override bool IsFree() => MouseButton == InvalidButton
        || (!Devices.IsButtonHeld(MouseButton) && !(InputState == InputState.Up && Devices.ButtonWentUp(MouseButton)));

    public override string ToString() => $"Mouse {MouseButton}";

    protected override bool WaitsForTheSameAs(InputEvent other) =>
        other is MouseInputEvent mouse && mouse.MouseButton == MouseButton;

    /// <summary>
    /// A first press starts the wait and answers false; a press during the wait answers true and
    /// clears it, so three quick presses give false, true, false.
    /// </summary>
    private bool CountPress()
    {
        bool isSecondPress = m_waitForNextExecution;
        m_waitForNextExecution = !isSecondPress;
        m_elapsedTime = 0;
        return isSecondPress;
    }

    private bool RejectState()
    {
        Log.Warning($"Unhandled MouseInputEvent InputState : {InputState}");
        return false;
    }
}
