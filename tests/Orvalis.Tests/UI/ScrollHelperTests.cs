/*
 * Checks the scrolling helpers: a list that reuses a few rows, a strip that passes drags on to
 * another view, and a scaler for thin lines. The tests build views with the View helper and let
 * time pass with Frames, in steps of a sixtieth of a second. A canvas unit is half a pixel, which
 * explains the doubled numbers. Rows carry their index as their name, and that is how a test sees
 * which part of the list they show.
 */
namespace Orvalis.Tests.UI;

public sealed class ScrollHelperTests : InterfaceTest
{
    [Fact]
    public void Fifteen_rows_serve_a_list_of_any_length_wherever_it_is_scrolled_to()
    {
        ScrollView view = View<ScrollView>(Place("List", 0, 0, 400, 450), new Vector2(400, 0));
        Numbered list = view.Owner.Add(new Numbered
        {
            scroll = view,
            distanceBetweenElements = 20,
            elementTemplate = () => LayoutBlocks.Box(null, "Row").Rect.Place(Vector2.UnitY, default, new Vector2(400, 80)).Owner,
        });
        // 80 units of row and 20 of gap make 100, so 450 units show 5 rows when rounded up. Three
        // times as many are made, and after the reset they begin a screenful early, at -5.
        Assert.Equal((100, 5, 15), (list.delta, list.shownElements, list.textObjs.Count));
        list.Reset(Numbered.Count);
        Assert.Equal(Enumerable.Range(-5, 15), list.Indices);

        (float, float)[] places = [(0, 450), (130, 450), (52_000, 450), (700, 1500), (98_500, 1500)];
        // Wherever the list stands, the rows must form an unbroken run, each at -100 times its
        // index, that covers both edges of the view. At offset 700 and height 1500 these are
        // indices 7 to 22, which takes 16 rows, so the count is read anew each time.
        foreach ((float offset, float height) in places)
        {
            (view.Rect.Height, view.Offset) = (height, new Vector2(0, offset));
            Frames(2);
            Assert.Equal(Enumerable.Range(list.Indices.First(), list.textObjs.Count), list.Indices);
            Assert.Equal(list.Indices.Select(index => index * -100f), list.textObjs.Select(row => row.Rect.AnchoredPosition.Y));
            Assert.Contains((int)(offset / 100), list.Indices);
            Assert.Contains((int)((offset + height) / 100), list.Indices);
        }
    }

    [Theory]
    [InlineData(-60, 20, 120, 0)]
    [InlineData(60, 20, -120, 0)]
    [InlineData(-20, 60, 0, 120)]
    public void A_strip_follows_the_finger_and_hands_drags_across_it_to_the_view_it_names(
        float right, float up, float stripMoves, float pageMoves)
    {
        ScrollView page = View<ScrollView>(Place("Page", 1000, 0, 800, 800), new Vector2(800, 3000));
        ScrollView strip = View<CustomSpeedScrollRect>(Place("Strip", 0, 0, 800, 800), new Vector2(3000, 800));
        (strip.Horizontal, strip.Vertical) = (true, false);
        // The page lies beside the strip, outside the finger's path, so it can move only because
        // the strip hands the drag over.
        strip.Owner.Add<SecondScrollRect>().OtherScrollRect = page;
        Frames(2);

        // The first move only takes hold.
        var start = new Vector2(200, 100);
        var move = new Vector2(right, up);
        SyntheticInput.TouchDown(0, start);
        SyntheticInput.TouchMove(0, start + move);
        SyntheticInput.RunUntilTaken();
        (Vector2 stripBefore, Vector2 pageBefore) = (strip.Offset, page.Offset);
        SyntheticInput.TouchMove(0, start + 2 * move);
        SyntheticInput.RunUntilTaken();
        // Offsets grow as the finger goes left or up: 60 pixels are 120 units. The 20 pixels
        // across the main direction must move neither view.
        Assert.Equal(new Vector2(stripMoves, 0), strip.Offset - stripBefore);
        Assert.Equal(new Vector2(0, pageMoves), page.Offset - pageBefore);

        SyntheticInput.TouchUp(0, start + 2 * move);
        // The drag to the right has pulled the strip to before its start, and five seconds are
        // left for it to come back into range.
        Frames(300);
        Assert.InRange(strip.Offset.X, 0, strip.Range.X);
    }

    [Fact]
    public void A_hairline_is_widened_to_one_pixel_and_no_further()
    {
        Canvas.Add<OrientationManager>();
        SceneObject line = Place("Line", 0, 0, 0.5f, 3).Add<SinglePixelScaler>().Owner;
        Frames(2);
        // 0.5 units are a quarter of a pixel and become 2, one whole pixel; 3 units are already
        // more than a pixel and stay.
        Assert.Equal(new Vector2(2, 3), line.Rect.Size);
    }

    private static void Frames(int count)
    {
        for (int frame = 0; frame < count; frame++)
        {
            Frame.Run(1 / 60.0);
        }
    }

    private static T View<T>(SceneObject frame, Vector2 contentSize)
        where T : ScrollView, new()
    {
        frame.Add<Image>();
        return frame.Add(new T { Content = frame.Box("Content").Rect.Place(Vector2.UnitY, Vector2.Zero, contentSize) });
    }

    private sealed class Numbered : ScrollViewUIScreen
    {
        public const int Count = 1000;

        /// <summary>
        /// Works only once RefreshElement has named each row, since the index is parsed back from
        /// the name.
        /// </summary>
        public IEnumerable<int> Indices => textObjs.Select(row => int.Parse(row.Name));

        public override void OnScrollValueChanged(Vector2 position) => OnScrollValueChanged(position, Count);

        public override void RefreshElement(int index, SceneObject row) => row.Name = index.ToString();
    }
}
