/*
 * Fills the table that turns raw input into named actions. OnCreate calls InitializeEvents once
 * the switches are reset, and the Bind methods store what CreateActionEvent returns, which also
 * appends the action to m_actionEvents. From then on OnUpdate updates those actions, filters them
 * through CanExecuteActionEvent and runs the callbacks of those that pass. The small factories at
 * the top build new inputs, conditions and commands for the bindings, and SortActions runs on the
 * first frame, so the table has to be filled before then.
 */
using Orvalis.Input;
using Quorvane.EventSystem.Conditions;
using Quorvane.EventSystem.Events.Actions;
using Quorvane.EventSystem.Events.Commands;
using Quorvane.EventSystem.Events.Inputs;
using static Quorvane.EventSystem.Events.InputState;
using Awaited = Quorvane.EventSystem.Events.InputState;
using InputEvent = Quorvane.EventSystem.Events.Inputs.InputEvent;

namespace Quorvane.EventSystem.Controls;

// Every key and gesture of the application. No two bindings share an input object: each keeps its own history.
public partial class Controls
{
    private static bool IsShiftHeld => Devices.IsKeyHeld(Key.LeftShift) || Devices.IsKeyHeld(Key.RightShift);

    /// <summary>
    /// Read afresh on each use. OnUpdate latches it into isShortcut, while the bold and italics
    /// bindings ask whether the key is down at that moment.
    /// </summary>
    private static bool IsShortcutKeyHeld =>
        Devices.IsKeyHeld(Key.LeftControl) || Devices.IsKeyHeld(Key.RightControl)
        || Devices.IsKeyHeld(Key.LeftCommand) || Devices.IsKeyHeld(Key.RightCommand);

    /// <summary>
    /// An override that does not call the base leaves the action properties below unassigned and
    /// m_actionEvents without their bindings.
    /// </summary>
    protected virtual void InitializeEvents()
    {
        BindViewKeys();
        BindCameraKeys();
        BindSelectionKeys();
        BindInterfaceKeys();
        BindMouse();
        BindTouch();
        BindDrawing();
    }

    private static CommandEvent OneKey(Awaited state, Key key) => new(new KeyInputEvent(state, key));

    /// <summary>
    /// The choice between this and OneKey also decides which guards apply: IsSwitchedOff and
    /// IsOtherShortcut look for a KeyInputEvent, not for a key set. IsTypedText stops both kinds.
    /// </summary>
    private static CommandEvent AnyKey(Awaited state, params Key[] keys) => new(new MultipleKeyInputEvent(state, keys));

    private static CommandEvent Gesture(Awaited state, int fingers) => new(new TouchInputEvent(state, fingers));

    /// <summary>
    /// Builds new inputs on every call, so the pan, drag and stroke bindings that use button 0 do
    /// not share a history.
    /// </summary>
    private static InputEvent[] HeldAndMoving(int button) =>
        [new MouseInputEvent(Hold, button), new MouseInputEvent(Move, button)];

    /// <summary>
    /// Returns a new command each time because CreateActionEvent hooks its start and end handlers
    /// onto every command it gets; one command given to two actions would be hooked twice. The
    /// distance condition keeps a slightly shaky click from counting as a drag.
    /// </summary>
    private static CommandEvent LeftDrag() =>
        new(new ConditionList(new MouseMovementCondition(0, ControlValues.MouseDistanceTravelledBeforeDrag)), HeldAndMoving(0));

    /// <summary>
    /// Takes a delegate, not a value, so that the condition can follow later changes; a plain bool
    /// would be fixed when the table is built.
    /// </summary>
    private static ConditionList When(Func<bool> condition) => new(new BooleanCondition(condition));

    private static void StartDrag() => OnDragStart?.Invoke(CurrentInputPostion());

    private static void EndDrag() => OnDragEnd?.Invoke(CurrentInputPostion());

    /// <summary>
    /// The switch is asked when the start or end arrives, not when the binding is made. The action
    /// passed in is dropped, since the wrapped methods take no argument.
    /// </summary>
    private static ActionEvent.OnActionEventStateChange OnlyIf(Func<bool> isEnabled, Action raise) => _ =>
    {
        if (isEnabled())
        {
            raise();
        }
    };

    private void BindViewKeys()
    {
        Undo = CreateActionEvent(UndoCallback, OneKey(Up, Key.Z));
        // Redo reacts to Z going down with Shift held, whereas Undo waits for Z to come up.
        Redo = CreateActionEvent(
            RedoCallback,
            new CommandEvent(new MultipleKeyInputEvent(Hold, Key.LeftShift, Key.RightShift), new KeyInputEvent(Down, Key.Z)));
        // If Ctrl + R is pressed and Ctrl is let go first, isShortcut stays set because R is still
        // held, so the release of R does not refresh the view.
        RefreshView = CreateActionEvent(RefreshViewCallback, OneKey(Up, Key.R));
        VisibilityCycle = CreateActionEvent(VisibilityCycleCallback, OneKey(Up, Key.Space));
        HideStructure = CreateActionEvent(HideStructureCallback, OneKey(Up, Key.H));
        FadeStructure = CreateActionEvent(FadeStructureCallback, OneKey(Up, Key.V));
        HideOtherStructures = CreateActionEvent(HideOtherStructuresCallback, OneKey(Up, Key.O));
    }

