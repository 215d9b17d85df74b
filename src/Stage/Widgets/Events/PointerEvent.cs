namespace Stage.Widgets;

/// <summary>
/// What one finger or mouse button is doing. Positions are screen pixels from the lower left corner. The same object
/// follows its pointer from event to event: copy what must be kept.
/// </summary>
public sealed class PointerEvent
{
    /// <summary>The id of the mouse with its primary button; the secondary is -2, the middle one -3.</summary>
    public const int MouseId = -1;

    /// <summary>0 and up for fingers, negative for the mouse.</summary>
    public int PointerId { get; init; } = MouseId;

    public PointerButton Button { get; init; }

    public bool IsPrimary => Button == PointerButton.Primary;

    public bool IsTouch => PointerId >= 0;

    /// <summary>The event stands for a key that works the focused control, and has no position.</summary>
    public bool IsKeyboard { get; init; }

    public Vector2 Position { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>The movement since the last event. The first step of a drag holds the whole way from the press.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>Wheel notches; positive is up and to the right.</summary>
    public Vector2 ScrollDelta { get; set; }

    /// <summary>2 for the second press of a double click, and so on.</summary>
    public int ClickCount { get; set; }

    /// <summary>The topmost object under the pointer.</summary>
    public SceneObject? Target { get; set; }

    /// <summary>The object that took the press, until it is released or dragged away.</summary>
    public SceneObject? PressedObject { get; internal set; }

    /// <summary>The object that is dragged, or will be once the pointer has moved far enough.</summary>
    public SceneObject? DraggedObject { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>The gesture did not end by the user's will: the system took the touch, or pointers were switched off.</summary>
    public bool IsCancelled { get; internal set; }

    /// <summary>Cleared by an <see cref="IDragPrepareHandler"/> that wants even the smallest movement.</summary>
    public bool UsesDragThreshold { get; set; } = true;

    /// <summary>The press has done its work already and will not end in a click.</summary>
    public bool IsClickSpent { get; set; }
}
