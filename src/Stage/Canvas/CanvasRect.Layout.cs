namespace Stage.Canvas;

public sealed partial class CanvasRect
{
    private readonly LayoutSize?[] measured = new LayoutSize?[2];
    private readonly bool[] awaitsLayout = [true, true];
    private Vector2 arrangedSize = new(float.NaN);

    /// <summary>Raised after a layout pass that found or gave it a new size.</summary>
    public event Action? Resized;

    internal bool AwaitsLayout => awaitsLayout[0] || awaitsLayout[1] || Size != arrangedSize;

    public float MinSize(Axis axis) => Measure(axis).Min;

    /// <summary>What its text, image, group or layout element asks for. A height holds for the present width.</summary>
    public float PreferredSize(Axis axis) => Measure(axis).Preferred;

    /// <summary>Has it measured and arranged again in the next pass. Only a size rule of your own needs to call this.</summary>
    public void MarkForLayout()
    {
        Invalidate(widthConcerned: true);
        Repaint();
    }

    /// <summary>
    /// Makes its size and all below it valid without waiting for the frame's pass, even while it is switched off.
    /// </summary>
    public void LayOutNow()
    {
        MarkForLayout();
        CanvasRect top = this;
        while (top.Owner.IsActive && top.ParentRect is { } parent)
        {
            top = parent;
        }

        CanvasLayout.Settle(top);
    }

    /// <summary>A layout element has the last word; else the largest wish of the object's components counts.</summary>
    public LayoutSize Measure(Axis axis)
    {
        if (measured[(int)axis] is { } known)
        {
            return known;
        }

        LayoutSize size = default;
        for (int i = 0; i < Owner.Components.Count; i++)
        {
            if (Owner.Components[i] is ILayoutSource source and Component { Enabled: true })
            {
                size = LayoutSize.Max(size, source.Measure(axis));
            }
        }

        size = Working<LayoutElement>()?.Override(size, axis) ?? size;
        size = size with { Preferred = MathF.Max(size.Min, size.Preferred) };
        measured[(int)axis] = size;
        return size;
    }

    /// <summary>The first enabled component of a class.</summary>
    internal T? Working<T>()
        where T : Component
    {
        for (int i = 0; i < Owner.Components.Count; i++)
        {
            if (Owner.Components[i] is T { Enabled: true } found)
            {
                return found;
            }
        }

        return null;
    }

    /// <summary>Marks the way from here up, so that a pass can leave every other branch alone.</summary>
    internal void Invalidate(bool widthConcerned)
    {
        for (CanvasRect? rect = this; rect is not null; rect = rect.Owner is { IsActive: true } ? rect.ParentRect : null)
        {
            for (int axis = widthConcerned ? 0 : 1; axis < 2; axis++)
            {
                rect.measured[axis] = null;
                rect.awaitsLayout[axis] = true;
            }
        }
    }

    internal void FitSelf(Axis axis)
    {
        if (awaitsLayout[(int)axis] || SizeAlong(axis) != arrangedSize[(int)axis])
        {
            Working<ContentFitter>()?.Apply(axis);
        }

        Working<AspectFitter>()?.Apply();
    }

    internal void Arrange(Axis axis, List<Action> resized)
    {
        int index = (int)axis;
        FitSelf(axis);
        float size = SizeAlong(axis);
        if (!size.Equals(arrangedSize[index]))
        {
            arrangedSize[index] = size;
            Invalidate(widthConcerned: axis == Axis.Horizontal);
            if (Resized is not null && !resized.Contains(Resized))
            {
                resized.Add(Resized);
            }
        }

        if (!awaitsLayout[index])
        {
            return;
        }

        Working<LayoutGroup>()?.Arrange(axis);
        for (int i = 0; i < Owner.Children.Count; i++)
        {
            ShownChild(i)?.Arrange(axis, resized);
        }

        awaitsLayout[index] = false;
    }
}