    /// <summary>
    /// Motion keys use Hold because OnUpdate clears the rotate and pan vectors each frame, so a
    /// movement must be reported anew for as long as it lasts.
    /// </summary>
    private void BindCameraKeys()
    {
        KeyboardRotateUp = CreateActionEvent(KeyboardRotateUpCallback, OneKey(Hold, Key.Up));
        KeyboardRotateDown = CreateActionEvent(KeyboardRotateDownCallback, OneKey(Hold, Key.Down));
        // Two commands are two alternatives, the arrow or the letter. The guards then test the one
        // in ExecutedCommand.
        KeyboardRotateLeft = CreateActionEvent(KeyboardRotateLeftCallback, OneKey(Hold, Key.Left), OneKey(Hold, Key.Q));
        KeyboardRotateRight = CreateActionEvent(KeyboardRotateRightCallback, OneKey(Hold, Key.Right), OneKey(Hold, Key.E));
        KeyboardRotateOnX = CreateActionEvent(null, OneKey(Hold, Key.X));
        KeyboardRotateOnY = CreateActionEvent(null, OneKey(Hold, Key.Y));
        KeyboardPanUp = CreateActionEvent(KeyboardPanUpCallback, OneKey(Hold, Key.W));
        KeyboardPanDown = CreateActionEvent(KeyboardPanDownCallback, OneKey(Hold, Key.S));
        KeyboardPanLeft = CreateActionEvent(KeyboardPanLeftCallback, OneKey(Hold, Key.A));
        KeyboardPanRight = CreateActionEvent(KeyboardPanRightCallback, OneKey(Hold, Key.D));
        KeyboardZoomIn = CreateActionEvent(KeyboardZoomInCallback, AnyKey(Hold, Key.Equal, Key.Plus, Key.KeypadPlus));
        KeyboardZoomOut = CreateActionEvent(KeyboardZoomOutCallback, AnyKey(Hold, Key.Minus, Key.KeypadMinus));
        SetCameraFront = BindAngle(CameraAngle.Front, Key.Digit1, Key.Keypad1);
        SetCameraBack = BindAngle(CameraAngle.Back, Key.Digit2, Key.Keypad2);
        // Key numbers do not follow the enum: 3 is Right and 4 is Left, though CameraAngle
        // declares Left first. Do not compute one from the other.
        SetCameraRight = BindAngle(CameraAngle.Right, Key.Digit3, Key.Keypad3);
        SetCameraLeft = BindAngle(CameraAngle.Left, Key.Digit4, Key.Keypad4);
        SetCameraTop = BindAngle(CameraAngle.Top, Key.Digit5, Key.Keypad5);
        SetCameraBottom = BindAngle(CameraAngle.Bottom, Key.Digit6, Key.Keypad6);
    }

    /// <summary>
    /// The lambda captures the angle, so six actions can share one callback. Up makes a long press
    /// count once.
    /// </summary>
    private ActionEvent BindAngle(CameraAngle angle, params Key[] keys) =>
        CreateActionEvent(action => CameraPositionCallback(action, angle), AnyKey(Up, keys));

    // These keys form no chord with a click: they report a mode, and the selection combines the two.
    private void BindSelectionKeys()
    {
        Key[] modifiers = [Key.LeftShift, Key.RightShift, Key.LeftControl, Key.RightControl];
        // The callbacks sit on the input itself, true when the hold starts and false when it ends,
        // which is why BindMode gives the action none.
        MultiSelect = BindMode(
            new MultipleKeyInputEvent(Hold, _ => MultiSelectCallback(true), _ => MultiSelectCallback(false), modifiers));
        TransparentSelect = BindMode(
            new KeyInputEvent(Hold, Key.T, _ => TransparentSelectCallback(true), _ => TransparentSelectCallback(false)));
        ParentSelect = BindMode(
            new KeyInputEvent(Hold, Key.P, _ => ParentSelectCallback(true), _ => ParentSelectCallback(false)));
    }

    private ActionEvent BindMode(InputEvent heldKey) => CreateActionEvent(null, new CommandEvent(heldKey));

    private void BindInterfaceKeys()
    {
        ToggleBold = BindPress(ToggleBoldCallback, Key.B, () => IsShortcutKeyHeld);
        ToggleItalics = BindPress(ToggleItalicsCallback, Key.I, () => IsShortcutKeyHeld);
        // The two Tab bindings have opposite conditions, so one press can satisfy only one of
        // them.
        ChangeUIFocusNext = BindPress(ChangeUIFocusNextCallback, Key.Tab, () => !IsShiftHeld);
        ChangeUIFocusPrevious = BindPress(ChangeUIFocusPreviousCallback, Key.Tab, () => IsShiftHeld);
        SubmitPositiveChoice = CreateActionEvent(SubmitPositiveChoiceCallback, AnyKey(Up, Key.KeypadEnter, Key.Return));
    }

