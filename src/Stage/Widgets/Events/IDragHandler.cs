namespace Stage.Widgets;

/// <summary>Makes the object the one that is dragged, and hears every movement of the drag.</summary>
public interface IDragHandler
{
    void OnDrag(PointerEvent pointer);
}
