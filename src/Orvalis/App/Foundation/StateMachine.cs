namespace Orvalis.App;

/// <summary>The base of animated controls: the old state plays its exit, then the new one enters.</summary>
public abstract class StateMachine : Component
{
    /// <summary>The state entered last, also while it is being left. A control sets its first one at creation.</summary>
    public State currentState { get; protected set; } = null!;

    /// <param name="newState">A freshly made state.</param>
    /// <param name="skipIfSame">Do nothing when the current state is of exactly the same class.</param>
    /// <param name="simultaneous">Enter without waiting for the old state's exit.</param>
    public virtual void ChangeState(State newState, bool skipIfSame = true, bool simultaneous = false)
    {
        if (skipIfSame && currentState.GetType() == newState.GetType())
        {
            return;
        }

        LeaveState(currentState);

        // Below a switched-off parent no routine can wait, and the change must not be lost.
        if (simultaneous || !Owner.IsActiveInHierarchy)
        {
            EnterNewState(newState);
        }
        else
        {
            StartRoutine(WaitToEnterNewState(newState));
        }
    }

    /// <summary>Changes state without any animation. Also sets a control's first state.</summary>
    public void ForceState(State newState)
    {
        currentState?.ForceExit();
        currentState = newState;
        newState.ForceEnter();
    }

    public virtual void LeaveState(State state) => state.BeginExit();

    public virtual void EnterNewState(State state)
    {
        currentState = state;
        if (Owner.IsActiveInHierarchy)
        {
            state.BeginEnter();
        }
        else
        {
            state.ForceEnter();
        }
    }

    /// <summary>Nothing cancels a waiting entry: after two quick changes both states enter, in turn.</summary>
    public virtual IEnumerator WaitToEnterNewState(State newState)
    {
        yield return Wait.While(() => currentState.transitioning);
        EnterNewState(newState);
    }
}
