/*
 * Checks text from its tags through line breaking to drawing and caret positions. Many tests call
 * TextLayout.Of with plain settings and need neither a scene nor a frame; the others put a Text in
 * a box and paint it. Indices count characters of the source string, tags included, both in line
 * starts and in carets. Expected widths are taken from other measured texts where possible, which
 * keeps the tests independent of exact font metrics.
 */
namespace Stage.Tests.Canvas;

public class TextTests : CanvasTest
{
    private static readonly TextSettings Plain = new();

    /// <summary>
    /// A tag with an unknown name or an unreadable value is shown as typed. Closing tags vanish
    /// even when nothing was opened, and an opening one needs no end.
    /// </summary>
    [Theory]
    [InlineData("a <b>b</b> <i>c</i>", "a b c")]
    [InlineData("<size=26>a</size><size='30'>b</size='30'>", "ab")]
    [InlineData("<color=#D7D7D7>a</color><color=#11223344>b</color=#11223344>", "ab")]
    [InlineData("<u>a</u> 1<2 <size=big> <color=#12>x <b", "<u>a</u> 1<2 <size=big> <color=#12>x <b")]
    [InlineData("</b></size></color>a<b>b", "ab")]
    public void Known_tags_vanish_and_others_show(string source, string shown)
    {
        Assert.Equal(shown, TextLayout.Of(source, Plain).Shaped.Plain);
        Assert.Equal(source, TextLayout.Of(source, Plain with { RichText = false }).Shaped.Plain);
    }

    [Fact]
    public void Tags_change_size_weight_and_colour()
    {
        TextLayout plain = TextLayout.Of("Femur", Plain);
        // Size 52 is twice the default, so width and height must double.
        TextLayout doubled = TextLayout.Of("<size=52>Femur</size>", Plain);
        Assert.Equal(2 * plain.Width, doubled.Width, 0.01f);
        Assert.Equal(2 * plain.Height, doubled.Height, 0.01f);
        Assert.True(TextLayout.Of("<b>Femur</b>", Plain).Width > plain.Width);

        Text text = Box(0, 0, 800, 300).Add(new Text { Value = "<color=#0000FF>I</color>I", FontSize = 200, Color = Red });
        Paint();
        string MiddleOf(int index) =>
            PixelAt((int)(text.CaretRect(index).X + text.CaretRect(index + 1).X) / 2, (int)text.CaretRect(index).Center.Y);
        // The opening tag is 15 characters long, so the first letter has index 15; it and the
        // closing tag's 8 put the second at 24.
        Assert.Equal(("0000FFFF", "FF0000FF"), (MiddleOf(15), MiddleOf(24)));
    }

