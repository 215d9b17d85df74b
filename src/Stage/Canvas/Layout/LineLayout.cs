/*
 * Sizes and places members one after another along direction, and each on its own across it.
 * Measure and Arrange both begin with WishOf for every member, which also applies the control and
 * expand settings. Total then joins the wishes: a sum with spacing along the line, the largest
 * across it. Along the line, ArrangeAlong shares out the room; across it, Arrange fits each child
 * to the inner size alone.
 */
namespace Stage.Canvas;

/// <summary>
/// What rows and columns share. Children get their minimum first, then grow evenly to their preferred size; what is
/// left goes to the flexible ones by weight.
/// </summary>
public abstract class LineLayout(Axis direction) : LayoutGroup
{
    public float Spacing
    {
        get;
        set => SetLayout(ref field, value);
    }

    /// <summary>Whether the group sets its children's widths. If not, they keep their own and are only placed.</summary>
    public bool ControlsWidth
    {
        get;
        set => SetLayout(ref field, value);
    } = true;

    public bool ControlsHeight
    {
        get;
        set => SetLayout(ref field, value);
    } = true;

    /// <summary>Treats the children as flexible, so that they fill the group; but for one whose element says 0.</summary>
    public bool ExpandsWidth
    {
        get;
        set => SetLayout(ref field, value);
    }

    public bool ExpandsHeight
    {
        get;
        set => SetLayout(ref field, value);
    }

    public override LayoutSize Measure(Axis axis) =>
        Total(Members().ConvertAll(child => WishOf(child, axis)), axis) + LayoutSize.Exactly(Padding.Sum(axis));

    internal override void Arrange(Axis axis)
    {
        List<CanvasRect> members = Members();
        List<LayoutSize> wishes = members.ConvertAll(child => WishOf(child, axis));
        if (axis == direction)
        {
            ArrangeAlong(members, wishes);
            return;
        }

        float room = InnerSize(axis);
        foreach ((CanvasRect child, LayoutSize wish) in members.Zip(wishes))
        {
            // A child that the group does not control has a wish with equal minimum and preferred
            // size, so it comes out at its own size.
            float size = Maths.Clamp(room, wish.Min, wish.Flexible > 0 && Controls(axis) ? float.MaxValue : wish.Preferred);
            PlaceChild(child, axis, StartOf(axis, size), size);
        }
    }

    private void ArrangeAlong(List<CanvasRect> members, List<LayoutSize> wishes)
    {
        LayoutSize total = Total(wishes, direction);
        float room = InnerSize(direction);
        float spare = MathF.Max(0, room - total.Preferred);
        // One share serves all children: a total minimum of 100, a total preferred size of 200 and
        // room for 150 put each child halfway between its two sizes.
        float growth = room >= total.Preferred ? 1 : Maths.InverseLerp(total.Min, total.Preferred, room);
        // Spare room of 60 with weights 1 and 2 gives 20 per unit of weight, so the children gain
        // 20 and 40.
        float perWeight = total.Flexible > 0 ? spare / total.Flexible : 0;
        // Only spare room that no flexible child takes lets the line move as a whole; otherwise it
        // begins right after the padding.
        float next = spare > 0 && total.Flexible == 0 ? StartOf(direction, total.Preferred) : Padding.Start(direction);
        foreach ((CanvasRect child, LayoutSize wish) in members.Zip(wishes))
        {
            float cell = float.Lerp(wish.Min, wish.Preferred, growth) + wish.Flexible * perWeight;
            float size = Controls(direction) ? cell : wish.Preferred;
            // A child that keeps its own size may sit in a larger cell, so it is aligned within
            // the cell, and the next one starts after the cell, not after the child.
            PlaceChild(child, direction, next + (cell - size) * ChildAlignment.Share(direction), size);
            next += cell + Spacing;
        }
    }

    private LayoutSize Total(List<LayoutSize> wishes, Axis axis)
    {
        // Spacing lies only between children, so three of them add two gaps and none add nothing.
        LayoutSize total = axis == direction ? LayoutSize.Exactly(Spacing * Math.Max(0, wishes.Count - 1)) : default;
        foreach (LayoutSize wish in wishes)
        {
            total = axis == direction ? total + wish : LayoutSize.Max(total, wish);
        }

        return total;
    }

    private LayoutSize WishOf(CanvasRect child, Axis axis)
    {
        if (!Controls(axis))
        {
            // This comes before SizeAlong reads the child's size below, so that a size set here
            // counts in the same pass.
            child.FitSelf(axis);
        }

        LayoutSize wish = Controls(axis) ? child.Measure(axis) : LayoutSize.Exactly(child.SizeAlong(axis));
        bool expands = axis == Axis.Horizontal ? ExpandsWidth : ExpandsHeight;
        LayoutElement? element = child.Working<LayoutElement>();
        // Only an exact 0 refuses. A missing element gives null and an unset one gives -1, and
        // neither equals 0.
        bool refuses = (axis == Axis.Horizontal ? element?.FlexibleWidth : element?.FlexibleHeight) == 0;
        return expands && !refuses ? wish with { Flexible = MathF.Max(1, wish.Flexible) } : wish;
    }

    private bool Controls(Axis axis) => axis == Axis.Horizontal ? ControlsWidth : ControlsHeight;
}
