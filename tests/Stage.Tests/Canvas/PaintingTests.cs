/*
 * Checks the pixels that the canvas layer produces. A test sets up images, text, masks or groups,
 * calls Paint to run a frame and update the layer, then reads single pixels or the rectangle of
 * ink. Paint also returns the number of pixels redrawn, which the last tests use to check that
 * small changes stay cheap. The layer keeps its picture between calls, so later paints in a test
 * build on earlier ones.
 */
namespace Stage.Tests.Canvas;

public class PaintingTests : CanvasTest
{
    private const string Nothing = "00000000";

    [Fact]
    public void Lines_are_one_whole_pixel_and_neighbours_meet_wherever_they_fall()
    {
        // At this scale a height of 2 becomes 1.04 pixels and the step of 13 becomes 6.76, so
        // edges fall at ever different fractions of a pixel.
        Root.ScaleFactor = 0.52f;
        for (int i = 0; i < 20; i++)
        {
            Panel(0, 10 + 13 * i, 20, 2, Red);
            Panel(100, 13 * i, 20, 13, Blue.WithAlpha(0.5f));
        }

        Paint();

        string[] lines = [.. Enumerable.Range(0, 200).Select(y => PixelAt(5, y)).Where(pixel => pixel != Nothing)];
        Assert.Equal(Enumerable.Repeat("FF0000FF", 20), lines);
        // The half transparent panels touch. A gap would lower the alpha of 80 and an overlap
        // would raise it, so an equal value in all 135 rows proves that they meet exactly.
        Assert.All(Enumerable.Range(0, 135), y => Assert.Equal("0000FF80", PixelAt(55, y)));
    }

    [Fact]
    public void A_panel_has_its_corners_border_and_shadow()
    {
        Image panel = Panel(100, 100, 200, 200, Red);
        panel.Radii = new CornerRadii(40, 0, 0, 0);
        panel.BorderWidth = 3;
        panel.BorderColor = Blue;
        Paint();
        // The first radius rounds the upper left corner away. At the square upper right one the
        // border covers 297 to 300, so 296 already shows the fill.
        Assert.Equal([Nothing, "0000FFFF", "FF0000FF"], [PixelAt(102, 297), PixelAt(297, 297), PixelAt(296, 296)]);

        panel.Shadow = new Shadow(Color.Black, Drop: 20, Blur: 10);
        Paint();
        Assert.Equal(["000000FF", Nothing, "FF0000FF"], [PixelAt(200, 98), PixelAt(200, 305), PixelAt(200, 200)]);
        // The shadow's lower edge lies at 100 - 20 = 80, where the blur is about half through.
        // Black has no colour digits, so the whole hex string reads as the alpha.
        Assert.InRange(Convert.ToInt32(PixelAt(200, 80), 16), 100, 160);
    }

    [Fact]
    public void Masks_groups_and_tints_reach_what_lies_below()
    {
        SceneObject window = Box(100, 100, 100, 100);
        window.Add(new Mask { Radii = 30 });
        window.Add(new CanvasGroup { Alpha = 0.5f });
        // The panel reaches 50 and more beyond its window on each side, so the ink matches the
        // window only if the mask cuts it. White times the red tint at half alpha gives FF000080.
        Panel(-50, -50, 300, 300, Color.White, window).Tint = Red;
        Paint();

        AssertNear(new Rect(100, 100, 100, 100), Ink());
        Assert.Equal(["FF000080", Nothing], [PixelAt(150, 150), PixelAt(102, 102)]);
    }

    /// <summary>
    /// Radial fills begin at the top, so a quarter is the upper right clockwise and the upper left
    /// the other way round.
    /// </summary>
    [Theory]
    [InlineData(FillMethod.Radial, 50, 50, 50, 50)]
    [InlineData(FillMethod.RadialCounterClockwise, 0, 50, 50, 50)]
    [InlineData(FillMethod.FromRight, 75, 0, 25, 100)]
    [InlineData(FillMethod.FromBottom, 0, 0, 100, 25)]
    public void A_quarter_fill_shows_the_right_quarter(FillMethod method, float x, float y, float width, float height)
    {
        Box(0, 0, 100, 100).Add(new Image { FillMethod = method, FillAmount = 0.25f });
        Paint();

        AssertNear(new Rect(x, y, width, height), Ink());
    }

