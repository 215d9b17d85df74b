namespace Orvalis.Search;

/// <summary>Shares the tray's room among its buttons, two to a row.</summary>
public sealed class SystemsTrayGridResizer : Component
{
    private const int Columns = 2;

    /// <summary>An icon and its label. With less room the tray scrolls.</summary>
    private const float LeastCellHeight = 96;

    public void FitInto(Vector2 room)
    {
        GridLayout grid = Owner.Require<GridLayout>();
        int rows = (Owner.Children.Count + Columns - 1) / Columns;
        (grid.Constraint, grid.ConstraintCount) = (GridConstraint.FixedColumnCount, Columns);
        float height = (room.Y - grid.Padding.Sum(Axis.Vertical)) / rows;
        grid.CellSize = new Vector2(room.X / Columns, Math.Max(LeastCellHeight, height));
        Owner.GetOrAdd<SystemLabels>().Fit();
    }
}
