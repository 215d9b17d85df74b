/*
 * Turns a winning action into one of the static events, with amounts worked out from the mouse
 * axes, the wheel, the touch data in EventData or a held key. Keyboard turns and pans raise
 * nothing themselves: they add to m_rotateVector or m_panVector and set a flag. Signs come from
 * the invert switches, and HeldSteps scales what keys do. Two fields carry a touch gesture from
 * one call to the next: haveFingersMoved holds back the two-finger tap, and touchDragOrigin, set
 * by StartTurningByTouch, is the centre of a pen zoom.
 */
using Orvalis.Input;
using Quorvane.EventSystem.Events.Actions;

namespace Quorvane.EventSystem.Controls;

// What each binding does in a frame in which it wins. A derived class changes a gesture's meaning by overriding one.
public partial class Controls
{
    /// <summary>
    /// Where the turn began, in pixels. It stays put while the pen moves, so a pen zoom keeps one
    /// centre throughout the stroke.
    /// </summary>
    private Vector2 touchDragOrigin;

    /// <summary>The fingers that are down have pinched or panned, so their lifting is no tap however soon it comes.</summary>
    private bool haveFingersMoved;

    protected virtual void UndoCallback(ActionEvent actionEvent) => OnUndo?.Invoke();

    protected virtual void RedoCallback(ActionEvent actionEvent) => OnRedo?.Invoke();

    protected virtual void RefreshViewCallback(ActionEvent actionEvent) => OnRefreshView?.Invoke();

    protected virtual void VisibilityCycleCallback(ActionEvent actionEvent) => OnVisibilityCycle?.Invoke();

    protected virtual void HideStructureCallback(ActionEvent actionEvent) => OnHideStructure?.Invoke();

    protected virtual void FadeStructureCallback(ActionEvent actionEvent) => OnFadeStructure?.Invoke();

    protected virtual void HideOtherStructuresCallback(ActionEvent actionEvent) => OnHideOtherStructures?.Invoke();

    protected virtual void ChangeUIFocusNextCallback(ActionEvent actionEvent) => OnChangeUIFocusNext?.Invoke();

    protected virtual void ChangeUIFocusPreviousCallback(ActionEvent actionEvent) => OnChangeUIFocusPrevious?.Invoke();

    protected virtual void SubmitPositiveChoiceCallback(ActionEvent actionEvent) => OnSubmitPositiveChoice?.Invoke();

    protected virtual void ToggleBoldCallback(ActionEvent actionEvent) => OnToggleBoldCallback?.Invoke();

    protected virtual void ToggleItalicsCallback(ActionEvent actionEvent) => OnToggleItalicsCallback?.Invoke();

    /// <summary>
    /// The four turn keys differ only in their unit vector; speed, sign and frame length are
    /// applied in AddKeyboardRotate.
    /// </summary>
    protected virtual void KeyboardRotateUpCallback(ActionEvent actionEvent) => AddKeyboardRotate(Vector2.UnitY);

    protected virtual void KeyboardRotateDownCallback(ActionEvent actionEvent) => AddKeyboardRotate(-Vector2.UnitY);

    protected virtual void KeyboardRotateLeftCallback(ActionEvent actionEvent) => AddKeyboardRotate(-Vector2.UnitX);

    protected virtual void KeyboardRotateRightCallback(ActionEvent actionEvent) => AddKeyboardRotate(Vector2.UnitX);

    protected virtual void KeyboardPanUpCallback(ActionEvent actionEvent) => AddKeyboardPan(Vector2.UnitY);

    protected virtual void KeyboardPanDownCallback(ActionEvent actionEvent) => AddKeyboardPan(-Vector2.UnitY);

    protected virtual void KeyboardPanLeftCallback(ActionEvent actionEvent) => AddKeyboardPan(-Vector2.UnitX);

    protected virtual void KeyboardPanRightCallback(ActionEvent actionEvent) => AddKeyboardPan(Vector2.UnitX);

    /// <summary>
    /// Goes out at once instead of being summed like turns and pans. In a frame of two physics
    /// steps the value is 0.015 * 2 = 0.03.
    /// </summary>
    protected virtual void KeyboardZoomInCallback(ActionEvent actionEvent) => OnZoom?.Invoke(GetZoomValue() * HeldSteps);

