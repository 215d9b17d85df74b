namespace Orvalis.UI;

/// <summary>
/// Lets one pointer at a time move a floating panel, within margins to the screen's edges that its owner keeps up to
/// date. Margins and positions are canvas units; the panel's anchor lies on the screen's bottom edge.
/// </summary>
public class DragManager : Component, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    public const int NoPointer = -999;

    private bool calledStart;

    public event Action? onDragFinish;

    /// <summary>The right margin.</summary>
    public float maxXPoint { get; set; }

    /// <summary>The left margin.</summary>
    public float minXPoint { get; set; }

    /// <summary>The top margin.</summary>
    public float maxYPoint { get; set; }

    /// <summary>The bottom margin.</summary>
    public float minYPoint { get; set; }

    /// <summary>The anchored x is that of the right edge, from the screen's right edge; else left from left.</summary>
    public bool rightBased { get; set; }

    /// <summary>The anchored y is that of the bottom edge; else of the top edge.</summary>
    public bool downBased { get; set; }

    public int currFinger { get; private set; } = NoPointer;

    /// <summary>Where the panel stands between its bounds, from 0 to 1: the place to put it back at when they change.</summary>
    public float normalizedXPos { get; set; }

    /// <inheritdoc cref="normalizedXPos"/>
    public float normalizedYPos { get; set; }

    private CanvasRect Panel => Owner.Rect;

    public virtual bool IsDragging() => currFinger != NoPointer;

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        if (!IsDragging())
        {
            currFinger = pointer.PointerId;
            SetDraggedPosition(pointer);
        }
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (pointer.PointerId == currFinger)
        {
            SetDraggedPosition(pointer);
        }
    }

    public virtual void OnEndDrag(PointerEvent pointer)
    {
        if (pointer.PointerId == currFinger)
        {
            currFinger = NoPointer;
            onDragFinish?.Invoke();
        }
    }

    public virtual void SetDraggedPosition(PointerEvent pointer)
    {
        if (pointer.Delta != Vector2.Zero)
        {
            UpdatePosition(pointer.Delta.X, pointer.Delta.Y);
        }
    }

    /// <summary>Moves the panel by screen pixels.</summary>
    public virtual void UpdatePosition(float xChange, float yChange)
    {
        Vector2 wanted = Panel.AnchoredPosition + new Vector2(xChange, yChange) / ScalingManager.ScaleFactor;
        CorrectPosition(wanted.X, wanted.Y);
    }

    /// <summary>Brings the panel back inside its bounds.</summary>
    public virtual void CorrectPosition() => CorrectPosition(Panel.AnchoredPosition.X, Panel.AnchoredPosition.Y);

    /// <summary>Puts the panel as near to a position as its bounds allow.</summary>
    public virtual void CorrectPosition(float newX, float newY)
    {
        SetNormalizedPosition(newX, newY);
        Panel.AnchoredPosition = new Vector2(Maths.Clamp(newX, GetMinX(), GetMaxX()), Maths.Clamp(newY, GetMinY(), GetMaxY()));
    }

    /// <summary>Notes the fractions of a position without moving the panel there.</summary>
    public virtual void SetNormalizedPosition(float newX, float newY)
    {
        normalizedXPos = Fraction(newX, GetMinX(), GetMaxX());
        normalizedYPos = Fraction(newY, GetMinY(), GetMaxY());
    }

    public virtual float GetMinX() => rightBased ? minXPoint - ScalingManager.ScaledScreenWidth + Panel.Size.X : minXPoint;

    public virtual float GetMaxX() => rightBased ? -maxXPoint : ScalingManager.ScaledScreenWidth - maxXPoint - Panel.Size.X;

    public virtual float GetMinY() => downBased ? minYPoint : minYPoint + Panel.Size.Y;

    public virtual float GetMaxY() => ScalingManager.ScaledScreenHeight - maxYPoint - (downBased ? Panel.Size.Y : 0);

    public virtual float GetPosFromNorm(float min, float max, float fraction) => Maths.Lerp(min, max, fraction);

    public virtual float GetXPositionFromNormalizedValue() => GetPosFromNorm(GetMinX(), GetMaxX(), normalizedXPos);

    public virtual float GetYPositionFromNormalizedValue() => GetPosFromNorm(GetMinY(), GetMaxY(), normalizedYPos);

    protected override void OnFirstFrame()
    {
        calledStart = true;
        UpdatePosition(0, 0);
    }

    protected override void OnEnable()
    {
        if (calledStart)
        {
            UpdatePosition(0, 0);
        }
    }

    // The end of the drag will not arrive; without this the panel could never be dragged again.
    protected override void OnDisable() => currFinger = NoPointer;

    private static float Fraction(float value, float min, float max) => Maths.InverseLerp(min, max, Maths.Clamp(value, min, max));
}
