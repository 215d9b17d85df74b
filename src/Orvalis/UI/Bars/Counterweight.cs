namespace Orvalis.UI;

/// <summary>
/// The empty start of a row of three. It is as wide as it takes to centre the middle part in the window, and gives way
/// before the middle or the end have to shrink.
/// </summary>
public sealed class Counterweight(CanvasRect middle, CanvasRect end) : CanvasComponent, ILayoutSource
{
    public LayoutSize Measure(Axis axis)
    {
        if (axis == Axis.Vertical)
        {
            return new LayoutSize(0, 0, 0);
        }

        float padding = Owner.Parent!.Require<RowLayout>().Padding.Left;
        float spare = ScalingManager.ScaledScreenWidth - 2 * padding - middle.PreferredSize(axis);
        return new LayoutSize(0, Math.Max(0, Math.Min(spare / 2, spare - end.PreferredSize(axis))), 0);
    }

    protected override void OnCreate()
    {
        middle.Resized += Rect.MarkForLayout;
        end.Resized += Rect.MarkForLayout;
    }
}