    protected virtual void KeyboardZoomOutCallback(ActionEvent actionEvent) => OnZoom?.Invoke(-GetZoomValue() * HeldSteps);

    /// <summary>
    /// The caller supplies the angle, so one override covers whatever camera keys are bound to this
    /// callback.
    /// </summary>
    protected virtual void CameraPositionCallback(ActionEvent actionEvent, CameraAngle angle)
    {
        if (IsKeyboardEnabled())
        {
            OnSetCamera?.Invoke(angle);
        }
    }

    /// <summary>
    /// Takes a state instead of an action: true when the key's hold begins, false when it ends. The
    /// same goes for the next two.
    /// </summary>
    protected virtual void MultiSelectCallback(bool didStart) => OnMultiSelect?.Invoke(didStart);

    protected virtual void TransparentSelectCallback(bool didStart) => OnTransparentSelect?.Invoke(didStart);

    protected virtual void ParentSelectCallback(bool didStart) => OnParentSelect?.Invoke(didStart);

    protected virtual void MouseRotateCallback(ActionEvent actionEvent)
    {
        if (IsMouseEnabled())
        {
            OnRotate?.Invoke(Devices.MousePosition, GetMouseRotateVector());
        }
    }

    protected virtual void MouseDragCallback(ActionEvent actionEvent)
    {
        if (IsMouseEnabled())
        {
            OnDrag?.Invoke(Devices.MousePosition);
        }
    }

    protected virtual void MousePanCallback(ActionEvent actionEvent)
    {
        if (IsMouseEnabled())
        {
            // The way is measured from m_mousePosPrevious, which must still hold the earlier
            // position when this runs. From (100, 50) to (110, 50) gives (10, 0), or (-10, 0) with
            // panning inverted.
            OnPan?.Invoke(Devices.MousePosition, (Devices.MousePosition - m_mousePosPrevious) * PanSign);
        }
    }

    protected virtual void MouseClickCallback(ActionEvent actionEvent) => OnClick?.Invoke(Devices.MousePosition);

    protected virtual void MouseDoubleClickCallback(ActionEvent actionEvent) => OnDoubleClick?.Invoke(Devices.MousePosition);

    protected virtual void ScrollZoomCallback(ActionEvent actionEvent) =>
        OnScrollZoom?.Invoke(Devices.MousePosition, GetMouseScrollValue() * ControlValues.ScrollZoomSpeed);

    /// <summary>
    /// Receives a bare position. TouchDrawCallback raises OnDraw itself, so an override here does
    /// not change drawing by touch.
    /// </summary>
    protected virtual void DrawCallback(Vector2 inputPos) => OnDraw?.Invoke(inputPos);

    protected virtual void TapCallback(ActionEvent actionEvent)
    {
        // The list pattern fails on null as well as on an empty list, so without touch data
        // nothing is raised. With several touches the first one counts.
        if (actionEvent.EventData is [var touch, ..])
        {
            OnClick?.Invoke(touch.CurrentPosition);
        }
    }

    protected virtual void DoubleTapCallback(ActionEvent actionEvent)
    {
        if (actionEvent.EventData is [var touch, ..])
        {
            OnDoubleClick?.Invoke(touch.CurrentPosition);
        }
    }

    protected virtual void TouchRotateCallback(ActionEvent actionEvent)
    {
        if (IsTouchEnabled() && actionEvent.EventData is [var touch, ..])
        {
            // A finger that went 30 pixels to the right gives 30 * 0.1 = 3 sideways, negated if
            // rotation is inverted, before any axis lock.
            Vector2 way = touch.CurrentPosition - touch.PreviousPosition;
            OnRotate?.Invoke(touch.CurrentPosition, RestrictRotation(way * RotationSign * ControlValues.TouchRotationModifier));
        }
    }

    protected virtual void TouchDragCallback(ActionEvent actionEvent)
    {
        if (IsTouchEnabled() && actionEvent.EventData is [var touch, ..])
        {
            OnDrag?.Invoke(touch.CurrentPosition);
        }
    }

    protected virtual void TouchPanCallback(ActionEvent actionEvent)
    {
        // Set before the touch switch is looked at, so fingers that panned while touch was
        // disabled still don't count as a tap when they lift.
        haveFingersMoved = true;
        if (IsTouchEnabled() && actionEvent.EventData is [var touch, ..])
        {
            OnPan?.Invoke(touch.CurrentPosition, (touch.CurrentPosition - touch.PreviousPosition) * PanSign);
        }
    }

