using Orvalis.InfoPanel;

namespace Orvalis.Tests.InfoPanel;

public sealed class HeightTests
{
    private static readonly HeightWish
        Title = new(HeightRank.Firm, 70, 70), ShortName = new(HeightRank.Firm, 120, 120),
        NameWithParents = new(HeightRank.Firm, 180, 240), Layers = new(HeightRank.Choices, 200, 200),
        Tooth = new(HeightRank.Text, 60, 60), Definition = new(HeightRank.Text, 180, 600), Fade = new(HeightRank.Tools, 100, 100),
        Labels = new(HeightRank.Lesser, 70, 70), Tab = new(HeightRank.Options, 140, 70),
        OpenOptions = new(HeightRank.Options, 70, 70), Related = new(HeightRank.Pictures, 250, 70);

    public static TheoryData<string, float, HeightWish[], float[]> Boxes => new()
    {
        { "everything has room", 1300, [Title, ShortName, Layers, Tooth, Fade, Tab, OpenOptions, Labels, Related],
            [70, 120, 200, 60, 100, 70, 70, 70, 70] },
        { "the pictures give way to the last line of a text", 1270, [Title, ShortName, Definition, Fade, Tab, Labels, Related],
            [70, 120, 600, 100, 70, 70, 0] },
        { "a long text scrolls beside the lesser rows", 900, [Title, ShortName, Definition, Fade, Tab, Labels],
            [70, 120, 470, 100, 70, 70] },
        { "in a low box the lesser rows wait until the text is closed", 700, [Title, ShortName, Tooth, Fade, Tab, Labels],
            [70, 120, 60, 100, 0, 0] },
        { "the layers give way to a text before the tools do", 600, [Title, ShortName, Layers, Definition, Fade],
            [70, 120, 0, 310, 100] },
        { "the tools follow", 400, [Title, ShortName, Layers, Definition, Fade], [70, 120, 0, 210, 0] },
        { "a second row of parents comes before the lesser rows", 470, [Title, NameWithParents, Fade, Tab, Labels], [70, 240, 100, 0, 0] },
        { "the options do not open without their tab", 380, [Title, ShortName, Fade, Tab, OpenOptions], [70, 120, 100, 0, 0] },
    };

    [Theory]
    [MemberData(nameof(Boxes))]
    public void The_box_shares_out_its_height(string situation, float height, HeightWish[] wishes, float[] expected) =>
        Assert.True(new HeightShares(height, wishes).ShareOut() is var shares && shares.SequenceEqual(expected),
            $"{situation}: {string.Join(", ", shares)}");

    [Theory]
    [InlineData(590, false)]
    [InlineData(580, true)]
    public void Parents_and_a_text_are_open_together_only_where_both_fit(float height, bool isOneTooMany) =>
        Assert.Equal(isOneTooMany, new HeightShares(height, [Title, NameWithParents, Definition, Fade]).AreTextsStarved);
}
