using System.Runtime.CompilerServices;
using Quorvane.EventSystem.Data;

namespace Quorvane.EventSystem.Events.Inputs;

/// <summary>One piece of input in one state: a key released, a button held, two fingers pinching.</summary>
public abstract class InputEvent
{
    protected InputEvent(InputState state, OnInputEventStateChange? onStart = null, OnInputEventStateChange? onEnd = null)
    {
        InputState = state;
        Priority = state == InputState.DoublePress ? 1 : 0;
        OnStart = onStart;
        OnEnd = onEnd;
    }

    public delegate void OnInputEventStateChange(InputEvent inputEvent);

    /// <summary>A key hold, a pinch or a drag began, or a tap was recognised.</summary>
    public event OnInputEventStateChange? OnStart;

    public event OnInputEventStateChange? OnEnd;

    public bool CurrentState { get; private set; }

    public bool PreviousState { get; private set; }

    public InputState InputState { get; }

    /// <summary>Decides between two commands that want the same key, button or number of fingers.</summary>
    public int Priority { get; protected init; }

    /// <summary>Only touch events have it.</summary>
    public InputEventData? Data { get; protected init; }

    public static bool operator ==(InputEvent? left, InputEvent? right) => left is not null && left.Equals(right);

    public static bool operator !=(InputEvent? left, InputEvent? right) => !(left == right);

    /// <summary>Whether the other is of the same kind and waits for the same thing.</summary>
    public sealed override bool Equals(object? obj) =>
        obj is InputEvent other && other.InputState == InputState && WaitsForTheSameAs(other);

    public sealed override int GetHashCode() => RuntimeHelpers.GetHashCode(this);

    /// <summary>
    /// Whether the input is in its state now. It may be asked several times in a frame, but a tap or a double press
    /// is used up by the answer that reports it.
    /// </summary>
    public abstract bool Evaluate();

    /// <summary>Whether the input has been let go, so that a command that uses it can end.</summary>
    public abstract bool IsFree();

    public Type GetInputType() => GetType();

    /// <summary>Prepares the frame; it runs in every frame, also in those in which nobody evaluates.</summary>
    public virtual void Update() { }

    protected abstract bool WaitsForTheSameAs(InputEvent other);

    protected bool FollowHold(bool isHeld)
    {
        PreviousState = CurrentState;
        CurrentState = isHeld;
        RaiseEdge(PreviousState, CurrentState);
        return CurrentState;
    }

    protected void RaiseEdge(bool before, bool now)
    {
        if (now != before)
        {
            (now ? OnStart : OnEnd)?.Invoke(this);
        }
    }
}