    protected virtual void PinchToZoomCallback(ActionEvent actionEvent)
    {
        haveFingersMoved = true;
        if (actionEvent.EventData is [var touch, ..])
        {
            // Positive when the fingers part, which zooms closer: from 200 to 250 pixels apart
            // gives 50 * 0.04 = 2.
            float spread = touch.CurrentFingerDistance - touch.PreviousFingerDistance;
            OnPinchZoom?.Invoke(touch.CurrentPosition, spread * ControlValues.PinchZoomModifier);
        }
    }

    protected virtual void TouchDrawCallback(ActionEvent actionEvent)
    {
        if (actionEvent.EventData is [var touch, ..])
        {
            OnDraw?.Invoke(touch.CurrentPosition);
        }
    }

    protected virtual Vector2 GetMouseRotateVector()
    {
        var way = new Vector2(Devices.Axis(Devices.MouseXAxis), Devices.Axis(Devices.MouseYAxis));
        // Assigned, not added to as the keys do, so the field afterwards holds this mouse movement
        // alone.
        m_rotateVector = RestrictRotation(way * RotationSign);
        return m_rotateVector;
    }

    protected virtual float GetMouseScrollValue() => Devices.Axis(Devices.WheelAxis);

    protected virtual float GetZoomValue() => ControlValues.ZoomSpeed;

    /// <summary>While X is held a turn is only sideways, while Y is held only up and down.</summary>
    protected virtual Vector2 RestrictRotation(Vector2 amount)
    {
        if (KeyboardRotateOnX is null)
        {
            return amount;
        }

        // Each key removes the other axis. An amount of (3, 2) becomes (3, 0) with X held, (0, 2)
        // with Y held and (0, 0) with both.
        float vertical = KeyboardRotateOnX.Evaluate() ? 0 : amount.Y;
        float horizontal = KeyboardRotateOnY?.Evaluate() == true ? 0 : amount.X;
        return new Vector2(horizontal, vertical);
    }

    private void TwoFingerTapCallback(ActionEvent actionEvent)
    {
        if (!haveFingersMoved)
        {
            // Goes through the virtual callback, so an override of the visibility cycle applies to
            // the key and the tap alike.
            VisibilityCycleCallback(actionEvent);
        }
    }

    private void StartTurningByTouch()
    {
        // Stored before the start event goes out, so the origin is already in place when
        // subscribers run.
        touchDragOrigin = CurrentInputPostion();
        StartRotateEvent();
    }

    // A pen has no second finger to pan or pinch with, so its buttons say what its drag does. Upwards is closer.
    private void TurnOrFollowPenMode(ActionEvent actionEvent)
    {
        // Null when no pen is in use or there is no manager. Both tests below then fail and the
        // drag becomes an ordinary turn.
        PencilManager? modes = Stylus.IsInUse ? PencilManager.instance : null;
        // Asked before zoom, so panning wins if both are allowed.
        if (modes?.AllowPan() == true)
        {
            TouchPanCallback(actionEvent);
        }
        else if (modes?.AllowZoom() == true && actionEvent.EventData is [var pen, ..])
        {
            // Only the vertical way counts: 25 pixels up gives 25 * 0.04 = 1, and sideways
            // movement gives nothing.
            float rise = pen.CurrentPosition.Y - pen.PreviousPosition.Y;
            OnPinchZoom?.Invoke(touchDragOrigin, rise * ControlValues.PinchZoomModifier);
        }
        else
        {
            TouchRotateCallback(actionEvent);
        }
    }

    private void AddKeyboardRotate(Vector2 direction)
    {
        if (IsKeyboardEnabled())
        {
            // Adding lets keys combine: up and right in a frame of two steps give (1, 1), as each
            // adds 0.5 * 2. Opposite keys cancel to zero, but the flag is set all the same.
            m_rotateVector += direction * GetRotateSpeed() * HeldSteps;
            DoKeyboardRotateEvent = true;
        }
    }

    private void AddKeyboardPan(Vector2 direction)
    {
        if (IsKeyboardEnabled())
        {
            // GetPanSpeed already carries the invert sign, so none is applied here.
            m_panVector += direction * GetPanSpeed() * HeldSteps;
            DoKeyboardPanEvent = true;
        }
    }
}
