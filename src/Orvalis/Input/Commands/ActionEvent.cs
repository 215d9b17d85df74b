using Quorvane.EventSystem.Data;
using Quorvane.EventSystem.Events.Commands;

namespace Quorvane.EventSystem.Events.Actions;

/// <summary>One binding: a callback and the commands that can each set it off.</summary>
public sealed class ActionEvent
{
    private bool currentState;

    public ActionEvent(OnActionEventStateChange? callback, params CommandEvent[] commands)
        : this(callback, null, null, commands) { }

    public ActionEvent(
        OnActionEventStateChange? callback,
        OnActionEventStateChange? onStart,
        OnActionEventStateChange? onEnd,
        params CommandEvent[] commands)
    {
        OnExecuted = callback;
        OnStart = onStart;
        OnEnd = onEnd;
        CommandEvents = commands;
        EventData = [.. commands.SelectMany(command => command.InputEvents).Select(input => input.Data).OfType<InputEventData>()];
    }

    public delegate void OnActionEventStateChange(ActionEvent actionEvent);

    /// <summary>The action became true, whether or not it then wins and is executed.</summary>
    public event OnActionEventStateChange? OnStart;

    public event OnActionEventStateChange? OnExecuted;

    public event OnActionEventStateChange? OnEnd;

    /// <summary>The first true one decides; those after it are not asked in that frame.</summary>
    public CommandEvent[] CommandEvents { get; }

    public CommandEvent? ExecutedCommand { get; private set; }

    /// <summary>The live gesture records of its touch inputs.</summary>
    public List<InputEventData> EventData { get; }

    public void ExecuteCallback() => OnExecuted?.Invoke(this);

    public bool Evaluate()
    {
        bool previousState = currentState;
        currentState = false;
        ExecutedCommand = null;
        foreach (CommandEvent command in CommandEvents)
        {
            if (command.Evaluate())
            {
                ExecutedCommand = command;
                currentState = true;
                break;
            }
        }

        if (currentState != previousState)
        {
            (currentState ? OnStart : OnEnd)?.Invoke(this);
        }

        return currentState;
    }

    public void Update()
    {
        foreach (CommandEvent command in CommandEvents)
        {
            command.Update();
        }
    }
}
