/*
 * Checks where LineBreaker puts line feeds into Chinese and Japanese text. LineBreaker gets the
 * text and a function that returns the index at which each drawn line starts; the tables use
 * FourToALine for it, so the expected breaks can be counted by hand. The last test goes through
 * LocalizationManager with a real font and many widths instead. Random texts check that nothing
 * but whitespace is added or dropped.
 */
namespace Orvalis.Tests.Content;

public class LineBreakingTests : LogicTest
{
    /// <summary>
    /// In the first case the layout would break before the comma, so the break moves back by one
    /// and takes 丁 along. Texts made up of forbidden characters alone stay as they are. 𠀀 takes two
    /// chars, and the break must not fall between them.
    /// </summary>
    [Theory]
    [InlineData("甲乙丙丁，戊", "甲乙丙\n丁，戊")]
    [InlineData("甲乙丙）。戊", "甲乙\n丙）。戊")]
    [InlineData("甲乙（“丙丁", "甲乙\n（“丙丁")]
    [InlineData("甲乙丙丁一戊", "甲乙丙\n丁一戊")]
    [InlineData("甲乙\n，丙", "甲乙\n，丙")]
    [InlineData("。。。。。。", "。。。。。。")]
    [InlineData("（（（（（（", "（（（（（（")]
    [InlineData("甲乙𠀀，丙", "甲乙\n𠀀，丙")]
    public void Chinese_lines_neither_start_nor_end_with_a_forbidden_character(string text, string broken) =>
        Assert.Equal(broken, new LineBreaker(text, FourToALine).BreakChinese());

    /// <summary>
    /// In 骨の動きます the layout would break before ま, inside the word, so the break moves back to 動. In
    /// 骨 「カルテ the line feed takes the place of the space, so whitespace is not always kept.
    /// </summary>
    [Theory]
    [InlineData("骨の動きます", "骨の\n動きます")]
    [InlineData("骨のホルモン", "骨の\nホルモン")]
    [InlineData("骨 「カルテ", "骨\n「カルテ")]
    [InlineData("大腿骨頭。次", "大腿骨\n頭。次")]
    [InlineData("大腿骨「頭」", "大腿骨\n「頭」")]
    [InlineData("あいうえおか", "あいう\nえおか")]
    [InlineData("アイウーエオ", "アイ\nウーエオ")]
    [InlineData("。。。。。。", "。。。。。。")]
    public void Japanese_lines_also_keep_kana_with_their_word(string text, string broken) =>
        Assert.Equal(broken, new LineBreaker(text, FourToALine).BreakJapanese());

    [Fact]
    public void No_text_is_lost_and_no_scan_runs_wild()
    {
        // The fixed seed gives the same texts in each run, so a failure can be repeated. The
        // lengths go from 1 to 29.
        var random = new Random(3);
        for (int i = 0; i < 3000; i++)
        {
            string text = new(random.GetItems<char>("骨あっアー「（。）一 \na", random.Next(1, 30)));

            Assert.Equal(Letters(text), Letters(new LineBreaker(text, FourToALine).BreakChinese()));
            Assert.Equal(Letters(text), Letters(new LineBreaker(text, FourToALine).BreakJapanese()));
        }
    }

    [Theory]
    [InlineData("zh-Hans", "<b>股骨</b>，是人体最长的骨。它有一个头、一个颈和<b>两个转子</b>一起（位于上端），与髋臼构成关节。", "一，。、）")]
    [InlineData("ja", "<b>大腿骨</b>は、人体でもっとも長い骨です。上の端は「骨頭」とよばれ、ソケットにはまります。", "、。」ッ")]
    public void At_every_width_the_drawn_lines_obey_the_rules_and_tags_stay_whole(string language, string text, string notFirst)
    {
        LocalizationManager manager = StartLocalization(language);
        int changed = 0;
        for (int width = 130; width < 500; width += 13)
        {
            var settings = new TextSettings { Font = manager.currFont, Size = 20, Width = width };

            string broken = manager.ModifyLanguageEndings(text, settings);

            // Counts the widths at which a break was added; without the check after the loop the
            // test would also pass if nothing were ever changed.
            changed += broken == text ? 0 : 1;
            Assert.Equal(text, broken.Replace("\n", ""));
            // Matches a line feed between the opening and the closing bracket of a tag.
            Assert.DoesNotMatch("<[^>]*\n", broken);
            // Lays out the broken text again, so lines that the layout wraps by itself are checked
            // as well as those that were broken by hand.
            Assert.All(TextLayout.Of(broken, settings).LineStarts, start => Assert.DoesNotContain(broken[start], notFirst));
        }

        Assert.NotEqual(0, changed);
        manager.ChangeLanguage("de");
        Assert.Equal(text, manager.ModifyLanguageEndings(text, new TextSettings { Width = 130 }));
    }

    private static string Letters(string text) => string.Concat(text.Where(character => !char.IsWhiteSpace(character)));

    /// <summary>
    /// Starts a line after a line feed or once the current line holds four characters. A line feed
    /// in fifth place stays with the full line. For 甲乙\n，丙 the starts are 0 and 3.
    /// </summary>
    private static List<int> FourToALine(string text)
    {
        List<int> starts = [0];
        for (int i = 1; i < text.Length; i++)
        {
            if (text[i - 1] == '\n' || (i - starts[^1] >= 4 && text[i] != '\n'))
            {
                starts.Add(i);
            }
        }

        return starts;
    }
}
