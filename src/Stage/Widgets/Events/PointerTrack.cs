namespace Stage.Widgets;

/// <summary>Follows one finger or mouse button and turns what it does into events, in their fixed order.</summary>
internal sealed class PointerTrack(int id, PointerButton button)
{
    private const float DoubleClickSeconds = 0.4f;

    /// <summary>Shared by all tracks, since the two taps of a double tap are two fingers to us.</summary>
    private static PressRecord? lastPress;

    private readonly List<SceneObject> hovered = [];
    private SceneObject? clickReceiver;

    public PointerEvent Event { get; } = new() { PointerId = id, Button = button };

    public bool IsDown { get; private set; }

    /// <summary>At its last known place, even if it has been lifted since.</summary>
    public bool WasOverInterface { get; private set; }

    public bool IsOver(SceneObject candidate) => hovered.Contains(candidate);

    public void MoveTo(Vector2 position, SceneObject? target)
    {
        Event.Delta = position - Event.Position;
        Event.Position = position;
        Event.Target = target;
        WasOverInterface = target is not null;
    }

    /// <summary>Tells the objects that the pointer has left, innermost first, then those that it has entered, likewise.</summary>
    public void UpdateHover()
    {
        List<SceneObject> chain = [];
        for (SceneObject? link = Event.Target; link is not null; link = link.Parent)
        {
            chain.Add(link);
        }

        foreach (SceneObject left in hovered.Except(chain).ToArray())
        {
            hovered.Remove(left);
            EventRoute.Send<IPointerExitHandler>(left, handler => handler.OnPointerExit(Event));
        }

        SceneObject[] entered = [.. chain.Except(hovered)];
        hovered.Clear();
        hovered.AddRange(chain);
        Array.ForEach(entered, link => EventRoute.Send<IPointerEnterHandler>(link, handler => handler.OnPointerEnter(Event)));
    }

    public void Press()
    {
        CancelPress();
        SceneObject? target = Event.Target;
        CountClick(target);
        IsDown = true;
        Event.IsCancelled = Event.IsClickSpent = false;
        Event.UsesDragThreshold = true;
        Event.PressPosition = Event.Position;
        Event.Delta = default;
        Focus.NotePress(on: EventRoute.FindReceiver<ISelectHandler>(target));
        Focus.Select(LeavesFocus(target) ? Focus.Selected : null);

        clickReceiver = EventRoute.FindReceiver<IPointerClickHandler>(target);
        Event.PressedObject = EventRoute.FindReceiver<IPointerDownHandler>(target) ?? clickReceiver;
        EventRoute.Send<IPointerDownHandler>(Event.PressedObject, handler => handler.OnPointerDown(Event));
        Event.DraggedObject = EventRoute.FindReceiver<IDragHandler>(target);
        EventRoute.Send<IDragPrepareHandler>(Event.DraggedObject, handler => handler.OnDragPrepare(Event));
    }

    public void Drag()
    {
        ForgetWhatHasGone();
        if (Event.DraggedObject is null || Event.Delta == Vector2.Zero || !(Event.IsDragging || TryBeginDrag()))
        {
            return;
        }

        EventRoute.Send<IDragHandler>(Event.DraggedObject, handler => handler.OnDrag(Event));
    }

    public void Release()
    {
        if (!IsDown)
        {
            return;
        }

        IsDown = false;
        ForgetWhatHasGone();
        bool isClick = Event is { IsCancelled: false, IsClickSpent: false }
            && clickReceiver == EventRoute.FindReceiver<IPointerClickHandler>(Event.Target);
        SceneObject? clicked = isClick ? clickReceiver : null;
        LiftPress();
        EventRoute.Send<IPointerClickHandler>(clicked, handler => handler.OnPointerClick(Event));
        if (Event.IsDragging)
        {
            EventRoute.Send<IEndDragHandler>(Event.DraggedObject, handler => handler.OnEndDrag(Event));
        }

        Event.IsDragging = false;
        Event.DraggedObject = null;
    }

    /// <summary>Ends a press and its drag without a click.</summary>
    public void CancelPress()
    {
        Event.IsCancelled |= IsDown;
        Release();
    }

    public void Leave()
    {
        Event.Target = null;
        if (hovered.Count > 0)
        {
            UpdateHover();
        }
    }

    private bool LeavesFocus(SceneObject? target)
    {
        if (EventRoute.FindReceiver<ISelectHandler>(target) is { } control)
        {
            return control == Focus.Selected;
        }

        SceneObject? form = EventRoute.FindReceiver<FormGround>(target);
        if (form?.Get<FormGround>()!.ChiefField is { } chief)
        {
            chief.BeginEditing();
            return true;
        }

        // A finger's tap beside the fields puts the keyboard on the screen away.
        return !Event.IsTouch && Focus.IsEditingText && form is not null && Focus.Selected!.IsWithin(form);
    }

    private void CountClick(SceneObject? target)
    {
        bool repeats = lastPress is not null && lastPress.Target == target && lastPress.Button == Event.Button
            && Clock.RealTime - lastPress.Time is >= 0 and <= DoubleClickSeconds
            && Vector2.Distance(Event.Position, lastPress.Position) <= (Event.IsTouch ? 3 : 1) * Pointers.DragThreshold;
        Event.ClickCount = repeats ? lastPress!.Count + 1 : 1;
        lastPress = new PressRecord(target, Event.Button, Event.Position, Clock.RealTime, Event.ClickCount);
    }

    private bool TryBeginDrag()
    {
        Vector2 way = Event.Position - Event.PressPosition;
        if (Event.UsesDragThreshold && way.Length() < Pointers.DragThreshold)
        {
            return false;
        }

        Event.IsDragging = true;
        // Only the first drag step may carry the way so far, or a handler that moves in both would go it twice.
        Event.Delta = default;
        EventRoute.Send<IBeginDragHandler>(Event.DraggedObject, handler => handler.OnBeginDrag(Event));
        if (Event.PressedObject != Event.DraggedObject)
        {
            LiftPress();
        }

        Event.Delta = way;
        return true;
    }

    private void LiftPress()
    {
        SceneObject? pressed = Event.PressedObject;
        Event.PressedObject = clickReceiver = null;
        EventRoute.Send<IPointerUpHandler>(pressed, handler => handler.OnPointerUp(Event));
    }

    // An object that is switched off drops out of the gesture for good, even if it comes back before the release.
    private void ForgetWhatHasGone()
    {
        if (Event.PressedObject is { IsActiveInHierarchy: false })
        {
            Event.PressedObject = clickReceiver = null;
        }

        if (Event.DraggedObject is { IsActiveInHierarchy: false })
        {
            Event.DraggedObject = null;
            Event.IsDragging = false;
        }
    }

    private sealed record PressRecord(SceneObject? Target, PointerButton Button, Vector2 Position, double Time, int Count);
}
