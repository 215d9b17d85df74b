namespace Orvalis.InfoPanel;

/// <summary>Switching an object off stops its clip and its routines, which would leave a slide standing half way.</summary>
internal static class InterruptedEntries
{
    public static void FinishEntryAtOnce(this StateMachine machine, ClipPlayer? clip)
    {
        if (!machine.IsDestroyed && machine.currentState is { transitioning: true } state)
        {
            clip?.Finish();
            state.FinishEnter();
        }
    }
}
