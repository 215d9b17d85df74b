using Orvalis.Anatomy;
using Orvalis.Overlays;
using Quorvane.EventSystem.Controls;

namespace Orvalis.Input;

// The knob, the arrows and the zoom. All of them answer to the primary button only.
public sealed partial class Joystick
{
    private const float DELAY_BEFORE_HOLD = 0.25f;
    private const float ZOOM_INCREMENT = 0.01f;

    private static readonly Dictionary<string, Vector2> Directions = new()
    {
        ["left"] = -Vector2.UnitX,
        ["right"] = Vector2.UnitX,
        ["up"] = Vector2.UnitY,
        ["down"] = -Vector2.UnitY,
    };

    private readonly HashSet<string> heldArrows = [];
    private PointerEvent? knobPointer;
    private Vector2 mousePos;
    private bool m_zoomInDown;
    private bool m_zoomOutDown;
    private float m_elapsedTime;

    // The next change of the slider comes from the camera and must not move it in turn.
    private bool m_nonDragZoomUpdate;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (!pointer.IsPrimary)
        {
            return;
        }

        if (knobPointer is null)
        {
            Controls.StartRotateEvent();
        }

        knobPointer = pointer;
        mousePos = pointer.Position;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer.IsPrimary)
        {
            ReleaseKnob();
        }
    }

    /// <param name="direction">"left", "right", "up" or "down".</param>
    public void ArrowPressed(string direction, PointerEvent pointer)
    {
        if (pointer.IsPrimary && Directions.ContainsKey(direction) && heldArrows.Add(direction))
        {
            Controls.StartPanEvent();
        }
    }

    public void ArrowReleased(string direction, PointerEvent pointer)
    {
        if (pointer.IsPrimary)
        {
            ReleaseArrow(direction);
            StructureTagManager.instance?.UpdateAllTags();
        }
    }

    public void ArrowLeftPressed(PointerEvent pointer) => ArrowPressed("left", pointer);

    public void ArrowLeftReleased(PointerEvent pointer) => ArrowReleased("left", pointer);

    public void ArrowRightPressed(PointerEvent pointer) => ArrowPressed("right", pointer);

    public void ArrowRightReleased(PointerEvent pointer) => ArrowReleased("right", pointer);

    public void ArrowUpPressed(PointerEvent pointer) => ArrowPressed("up", pointer);

    public void ArrowUpReleased(PointerEvent pointer) => ArrowReleased("up", pointer);

    public void ArrowDownPressed(PointerEvent pointer) => ArrowPressed("down", pointer);

    public void ArrowDownReleased(PointerEvent pointer) => ArrowReleased("down", pointer);

    public void Pan()
    {
        Vector2 way = default;
        foreach (string arrow in heldArrows)
        {
            way += Directions[arrow] * Controls.GetPanSpeed() * ControlValues.JoyStickPanModifier * Controls.HeldSteps;
        }

        if (way != Vector2.Zero)
        {
            GUIFunctions.instance.dragBody(way.X, way.Y);
            StructureTagManager.instance?.UpdateAllTags();
        }
    }

    /// <summary>Shows the camera's distance on the slider.</summary>
    public void UpdateZoomSlider(float val)
    {
        m_nonDragZoomUpdate = true;
        zoomSlider.Value = val;
    }

    public void UpdateZoomScale(float val)
    {
        if (!m_nonDragZoomUpdate)
        {
            // It also sets the slider back to where the camera has come.
            Orbit.ZoomStraight(Orbit.DistanceFromPivot - Orbit.DistanceAt(val));
            Orbit.NoteZoom();
        }

        m_nonDragZoomUpdate = false;
    }

    public void FineControlZoomPressed(bool isZoomIn, PointerEvent pointer)
    {
        if (!pointer.IsPrimary)
        {
            return;
        }

        if (!(isZoomIn ? m_zoomInDown : m_zoomOutDown))
        {
            zoomSlider.Value += isZoomIn ? ZOOM_INCREMENT : -ZOOM_INCREMENT;
        }

        MarkFineZoom(isZoomIn, isDown: true);
    }

    public void FineControlZoomReleased(bool isZoomIn, PointerEvent pointer)
    {
        if (pointer.IsPrimary)
        {
            MarkFineZoom(isZoomIn, isDown: false);
        }
    }

    public void FineControlZoomInPressed(PointerEvent pointer) => FineControlZoomPressed(true, pointer);

    public void FineControlZoomInReleased(PointerEvent pointer) => FineControlZoomReleased(true, pointer);

    public void FineControlZoomOutPressed(PointerEvent pointer) => FineControlZoomPressed(false, pointer);

    public void FineControlZoomOutReleased(PointerEvent pointer) => FineControlZoomReleased(false, pointer);

    private void MarkFineZoom(bool isZoomIn, bool isDown)
    {
        (isZoomIn ? ref m_zoomInDown : ref m_zoomOutDown) = isDown;
        m_elapsedTime = 0;
    }

    private void RepeatFineZoom()
    {
        if (m_elapsedTime < DELAY_BEFORE_HOLD)
        {
            m_elapsedTime += Clock.FrameTime;
        }
        else if (m_zoomInDown != m_zoomOutDown)
        {
            zoomSlider.Value += (m_zoomInDown ? ZOOM_INCREMENT : -ZOOM_INCREMENT) * Controls.HeldSteps;
        }
    }

    private void FollowKnob()
    {
        if (knobPointer is null)
        {
            return;
        }

        Vector2 offset = knobPointer.Position - mousePos;
        if (offset.Length() > maxDistance)
        {
            offset = offset.Normalized() * maxDistance;
        }

        joystickTrans.AnchoredPosition = offset;
        StructureTagManager.instance?.UpdateAllTags();
        if (offset != Vector2.Zero)
        {
            Vector2 turn = offset * Controls.GetRotateSpeed() * Controls.HeldSteps;
            Orbit.JoystickUpdate(turn.X, -turn.Y);
        }
    }

    private void ReleaseKnob()
    {
        if (knobPointer is not null)
        {
            knobPointer = null;
            Controls.EndRtotateEvent();
        }

        joystickTrans.AnchoredPosition = Vector2.Zero;
    }

    private void ReleaseArrow(string direction)
    {
        if (heldArrows.Remove(direction))
        {
            Controls.EndPanEvent();
        }
    }

    // A hidden control hears no release; it would go on by itself when it shows again.
    private void LetGoOfEverything()
    {
        ReleaseKnob();
        foreach (string direction in Directions.Keys)
        {
            ReleaseArrow(direction);
        }

        m_zoomInDown = m_zoomOutDown = false;
    }
}
