/*
 * These are compile-time constants, copied into the code that uses them, so a changed number
 * reaches a separately built assembly only when that is built again too.
 */
namespace Quorvane.EventSystem.Controls;

/// <summary>The numbers that give the controls their feel. Times are seconds, distances pixels, key speeds per frame.</summary>
public static class ControlValues
{
    public const float MouseDoubleClickWait = 0.25f;
    public const float MouseWheelScrollSpeed = 0.9f;
    /// <summary>
    /// Multiplied by HeldSteps, so a held key in a frame of two physics steps pans 5 * 2 = 10.
    /// </summary>
    public const float PanSpeed = 5;
    public const float RotateSpeed = 0.5f;
    public const float JoyStickPanModifier = 0.5f;
    public const float MouseDistanceTravelledBeforeDrag = 25;
    /// <summary>
    /// For zoom keys; the wheel and the pinch have their own factors below.
    /// </summary>
    public const float ZoomSpeed = 0.015f;
    public const float ScrollZoomSpeed = 3;
    public const float PinchZoomModifier = 0.04f;
    public const float TouchRotationModifier = 0.1f;
    public const float TouchDistanceTravelledBeforePinch = 10;
    public const float DoubleTapWait = 0.25f;
    public const float TapDuration = 0.5f;
    [Promised] public const float TouchDragThreshold = 0.8f;
    public const float TouchDistanceTravelledBeforeDrag = 5;
    public const float TouchDotProductLowerBound = 0.8f;
    public const float TouchDotProductUpperBound = 1.2f;
}
