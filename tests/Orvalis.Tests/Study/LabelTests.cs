using Orvalis.Overlays;

namespace Orvalis.Tests.Study;

public sealed class LabelTests : LogicTest
{
    private static readonly TagArea Area = new(new Vector2(1000, 600), new Edges(0, 100, 0, 120));
    private static readonly Vector2 Card = new(300, 100);

    [Fact]
    public void Labels_are_stored_compactly_and_read_in_any_order()
    {
        var list = new StructureTagDataList(1);
        list.SetListData(0, new StructureTagData("000796-2", "000796", 0.25f, -1.5f, 0));

        Assert.Equal(
            """{"structureTagList":[{"originalStructureID":"000796-2","fixedStructureID":"000796","rectX":0.25,"rectY":-1.5,"""
            + "\"manualWidthOverride\":0}]}",
            list.ConvertToJSON());
        Assert.Equal(
            [new StructureTagData("7", "", 0, 2, 0)],
            StructureTagDataList.CreateFromJSON("""{"structureTagList":[{"rectY":2,"x":1,"originalStructureID":"7"}]}""")
                .structureTagList!);
    }

    [Theory]
    [InlineData("1e999")]
    [InlineData("1e30")]
    [InlineData("\"left\"")]
    [InlineData("[1]")]
    public void An_entry_whose_place_is_no_usable_number_is_skipped(string number) => Assert.Empty(
        StructureTagDataList.CreateFromJSON($$"""{"structureTagList":[{"originalStructureID":"7","rectX":{{number}}}]}""")
            .structureTagList!);

    /// <summary>By a rounding, a line of sight may miss the thread that shows there.</summary>
    [Fact]
    public void A_line_of_sight_that_passes_a_structure_by_gives_no_spot_on_it() =>
        Assert.Null(TagSpot.MetBy(new Ray(Vector3.Zero, Vector3.UnitZ), new SceneObject("Nerve")));

    [Fact]
    public void A_label_without_room_to_move_is_at_0_and_a_wider_one_rests_at_the_right()
    {
        Assert.Equal(new Vector2(0, 0.5f), Area.FractionsOf(new Vector2(0, 260), new Vector2(1000, 100)));
        Assert.Equal(new Vector2(-200, 400), Area.Inside(new Vector2(50, 900), new Vector2(1200, 100)));
    }

    [Fact]
    public void New_labels_fill_the_left_column_then_the_right_then_cascade_and_never_leave_the_screen()
    {
        var columns = new TagColumns();
        List<Rect> taken = [];
        for (int count = 0; count < 60; count++)
        {
            Vector2 place = columns.FreePlace(Area, TagColumns.DefaultPlace(Area, Card), Card, taken);
            taken.Add(Rect.Between(place, place + Card));
        }

        Assert.Equal(
            [new(50, 320), new(50, 210), new(650, 320), new(650, 210), new(50, 280), new Vector2(50, 240)],
            taken[..6].Select(card => card.Min));
        Assert.Equal(new Vector2(150, 280), taken[9].Min);
        Assert.All(taken, card => Assert.Equal(card.Min, Area.Inside(card.Min, Card)));
    }

    [Theory]
    [InlineData("600,450 600,300 600,150", "0 1 2")]
    [InlineData("600,150 600,300 600,450", "2 1 0")]
    [InlineData("600,300 600,450 600,150", "1 0 2")]
    [InlineData("900,140 400,150 600,450", "2 0 1")]
    public void Labels_exchange_places_only_if_their_lines_would_cross(string targets, string expected)
    {
        Vector2[] structures =
            [.. targets.Split(' ').Select(target => new Vector2([.. target.Split(',').Select(float.Parse)]))];
        Rect[] Cards(int[] order) => [.. order.Select((_, label) =>
            new Rect(50, 440 - 110 * Array.IndexOf(order, label), 200, 80))];
        TagPath[] Paths(int[] order) => [.. Cards(order).Zip(structures, (card, target) => TagPath.From(card, target, Cards(order)))];

        int[] order = TagOrder.Untangled(structures.Length, Paths);

        Assert.Equal(expected, string.Join(' ', order));
        AssertTells([.. Cards(order).Zip(structures, (card, target) => new PlacedTag(card, target))]);
    }

    [Theory]
    [InlineData(2450, 1536, 6)]
    [InlineData(1536, 1920, 6)]
    [InlineData(640, 1204, 3)]
    public void Whoever_follows_a_line_comes_from_a_name_to_what_it_names(float width, float height, int count)
    {
        var random = new Random(1);
        var area = new TagArea(new Vector2(width, height), new Edges(0, 100, 0, 120));
        bool isOnPhone = width < 1000;
        for (int round = 0; round < 50; round++)
        {
            PlacedTag[] labels =
            [
                .. Enumerable.Range(0, count).Select(_ => new PlacedTag(
                    new Rect(0, 0, random.Next(200, isOnPhone ? 280 : 500), random.Next(60, 90)),
                    area.Free.Center + (new Vector2(random.NextSingle(), random.NextSingle()) - new Vector2(0.5f)) * area.Free.Size * 0.5f)),
            ];
            var layout = new TagLayout(area, [], [], _ => 0);
            AssertTells(isOnPhone ? layout.BesideBody(labels) : layout.InColumn(labels, size => TagColumns.DefaultPlace(area, size)));
        }
    }

