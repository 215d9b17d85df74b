namespace Stage.Widgets;

/// <summary>Turns the drags of an object into events, for an owner that lives on another object: a handle, a title bar.</summary>
public sealed class DragRelay : Component, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    private readonly List<PointerEvent> dragging = [];

    public event Action<PointerEvent>? Began;

    public event Action<PointerEvent>? Moved;

    /// <summary>Follows every beginning, also when the object is switched off in mid-drag.</summary>
    public event Action<PointerEvent>? Ended;

    public void OnBeginDrag(PointerEvent pointer)
    {
        dragging.Add(pointer);
        Began?.Invoke(pointer);
    }

    public void OnDrag(PointerEvent pointer) => Moved?.Invoke(pointer);

    public void OnEndDrag(PointerEvent pointer)
    {
        if (dragging.Remove(pointer))
        {
            Ended?.Invoke(pointer);
        }
    }

    protected override void OnDisable() => Array.ForEach([.. dragging], OnEndDrag);
}
