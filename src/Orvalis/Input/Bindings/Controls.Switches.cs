/*
 * Holds the static switches that the callbacks consult, and works out which kind of input is in
 * use and where it points. The invert switches live both in a field, read through PanSign and
 * RotationSign, and in Settings, which the parameterless toggles read. FollowInputType raises
 * OnInputChanged when the kind changes, while FollowInputPosition remembers the last touch. As all
 * of this is static, it outlives any one Controls instance until ResetSwitches is called.
 */
using Quorvane.EventSystem.Events;

namespace Quorvane.EventSystem.Controls;

// What other components switch on and off, and what they may ask about the pointer.
public partial class Controls
{
    /// <summary>
    /// Caps HeldSteps. With a physics step of 0.02 s, a frame of 0.04 s counts as 2 steps, but a
    /// stall of 1 s counts as 6 instead of 50, so a held key doesn't make the view leap.
    /// </summary>
    private const float MostHeldSteps = 6;
    private const string InvertPanKey = "invert_pan";
    private const string InvertRotationKey = "invert_rotation";

    private static bool m_disabledControls;
    private static bool m_disabledKeyboard;
    private static bool m_disabledMouse;
    private static bool m_disabledTouch;
    /// <summary>
    /// Drawing starts out disabled, unlike the other inputs, and needs a call to EnableDraw.
    /// </summary>
    private static bool m_disabledDraw = true;
    private static bool m_invertPan;
    private static bool m_invertRotation;
    private static InputType m_currentInputType;
    private static Vector2 lastTouchPosition;

    public static bool IsKeyboardEnabled() => !m_disabledKeyboard;

    public static bool IsMouseEnabled() => !m_disabledMouse;

    public static bool IsTouchEnabled() => !m_disabledTouch;

    [Promised]
    public static bool AreControlsEnabled() => !m_disabledControls;

    public static void DisableKeyboard() => m_disabledKeyboard = true;

    public static void EnableKeyboard() => m_disabledKeyboard = false;

    public static void DisableMouse() => m_disabledMouse = true;

    public static void EnableMouse() => m_disabledMouse = false;

    public static void DisableTouch() => m_disabledTouch = true;

    public static void EnableTouch() => m_disabledTouch = false;

    /// <summary>Stops every binding, the start and end events included.</summary>
    public static void DisableControls() => m_disabledControls = true;

    public static void EnableControls() => m_disabledControls = false;

    public static void DisableDraw() => m_disabledDraw = true;

    public static void EnableDraw() => m_disabledDraw = false;

    public static bool IsMouseDown() => Devices.IsButtonHeld(0) || Devices.IsButtonHeld(1) || Devices.IsButtonHeld(2);

    public static bool IsTouchDown() => Devices.Touches.Count > 0;

    [Promised]
    public static bool IsPointerDown() => IsMouseDown() || IsTouchDown();

    /// <summary>
    /// Compares with exactly zero, so the slightest axis value counts as movement.
    /// </summary>
    public static bool IsMouseMoving() => Devices.Axis(Devices.MouseXAxis) != 0 || Devices.Axis(Devices.MouseYAxis) != 0;

    [Promised]
    public static bool IsInputTypeMouse() => m_currentInputType == InputType.Mouse;

    public static bool IsInputTypeTouch() => m_currentInputType == InputType.Touch;

    [Promised]
    public static InputType CurrentInputType() => m_currentInputType;

    /// <summary>In pixels: the mouse, or the middle of the fingers, or where they last were.</summary>
    public static Vector2 CurrentInputPostion()
    {
        // Refreshed here so that a caller gets the fingers' present position. Once they lift, the
        // last one remains, because the input type stays Touch until the mouse is used.
        FollowInputPosition();
        return IsInputTypeTouch() ? lastTouchPosition : Devices.MousePosition;
    }

    /// <summary>
    /// Flips the stored setting, not the field: a stored 1 leads to InvertPan(false), which writes
    /// 0 to both.
    /// </summary>
    public static void InvertPan() => InvertPan(!IsStored(InvertPanKey));

    public static void InvertPan(bool invert)
    {
        Log.Info($"InvertPan: {invert}");
        m_invertPan = invert;
        Settings.SetInt(InvertPanKey, invert ? 1 : 0);
    }

    public static void InvertRotation() => InvertRotation(!IsStored(InvertRotationKey));

    public static void InvertRotation(bool invert)
    {
        m_invertRotation = invert;
        Settings.SetInt(InvertRotationKey, invert ? 1 : 0);
    }

    /// <summary>
    /// Signed despite the name: 5, or -5 when panning is inverted. Callers must not apply PanSign
    /// again.
    /// </summary>
    public static float GetPanSpeed() => ControlValues.PanSpeed * PanSign;

    /// <summary>What is held down moves the body by so many steps in this frame: as far in a second with few frames as with many, but for stalls.</summary>
    internal static float HeldSteps => Math.Min(Clock.FrameTime / Clock.PhysicsStep, MostHeldSteps);

    public static float GetRotateSpeed() => ControlValues.RotateSpeed * RotationSign;

    private static float PanSign => m_invertPan ? -1 : 1;

    private static float RotationSign => m_invertRotation ? -1 : 1;

    /// <summary>
    /// Only a stored 1 means inverted; any other number reads as not inverted.
    /// </summary>
    private static bool IsStored(string key) => Settings.GetInt(key) == 1;

    private static void ResetSwitches()
    {
        m_disabledControls = m_disabledKeyboard = m_disabledMouse = m_disabledTouch = false;
        m_disabledDraw = true;
        // Clears the fields alone; the inversions kept in Settings stay as they are.
        m_invertPan = m_invertRotation = false;
        m_currentInputType = InputType.None;
        lastTouchPosition = default;
    }

    private static void FollowInputPosition()
    {
        if (IsTouchDown())
        {
            lastTouchPosition = Fingers.Middle;
        }
    }

    private static void FollowInputType()
    {
        InputType previous = m_currentInputType;
        // Fingers are tested first, so touch wins in a frame that also has mouse movement. With
        // neither, the former type stands, so resting the hand changes nothing.
        if (IsTouchDown())
        {
            m_currentInputType = InputType.Touch;
        }
        else if (IsMouseMoving() || Devices.ButtonWentDown(0) || Devices.ButtonWentDown(1) || Devices.ButtonWentDown(2))
        {
            m_currentInputType = InputType.Mouse;
        }

        if (m_currentInputType != previous)
        {
            // Raised after the field is set, so a subscriber that calls IsInputTypeTouch already
            // sees the new type. After a reset the first change reports None as the previous one.
            OnInputChanged?.Invoke(previous, m_currentInputType);
        }
    }
}