    /// <summary>The box is a little wider than <paramref name="room"/>; "|" stands where a line begins.</summary>
    [Theory]
    [InlineData("upper arm b", "upper arm |bone")]
    [InlineData("upper arm", "upper arm   |bone")]
    [InlineData("upper arm b", "<b>upper</b> arm |<i>bone</i>")]
    [InlineData("long enough", "one\n|\n|two\r\n|")]
    [InlineData("nnnn", "nnnn|nnnn|nn")]
    [InlineData("Magen-Darm-Tr", "Magen-Darm-|Trakt")]
    [InlineData("Verdauungsor", "Verdauungs\u00AD|organe")]
    [InlineData("Quel muscle ", "Quel |muscle ?")]
    [InlineData("Facial nerve (CN V", "Facial nerve |(CN VII), left")]
    [InlineData("上腕骨の", "上腕骨の|骨頭")]
    [InlineData("上腕骨の", "上腕骨|頭。関節")]
    [InlineData("上腕骨の", "上腕骨|（骨頭）")]
    [InlineData("上腕骨の", "上腕骨|チェック")]
    [InlineData("上腕骨の", "上腕骨|MRI検査")]
    [InlineData("女性と男性の骨", "女性と男性の|骨盤")]
    [InlineData("大腿骨骨頭", "大腿骨骨頭|MR")]
    [InlineData("骨盤", "骨盤|底")]
    [InlineData("寛骨（腰骨）を選ん", "寛骨（腰骨）を|選んでください。")]
    [InlineData("右膝蓋骨（膝の", "右膝蓋骨|（膝の皿）")]
    [InlineData("骨盤底をお使", "骨盤底を|お使いに")]
    [InlineData("筋、血管、神経など", "筋、血管、|神経などの表示")]
    [InlineData("骨と関節と筋と腱", "骨と関節と筋と腱|と靱帯の関係知る")]
    [InlineData("これは大腿四頭筋", "これは大腿四頭筋|腱付着部")]
    [InlineData("全 13 問中 1 問正解", "全 13 問中 |1 問正解です！")]
    [InlineData("大動脈へ送り", "大動脈へ|送り出し")]
    [InlineData("2. クイズ：頭蓋の", "2. クイズ：|頭蓋の骨")]
    [InlineData("3. 頭部：大脳基", "3. 頭部：|大脳基底核")]
    [InlineData("仙骨を選んでくだ", "仙骨を|選んでください。")]
    [InlineData("画面上のジョイス", "画面上の|ジョイスティック")]
    public void Lines_break_where_a_reader_expects(string room, string broken)
    {
        string source = broken.Replace("|", "");
        // The room is given as text and measured with the same settings; the 1 extra keeps
        // rounding from pushing out the last character.
        TextLayout layout = TextLayout.Of(source, Plain with { Width = TextLayout.Of(room, Plain).Width + 1 });

        // The first start is always that of the text and gets no mark. Marks go in from the last
        // to the first, since each insertion shifts what follows: with starts 4 and 8, 8 has to
        // come first.
        Assert.Equal(broken, layout.LineStarts.Skip(1).Reverse().Aggregate(source, (text, start) => text.Insert(start, "|")));
    }

    [Theory]
    [InlineData("de", "<b>Ursprung:</b> Schlüsselbein, Brustbein und Rippenknorpel; <size=40>Ämter</size> prüfen gründlich")]
    [InlineData("ja", "大胸筋は、鎖骨の内側半分と胸骨の前面から起こり、上腕骨（大結節稜）に停止します。")]
    [InlineData("zh-Hans", "胸大肌起自锁骨内侧半、胸骨前面，止于“肱骨大结节嵴”。")]
    public void A_box_of_the_measured_size_holds_what_is_drawn(string language, string words)
    {
        foreach (float scale in new[] { 0.52f, 1, 1.4f })
        {
            Root.ScaleFactor = scale;
            Text text = Box(40, 40, 333, 0).Add(new Text { Value = words, Font = new Font { Language = language } });
            // The preferred height depends on how the text wraps in the box's width of 333, so it
            // is read after the box has been made.
            text.Rect.Height = text.PreferredHeight;
            Paint();

            Rect box = text.Rect.ScreenRect;
            Rect ink = Ink();
            // One pixel of ink may spill over a side; the upper limits catch a box that is much
            // too large. The right side gets more slack because lines seldom end at the edge.
            Assert.InRange(ink.X - box.X, -1, 8 * scale);
            Assert.InRange(box.Max.X - ink.Max.X, -1, box.Width / 3);
            Assert.InRange(ink.Y - box.Y, -1, 14 * scale);
            Assert.InRange(box.Max.Y - ink.Max.Y, -1, 14 * scale);
            // Glyph 0 is what a font shows for a character it lacks, so none may appear.
            Assert.DoesNotContain(text.Layout.Shaped.GlyphsOf(0, text.Layout.Shaped.Length), glyph => glyph.Id == 0);
            // Ink measures the whole layer, so this text has to go before the next scale is tried.
            text.Owner.Destroy();
        }
    }

    [Fact]
    public void The_work_to_break_a_Japanese_text_grows_no_faster_than_the_text()
    {
        string words = string.Concat(Enumerable.Repeat("ほねの形、", 4000));
        var wrapper = new LineWrapper(
            ShapedText.Of(words, Plain.Font, Plain.Size, readsTags: true), Plain with { Width = 300, Wraps = true }, 1);
        // The limit is per line. If each line looked through all the rest of the 20,000
        // characters, the count would grow with the square of the length and pass it.
        Assert.InRange(wrapper.BreaksSought, wrapper.Lines.Count, 70 * wrapper.Lines.Count);
    }

