namespace Orvalis.UI;

/// <summary>The base of components that hear the drags on a scroll view's object. The view scrolls all the same.</summary>
[Promised]
public class ScrollRectManager : Component, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    public virtual void OnBeginDrag(PointerEvent pointer) { }

    public virtual void OnDrag(PointerEvent pointer) { }

    public virtual void OnEndDrag(PointerEvent pointer) { }
}