    [Fact]
    public void Labels_make_way_for_one_that_was_dragged_and_for_its_line()
    {
        var dragged = new PlacedTag(new Rect(50, 300, 300, 100), new(700, 300));
        var layout = new TagLayout(Area, [], [dragged], _ => 0);
        PlacedTag[] placed = layout.InColumn(
            [new(new Rect(0, 0, 300, 100), new(800, 400)), new(new Rect(0, 0, 300, 100), new(600, 200))],
            size => TagColumns.DefaultPlace(Area, size));
        AssertTells([.. placed, dragged]);
    }

    [Fact]
    public void Beside_the_panel_of_a_slice_and_a_long_text_lines_still_tell()
    {
        var area = new TagArea(new Vector2(2450, 1536), new Edges(0, 100, 0, 120));
        Rect[] panels = [new(0, 0, 1083, 1536), new(1857, 403, 600, 1035)];
        PlacedTag[] labels =
        [
            new(new Rect(0, 0, 506, 84), new(2177, 604)), new(new Rect(0, 0, 494, 84), new(1392, 554)),
            new(new Rect(0, 0, 404, 84), new(1693, 414)), new(new Rect(0, 0, 547, 84), new(1486, 546)),
        ];
        PlacedTag[] placed = new TagLayout(area, panels, [], _ => 0).InColumn(labels, _ => new Vector2(1133, 1272));
        Assert.DoesNotContain(placed, label => panels.Any(label.Card.Overlaps));
        AssertTells(placed);
    }

    [Fact]
    public void Beside_a_scan_the_lines_of_ten_labels_still_tell()
    {
        var area = new TagArea(new Vector2(2458, 1536), new Edges(0, 100, 0, 120));
        Rect[] panels = [new(0, 0, 1083, 1536), new(1083, 936, 48, 200), new(1858, 913, 602, 525)];
        PlacedTag[] labels =
        [
            new(new Rect(0, 0, 436, 84), new(1310, 1047)), new(new Rect(0, 0, 553, 84), new(1575, 610)),
            new(new Rect(0, 0, 659, 84), new(1784, 1005)), new(new Rect(0, 0, 345, 84), new(1565, 1074)),
            new(new Rect(0, 0, 405, 84), new(1402, 652)), new(new Rect(0, 0, 313, 84), new(1816, 937)),
            new(new Rect(0, 0, 446, 84), new(1708, 791)), new(new Rect(0, 0, 446, 84), new(1484, 1200)),
            new(new Rect(0, 0, 498, 84), new(1596, 309)), new(new Rect(0, 0, 486, 84), new(1619, 598)),
        ];
        var slice = new Rect(1200, 230, 650, 1080);
        AssertTells(new TagLayout(area, panels, [], card => slice.Overlaps(card) ? 2000 : 0).InColumn(labels, _ => new Vector2(1133, 1276)));
    }

    [Theory]
    [InlineData(3)]
    [InlineData(18)]
    [InlineData(50)]
    public void Of_eleven_labels_around_a_slice_no_lines_cross_if_they_need_not(int seed)
    {
        var area = new TagArea(new Vector2(2458, 1536), new Edges(0, 100, 0, 120));
        Rect[] panels = [new(0, 0, 1083, 1536), new(1858, 961, 602, 477)];
        var slice = new Rect(1130, 180, 1090, 820);
        var seen = new SpotMap(area.Screen,
            from x in Enumerable.Range(0, 220)
            from y in Enumerable.Range(0, 130)
            let spot = SpotMap.Grain * new Vector2(x, y)
            where ((spot - slice.Center) / (slice.Size / 2)).Length() < 1
            select spot);
        var random = new Random(seed);
        PlacedTag[] labels =
        [
            .. Enumerable.Range(0, 11).Select(_ => new PlacedTag(
                new Rect(0, 0, random.Next(240, 600), 84),
                slice.Center + new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * slice.Size * 0.6f)),
        ];
        AssertTells(new TagLayout(area, panels, [], card => 20 * seen.CountIn(card)).InColumn(labels, _ => new Vector2(1133, 1276)));
    }

