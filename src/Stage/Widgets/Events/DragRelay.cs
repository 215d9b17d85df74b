namespace Stage.Widgets;

/// <summary>Turns the drags of an object into events, for an owner that lives on another object: a handle, a title bar.</summary>
public sealed class DragRelay : Component, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    public event Action<PointerEvent>? Began;

    public event Action<PointerEvent>? Moved;

    public event Action<PointerEvent>? Ended;

    public void OnBeginDrag(PointerEvent pointer) => Began?.Invoke(pointer);

    public void OnDrag(PointerEvent pointer) => Moved?.Invoke(pointer);

    public void OnEndDrag(PointerEvent pointer) => Ended?.Invoke(pointer);
}
