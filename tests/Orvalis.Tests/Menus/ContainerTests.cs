/*
 * Checks how the containers of the menus lay out their cells, shorten their texts and number
 * search results. The layout tests compute sizes from a width alone, without building a scene. The
 * last test runs search hits through AssetFactory and compares the blocks that come out.
 */
using Orvalis.Menus;

namespace Orvalis.Tests.Menus;

public sealed class ContainerTests : LogicTest
{
    /// <summary>
    /// Three cells of 256 fit into 1000, and the remaining 232 make two gaps of 116. A collapsed
    /// grid stops at two lines, here 6 items. A line takes 380 collapsed and 364 expanded (3 × 364
    /// = 1092); an empty grid still takes 380, and a width below one cell still gets one per line.
    /// </summary>
    [Theory]
    [InlineData(1000, 10, false, 3, 116, 6, 760)]
    [InlineData(1000, 7, true, 3, 116, 7, 1092)]
    [InlineData(1000, 3, false, 3, 116, 3, 380)]
    [InlineData(1000, 0, true, 3, 116, 0, 380)]
    [InlineData(100, 2, true, 1, 0, 2, 728)]
    public void A_grid_spreads_whole_cells_over_its_width(
        float width, int items, bool isExpanded, int perLine, float gap, int shown, float height)
    {
        var grid = new MainThumbGridAssetContainer([.. Enumerable.Range(0, items).Select(_ => new AssetContainerContent())], "");

        Assert.Equal(
            (perLine, gap, shown, height),
            (grid.GetMaxPerRow(width), grid.GetHorizontalSpacing(width), grid.GetMaxToShow(isExpanded, width),
                grid.GetTotalHeight(isExpanded, width)));
    }

    [Fact]
    public void Room_for_titles_grows_with_the_text_size()
    {
        var row = new MainThumbRowAssetContainer([new AssetContainerContent()], "");
        var empty = new MainThumbRowAssetContainer([], "") { contentHeight = 216 };
        UniversalAppMaster.SetFontSize("large");
        row.FollowTextSize();
        empty.FollowTextSize();

        // Only a row with content gains room for its title; the empty one keeps the height it was
        // given.
        Assert.Equal((256 + 162, 216), (row.GetTotalHeight(true, 1000), empty.GetTotalHeight(true, 1000)));
    }

    /// <summary>
    /// With gaps of 20, a width of 1380 would hold exactly five cells (5 × 276). A gap of 37 leaves
    /// 208 of the fifth visible, which shows that the row goes on.
    /// </summary>
    [Theory]
    [InlineData(1200, 20)]
    [InlineData(1380, 37)]
    [InlineData(280, 20)]
    public void A_row_never_ends_on_a_whole_cell(float width, int spacing) =>
        Assert.Equal(spacing, SingleRowAssetContainerElement.SpacingFor(width, 256));

    /// <summary>
    /// A point inside a number ends nothing, and a text without an end comes back whole. In
    /// Japanese only the ideographic full stop counts, so "No. 1" stays together.
    /// </summary>
    [Theory]
    [InlineData("Bends the arm. Lies in front.", "en", "Bends the arm.")]
    [InlineData("Origin: rib 1.\nAction: lifts. It turns.", "en", "Origin: rib 1.")]
    [InlineData("About 2.5 cm long", "en", "About 2.5 cm long")]
    [InlineData("No. 1の骨。長い。", "ja", "No. 1の骨。")]
    public void A_row_of_a_structure_shows_the_first_sentence(string text, string language, string sentence) =>
        Assert.Equal(sentence, StructureLines.FirstSentence(text, language));

    [Fact]
    public void Results_are_numbered_in_each_container_and_muscle_actions_get_their_own()
    {
        static KestruneAsset Hit(string id, string type = "view", string system = "") =>
            new() { type = type, system = system, id = id };
        // The null for "gone" stands for an item that no longer exists; it must not use up a
        // number.
        AssetFactory.Register(AssetKind.UserItem, (system, id) => id == "gone" ? null : new AssetContainerContent(system, id));

        var containers = AssetFactory.ConvertSearchContent(new OrderedDictionary<AssetContainerType, List<KestruneAsset>>
        {
            [AssetContainerType.Landmarks] = [],
            [AssetContainerType.Views] = [Hit("bend", system: "muscle_action"), Hit("arm"), Hit("x", "createtour"), Hit("leg")],
            [AssetContainerType.MyContent] = [Hit("gone", AssetKind.UserItem), Hit("mine", AssetKind.UserItem)],
            [AssetContainerType.MuscleActions] = [Hit("turn", "action", "muscle_action")],
        });

        // The empty list yields no block. "bend" leaves the views for a block of its own right
        // behind them, and numbering starts at 1 in each block.
        Assert.Equal(
            ["views: 1. arm 2. leg", "muscleactions: 1. bend", "mycontent: 1. mine", "muscleactions: 1. turn"],
            containers.Select(block =>
                $"{block.title}: {string.Join(' ', block.contents.Select(item => item.numberStr + item.id))}"));
        Assert.Equal(["Error type: createtour"], Errors);
        Logged.Clear();
    }
}
