namespace Stage.Widgets;

/// <summary>
/// Moves a content rectangle within its parent, the viewport, by dragging and by the wheel. A gesture across its own
/// direction goes to the enclosing scroll view that scrolls that way.
/// </summary>
public class ScrollView : CanvasComponent, IDragPrepareHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IScrollHandler
{
    /// <summary>Above this speed, in units a second, a press means "stop" and not "choose what is passing by".</summary>
    private const float FlyingSpeed = 200;

    private const float SpeedSmoothingRate = 30;

    private readonly ScrollAxis[] axes = [new(), new()];
    private int? draggingPointer;
    private ScrollView? handedTo;
    private Vector2 offsetLastFrame;
    private (Vector2 Offset, Vector2 Range)? announced;

    /// <summary>Gives the normalised position, once a frame at most, whoever moved or resized the content.</summary>
    public event Action<Vector2>? ValueChanged;

    public CanvasRect Content { get; set; } = null!;

    public CanvasRect Viewport => Content.ParentRect!;

    /// <summary>Takes the gestures across this one's direction, in place of the scroll view that encloses it.</summary>
    public ScrollView? Outer { get; set; }

    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    public ScrollMovement Movement { get; set; }

    public bool HasInertia { get; set; } = true;

    /// <summary>Canvas units for one notch of the wheel.</summary>
    public float WheelStep { get; set; } = 130;

    public bool IsDragging => draggingPointer is not null;

    /// <summary>How much larger the content is than the viewport; never negative.</summary>
    public Vector2 Range => Vector2.Max(Content.Size - Viewport.Size, Vector2.Zero);

    /// <summary>How far the viewport's upper left corner lies right of and below that of the content, in canvas units.</summary>
    public Vector2 Offset
    {
        get
        {
            (Rect view, Rect content) = (Viewport.LocalRect, Content.LocalRect);
            Vector2 pivot = Content.PositionInParent;
            return new Vector2(view.X - content.X - pivot.X, content.Max.Y + pivot.Y - view.Max.Y);
        }
        set
        {
            StopMovement();
            MoveTo(value);
        }
    }

    /// <summary>0 is the left and 1 the top. Content that fits stands at the left and the top.</summary>
    public Vector2 NormalizedPosition
    {
        get => new(Progress(0), 1 - Progress(1));
        set => (HorizontalNormalizedPosition, VerticalNormalizedPosition) = (value.X, value.Y);
    }

    public float HorizontalNormalizedPosition
    {
        get => Progress(0);
        set => SetProgress(0, value);
    }

    public float VerticalNormalizedPosition
    {
        get => 1 - Progress(1);
        set => SetProgress(1, 1 - value);
    }

    /// <summary>Of the content, in canvas units a second, y up.</summary>
    public Vector2 Velocity
    {
        get => new(-axes[0].Speed, axes[1].Speed);
        set => (axes[0].Speed, axes[1].Speed) = (-value.X, value.Y);
    }

    private bool IsElastic => Movement == ScrollMovement.Elastic;

    private ScrollView? Next => Outer.OrNull() ?? Owner.Parent?.GetInParents<ScrollView>();

    private bool HasContent => Content.IsPresent() && Content.ParentRect is not null;

    public void StopMovement() => Array.ForEach(axes, axis => axis.Stop());

    /// <summary>Scrolls as little as brings something inside the content into view.</summary>
    /// <param name="margin">So much of what lies around it comes too, if there is room.</param>
    public void Reveal(CanvasRect member, float margin = 0)
    {
        Content.LayOutNow();
        Rect view = Viewport.LocalRect;
        Vector2 min = Viewport.ScreenToLocal(member.ScreenRect.Min);
        Vector2 max = Viewport.ScreenToLocal(member.ScreenRect.Max);
        Vector2 around = Vector2.Min(new Vector2(margin), Vector2.Max(Vector2.Zero, (view.Size - (max - min)) / 2));
        (min, max) = (min - around, max + around);
        float right = Math.Min(Math.Max(0, max.X - view.Max.X), min.X - view.X);
        float down = Math.Min(Math.Max(0, view.Y - min.Y), view.Max.Y - max.Y);
        Offset = Vector2.Clamp(Offset + new Vector2(Horizontal ? right : 0, Vertical ? down : 0), Vector2.Zero, Range);
    }

    public virtual void OnDragPrepare(PointerEvent pointer)
    {
        if (!pointer.IsPrimary)
        {
            return;
        }

        pointer.IsClickSpent |= Velocity.Length() > FlyingSpeed;
        Velocity = default;
        Next?.OnDragPrepare(pointer);
    }

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        if (!pointer.IsPrimary || IsDragging || !IsRunning || !HasContent)
        {
            return;
        }

