/*
 * Tests where TagColumns.NearestPlace moves a label of 200 by 100 that covers an organ or the info
 * box, and that it gives null when the window is full.
 */
using Orvalis.Overlays;

namespace Orvalis.Tests.Overlays;

public sealed class LabelPlaceTests
{
    private static readonly TagArea Window = new(new Vector2(1000, 800), new Edges(0));

    private static readonly Rect Organ = new(400, 200, 200, 400);

    /// <summary>
    /// A moved label keeps a gap of 10: right of the organ 600 + 10, left of it 400 - 10 - 200 =
    /// 190, above the box 600 - 10 - 100 = 490.
    /// </summary>
    [Theory]
    [InlineData(650, 300, 650, 300)]
    [InlineData(550, 300, 610, 300)]
    [InlineData(350, 300, 190, 300)]
    [InlineData(750, 600, 750, 490)]
    public void A_label_that_lies_on_something_goes_to_the_nearest_free_place_on_its_side(float x, float y, float toX, float toY)
    {
        Rect infoBox = new(700, 600, 300, 200);
        Vector2? place = TagColumns.NearestPlace(Window, new Rect(x, y, 200, 100), Organ.Center, [Organ, infoBox]);
        Assert.Equal(new Vector2(toX, toY), place);
    }

    [Fact]
    public void A_label_without_any_free_place_stays() =>
        Assert.Null(TagColumns.NearestPlace(Window, new Rect(0, 0, 200, 100), Organ.Center, [new Rect(0, 0, 1000, 800)]));
}
