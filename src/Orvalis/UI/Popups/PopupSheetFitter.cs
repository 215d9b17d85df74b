namespace Orvalis.UI;

/// <summary>Gives a popup's sheet its width, and the height of its content up to a limit.</summary>
public sealed class PopupSheetFitter : ContentFitter
{
    public PopupSheetFitter() => Horizontal = Vertical = Fit.Preferred;

    public Vector2 Limit
    {
        get;
        set => SetLayout(ref field, value);
    } = new(Sizes.PopupWidth, float.PositiveInfinity);

    // Title and buttons are never squeezed, even where they alone pass the limit.
    protected override float SizeFor(Axis axis, Fit fit) =>
        axis == Axis.Horizontal ? Limit.X : Math.Max(Rect.MinSize(axis), Math.Min(Rect.PreferredSize(axis), Limit.Y));
}
