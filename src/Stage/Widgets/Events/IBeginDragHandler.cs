namespace Stage.Widgets;

/// <summary>Hears that a drag starts. The object needs an <see cref="IDragHandler"/> to be dragged at all.</summary>
public interface IBeginDragHandler
{
    void OnBeginDrag(PointerEvent pointer);
}