    [Fact]
    public void A_sliced_sprite_keeps_its_border_and_a_plain_one_its_aspect()
    {
        byte[] red = [255, 0, 0, 255];
        byte[] pixels = [.. Enumerable.Range(0, 30 * 30).SelectMany(i => i % 30 < 10 ? red : [0, 0, 255, 255])];
        Sprite sprite = Sprite.FromPixels(30, 30, pixels);
        Image image = Box(0, 0, 300, 100).Add(new Image { Sprite = sprite.Sliced(new Edges(12)) });
        Paint();
        // Inside the border of 12 the sprite is not stretched, so red ends at 10. Stretched as a
        // whole it would reach 100 and pixel 12 would be red too.
        Assert.Equal(["FF0000FF", "0000FFFF"], [PixelAt(8, 50), PixelAt(12, 50)]);

        image.Sprite = sprite;
        image.PreservesAspect = true;
        Paint();
        // A square sprite in a box of 300 by 100 becomes 100 by 100, centred with 100 free at
        // either side.
        AssertNear(new Rect(100, 0, 100, 100), Ink());
    }

    [Fact]
    public void Only_what_changed_is_drawn_again_and_the_result_is_that_of_a_fresh_picture()
    {
        Image back = Panel(20, 20, 500, 400, Color.White);
        back.Radii = 20;
        back.Shadow = new Shadow(Color.Black.WithAlpha(0.4f), 10, 30);
        back.Owner.Add(new Mask { Radii = 20 });
        Image chip = Panel(30, 30, 20, 20, Red, back.Owner);
        Text text = Box(-10, 0, 300, 80, back.Owner).Add(new Text { Value = "<i>Ångström jiffy</i>" });
        Paint();
        // With nothing changed since the last paint, no pixel may be redrawn.
        Assert.Equal(0, Paint());

        chip.Color = Blue;
        Assert.InRange(Paint(), 1, 64 * 64);

        // The changes pile up on one another; each has to mark both the area it leaves and the one
        // it newly covers, or stale pixels remain.
        Action[] changes =
        [
            () => text.Value = "骨 gj",
            () => chip.Owner.MoveToLast(),
            () => text.Owner.LocalEulerAngles = new Vector3(0, 0, 30),
            () => back.Rect.AnchoredPosition += new Vector2(33.3f, 7),
            () => back.Rect.Height = 60,
            () => back.Color = Color.White.WithAlpha(0.5f),
            () => back.Owner.SetActive(false),
        ];
        foreach (Action change in changes)
        {
            change();
            Assert.NotEqual(0, Paint());
            // A new layer has no earlier picture to reuse, so its first update yields the complete
            // drawing to compare with.
            using var fresh = new CanvasLayer(Layer.Width, Layer.Height);
            fresh.Update();

            // Soft edges may round differently where they are cut by another tile.
            Assert.InRange(fresh.Bitmap.Bytes.Zip(Layer.Bitmap.Bytes, (a, b) => Math.Abs(a - b)).Max(), 0, 24);
        }
    }

    [Fact]
    public void A_slanted_line_is_drawn_whole_and_leaves_most_of_what_lies_between_its_ends_alone()
    {
        Image line = Panel(100, 50, 600, 4, Red);
        (line.Rect.Pivot, line.Owner.LocalEulerAngles) = (new Vector2(0, 0.5f), new Vector3(0, 0, 45));
        // A length of 600 at 45 degrees spans 600 / 1.414, about 424 pixels each way. Redrawing
        // that whole square would exceed the limit of half.
        int bounds = 425 * 425;
        Assert.InRange(Paint(), 1, bounds / 2);
        Assert.All(Enumerable.Range(1, 420), step => Assert.Equal("FF0000FF", PixelAt(100 + step, 50 + step)));
    }
}
