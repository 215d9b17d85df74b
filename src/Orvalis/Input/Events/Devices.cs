using Quorvane.EventSystem.Controls;

namespace Quorvane.EventSystem;

/// <summary>This frame's input in the terms of the bindings: numbered buttons and named axes.</summary>
internal static class Devices
{
    public const string MouseXAxis = "Mouse X";
    public const string MouseYAxis = "Mouse Y";
    public const string WheelAxis = "Mouse ScrollWheel";

    /// <summary>A dozen notches lead from the whole body to a hand.</summary>
    public const float AxisPerNotch = 0.6f;

    // The same factor as for a finger, so that both turn the body alike.
    private const float AxisPerPixel = ControlValues.TouchRotationModifier;

    public static Vector2 MousePosition => InputState.PointerPosition;

    public static IReadOnlyList<Touch> Touches => InputState.Touches;

    public static bool IsAnyKeyHeld => InputState.AnyKeyHeld;

    public static bool IsKeyHeld(Key key) => InputState.IsHeld(key);

    public static bool KeyWentDown(Key key) => InputState.WentDown(key);

    /// <summary>What is let go because the window lost the focus gives no command.</summary>
    public static bool KeyWentUp(Key key) => InputState.WentUp(key) && !InputState.WasInterrupted;

    public static bool IsButtonHeld(int button) => InputState.IsHeld((MouseButton)button);

    public static bool ButtonWentDown(int button) => InputState.WentDown((MouseButton)button);

    /// <inheritdoc cref="KeyWentUp"/>
    public static bool ButtonWentUp(int button) => InputState.WentUp((MouseButton)button) && !InputState.WasInterrupted;

    public static bool HasAxis(string name) => name is MouseXAxis or MouseYAxis or WheelAxis;

    public static float Axis(string name) => name switch
    {
        MouseXAxis => InputState.PointerDelta.X * AxisPerPixel,
        MouseYAxis => InputState.PointerDelta.Y * AxisPerPixel,
        WheelAxis => InputState.Wheel.Y * AxisPerNotch,
        _ => 0,
    };
}
