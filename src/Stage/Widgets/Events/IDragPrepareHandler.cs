namespace Stage.Widgets;

/// <summary>Hears a press that may become a drag of this object, before the pointer has moved.</summary>
public interface IDragPrepareHandler
{
    void OnDragPrepare(PointerEvent pointer);
}
