namespace Stage.Canvas;

/// <summary>
/// A component that knows how much room its object needs. It calls <see cref="CanvasRect.MarkForLayout"/> on a change.
/// </summary>
public interface ILayoutSource
{
    /// <summary>Heights are asked for after all widths are set.</summary>
    LayoutSize Measure(Axis axis);
}
