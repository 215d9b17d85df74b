/*
 * Recognises touch gestures in two stages. Update must run in each frame: it compares the fingers
 * with those of the last frame, moves the recognition forward and keeps the gesture record, which
 * is handed out as Data, up to date. Evaluate then reports: for a pinch or drag it reads the state
 * that Update left, while for a tap it also completes the gesture and uses it up. The gestures
 * share the fields, but one event follows only the gesture that its InputState names.
 */
using Quorvane.EventSystem.Controls;
using Quorvane.EventSystem.Data;

namespace Quorvane.EventSystem.Events.Inputs;

/// <summary>A tap, double tap, drag or pinch of so many fingers. A tap ignores movement: a drag outranks it.</summary>
public sealed class TouchInputEvent : InputEvent
{
    private readonly InputEventData gesture = new();

    private bool m_waitForInputClear;
    private bool m_waitForAdditionalTap;
    /// <summary>
    /// For a pinch or drag, the gesture is under way; for a tap, the fingers have landed and the
    /// tap is neither finished nor given up. IsFree is its opposite, so a double tap counts as free
    /// in the pause between its taps.
    /// </summary>
    private bool m_currentEvaluationState;
    private bool m_previousEvaluationState;
    private int m_previousTouchCount;
    private int m_currentTouchCount;
    private int m_touchesEnded;
    private Vector2 m_currentPosition;
    private Vector2 m_previousPosition;
    private Vector2 m_prevFirstTouchPosition;
    private Vector2 m_prevSecondTouchPosition;
    private float m_elapsedTime;
    private float m_distanceTravelled;

    // 1 when two fingers move the same way, −1 when they move apart or together, 0 when one stands still.
    private float m_fingerDirections;

    public TouchInputEvent(InputState state, int touchCount)
        : base(state)
    {
        TouchCount = touchCount;
        Data = gesture;
        Priority = state switch
        {
            InputState.Pinch => 3,
            InputState.Drag => 2,
            InputState.DoubleTap => 1,
            _ => 0,
        };
    }

    public int TouchCount { get; }

    private static int FingersDown => Devices.Touches.Count;

    private bool FingersMoveAlike => IsWithinBounds(m_fingerDirections);

    private bool FingersMoveOpposite => IsWithinBounds(-m_fingerDirections);

    public override void Update()
    {
        switch (InputState)
        {
            case InputState.Pinch:
                UpdatePinch();
                break;
            case InputState.Drag:
                UpdateDrag();
                break;
            case InputState.Tap or InputState.DoubleTap:
                UpdateTap();
                break;
        }
    }

    public override bool Evaluate()
    {
        switch (InputState)
        {
            case InputState.Pinch or InputState.Drag:
                // The previous state is the one before the last Update, so an edge is raised only
                // if Evaluate is asked in the very frame of the change.
                RaiseEdge(m_previousEvaluationState, m_currentEvaluationState);
                return m_currentEvaluationState;
            case InputState.Tap or InputState.DoubleTap:
                return FinishTap();
            default:
                return false;
        }
    }

    public override bool IsFree() => !m_currentEvaluationState;

    protected override bool WaitsForTheSameAs(InputEvent other) =>
        other is TouchInputEvent touch && touch.TouchCount == TouchCount;

    private static bool IsWithinBounds(float directions) =>
        directions is > ControlValues.TouchDotProductLowerBound and < ControlValues.TouchDotProductUpperBound;

    private void UpdatePinch()
    {
        RememberLastFrame();
        if (FingersDown != 2)
        {
            StopMoving();
            return;
        }

        MeasureFingerDirections();
        gesture.CurrentPosition = Fingers.Middle;
        float distance = Vector2.Distance(Devices.Touches[0].Position, Devices.Touches[1].Position);
        // When the number of fingers has just changed, there is no earlier distance to compare
        // with, so both are made equal: fingers that land 300 pixels apart give 300 and 300, a
        // change of zero.
        gesture.PreviousFingerDistance = m_previousTouchCount == m_currentTouchCount ? gesture.CurrentFingerDistance : distance;
        gesture.CurrentFingerDistance = distance;

        if (FingersMoveOpposite && !m_currentEvaluationState)
        {
            // The test comes before this frame's change is added, so a pinch begins at the
            // earliest one frame after the distance is reached.
            m_currentEvaluationState = m_distanceTravelled >= ControlValues.TouchDistanceTravelledBeforePinch;
            m_distanceTravelled += MathF.Abs(distance - gesture.PreviousFingerDistance);
        }
        else if (m_fingerDirections == 0)
        {
            // While one finger stands still the change is put off, not lost: after 300, such a
            // frame at 310 records 300 again, and a next frame at 315 with both moving records 300
            // to 315.
            gesture.CurrentFingerDistance = gesture.PreviousFingerDistance;
        }

        if (FingersMoveAlike)
        {
            StopMoving();
        }
    }