        draggingPointer = pointer.PointerId;
        Vector2 way = Vector2.Abs(pointer.Position - pointer.PressPosition);
        int direction = way.X > way.Y ? 0 : 1;
        handedTo = way.X == way.Y || Scrolls(direction) ? null : Enclosing(view => view.Scrolls(direction));
        handedTo?.OnBeginDrag(pointer);
        Measure();
        offsetLastFrame = Offset;
        Array.ForEach(axes, axis => axis.BeginDrag());
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (pointer.PointerId != draggingPointer || !HasContent)
        {
            return;
        }

        if (handedTo is not null)
        {
            handedTo.OnDrag(pointer);
            return;
        }

        DragContent(Viewport.ScreenToLocal(pointer.Position) - Viewport.ScreenToLocal(pointer.Position - pointer.Delta));
    }

    public virtual void OnEndDrag(PointerEvent pointer)
    {
        if (pointer.PointerId != draggingPointer)
        {
            return;
        }

        handedTo?.OnEndDrag(pointer);
        (draggingPointer, handedTo) = (null, null);
        if (!HasInertia || pointer.IsCancelled)
        {
            StopMovement();
        }
    }

    public virtual void OnScroll(PointerEvent pointer)
    {
        if (IsDragging || !IsRunning || !HasContent)
        {
            return;
        }

        Vector2 notches = pointer.ScrollDelta * new Vector2(1, -1);
        int direction = MathF.Abs(notches.X) > MathF.Abs(notches.Y) ? 0 : 1;
        if (!CanMove(direction) && Enclosing(view => view.CanMove(direction)) is { } outer)
        {
            outer.OnScroll(pointer);
            return;
        }

        // Most mice have only the one wheel, so a lone sideways list answers to it.
        bool turnsSideways = direction == 1 && !Vertical;
        Change((axis, index) => axis.GlideBy(notches[turnsSideways ? 1 : index] * WheelStep));
    }

    /// <param name="step">The pointer's movement in canvas units.</param>
    protected virtual void DragContent(Vector2 step) =>
        Change((axis, index) => axis.DragBy(index == 0 ? -step.X : step.Y, IsElastic));

    protected override void OnAfterUpdate()
    {
        if (!HasContent || Clock.FrameTime <= 0)
        {
            return;
        }

        Measure();
        if (IsDragging)
        {
            EstimateSpeed();
        }
        else if ((Horizontal && axes[0].IsMoving) || (Vertical && axes[1].IsMoving))
        {
            Change((axis, _) => axis.Advance(Clock.FrameTime, IsElastic));
        }

        if (announced != (Offset, Range))
        {
            announced = (Offset, Range);
            ValueChanged?.Invoke(NormalizedPosition);
        }
    }

    protected override void OnDisable()
    {
        if (draggingPointer is { } id)
        {
            OnEndDrag(new PointerEvent { PointerId = id, IsCancelled = true });
        }

        StopMovement();
    }

    private bool Scrolls(int direction) => direction == 0 ? Horizontal : Vertical;

    private bool CanMove(int direction) => Scrolls(direction) && HasContent && Range[direction] > 0;

    private ScrollView? Enclosing(Func<ScrollView, bool> fits)
    {
        ScrollView? outer = Next;
        return outer is null || (outer.IsRunning && fits(outer)) ? outer : outer.Enclosing(fits);
    }

    private float Progress(int direction) => Range[direction] > 0 ? Offset[direction] / Range[direction] : 0;

    private void SetProgress(int direction, float progress)
    {
        if (Content.AwaitsLayout)
        {
            Content.LayOutNow();
        }

        axes[direction].Stop();
        MoveTo(Offset.WithElement(direction, progress * Range[direction]));
    }

    private void MoveTo(Vector2 offset) => Content.AnchoredPosition += (offset - Offset) * new Vector2(-1, 1);

    // Owners move and resize the content directly, so the axes learn the truth anew before each use.
    private void Measure()
    {
        (Vector2 offset, Vector2 range, Vector2 view) = (Offset, Range, Viewport.Size);
        for (int i = 0; i < 2; i++)
        {
            (axes[i].Offset, axes[i].Range, axes[i].ViewLength) = (offset[i], range[i], view[i]);
        }
    }

    private void Change(Action<ScrollAxis, int> change)
    {
        Measure();
        for (int i = 0; i < 2; i++)
        {
            if (Scrolls(i))
            {
                change(axes[i], i);
            }
        }

        MoveTo(new Vector2(axes[0].Offset, axes[1].Offset));
    }

    private void EstimateSpeed()
    {
        Vector2 speed = (Offset - offsetLastFrame) / Clock.FrameTime;
        offsetLastFrame = Offset;
        for (int i = 0; i < 2; i++)
        {
            axes[i].Speed = float.Lerp(speed[i], axes[i].Speed, MathF.Exp(-SpeedSmoothingRate * Clock.FrameTime));
        }
    }
}
