using Orvalis.Input;
using Quorvane.EventSystem.Data;

namespace Quorvane.EventSystem.Controls;

// What the application listens to. Positions are pixels from the lower left corner; a positive zoom comes closer.
public partial class Controls
{
    public delegate void SetCameraEventHandler(CameraAngle angle);

    public delegate void UndoEventHandler();

    public delegate void RedoEventHandler();

    public delegate void RefreshViewEventHandler();

    public delegate void VisibilityCycleEventHandler();

    public delegate void RotateEventHandler(Vector2 inputPos, Vector2 amount);

    public delegate void DragHandler(Vector2 inputPos);

    public delegate void DrawEventHandler(Vector2 inputPos);

    public delegate void PanEventHandler(Vector2 inputPos, Vector2 panVector);

    public delegate void ClickEventHandler(Vector2 selectPos);

    public delegate void StateChangeEventHandler(bool isActive);

    public delegate void DrawStateChangeEventHandler(Vector2 inputPos);

    public delegate void SingleStateChangeEventHandler();

    public delegate void PositionalZoomHandler(Vector2 zoomPos, float zoomValue);

    public delegate void ZoomHandler(float zoomValue);

    public delegate void HideStructureHandler();

    public delegate void FadeStructureHandler();

    public delegate void HideOtherStructuresHandler();

    public delegate void ToggleBoldCallbackHandler();

    public delegate void ToggleItalicsCallbackHandler();

    [Promised]
    public delegate void SwipeHandler(InputEventData data);

    [Promised]
    public delegate void MouseMoveHandler();

    public delegate void InputChangeHandler(InputType previousInputType, InputType currentInputType);

    public delegate void ChangeUIFocusHandler();

    public delegate void SubmitPositiveChoiceHandler();

    public static event SetCameraEventHandler? OnSetCamera;

    public static event UndoEventHandler? OnUndo;

    public static event RedoEventHandler? OnRedo;

    public static event RefreshViewEventHandler? OnRefreshView;

    public static event VisibilityCycleEventHandler? OnVisibilityCycle;

    /// <summary>In every frame of a turn. Keys give the position (0, 0).</summary>
    public static event RotateEventHandler? OnRotate;

    public static event DragHandler? OnDragStart;

    public static event DragHandler? OnDrag;

    public static event DragHandler? OnDragEnd;

    public static event DrawEventHandler? OnDraw;

    /// <summary>In every frame of a pan, with that frame's way in pixels.</summary>
    public static event PanEventHandler? OnPan;

    /// <summary>A click or tap that was no drag. The first half of a double click is one too.</summary>
    public static event ClickEventHandler? OnClick;

    public static event ClickEventHandler? OnDoubleClick;

    /// <summary>This and the next two tell only of changes, not of a key that is held already.</summary>
    public static event StateChangeEventHandler? OnMultiSelect;

    public static event StateChangeEventHandler? OnTransparentSelect;

    public static event StateChangeEventHandler? OnParentSelect;

    public static event DrawStateChangeEventHandler? OnDrawStart;

    /// <summary>A mouse stroke raises it twice: for the release and for the stroke.</summary>
    public static event DrawStateChangeEventHandler? OnDrawEnd;

    /// <summary>A mouse drag ends whenever the pointer rests and starts again when it moves on.</summary>
    public static event SingleStateChangeEventHandler? OnRotateStart;

    public static event SingleStateChangeEventHandler? OnRotateEnd;

    public static event SingleStateChangeEventHandler? OnPanStart;

    public static event SingleStateChangeEventHandler? OnPanEnd;

    public static event PositionalZoomHandler? OnScrollZoom;

    public static event PositionalZoomHandler? OnPinchZoom;

    public static event ZoomHandler? OnZoom;

    public static event HideStructureHandler? OnHideStructure;

    public static event FadeStructureHandler? OnFadeStructure;

    public static event HideOtherStructuresHandler? OnHideOtherStructures;

    public static event ToggleBoldCallbackHandler? OnToggleBoldCallback;

    public static event ToggleItalicsCallbackHandler? OnToggleItalicsCallback;

    /// <summary>No binding raises it.</summary>
    [Promised]
    public static event SwipeHandler? OnSwipe { add { } remove { } }

    /// <summary>No binding raises it.</summary>
    [Promised]
    public static event MouseMoveHandler? OnMouseMove { add { } remove { } }

    public static event InputChangeHandler? OnInputChanged;

    public static event ChangeUIFocusHandler? OnChangeUIFocusNext;

    public static event ChangeUIFocusHandler? OnChangeUIFocusPrevious;

    public static event SubmitPositiveChoiceHandler? OnSubmitPositiveChoice;

    public static void StartPanEvent() => OnPanStart?.Invoke();

    public static void EndPanEvent() => OnPanEnd?.Invoke();

    public static void StartRotateEvent() => OnRotateStart?.Invoke();

    public static void EndRtotateEvent() => OnRotateEnd?.Invoke();

    private static void ForgetSubscribers()
    {
        OnSetCamera = null;
        OnUndo = null;
        OnRedo = null;
        OnRefreshView = null;
        OnVisibilityCycle = null;
        OnRotate = null;
        OnDragStart = OnDrag = OnDragEnd = null;
        OnDraw = null;
        OnPan = null;
        OnClick = OnDoubleClick = null;
        OnMultiSelect = OnTransparentSelect = OnParentSelect = null;
        OnDrawStart = OnDrawEnd = null;
        OnRotateStart = OnRotateEnd = OnPanStart = OnPanEnd = null;
        OnScrollZoom = OnPinchZoom = null;
        OnZoom = null;
        OnHideStructure = null;
        OnFadeStructure = null;
        OnHideOtherStructures = null;
        OnToggleBoldCallback = null;
        OnToggleItalicsCallback = null;
        OnInputChanged = null;
        OnChangeUIFocusNext = OnChangeUIFocusPrevious = null;
        OnSubmitPositiveChoice = null;
    }
}