    private void UpdateDrag()
    {
        RememberLastFrame();
        m_previousPosition = m_currentPosition;
        if (FingersDown != TouchCount)
        {
            StopMoving();
            m_currentPosition = m_previousPosition = default;
            return;
        }

        m_currentPosition = Fingers.Middle;
        // Lifting fingers are still among the touches, so they are taken off here: with two down
        // and one lifting, the count goes from 2 to 1 and the change is noticed in this frame.
        m_currentTouchCount -= Fingers.CountLifted(out _);
        if (m_previousTouchCount != m_currentTouchCount)
        {
            // A finger that lands or lifts must not make the body jump.
            m_previousPosition = m_currentPosition;
            m_distanceTravelled = 0;
        }

        if (!m_currentEvaluationState)
        {
            WatchForDrag();
        }

        gesture.CurrentPosition = m_currentPosition;
        gesture.PreviousPosition = m_previousPosition;
        if (m_currentEvaluationState && TouchCount == 2)
        {
            MeasureFingerDirections();
            gesture.CurrentPosition = FingersMoveAlike ? m_currentPosition : m_previousPosition;
        }
    }

    private void WatchForDrag()
    {
        if (TouchCount == 2)
        {
            MeasureFingerDirections();
        }

        if (TouchCount != 2 || FingersMoveAlike)
        {
            // The length of the path counts, not the distance from the start: 5 pixels out and 5
            // back add up to 10.
            m_distanceTravelled += Vector2.Distance(m_previousPosition, m_currentPosition);
        }
        else if (FingersMoveOpposite)
        {
            StopMoving();
        }

        m_currentEvaluationState = m_distanceTravelled > ControlValues.TouchDistanceTravelledBeforeDrag;
    }

    private void UpdateTap()
    {
        if (m_waitForInputClear && FingersDown > 0)
        {
            return;
        }

        m_waitForInputClear = false;
        if (FingersDown > TouchCount || Fingers.AnyCanceled)
        {
            EndEvaluation();
            return;
        }

        if (!m_currentEvaluationState && FingersDown == TouchCount)
        {
            // The clock also restarts for the second tap of a double tap, which then has
            // DoubleTapWait as its limit because m_waitForAdditionalTap is still set.
            m_elapsedTime = 0;
            m_touchesEnded = 0;
            m_currentEvaluationState = true;
            gesture.CurrentPosition = default;
        }

        if (!m_currentEvaluationState && !m_waitForAdditionalTap)
        {
            return;
        }

        // The first tap of a double tap and the pause after it share one wait.
        if (m_elapsedTime > (m_waitForAdditionalTap ? ControlValues.DoubleTapWait : ControlValues.TapDuration))
        {
            EndEvaluation();
            return;
        }

        m_elapsedTime += Clock.SmoothedFrameTime;
        if (m_currentEvaluationState)
        {
            m_touchesEnded += Fingers.CountLifted(out Vector2 sumOfPositions);
            // Until FinishTap divides it, this is a sum: two fingers lifting at (100, 50) and
            // (300, 50) give (400, 100), and then (200, 50).
            gesture.CurrentPosition += sumOfPositions;
        }
    }

    private bool FinishTap()
    {
        if (!m_currentEvaluationState || (m_touchesEnded < TouchCount && FingersDown > 0))
        {
            return false;
        }

        m_currentEvaluationState = false;
        // A double tap passes here twice: the first time the flag turns true and the answer is
        // false, the second time it turns false and the tap is reported. For a plain tap it stays
        // false.
        m_waitForAdditionalTap = InputState == InputState.DoubleTap && !m_waitForAdditionalTap;
        if (m_waitForAdditionalTap)
        {
            return false;
        }

        gesture.CurrentPosition /= TouchCount;
        RaiseEdge(before: false, now: true);
        RaiseEdge(before: true, now: false);
        return true;
    }

    private void RememberLastFrame()
    {
        m_previousEvaluationState = m_currentEvaluationState;
        m_previousTouchCount = m_currentTouchCount;
        m_currentTouchCount = FingersDown;
    }

    private void MeasureFingerDirections()
    {
        Vector2 first = Devices.Touches[0].Position;
        Vector2 second = Devices.Touches[1].Position;
        m_fingerDirections = Vector2.Dot(
            (first - m_prevFirstTouchPosition).Normalized(), (second - m_prevSecondTouchPosition).Normalized());
        m_prevFirstTouchPosition = first;
        m_prevSecondTouchPosition = second;
    }

    private void StopMoving()
    {
        m_currentEvaluationState = false;
        m_distanceTravelled = 0;
    }

    private void EndEvaluation()
    {
        m_elapsedTime = 0;
        m_currentEvaluationState = false;
        m_previousEvaluationState = false;
        // Without this, leftover fingers could start a new tap: when three fingers spoil a tap of
        // two and one of them lifts, the remaining two would match TouchCount.
        m_waitForInputClear = true;
        m_waitForAdditionalTap = false;
    }
}
