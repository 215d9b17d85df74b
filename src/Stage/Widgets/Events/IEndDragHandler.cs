namespace Stage.Widgets;

/// <summary>Hears the end of a drag, also of one that was cancelled.</summary>
public interface IEndDragHandler
{
    void OnEndDrag(PointerEvent pointer);
}
