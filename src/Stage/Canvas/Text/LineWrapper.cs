namespace Stage.Canvas;

/// <summary>A stretch of shown characters that forms a line, at the unshrunk size.</summary>
/// <param name="End">After its last character, without the line break.</param>
/// <param name="InkEnd">After its last character that is drawn.</param>
/// <param name="Size">The largest font size in it.</param>
/// <param name="Mark">The hyphen or ellipsis at its end.</param>
internal readonly record struct LineSpan(int Start, int End, int InkEnd, float Size, bool IsWrapped, ShapedText? Mark = null)
{
    public float WidthIn(ShapedText text) => text.WidthOf(Start, InkEnd) + (Mark?.WidthOf(0, Mark.Length) ?? 0);
}

/// <summary>Breaks a shaped text into lines for a box. Shrunk text is worked out as unshrunk text in a larger box.</summary>
internal sealed class LineWrapper
{
    /// <summary>A box that was sized to a text must hold it, whatever the sums on the way have rounded.</summary>
    private const float Slack = 0.05f;

    /// <summary>Of the width, by a line that ends before it is full.</summary>
    private const float LeastFilled = 0.55f;

    /// <summary>The same, by the first of two lines, as in a title or a question.</summary>
    private const float LeastFilledOfTwo = 0.3f;

    /// <summary>Further down, a line more or less is nothing that anybody sees.</summary>
    private const int LinesAhead = 30;

    private readonly ShapedText text;
    private readonly TextSettings settings;
    private readonly float width;
    private readonly float height;
    private bool brokeWord;

    public LineWrapper(ShapedText text, TextSettings settings, float scale)
    {
        this.text = text;
        this.settings = settings;
        Scale = scale;
        width = settings.Width / scale + Slack;
        height = settings.Height / scale + Slack;
        for (int start = 0; start <= text.Length;)
        {
            int end = text.Plain.IndexOf('\n', start) is >= 0 and var found ? found : text.Length;
            AddParagraph(start, end > start && text.Plain[end - 1] == '\r' ? end - 1 : end);
            start = end + 1;
        }
    }

    public List<LineSpan> Lines { get; } = [];

    public float Scale { get; }

    /// <summary>How often the end of a line was looked for. It has to grow no faster than the text.</summary>
    public int BreaksSought { get; private set; }

    public bool Fits => !brokeWord && Lines.Sum(HeightOf) <= height && Lines.TrueForAll(line => line.WidthIn(text) <= width);

    public float HeightOf(LineSpan line) => line.Size * Font.LineHeight * settings.LineSpacing;

    /// <summary>Leaves out what the box cannot hold, and tells whether there was any.</summary>
    public bool Cut(bool withEllipsis)
    {
        int kept = 1;
        for (float used = HeightOf(Lines[0]); kept < Lines.Count && used + HeightOf(Lines[kept]) <= height; kept++)
        {
            used += HeightOf(Lines[kept]);
        }

        bool lostLines = kept < Lines.Count;
        bool lostAny = lostLines;
        Lines.RemoveRange(kept, Lines.Count - kept);
        for (int i = 0; i < kept; i++)
        {
            if (Lines[i].WidthIn(text) > width || (lostLines && withEllipsis && i == kept - 1))
            {
                Lines[i] = Shortened(Lines[i], withEllipsis);
                lostAny = true;
            }
        }

        return lostAny;
    }

    private LineSpan Shortened(LineSpan line, bool withEllipsis)
    {
        if (text.Length == 0)
        {
            return line;
        }

        // A wrapped line takes up the beginning of the next word, so that as much as possible shows.
        int paragraphEnd = text.Plain.IndexOf('\n', line.Start) is >= 0 and var found ? found : text.Length;
        ShapedText? mark = withEllipsis ? text.MarkLike(Math.Max(0, line.InkEnd - 1), "…") : null;
        float room = width - (mark?.WidthOf(0, 1) ?? 0);
        int end = line.Start;
        for (int i = line.Start + 1; i <= paragraphEnd && text.WidthOf(line.Start, i) <= room; i++)
        {
            end = text.IsBoundary(i) ? i : end;
        }

        return line with { End = end, InkEnd = WithoutBlanks(line.Start, end), Mark = mark, IsWrapped = false };
    }