    [Fact]
    public void A_long_text_that_changes_with_every_key_does_not_fill_the_memory()
    {
        // Only a weak reference leaves this function, so the test itself does not keep the layout
        // alive. Each key gives a different string and thus a new layout.
        static WeakReference LayOutAfter(int key) => new(TextLayout.Of(new string('a', 10_000) + key, new TextSettings()));
        WeakReference first = LayOutAfter(0);
        for (int key = 1; key < 20; key++)
        {
            LayOutAfter(key);
        }

        GC.Collect();
        Assert.False(first.IsAlive);
    }

    [Fact]
    public void Japanese_and_Chinese_each_get_their_own_form_of_a_character()
    {
        // The same character is asked for in both languages, so only the language can lead to
        // different fonts.
        Face FaceIn(string language) => FontLibrary.FaceFor(new Font { Language = language }, '骨');

        Assert.NotEqual(FaceIn("ja").Family, FaceIn("zh-Hans").Family);
    }

    /// <summary>
    /// Shrinking to 8 makes the text fit whole, but a minimum of 24 stops too early and the rest is
    /// cut with an ellipsis, as in the Ellipsis case. Plain overflow changes nothing, so it is
    /// neither cut nor within the box.
    /// </summary>
    [Theory]
    [InlineData(TextOverflow.Overflow, 16, false, false)]
    [InlineData(TextOverflow.Truncate, 16, true, true)]
    [InlineData(TextOverflow.Ellipsis, 16, true, true)]
    [InlineData(TextOverflow.Shrink, 8, true, false)]
    [InlineData(TextOverflow.Shrink, 24, true, true)]
    public void Too_much_text_is_kept_in_its_box_as_asked(TextOverflow overflow, float minSize, bool fits, bool isCut)
    {
        foreach (bool wraps in new[] { true, false })
        {
            var settings = new TextSettings { Width = 200, Height = 40, Overflow = overflow, MinSize = minSize, Wraps = wraps };
            TextLayout layout = TextLayout.Of("Musculus sternocleidomastoideus", settings);

            Assert.Equal((fits, isCut), (layout is { Width: <= 200.1f, Height: <= 40.1f }, layout.IsCut));
            Assert.Equal(isCut && overflow != TextOverflow.Truncate, layout.Spans[^1].Mark?.Plain == "…");
        }
    }

    [Fact]
    public void A_click_at_a_caret_finds_its_index_and_never_splits_a_character()
    {
        const string Words = "fit e\u0301 𠮷 wraps here\n\nend ";
        Text text = Box(0, 0, 130, 300).Add(new Text { Value = Words, Alignment = Alignment.MiddleCenter });
        // Index 5 lies between e and its combining accent, 8 between the two halves of a surrogate
        // pair. A click there has to land on a neighbouring index.
        int[] inside = [5, 8];

        foreach (int index in Enumerable.Range(0, Words.Length + 1))
        {
            int found = text.IndexAt(text.CaretRect(index).Center);
            Assert.True(inside.Contains(index) ? found != index : found == index, $"{index} came back as {found}");
        }

        Assert.Equal(Words.Length, text.IndexAt(new Vector2(999, -999)));
        // The range is given backwards, from 3 to 1, so its right edge is the caret at 3.
        Assert.Equal(text.CaretRect(3).X, text.SelectionRects(3, 1).Single().Max.X, 0.01f);
    }

    /// <summary>
    /// Covers empty text, tags without content, a lone surrogate, control characters, a stray
    /// accent, an unassigned code point and right-to-left letters, each in a box of negative width.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("\n")]
    [InlineData("<b></b>")]
    [InlineData("\uD800 a\t\0\u0301 \U0010FFFF שלום")]
    public void Odd_texts_in_a_box_without_room_do_no_harm(string words)
    {
        foreach (TextOverflow overflow in Enum.GetValues<TextOverflow>())
        {
            Text text = Box(50, 50, -5, 0).Add(new Text { Value = words, Overflow = overflow });
            Paint();
            Assert.InRange(text.IndexAt(text.CaretRect(words.Length).Center), 0, words.Length);
        }

        Assert.Empty(Errors);
    }
}
