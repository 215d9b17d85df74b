using Quorvane.EventSystem.Conditions;
using Quorvane.EventSystem.Events.Inputs;
using InputEvent = Quorvane.EventSystem.Events.Inputs.InputEvent;

namespace Quorvane.EventSystem.Events.Commands;

/// <summary>
/// A chord of input events. It begins when all of them are true and its conditions hold, and stays begun until all
/// of them have been let go.
/// </summary>
public sealed class CommandEvent
{
    private bool m_hasCommandStarted;

    public CommandEvent(params InputEvent[] inputEvents)
        : this(null, null, null, inputEvents) { }

    public CommandEvent(ConditionList conditions, params InputEvent[] inputEvents)
        : this(null, null, conditions, inputEvents) { }

    public CommandEvent(OnCommandStateChange? onStart, OnCommandStateChange? onEnd, params InputEvent[] inputEvents)
        : this(onStart, onEnd, null, inputEvents) { }

    public CommandEvent(
        OnCommandStateChange? onStart, OnCommandStateChange? onEnd, ConditionList? conditions, params InputEvent[] inputEvents)
    {
        OnStart = onStart;
        OnEnd = onEnd;
        ConditionList = conditions;
        InputEvents = inputEvents;
    }

    public delegate void OnCommandStateChange(CommandEvent command);

    public event OnCommandStateChange? OnStart;

    public event OnCommandStateChange? OnEnd;

    /// <summary>The last one is decisive: the command competes with its priority.</summary>
    public InputEvent[] InputEvents { get; }

    public ConditionList? ConditionList { get; }

    /// <summary>By the priority of the last inputs, then by length; none on a tie or when those differ in kind.</summary>
    public static CommandEvent? HigherPriority(CommandEvent first, CommandEvent second)
    {
        if (first.InputEvents is not [.., var a] || second.InputEvents is not [.., var b] || !AreOfOneKind(a, b))
        {
            return null;
        }

        int lead = a.Priority != b.Priority ? a.Priority - b.Priority : first.InputEvents.Length - second.InputEvents.Length;
        return lead switch
        {
            > 0 => first,
            < 0 => second,
            _ => null,
        };
    }

    /// <summary>The command whose chord is the tail of the other's, if there is one.</summary>
    public static CommandEvent? IsSubset(CommandEvent first, CommandEvent second)
    {
        (CommandEvent candidate, CommandEvent container) =
            first.InputEvents.Length <= second.InputEvents.Length ? (first, second) : (second, first);
        for (int back = 1; back <= candidate.InputEvents.Length; back++)
        {
            if (!MatchInTail(candidate.InputEvents[^back], container.InputEvents[^back]))
            {
                return null;
            }
        }

        return candidate;
    }

    /// <summary>Whether the chord is complete now. Asking also begins and ends the command.</summary>
    public bool Evaluate()
    {
        int correctInputs = 0;
        int freeInputs = 0;
        foreach (InputEvent input in InputEvents)
        {
            if (input.Evaluate())
            {
                correctInputs++;
            }
            else if (input.IsFree())
            {
                freeInputs++;
            }
        }

        if (m_hasCommandStarted && correctInputs == 0 && freeInputs == InputEvents.Length)
        {
            m_hasCommandStarted = false;
            OnEnd?.Invoke(this);
            return false;
        }

        return correctInputs == InputEvents.Length && (m_hasCommandStarted || TryBegin());
    }

    public void Update()
    {
        foreach (InputEvent input in InputEvents)
        {
            input.Update();
        }

        if (!m_hasCommandStarted)
        {
            ConditionList?.Update();
        }
    }

    public bool IsAllInputFree() => Array.TrueForAll(InputEvents, static input => input.IsFree());

    public bool HasInputOfType(Type kind)
    {
        foreach (InputEvent input in InputEvents)
        {
            if (input.GetInputType() == kind)
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Whether both want the same key, button or number of fingers, in whatever state.</summary>
    public bool HasConfilct(CommandEvent other)
    {
        foreach (InputEvent mine in InputEvents)
        {
            foreach (InputEvent theirs in other.InputEvents)
            {
                if (AreOfOneKind(mine, theirs) && Compete(mine, theirs))
                {
                    return true;
                }
            }
        }

        return false;
    }

    /// <summary>Whether both consist of equal inputs, in any order.</summary>
    public bool HasSameInputs(CommandEvent? other)
    {
        if (other is null || other.InputEvents.Length != InputEvents.Length)
        {
            return false;
        }

        foreach (InputEvent input in InputEvents)
        {
            if (Array.IndexOf(other.InputEvents, input) < 0)
            {
                return false;
            }
        }

        return true;
    }

    /// <summary>Ends the command without <see cref="OnEnd"/>; it begins anew when its chord is next complete.</summary>
    public void ForceEnd() => m_hasCommandStarted = false;

    public override string ToString() => string.Join(" + ", InputEvents.AsEnumerable());

    private static bool AreOfOneKind(InputEvent a, InputEvent b) => a.GetInputType() == b.GetInputType();

    private static bool Compete(InputEvent mine, InputEvent theirs)
    {
        switch (mine, theirs)
        {
            case (KeyInputEvent a, KeyInputEvent b):
                return a.KeyCode == b.KeyCode;
            case (MouseInputEvent a, MouseInputEvent b):
                return a.MouseButton == b.MouseButton;
            case (TouchInputEvent a, TouchInputEvent b):
                return a.TouchCount == b.TouchCount;
            case (MultipleKeyInputEvent, _):
                return mine == theirs;
            default:
                Log.Warning("Attempting to check for command event conflict with unsupported input event of type : "
                    + mine.GetInputType().Name);
                return false;
        }
    }

    private static bool MatchInTail(InputEvent a, InputEvent b)
    {
        if (!AreOfOneKind(a, b))
        {
            return false;
        }

        if (a is KeyInputEvent or MouseInputEvent or TouchInputEvent or MultipleKeyInputEvent)
        {
            return a == b;
        }

        Log.Warning("Attempting to check if one command is a subset of another with unsupported input event of type : "
            + a.GetInputType().Name);
        return true;
    }

    private bool TryBegin()
    {
        if (ConditionList?.Evaluate() == false)
        {
            return false;
        }

        m_hasCommandStarted = true;
        OnStart?.Invoke(this);
        return true;
    }
}