    private void AddParagraph(int start, int end)
    {
        int first = start;
        ReadOnlySpan<char> paragraph = text.Plain.AsSpan(start, end - start);
        bool isJapanese = LineBreaks.HasHiragana(paragraph);
        bool hasPhrases = settings.Styles is null && (isJapanese || paragraph.Contains(LineBreaks.WideColon));
        while (settings.Wraps && FindBreak(start, end, out bool breaksWord) is var next && next < end)
        {
            brokeWord |= breaksWord;
            next = hasPhrases && !breaksWord ? AfterLastPhrase(start, next, end, isFirst: start == first, isJapanese) : next;
            next = BeforeLastPair(start, next, end);
            ShapedText? hyphen = HyphenBefore(next);
            Lines.Add(new LineSpan(start, next, WithoutBlanks(start, next), SizeOf(start, next), IsWrapped: true, hyphen));
            start = next;
        }

        Lines.Add(new LineSpan(start, end, end, SizeOf(start, end), IsWrapped: false));
    }

    // Japanese may break anywhere, but reads badly when a word does. A short line, or one line more, would look worse.
    private int AfterLastPhrase(int start, int next, int end, bool isFirst, bool isJapanese)
    {
        int phrase = next;
        int openBrackets = 0;
        for (int i = start + 1; i <= next && i < end - 1; i++)
        {
            openBrackets += LineBreaks.BracketStep(text.Plain[i - 1]);
            bool isPause = openBrackets == 0 && text.IsBoundary(i)
                && LineBreaks.IsAllowedBefore(text.Plain, i) && LineBreaks.IsPhraseStart(text.Plain, i, isJapanese);
            float least = isFirst && text.WidthOf(i, end) <= width ? LeastFilledOfTwo : LeastFilled;
            phrase = isPause && text.WidthOf(start, i) >= least * width ? i : phrase;
        }

        return phrase < next && CountLines(phrase, end) > CountLines(next, end) ? next : phrase;
    }

    private int CountLines(int start, int end)
    {
        int count = 1;
        for (; count < LinesAhead && FindBreak(start, end, out _) is var next && next < end; start = next)
        {
            count++;
        }

        return count;
    }

    private int FindBreak(int start, int end, out bool breaksWord)
    {
        BreaksSought++;
        breaksWord = false;
        int allowed = start;
        int forced = start;
        for (int i = start; i < end; i++)
        {
            if (i > start && text.IsBoundary(i))
            {
                forced = i;
                bool holdsHyphen = HyphenBefore(i) is not { } hyphen || text.WidthOf(start, i) + hyphen.WidthOf(0, 1) <= width;
                allowed = holdsHyphen && LineBreaks.IsAllowedBefore(text.Plain, i) ? i : allowed;
            }

            if (forced > start && text.WidthOf(start, i + 1) > width && !LineBreaks.IsBlank(text.Plain[i]))
            {
                breaksWord = allowed == start;
                return allowed > start ? allowed : forced;
            }
        }

        return end;
    }

    // One Japanese or Chinese character alone on the last line reads like a slip, so the one before it comes along. Not in
    // a text with styles of its own: it is being typed, and would jump.
    private int BeforeLastPair(int start, int next, int end)
    {
        int pair = next - 1;
        bool isAlone = next == end - 1 && LineBreaks.IsEastern(text.Plain[next]) && settings.Styles is null;
        return isAlone && pair > start + 1 && text.IsBoundary(pair) && LineBreaks.IsEastern(text.Plain[pair])
            && LineBreaks.IsAllowedBefore(text.Plain, pair) && text.WidthOf(pair, end) <= width
            ? pair
            : next;
    }

    private ShapedText? HyphenBefore(int index) =>
        text.Plain[index - 1] == LineBreaks.SoftHyphen ? text.MarkLike(index - 1, "-") : null;

    private int WithoutBlanks(int start, int end)
    {
        while (end > start && LineBreaks.IsBlank(text.Plain[end - 1]))
        {
            end--;
        }

        return end;
    }

    // An empty line is as high as its line break: that is how texts ask for a small gap.
    private float SizeOf(int start, int end)
    {
        float size = start < text.Length ? text.StyleAt(start).Size : settings.Size;
        for (int i = start + 1; i < end; i++)
        {
            size = MathF.Max(size, text.StyleAt(i).Size);
        }

        return size;
    }
}
