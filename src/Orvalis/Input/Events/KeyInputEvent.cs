/*
 * Tests one key against the state that the event waits for, using this frame's readings from
 * Devices. IsIn and IsFree are static and also serve MultipleKeyInputEvent, so a change to them
 * alters both kinds of event.
 */
namespace Quorvane.EventSystem.Events.Inputs;

/// <summary>One key going down, held or going up. The frame of the press does not count as held.</summary>
public sealed class KeyInputEvent(
    InputState state,
    Key keyCode,
    InputEvent.OnInputEventStateChange? onStart = null,
    InputEvent.OnInputEventStateChange? onEnd = null) : InputEvent(state, onStart, onEnd)
{
    public Key KeyCode { get; } = keyCode;

    /// <summary>
    /// Only Hold keeps its state from call to call and raises OnStart and OnEnd; the other states
    /// are answered from the frame alone.
    /// </summary>
    public override bool Evaluate() =>
        InputState == InputState.Hold ? FollowHold(IsIn(InputState, KeyCode)) : IsIn(InputState, KeyCode);

    public override bool IsFree() => IsFree(InputState, KeyCode);

    public override string ToString() => KeyCode.ToString();

    internal static bool IsIn(InputState state, Key key)
    {
        switch (state)
        {
            case InputState.Hold:
                return Devices.IsKeyHeld(key) && !Devices.KeyWentDown(key);
            case InputState.Down:
                return Devices.KeyWentDown(key);
            case InputState.Up:
                return Devices.KeyWentUp(key);
            default:
                Log.Warning($"Unhandled KeyInputEvent InputState: {state}");
                return false;
        }
    }

    /// <summary>
    /// An event that waits for Up is not free in the frame of the release, since it is then in its
    /// state; it is free from the next frame on.
    /// </summary>
    internal static bool IsFree(InputState state, Key key) =>
        !Devices.IsKeyHeld(key) && !(state == InputState.Up && Devices.KeyWentUp(key));

    protected override bool WaitsForTheSameAs(InputEvent other) => other is KeyInputEvent key && key.KeyCode == KeyCode;
}
