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
        Vector2[][] Paths(int[] order) => [.. structures.Select((target, label) =>
            TagLeaderLine.PathFrom(new Vector2(150, 480 - 110 * Array.IndexOf(order, label)), target))];

        int[] order = TagOrder.Untangled(structures.Length, Paths);

        Assert.Equal(expected, string.Join(' ', order));
        Vector2[][] paths = Paths(order);
        Assert.DoesNotContain(
            from one in paths from other in paths where one != other select (one, other), pair => TagOrder.Cross(pair.one, pair.other));
    }
}
