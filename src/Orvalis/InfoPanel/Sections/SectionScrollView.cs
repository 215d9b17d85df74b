namespace Orvalis.InfoPanel;

/// <summary>A list in the info box: a drag that starts up or down scrolls it, one that starts sideways moves the box.</summary>
public class SectionScrollView : ScrollView
{
    private int? pointerMovingBox;

    public override void OnBeginDrag(PointerEvent pointer)
    {
        Vector2 way = Vector2.Abs(pointer.Position - pointer.PressPosition);
        if (way.X <= way.Y)
        {
            base.OnBeginDrag(pointer);
        }
        else if (pointerMovingBox is null)
        {
            pointerMovingBox = pointer.PointerId;
            InfoBoxPositioner.instance?.OnBeginDragBox(pointer);
        }
    }

    public override void OnDrag(PointerEvent pointer)
    {
        base.OnDrag(pointer);
        if (pointer.PointerId == pointerMovingBox)
        {
            InfoBoxPositioner.instance?.OnDragBox(pointer);
        }
    }

    public override void OnEndDrag(PointerEvent pointer)
    {
        base.OnEndDrag(pointer);
        if (pointer.PointerId == pointerMovingBox)
        {
            pointerMovingBox = null;
            InfoBoxPositioner.instance?.OnEndDragBox(pointer);
        }
    }

    protected override void OnDisable()
    {
        if (pointerMovingBox is { } id)
        {
            OnEndDrag(new PointerEvent { PointerId = id });
        }

        base.OnDisable();
    }
}
