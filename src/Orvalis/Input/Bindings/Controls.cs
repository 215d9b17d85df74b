using Orvalis.Input;
using Quorvane.EventSystem.Events.Actions;
using Quorvane.EventSystem.Events.Commands;
using Quorvane.EventSystem.Events.Inputs;
using ActionCallback = Quorvane.EventSystem.Events.Actions.ActionEvent.OnActionEventStateChange;

namespace Quorvane.EventSystem.Controls;

/// <summary>
/// Turns keys, mouse, wheel, fingers and pen into named static events, once a frame, by one table of bindings.
/// The rest of the application subscribes to those events and does not read input itself.
/// </summary>
public partial class Controls : Component
{
    private readonly List<ActionEvent> m_actionEvents = [];
    private readonly List<ActionEvent> m_actionEventsToExecute = [];
    private readonly List<CommandEvent> m_activeCommands = [];
    private readonly List<CommandEvent> m_commandsToDeregister = [];

    private Vector2 m_mousePosPrevious;
    private Vector2 m_panVector;
    private Vector2 m_rotateVector;

    /// <summary>From when Ctrl or Command goes down until every key is up.</summary>
    private bool isShortcut;

    static Controls() => World.Cleared += () =>
    {
        ForgetSubscribers();
        ResetSwitches();
    };

    protected bool DoKeyboardPanEvent { get; set; }

    protected bool DoKeyboardRotateEvent { get; set; }

    protected override void OnCreate()
    {
        ResetSwitches();
        m_invertPan = IsStored(InvertPanKey);
        m_invertRotation = IsStored(InvertRotationKey);
        InitializeEvents();
    }

    protected override void OnFirstFrame() => SortActions();

    protected override void OnUpdate()
    {
        bool wasRotating = DoKeyboardRotateEvent;
        bool wasPanning = DoKeyboardPanEvent;
        DoKeyboardRotateEvent = DoKeyboardPanEvent = false;
        m_rotateVector = m_panVector = default;
        m_actionEventsToExecute.Clear();
        isShortcut |= IsShortcutKeyHeld;
        haveFingersMoved = haveFingersMoved && Devices.Touches.Any(touch => touch.Phase != TouchPhase.Began);
        FollowInputPosition();

        foreach (ActionEvent action in m_actionEvents)
        {
            action.Update();
        }

        foreach (ActionEvent action in m_actionEvents)
        {
            if (CanExecuteActionEvent(action))
            {
                m_actionEventsToExecute.Add(action);
            }
        }

        // By index: a callback may evaluate an action again, and its conflict test may shorten this list.
        for (int i = 0; i < m_actionEventsToExecute.Count; i++)
        {
            m_actionEventsToExecute[i].ExecuteCallback();
        }

        m_mousePosPrevious = Devices.MousePosition;
        if (!m_disabledKeyboard)
        {
            RaiseKeyboardMotion(wasRotating, wasPanning);
        }

        FollowInputType();
    }

    protected override void OnAfterUpdate()
    {
        isShortcut &= Devices.IsAnyKeyHeld;
        m_activeCommands.RemoveAll(static command => command.IsAllInputFree());
        foreach (CommandEvent command in m_commandsToDeregister)
        {
            DeregisterCommandEvent(command);
        }

        m_commandsToDeregister.Clear();
    }

    protected ActionEvent CreateActionEvent(ActionCallback? callback, params CommandEvent[] commands) =>
        CreateActionEvent(callback, null, null, commands);

    protected ActionEvent CreateActionEvent(
        ActionCallback? callback, ActionCallback? onStart, ActionCallback? onEnd, params CommandEvent[] commands)
    {
        foreach (CommandEvent command in commands)
        {
            command.OnStart += CommandStartHandler;
            command.OnEnd += CommandEndHandler;
        }

        var action = new ActionEvent(callback, onStart, onEnd, commands);
        m_actionEvents.Add(action);
        return action;
    }

    [Promised]
    protected ActionEvent OverwriteActionEvent(ActionEvent replaced, ActionCallback? callback, params CommandEvent[] commands)
    {
        m_actionEvents.Remove(replaced);
        return CreateActionEvent(callback, commands);
    }

    private bool CanExecuteActionEvent(ActionEvent action) =>
        !m_disabledControls
        && action.Evaluate()
        && action.ExecutedCommand is { } command
        && !IsSwitchedOff(action, command)
        && !IsTypedText(action, command)
        && !IsOtherShortcut(action, command)
        && !HasConflict(command);

    // A command made of key sets alone passes the keyboard switch, and an axis passes all three. The switch is off while
    // the user draws: strokes are undone like anything else, and a popup or note that opens meanwhile still needs its Tab.
    private bool IsSwitchedOff(ActionEvent action, CommandEvent command) =>
        (m_disabledKeyboard && command.HasInputOfType(typeof(KeyInputEvent))
            && !ServesTextFields(action) && !(Undoes(action) && !m_disabledDraw))
        || (m_disabledMouse && command.HasInputOfType(typeof(MouseInputEvent)))
        || (m_disabledTouch && command.HasInputOfType(typeof(TouchInputEvent)));

    // Typing "heart" into a search field must not hide the selection, turn the body and refresh the view.
    private bool IsTypedText(ActionEvent action, CommandEvent command) =>
        !UIDetection.CanUseKeyboard
        && (command.HasInputOfType(typeof(KeyInputEvent)) || command.HasInputOfType(typeof(MultipleKeyInputEvent)))
        && !ServesTextFields(action);

    // Who presses Ctrl + S to save, or Ctrl + R as in a browser, must not find the body moved or the view reset.
    private bool IsOtherShortcut(ActionEvent action, CommandEvent command) =>
        isShortcut && command.HasInputOfType(typeof(KeyInputEvent)) && !ServesTextFields(action) && !Undoes(action);

    private void RaiseKeyboardMotion(bool wasRotating, bool wasPanning)
    {
        if (DoKeyboardRotateEvent && OnRotate is not null)
        {
            m_rotateVector = RestrictRotation(m_rotateVector);
            OnRotate?.Invoke(default, m_rotateVector);
        }

        if (DoKeyboardPanEvent)
        {
            OnPan?.Invoke(default, m_panVector);
        }

        if (DoKeyboardRotateEvent != wasRotating)
        {
            (DoKeyboardRotateEvent ? OnRotateStart : OnRotateEnd)?.Invoke();
        }

        if (DoKeyboardPanEvent != wasPanning)
        {
            (DoKeyboardPanEvent ? OnPanStart : OnPanEnd)?.Invoke();
        }
    }
}