    private ActionEvent BindPress(ActionEvent.OnActionEventStateChange callback, Key key, Func<bool> condition) =>
        CreateActionEvent(callback, new CommandEvent(When(condition), new KeyInputEvent(Down, key)));

    private void BindMouse()
    {
        // Panning has no distance condition, unlike LeftDrag. Its first command adds Space to the
        // left button and so overlaps the rotate and drag bindings, as well as VisibilityCycle on
        // the release of Space.
        MousePan = CreateActionEvent(
            MousePanCallback,
            OnlyIf(IsMouseEnabled, StartPanEvent),
            OnlyIf(IsMouseEnabled, EndPanEvent),
            new CommandEvent([new KeyInputEvent(Hold, Key.Space), .. HeldAndMoving(0)]),
            new CommandEvent(HeldAndMoving(1)),
            new CommandEvent(HeldAndMoving(2)));
        MouseRotate = CreateActionEvent(
            MouseRotateCallback, OnlyIf(IsMouseEnabled, StartRotateEvent), OnlyIf(IsMouseEnabled, EndRtotateEvent), LeftDrag());
        MouseDrag = CreateActionEvent(
            MouseDragCallback, OnlyIf(IsMouseEnabled, StartDrag), OnlyIf(IsMouseEnabled, EndDrag), LeftDrag());
        MouseClick = CreateActionEvent(MouseClickCallback, new CommandEvent(new MouseInputEvent(Up, 0)));
        MouseDoubleClick = CreateActionEvent(MouseDoubleClickCallback, new CommandEvent(new MouseInputEvent(DoublePress, 0)));
        // Of the disable switches, only m_disabledControls holds back the wheel.
        ScrollZoom = CreateActionEvent(ScrollZoomCallback, new CommandEvent(new AxisInputEvent(Devices.WheelAxis)));
    }

    private void BindTouch()
    {
        // Awaited is needed here because a bare Tap would mean this class's own property, not the
        // input state; the same goes for DoubleTap.
        Tap = CreateActionEvent(TapCallback, Gesture(Awaited.Tap, 1));
        DoubleTap = CreateActionEvent(DoubleTapCallback, Gesture(Awaited.DoubleTap, 1));
        TwoFingerTap = CreateActionEvent(TwoFingerTapCallback, Gesture(Awaited.Tap, 2));
        TouchRotate = BindFingerDrag(1, TurnOrFollowPenMode, StartTurningByTouch, EndRtotateEvent);
        TouchDrag = BindFingerDrag(1, TouchDragCallback, StartDrag, EndDrag);
        // Two and three fingers pan through the same callbacks. The two-finger drag shares its
        // finger count with the pinch below.
        twoFingerPan = BindFingerDrag(2, TouchPanCallback, StartPanEvent, EndPanEvent);
        TouchPan = BindFingerDrag(3, TouchPanCallback, StartPanEvent, EndPanEvent);
        PinchToZoom = CreateActionEvent(PinchToZoomCallback, Gesture(Pinch, 2));
    }

    private ActionEvent BindFingerDrag(int fingers, ActionEvent.OnActionEventStateChange callback, Action start, Action end) =>
        CreateActionEvent(callback, OnlyIf(IsTouchEnabled, start), OnlyIf(IsTouchEnabled, end), Gesture(Drag, fingers));

    private void BindDrawing()
    {
        // Builds a new condition per command, and m_disabledDraw is read whenever that condition
        // is evaluated.
        static ConditionList WhileDrawing() => When(() => !m_disabledDraw);
        static void StartMouseStroke(CommandEvent command) => OnDrawStart?.Invoke(Devices.MousePosition);
        static void EndMouseStroke(CommandEvent command) => OnDrawEnd?.Invoke(Devices.MousePosition);

        mouseStroke = CreateActionEvent(
            _ => DrawCallback(Devices.MousePosition),
            new CommandEvent(StartMouseStroke, EndMouseStroke, WhileDrawing(), HeldAndMoving(0)));
        // The first handler is the one for the start, so the button coming up, which starts this
        // command, raises OnDrawEnd.
        MouseDraw = CreateActionEvent(null, new CommandEvent(EndMouseStroke, null, WhileDrawing(), new MouseInputEvent(Up, 0)));

        // Kept in a local because the handlers read the position from the very input that the
        // command tracks; another TouchInputEvent would have its own data. They rely on Data being
        // set by the time a stroke starts or ends.
        var finger = new TouchInputEvent(Drag, 1);
        TouchDraw = CreateActionEvent(
            TouchDrawCallback,
            new CommandEvent(
                _ => OnDrawStart?.Invoke(finger.Data!.CurrentPosition),
                _ => OnDrawEnd?.Invoke(finger.Data!.CurrentPosition),
                WhileDrawing(),
                finger));
    }
}
