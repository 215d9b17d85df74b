namespace Orvalis.UI;

/// <summary>The handle at a panel's lower right corner by which one pointer at a time resizes it. All in canvas units.</summary>
public class ResizeManager : Component, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    public event Action? onResizeFinish;

    public CanvasRect resizableTransform { get; set; } = null!;

    public float minHeight { get; set; }

    public float maxHeight { get; set; }

    public float minWidth { get; set; }

    public float maxWidth { get; set; }

    /// <summary>The margin to the screen's right edge.</summary>
    public float rightBound { get; set; }

    /// <summary>The lowest y that the panel's bottom edge may reach.</summary>
    public float bottomBound { get; set; }

    /// <summary>Kept for the owner; resizing does not read it.</summary>
    public float leftBound { get; set; }

    /// <inheritdoc cref="leftBound"/>
    public float topBound { get; set; }

    public int currFinger { get; private set; } = DragManager.NoPointer;

    private Vector2 HandleSize => Owner.Rect.Size;

    public virtual bool IsDragging() => currFinger != DragManager.NoPointer;

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        if (!IsDragging())
        {
            currFinger = pointer.PointerId;
        }
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (pointer.PointerId != currFinger)
        {
            return;
        }

        Vector2 position = pointer.Position / ScalingManager.ScaleFactor;
        Vector2 movement = pointer.Delta / ScalingManager.ScaleFactor;
        var step = new Vector2(HorizontalStep(position.X, movement.X), VerticalStep(position.Y, movement.Y));
        if (step != Vector2.Zero)
        {
            UpdateTransformSize(step.X, step.Y);
        }
    }

    public virtual void OnEndDrag(PointerEvent pointer)
    {
        if (pointer.PointerId == currFinger)
        {
            currFinger = DragManager.NoPointer;
            onResizeFinish?.Invoke();
        }
    }

    /// <summary>
    /// Moves the corner as far as the limits allow. With the pivot at the bottom, the top edge still stays in place.
    /// </summary>
    public void UpdateTransformSize(float deltaX, float deltaY)
    {
        CanvasRect panel = resizableTransform;
        Vector2 size = panel.Size;
        bool isRightBased = panel.Pivot.X == 1;
        float width = Maths.Clamp(size.X + (isRightBased ? -deltaX : deltaX), minWidth, maxWidth);
        float height = Maths.Clamp(size.Y - deltaY, minHeight, maxHeight);
        panel.Size = new Vector2(width, height);
        panel.AnchoredPosition += new Vector2(isRightBased ? -deltaX : 0, panel.Pivot.Y == 0 ? size.Y - height : 0);
    }

    public void CorrectSize() => UpdateTransformSize(0, 0);

    protected override void OnDisable() => currFinger = DragManager.NoPointer;

    // A pointer beyond a size limit pushes the panel against it; one beyond the screen's margin does nothing.
    private float HorizontalStep(float pointerX, float movement)
    {
        float left = resizableTransform.AnchoredPosition.X;
        float screenLimit = ScalingManager.ScaledScreenWidth - rightBound;
        float limit = Math.Min(screenLimit, left + maxWidth);
        if (pointerX >= limit)
        {
            return limit == screenLimit ? 0 : pointerX - limit;
        }

        float narrowest = left + minWidth - HandleSize.X / 2;
        return pointerX > narrowest ? movement : pointerX - narrowest;
    }

    private float VerticalStep(float pointerY, float movement)
    {
        float top = resizableTransform.AnchoredPosition.Y + resizableTransform.Size.Y;
        float shortest = top - minHeight + HandleSize.Y / 2;
        if (pointerY >= shortest)
        {
            return pointerY - shortest;
        }

        float limit = Math.Max(bottomBound, top - maxHeight);
        if (pointerY > limit)
        {
            return movement;
        }

        return limit == bottomBound ? 0 : pointerY - limit;
    }
}
