namespace Stage.Canvas;

/// <summary>
/// The place and size of an interface object within its parent, in canvas units, y up. The object's local scale and
/// rotation act about the pivot; its local position plays no part.
/// </summary>
public sealed partial class CanvasRect : Component
{
    private static readonly Vector2 Middle = new(0.5f);

    private CanvasRoot? ownCanvas;

    /// <summary>The lower left anchor, as a share of the parent's rectangle.</summary>
    public Vector2 AnchorMin
    {
        get;
        set => Resize(ref field, value);
    } = Middle;

    /// <summary>The upper right anchor. Where the two differ, the rectangle stretches with its parent.</summary>
    public Vector2 AnchorMax
    {
        get;
        set => Resize(ref field, value);
    } = Middle;

    /// <summary>The origin of the local space, as a share of the own rectangle.</summary>
    public Vector2 Pivot
    {
        get;
        set => Resize(ref field, value);
    } = Middle;

    /// <summary>From the point that divides the anchors as the pivot divides the rectangle, to the pivot.</summary>
    public Vector2 AnchoredPosition
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Repaint();
            }
        }
    }

    /// <summary>How much larger than the space between its anchors it is: the size itself only where nothing stretches.</summary>
    public Vector2 SizeOffset
    {
        get;
        set => Resize(ref field, value);
    } = new(100);

    /// <summary>The real size. Setting it keeps anchors and pivot where they are.</summary>
    public Vector2 Size
    {
        get => ownCanvas?.Size ?? AnchorSpan + SizeOffset;
        set => SizeOffset = value - AnchorSpan;
    }

    public float Width
    {
        get => Size.X;
        set => SetSize(Axis.Horizontal, value);
    }

    public float Height
    {
        get => Size.Y;
        set => SetSize(Axis.Vertical, value);
    }

    /// <summary>From the lower left anchor to the lower left corner. Setting it leaves the opposite corner in place.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - SizeOffset * Pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>From the upper right anchor to the upper right corner: negative for a margin.</summary>
    public Vector2 OffsetMax
    {
        get => AnchoredPosition + SizeOffset * (Vector2.One - Pivot);
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>The rectangle in its own space, whose origin is the pivot.</summary>
    public Rect LocalRect
    {
        get
        {
            Vector2 size = Size;
            return new Rect(-Pivot.X * size.X, -Pivot.Y * size.Y, size.X, size.Y);
        }
    }

    /// <summary>Where the pivot lies in the parent's local space.</summary>
    public Vector2 PositionInParent
    {
        get => AnchorPoint(ParentRect?.LocalRect ?? default) + AnchoredPosition;
        set => AnchoredPosition = value - AnchorPoint(ParentRect?.LocalRect ?? default);
    }

    /// <summary>The rectangle that this one is anchored in; none for a canvas.</summary>
    public CanvasRect? ParentRect => ownCanvas is null ? Owner?.Parent?.OwnRect : null;

    public CanvasRoot? Canvas => ownCanvas ?? ParentRect?.Canvas;

    private Vector2 AnchorSpan => AnchorMin == AnchorMax ? default : (AnchorMax - AnchorMin) * (ParentRect?.Size ?? default);

    public float SizeAlong(Axis axis) => Size[(int)axis];

    public void SetSize(Axis axis, float size) => SizeOffset = SizeOffset.WithElement((int)axis, size - AnchorSpan[(int)axis]);

    /// <summary>Fills the parent, but for these margins.</summary>
    public CanvasRect Stretch(float left = 0, float top = 0, float right = 0, float bottom = 0)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        SetOffsets(new Vector2(left, bottom), new Vector2(-right, -top));
        return this;
    }

    /// <summary>Gives it a fixed size, with both anchors and the pivot at one point: (0, 1) is the upper left corner.</summary>
    public CanvasRect Place(Vector2 anchor, Vector2 position, Vector2 size)
    {
        AnchorMin = AnchorMax = Pivot = anchor;
        AnchoredPosition = position;
        SizeOffset = size;
        return this;
    }

    /// <summary>
    /// Stretches plain objects that serve as folders; without a rectangle they would cut their children off the canvas.
    /// </summary>
    internal static void BridgeFolders(SceneObject member)
    {
        if (member.Parent is not { IsOnCanvas: true } parent)
        {
            return;
        }

        if (member.OwnRect is not null && parent.OwnRect is null)
        {
            parent.Rect.Stretch();
        }
        else if (member.OwnRect is null)
        {
            member.IsOnCanvas = true;
            foreach (SceneObject child in member.Children)
            {
                BridgeFolders(child);
            }
        }
    }

    internal void BecomeRootOf(CanvasRoot canvas)
    {
        ownCanvas = canvas;
        MarkForLayout();
    }

    /// <summary>The child's rectangle, if it is switched on and belongs to the same canvas.</summary>
    internal CanvasRect? ShownChild(int index) =>
        Owner.Children[index] is { IsActive: true, OwnRect: { ownCanvas: null } child } ? child : null;

    protected override void OnAttached()
    {
        if (Owner.OwnRect is not null)
        {
            throw new InvalidOperationException($"\"{Owner}\" has a rectangle already.");
        }

        Owner.OwnRect = this;
        Owner.IsOnCanvas = true;
        BridgeFolders(Owner);
    }

    private Vector2 AnchorPoint(Rect parent) => parent.Min + parent.Size * (AnchorMin + (AnchorMax - AnchorMin) * Pivot);

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        SizeOffset = max - min;
        AnchoredPosition = min + SizeOffset * Pivot;
    }

    private void Resize(ref Vector2 setting, Vector2 value)
    {
        if (setting != value)
        {
            bool widthConcerned = setting.X != value.X;
            setting = value;
            Invalidate(widthConcerned);
            Repaint();
        }
    }

    private void Repaint()
    {
        if (Owner is { IsActiveInHierarchy: true })
        {
            Redraw.Canvas();
        }
    }
}
