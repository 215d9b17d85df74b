namespace Orvalis.UI;

/// <summary>
/// Has a scroll list ask its row or column for the size of its content; along its axis it can do with any less.
/// </summary>
public sealed class ContentWish(CanvasRect content, Axis scrolling) : CanvasComponent, ILayoutSource
{
    public LayoutSize Measure(Axis axis) =>
        new(axis == scrolling ? 0 : content.MinSize(axis), content.PreferredSize(axis), axis == Axis.Horizontal ? 1 : 0);
}
