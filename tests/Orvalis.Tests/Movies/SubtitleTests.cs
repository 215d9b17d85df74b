/*
 * Tests how SubtitlesManager turns subtitle JSON into timed lines and placed texts, and how
 * AdditionalTexts fades a title. Read wraps the given entries in the outer JSON and passes them to
 * the one manager of the test, which is then asked what it shows at a given second. Entries with
 * an index become plain subtitles, those with a leading brace become additional texts.
 */
namespace Orvalis.Tests.Movies;

public sealed class SubtitleTests : LogicTest
{
    private const string First = """{"index":1,"timestamp":"00:00:01,000 --> 00:00:02,000","text":"one[br]"}""";

    private readonly SubtitlesManager subtitles = new();

    /// <summary>
    /// The first of several parts is hours, the last seconds, and a part between counts as minutes
    /// only in second place. So "01:02,500" is 3600 + 2.5, and "1:2:9:3,0" is 3600 + 120 + 3 with
    /// the 9 passed over. Digits after the comma are thousandths: "1,5" is 1.005.
    /// </summary>
    [Theory]
    [InlineData("00:01:02,500", 62.5f)]
    [InlineData("01:02,500", 3602.5f)]
    [InlineData("1,5", 1.005f)]
    [InlineData("1:2:9:3,0", 3723)]
    public void The_parts_of_a_time_count_from_the_front(string time, float seconds) =>
        Assert.Equal(seconds, SubtitlesManager.CalculateTime(time), 0.0001f);

    [Fact]
    public void The_lowest_index_wins_and_a_repeated_one_replaces()
    {
        // The entry with the highest index comes first and has its index as a string, so neither
        // the order in the JSON nor the type of the index may matter.
        Assert.True(Read(
            """{"index":"2000000000","timestamp":"00:00:02,000 --> 00:00:05,000","text":"last"}""", First,
            """{"index":2,"timestamp":"00:00:03,000 --> 00:00:04,000","text":"old"}""",
            """{"index":2,"timestamp":"00:00:03,000 --> 00:00:04,000","text":"new"}"""));

        // At 2 seconds "one" ends and "last" begins; both ends are inclusive, so the lower index
        // decides. At 3.5 index 2 covers "last".
        Assert.Equal(["", "one[br]", "one[br]", "last", "new", ""], ((float[])[0.5f, 1, 2, 2.5f, 3.5f, 6])
            .Select(subtitles.GetCurrentSubtitle));
    }

    [Fact]
    public void A_text_in_braces_has_its_place_colour_and_type()
    {
        // The word between the two times is free, the unknown "odd" is skipped, and the text stops
        // at the next closing brace, so the final x is dropped.
        Read("""{"timestamp":"1,0 x 4,0","text":"{pos(0.1,0.2,0.5,0.1)|col(1,0,1,1)|odd|title(true)}Heart[br]Lungs}x"}""");

        AdditionalTextObject text = Assert.Single(subtitles.GetCurrentAdditionalText(4)!);
        Assert.Equal(("Heart\nLungs", "title(true)", new Vector2(0.1f, 0.2f), new Vector2(0.5f, 0.1f), new Color(1, 0, 1)),
            (text.Text, text.TextType, text.pos, text.boxSizing, text.textColor));
        Assert.Null(subtitles.GetCurrentAdditionalText(4.1f));
    }

    /// <summary>
    /// The rows lack the middle word of the timestamp or the comma of a time, have an index of zero
    /// or one too large for an int, leave the brace open, give no arguments, or hold numbers that
    /// are not finite.
    /// </summary>
    [Theory]
    [InlineData("""{"index":2,"timestamp":"00:00:03,000 00:00:04,000","text":"x"}""")]
    [InlineData("""{"index":2,"timestamp":"00:00:03 --> 00:00:04","text":"x"}""")]
    [InlineData("""{"index":0,"timestamp":"0,0 --> 9,0","text":"x"}""")]
    [InlineData("""{"index":99999999999,"timestamp":"0,0 --> 9,0","text":"x"}""")]
    [InlineData("""{"timestamp":"0,0 --> 9,0","text":"{pos(1,2,3,4)"}""")]
    [InlineData("""{"timestamp":"0,0 --> 9,0","text":"{col}x"}""")]
    [InlineData("""{"timestamp":"0,0 --> 9,0","text":"{pos(NaN,1e99,0,0)}x"}""")]
    [InlineData("null")]
    public void A_wrong_entry_ends_the_reading_and_keeps_those_before_it(string wrong)
    {
        // The third entry is valid but comes after the wrong one, so it must not be read.
        Assert.False(Read(First, wrong, """{"index":3,"timestamp":"7,0 --> 8,0","text":"after"}"""));

        Assert.Equal(("one[br]", "", null),
            (subtitles.GetCurrentSubtitle(1), subtitles.GetCurrentSubtitle(7), subtitles.GetCurrentAdditionalText(1)));
        Assert.StartsWith("Something went wrong when parsing JSON subtitle data.", Assert.Single(Errors));
    }

    /// <summary>
    /// The fade-in has precedence until its second is over. A title from 2 to 3.2 is therefore at
    /// 0.9 at 2.9, though only 0.3 seconds remain, and drops to 0.2 at 3.
    /// </summary>
    [Theory]
    [InlineData(10, 2, 0)]
    [InlineData(10, 2.5f, 0.5f)]
    [InlineData(10, 5, 1)]
    [InlineData(10, 9.75f, 0.25f)]
    [InlineData(3.2f, 2.9f, 0.9f)]
    [InlineData(3.2f, 3, 0.2f)]
    public void A_title_fades_in_and_out_over_a_second(float end, float time, float alpha) =>
        Assert.Equal(alpha, AdditionalTexts.UpdateAlphaFadeInOut(2, end, time, 1), 0.001f);

    private bool Read(params string[] entries) =>
        subtitles.ReadSubtitles("""{"subtitleData":{"content":[""" + string.Join(',', entries) + "]}}");
}
