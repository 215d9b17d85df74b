/*
 * Divides a group's box into equal cells and gives each member one. Measure reports the room the
 * grid wants and Arrange places the members, one axis per call; both take the shape of the grid
 * from Shape and turn cell counts into lengths with Span. Under the flexible constraint the
 * columns follow from the object's present width, so a height is right only once the width is set.
 */
namespace Stage.Canvas;

public enum GridConstraint
{
    /// <summary>As many columns as the width holds.</summary>
    Flexible,
    FixedColumnCount,
    FixedRowCount,
}

/// <summary>Lays its children out in cells of one size.</summary>
public class GridLayout : LayoutGroup
{
    /// <summary>
    /// Float error can leave a width a hair short of a whole number of columns; without this the
    /// cast to int would drop the last one.
    /// </summary>
    private const float RoundingSlack = 0.001f;

    public Vector2 CellSize
    {
        get;
        set => SetLayout(ref field, value);
    } = new(100);

    public Vector2 Spacing
    {
        get;
        set => SetLayout(ref field, value);
    }

    public GridConstraint Constraint
    {
        get;
        set => SetLayout(ref field, value);
    }

    /// <summary>The number of columns or rows, where one is fixed.</summary>
    public int ConstraintCount
    {
        get;
        set => SetLayout(ref field, value);
    } = 2;

    /// <summary>Horizontal fills row after row, vertical column after column.</summary>
    public Axis StartAxis
    {
        get;
        set => SetLayout(ref field, value);
    }

    public override LayoutSize Measure(Axis axis)
    {
        int count = Members().Count;
        if (axis == Axis.Horizontal && Constraint == GridConstraint.Flexible)
        {
            // The width is still open here, so the grid asks for one column at least and a near
            // square at best: 10 members give 4 columns.
            int square = (int)MathF.Ceiling(MathF.Sqrt(count));
            return new LayoutSize(Span(axis, 1), Span(axis, square)) + LayoutSize.Exactly(Padding.Sum(axis));
        }

        (int columns, int rows) = Shape(count);
        return LayoutSize.Exactly(Span(axis, axis == Axis.Horizontal ? columns : rows) + Padding.Sum(axis));
    }

    internal override void Arrange(Axis axis)
    {
        List<CanvasRect> members = Members();
        if (members.Count == 0)
        {
            return;
        }

        (int columns, int rows) = Shape(members.Count);
        // A line is no longer than the members that fill it, so 2 members in 5 columns are aligned
        // as a block of 2 cells.
        int perLine = Math.Min(members.Count, StartAxis == Axis.Horizontal ? columns : rows);
        float start = StartOf(axis, Span(axis, axis == StartAxis ? perLine : LinesFor(members.Count, perLine)));
        float size = CellSize[(int)axis];
        for (int i = 0; i < members.Count; i++)
        {
            int cell = axis == StartAxis ? i % perLine : i / perLine;
            PlaceChild(members[i], axis, start + cell * (size + Spacing[(int)axis]), size);
        }
    }

    private static int LinesFor(int count, int perLine) => (count + perLine - 1) / perLine;

    private (int Columns, int Rows) Shape(int count)
    {
        int given = Math.Max(1, ConstraintCount);
        if (Constraint == GridConstraint.FixedRowCount)
        {
            return (LinesFor(count, given), given);
        }

        // The last column needs no spacing after it, so one spacing is added to the room: 320
        // wide, cells of 100 and spacing 10 give 330 / 110 = 3 columns.
        float fitting = (InnerSize(Axis.Horizontal) + Spacing.X + RoundingSlack) / MathF.Max(1, CellSize.X + Spacing.X);
        int columns = Constraint == GridConstraint.FixedColumnCount ? given : Math.Max(1, (int)fitting);
        return (columns, LinesFor(count, columns));
    }

    private float Span(Axis axis, int cells) => cells * CellSize[(int)axis] + Math.Max(0, cells - 1) * Spacing[(int)axis];
}
