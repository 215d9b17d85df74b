namespace Stage.Widgets;

/// <summary>Gives the interface its pointer events, once a frame, before any component's own callback.</summary>
public static class Pointers
{
    /// <summary>In pixels of a display at scale 1.</summary>
    private const float PlainDragThreshold = 8;

    private static readonly List<PointerTrack> fingers = [];
    private static PointerTrack[] mouse = MouseTracks();
    private static long canvasVersionSeen = -1;
    private static CursorShape cursorAskedFor;

    static Pointers() => World.Cleared += () =>
    {
        fingers.Clear();
        mouse = MouseTracks();
        Enabled = true;
        SceneCursor = CursorShape.Arrow;
        ShowCursor(CursorShape.Arrow);
    };

    /// <summary>The master switch. Switching off cancels the gestures under way in the next frame.</summary>
    public static bool Enabled
    {
        get;
        set => (field, canvasVersionSeen) = (value, -1);
    } = true;

    /// <summary>The cursor wherever there is no interface under it.</summary>
    public static CursorShape SceneCursor
    {
        get;
        set => (field, canvasVersionSeen) = (value, -1);
    }

    /// <summary>How many pixels a pressed pointer may wander before it drags.</summary>
    public static float DragThreshold => PlainDragThreshold * Screen.DisplayScale;

    private static IEnumerable<PointerTrack> All => mouse.Concat(fingers);

    /// <summary>Whether the mouse or any finger is over something of the interface.</summary>
    public static bool IsOverInterface() =>
        mouse[0].Event.Target is not null || fingers.Exists(finger => finger.WasOverInterface);

    /// <summary>A finger still answers in the frame in which it is lifted. Every negative id means the mouse.</summary>
    public static bool IsOverInterface(int pointerId)
    {
        foreach (PointerTrack finger in fingers)
        {
            if (finger.Event.PointerId == pointerId && finger.WasOverInterface)
            {
                return true;
            }
        }

        return pointerId < 0 && mouse[0].Event.Target is not null;
    }

    /// <summary>Whether some pointer is over this object or one below it.</summary>
    public static bool IsOver(SceneObject target) => All.Any(track => track.IsOver(target));

    /// <summary>Whether a finger or the primary button is holding this object down.</summary>
    public static bool IsPressing(SceneObject target) =>
        All.Any(track => track.Event.IsPrimary && track.Event.PressedObject == target);

    internal static void Dispatch()
    {
        fingers.RemoveAll(finger => !finger.IsDown);
        if (!Enabled)
        {
            CancelAll();
            return;
        }

        // With no input and an unchanged picture, nothing can have come under a pointer.
        if (InputState.HadEvents || canvasVersionSeen != Redraw.CanvasVersion)
        {
            canvasVersionSeen = Redraw.CanvasVersion;

            // What was built after the last layout pass must not catch pointers at a place where it will never show.
            CanvasLayout.SettleAll();
            FollowFingers();
            FollowMouse();
        }

        Focus.Update();
    }

    private static PointerTrack[] MouseTracks() =>
        [.. Enum.GetValues<PointerButton>().Select(button => new PointerTrack(PointerEvent.MouseId - (int)button, button))];

    private static SceneObject? ObjectAt(Vector2 position) => HitTest.TopmostAt(position)?.Owner;

    private static void CancelAll()
    {
        foreach (PointerTrack track in All.ToArray())
        {
            track.CancelPress();
            track.Leave();
        }

        ShowCursor(CursorShape.Arrow);
    }

    private static void FollowFingers()
    {
        foreach (Touch touch in InputState.Touches)
        {
            if (touch.Phase == TouchPhase.Began)
            {
                fingers.Add(new PointerTrack(touch.Id, PointerButton.Primary));
            }

            if (fingers.FindLast(finger => finger.Event.PointerId == touch.Id) is { } track)
            {
                FollowFinger(track, touch);
            }
        }
    }

    private static void FollowFinger(PointerTrack track, Touch touch)
    {
        track.MoveTo(touch.Position, ObjectAt(touch.Position));
        track.UpdateHover();
        if (touch.Phase == TouchPhase.Began)
        {
            track.Press();
            return;
        }

        if (touch.Phase == TouchPhase.Canceled)
        {
            track.CancelPress();
        }

        track.Drag();
        if (touch.IsOver)
        {
            track.Release();
            track.Leave();
        }
    }

    private static void FollowMouse()
    {
        Vector2 position = InputState.PointerPosition;
        SceneObject? target = InputState.IsPointerInside ? ObjectAt(position) : null;
        Array.ForEach(mouse, track => track.MoveTo(position, target));
        mouse[0].UpdateHover();
        FollowButton(mouse[0], MouseButton.Left);
        FollowButton(mouse[1], MouseButton.Right);
        FollowButton(mouse[2], MouseButton.Middle);

        PointerEvent pointer = mouse[0].Event;
        if (InputState.Wheel != Vector2.Zero)
        {
            pointer.ScrollDelta = InputState.Wheel;
            EventRoute.Bubble<IScrollHandler>(target, handler => handler.OnScroll(pointer));
            pointer.ScrollDelta = default;
        }

        // A gesture keeps the cursor that it began with, whatever it passes over.
        if (!mouse[0].IsDown)
        {
            SceneObject? receiver = EventRoute.FindReceiver<IPointerDownHandler>(target);
            CursorShape plain = target is null ? SceneCursor : CursorShape.Arrow;
            ShowCursor(receiver?.Get<Selectable>() is { IsUsable: true } control ? control.Cursor : plain);
        }
    }

    private static void FollowButton(PointerTrack track, MouseButton button)
    {
        if (InputState.WasInterrupted)
        {
            track.CancelPress();
        }
        else if (InputState.WentDown(button))
        {
            track.Press();
        }
        else if (track.IsDown)
        {
            track.Drag();
            if (!InputState.IsHeld(button))
            {
                track.Release();
            }
        }
    }

    private static void ShowCursor(CursorShape shape)
    {
        if (shape != cursorAskedFor)
        {
            Window.Cursor = cursorAskedFor = shape;
        }
    }
}
