namespace Stage.Canvas;

/// <summary>Places the active children of its object, in their order, from the upper left.</summary>
public abstract class LayoutGroup : CanvasComponent, ILayoutSource
{
    public Edges Padding
    {
        get;
        set => SetLayout(ref field, value);
    }

    public Alignment ChildAlignment
    {
        get;
        set => SetLayout(ref field, value);
    }

    public abstract LayoutSize Measure(Axis axis);

    internal abstract void Arrange(Axis axis);

    /// <summary>Puts a child at a distance from the left or upper edge.</summary>
    private protected static void PlaceChild(CanvasRect child, Axis axis, float start, float size)
    {
        int index = (int)axis;
        child.AnchorMin = child.AnchorMin.WithElement(index, index);
        child.AnchorMax = child.AnchorMax.WithElement(index, index);
        child.SetSize(axis, size);
        float position = axis == Axis.Horizontal ? start + size * child.Pivot.X : -start - size * (1 - child.Pivot.Y);
        child.AnchoredPosition = child.AnchoredPosition.WithElement(index, position);
    }

    private protected List<CanvasRect> Members()
    {
        List<CanvasRect> members = [];
        for (int i = 0; i < Owner.Children.Count; i++)
        {
            if (Rect.ShownChild(i) is { } child && child.Working<LayoutElement>() is not { IgnoreLayout: true })
            {
                members.Add(child);
            }
        }

        return members;
    }

    private protected float InnerSize(Axis axis) => Rect.SizeAlong(axis) - Padding.Sum(axis);

    /// <summary>Where content of that size begins, after padding and alignment.</summary>
    private protected float StartOf(Axis axis, float size) =>
        Padding.Start(axis) + (InnerSize(axis) - size) * ChildAlignment.Share(axis);
}
