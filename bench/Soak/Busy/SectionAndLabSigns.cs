/*
 * Checks slice, slice picture and table for unfinished movement. A missing object fails its
 * pattern and so counts as being at rest.
 */
namespace Orvalis.Bench.Soak;

internal sealed class SectionAndLabSigns : IBusySigns
{
    public IEnumerable<(bool Holds, string Text)> Signs() =>
    [
        (CrossSectionController.instance is { m_isAnimating: true }, "a slice is still on its way"),
        (CrossSectionSliceViewer.instance?.currImage is { Angle: not 0 }, "the picture of the slice is still turning"),
        (TableObject.instance is { isFlipping: true }, "the body is still being turned over"),
    ];
}
