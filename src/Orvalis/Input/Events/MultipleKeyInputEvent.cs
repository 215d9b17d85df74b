/*
 * Treats several keys as one by putting them through the tests of KeyInputEvent. One key in the
 * state is enough for Evaluate, but IsFree needs all of them let go. With no keys, the event is
 * never true and always free.
 */
namespace Quorvane.EventSystem.Events.Inputs;

/// <summary>Any one of several keys going down, held or going up, such as either Shift key.</summary>
public sealed class MultipleKeyInputEvent(
    InputState state,
    InputEvent.OnInputEventStateChange? onStart,
    InputEvent.OnInputEventStateChange? onEnd,
    params Key[] keyCodes) : InputEvent(state, onStart, onEnd)
{
    public MultipleKeyInputEvent(InputState state, params Key[] keyCodes)
        : this(state, null, null, keyCodes) { }

    public Key[] KeyCodes { get; } = keyCodes;

    /// <summary>
    /// For Hold the keys share one state, so letting go of one while another is still held raises
    /// no OnEnd.
    /// </summary>
    public override bool Evaluate() => InputState == InputState.Hold ? FollowHold(IsAnyKeyInState()) : IsAnyKeyInState();

    public override bool IsFree()
    {
        foreach (Key key in KeyCodes)
        {
            if (!KeyInputEvent.IsFree(InputState, key))
            {
                return false;
            }
        }

        return true;
    }

    /// <summary>
    /// The order of the keys does not matter: A, B matches B, A, but not A alone.
    /// </summary>
    protected override bool WaitsForTheSameAs(InputEvent other) =>
        other is MultipleKeyInputEvent keys && keys.KeyCodes.Length == KeyCodes.Length && AreAllAmong(keys.KeyCodes);

    private bool IsAnyKeyInState()
    {
        foreach (Key key in KeyCodes)
        {
            if (KeyInputEvent.IsIn(InputState, key))
            {
                return true;
            }
        }

        return false;
    }

    private bool AreAllAmong(Key[] others)
    {
        foreach (Key key in KeyCodes)
        {
            if (Array.IndexOf(others, key) < 0)
            {
                return false;
            }
        }

        return true;
    }
}