    [Theory]
    [InlineData(2450, 1536, 24)]
    [InlineData(640, 1204, 200)]
    public void More_labels_than_anybody_can_read_are_placed_without_a_search(float width, float height, int count)
    {
        var random = new Random(1);
        var area = new TagArea(new Vector2(width, height), new Edges(0, 100, 0, 120));
        PlacedTag[] labels =
        [
            .. Enumerable.Range(0, count).Select(_ =>
                new PlacedTag(new Rect(0, 0, 200, 70), new Vector2(random.NextSingle(), random.NextSingle()) * area.Free.Size)),
        ];
        int looks = 0;
        var layout = new TagLayout(area, [], [], _ => looks++);
        PlacedTag[] placed =
            width < 1000 ? layout.BesideBody(labels) : layout.InColumn(labels, size => TagColumns.DefaultPlace(area, size));
        IReadOnlyCollection<int> waiting = layout.WithoutRoom(placed);

        Assert.InRange(looks, 0, 5000);
        Assert.All(placed, label => Assert.Equal(label.Card.Min, area.Inside(label.Card.Min, label.Card.Size)));
        Assert.DoesNotContain(count - 1, waiting);
    }

    [Fact]
    public void Beside_the_info_box_a_label_waits_only_if_there_is_no_room_for_it()
    {
        var phone = new TagArea(new Vector2(1204, 640), new Edges(0, 0, 120, 0));
        Rect[] panels = [new(0, 568, 260, 72), new(0, 145, 48, 200), new(20, 20, 88, 88), new(232, 0, 400, 72), new(644, 74, 442, 566)];
        PlacedTag[] labels =
        [
            new(new Rect(0, 0, 391, 87), new(319, 251)), new(new Rect(0, 0, 298, 87), new(384, 520)),
            new(new Rect(0, 0, 407, 87), new(188, 417)), new(new Rect(0, 0, 307, 87), new(284, 321)),
        ];
        (int[] staying, PlacedTag[] placed) = new TagLayout(phone, panels, [], _ => 0).AsManyAsFit(labels, isLastAskedFor: false);
        Assert.Equal([0, 1, 2, 3], staying);
        Assert.Equal(labels.Select(label => label.Target), placed.Select(label => label.Target));
        AssertTells(placed);

        var allButStrip = new Rect(200, 0, 1004, 640);
        Assert.Empty(new TagLayout(phone, [allButStrip], [], _ => 0).AsManyAsFit([labels[3] with { Target = new(100, 300) }], true).Staying);
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void Where_a_label_has_to_cover_what_is_asked_for_it_waits_unless_it_names_that(bool isLastAskedFor, int count)
    {
        var layout = new TagLayout(Area, [], [], _ => 0) { ShareOfSubject = _ => 0.1f };
        Assert.Equal(count, layout.AsManyAsFit([new(new Rect(0, 0, 300, 100), new(900, 200))], isLastAskedFor).Staying.Length);
    }

    [Fact]
    public void Where_labels_have_stood_before_makes_no_difference()
    {
        var phone = new TagArea(new Vector2(640, 1140.6666f), new Edges(0, 2, 0, 120));
        Rect[] panels = [new(200, 460.66666f, 442, 680), new(0, 563.6667f, 48, 200), new(20, 140, 88, 88)];
        PlacedTag[] labels =
        [
            new(new Rect(0, 0, 295, 87), new(598.2564f, 240.49585f)), new(new Rect(0, 0, 245, 87), new(566.64435f, 138.89897f)),
            new(new Rect(0, 0, 295, 87), new(594.61017f, 346.75912f)), new(new Rect(0, 0, 278, 87), new(559.98224f, 188.23262f)),
        ];
        Vector2[] PlacesFrom(float height) =>
        [
            .. new TagLayout(phone, panels, [], _ => 0).AsManyAsFit([.. labels.Select(label => label.At(new(8, height)))], false).Placed
                .Select(label => label.Card.Min),
        ];

        // Up there, the upper edge of a card is rounded.
        Assert.Equal(PlacesFrom(0), PlacesFrom(437.296f));
    }

    [Fact]
    public void No_line_passes_under_a_panel()
    {
        var panel = new Rect(500, 250, 500, 250);
        PlacedTag[] placed = new TagLayout(Area, [panel], [], _ => 0).InColumn(
            [new(new Rect(0, 0, 300, 100), new(900, 200))], size => TagColumns.DefaultPlace(Area, size));
        Assert.False(TagPath.From(placed[0].Card, placed[0].Target, [placed[0].Card]).PassesUnder(panel));
        AssertTells(placed);
    }

    private static void AssertTells(PlacedTag[] labels)
    {
        Rect[] cards = Array.ConvertAll(labels, label => label.Card);
        TagPath[] paths = Array.ConvertAll(labels, label => TagPath.From(label.Card, label.Target, cards));
        foreach ((int one, TagPath path) in paths.Index())
        {
            Assert.DoesNotContain(cards.Where((_, other) => other != one), card => path.PassesUnder(card) || card.Overlaps(cards[one]));
            Assert.DoesNotContain(paths.Where((_, other) => other != one), path.Crosses);

            // Nobody could tell which of two lines ends at a dot that both reach.
            Assert.DoesNotContain(labels.Where(label => Vector2.Distance(label.Target, path.Target) > 8), label => path.PassesBy(label.Target, 4));
        }
    }
}
