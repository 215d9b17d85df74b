/*
 * Lets clips drive rectangles, graphics, groups and layout elements one number at a time. Writes
 * go through the components' own setters, so whatever a setter does on assignment also happens on
 * each animated step. As ClipPlayer matches tracks by instance, different properties of one target
 * can have curves side by side.
 */
namespace Stage.Canvas;

/// <summary>The numbers of the interface that clips move. Scale and roll are in <see cref="Placement"/>.</summary>
public static class CanvasProperties
{
    public static readonly AnimatedProperty<CanvasRect> AnchoredX = Anchored(0);
    public static readonly AnimatedProperty<CanvasRect> AnchoredY = Anchored(1);
    public static readonly AnimatedProperty<CanvasRect> Width = new(rect => rect.Width, (rect, value) => rect.Width = value);

    /// <summary>
    /// Only one channel is replaced, so curves on red, green, blue and alpha can run together on
    /// one graphic.
    /// </summary>
    public static readonly AnimatedProperty<Graphic> Red =
        new(graphic => graphic.Color.R, (graphic, value) => graphic.Color = graphic.Color with { R = value });

    public static readonly AnimatedProperty<Graphic> Green =
        new(graphic => graphic.Color.G, (graphic, value) => graphic.Color = graphic.Color with { G = value });

    public static readonly AnimatedProperty<Graphic> Blue =
        new(graphic => graphic.Color.B, (graphic, value) => graphic.Color = graphic.Color with { B = value });

    public static readonly AnimatedProperty<Graphic> Alpha =
        new(graphic => graphic.Color.A, (graphic, value) => graphic.Color = graphic.Color with { A = value });

    /// <summary>
    /// The setter clamps to 0 to 1, so a curve that overshoots to 1.2 stores 1.
    /// </summary>
    public static readonly AnimatedProperty<CanvasGroup> GroupAlpha =
        new(group => group.Alpha, (group, value) => group.Alpha = value);

    public static readonly AnimatedProperty<LayoutElement> PreferredHeight =
        new(element => element.PreferredHeight, (element, value) => element.PreferredHeight = value);

    /// <summary>
    /// Axis 0 is x and 1 is y; the other coordinate is read back and kept.
    /// </summary>
    private static AnimatedProperty<CanvasRect> Anchored(int axis) => new(
        rect => rect.AnchoredPosition[axis],
        (rect, value) => rect.AnchoredPosition = rect.AnchoredPosition.WithElement(axis, value));
}
