namespace Stage.Canvas;

/// <summary>
/// A text broken into lines for a box: what is drawn, and so also what is measured. Sizes are canvas units and hold at
/// every canvas scale. Points and rectangles count from the upper left corner of the box, y up, so lines lie below zero.
/// </summary>
public sealed class TextLayout
{
    /// <summary>How far below the middle of its line the baseline lies, in font sizes.</summary>
    private const float BaselineDrop = 0.385f;

    private const float ShrinkStep = 0.5f;

    private static readonly RecentCache<(string, TextSettings), TextLayout> recent =
        new(500, key => ShapedText.WeightOf(key.Item1));

    private readonly List<LineSpan> spans;
    private readonly TextLine[] lines;

    private TextLayout(string source, TextSettings settings)
    {
        Source = source;
        Settings = settings;
        Shaped = ShapedText.Of(source, settings.Font, settings.Size, settings.RichText, settings.Styles);
        LineWrapper wrapper = Wrap();
        IsCut = settings.Overflow != TextOverflow.Overflow && wrapper.Cut(settings.Overflow != TextOverflow.Truncate);
        spans = wrapper.Lines;
        Scale = wrapper.Scale;
        Width = spans.Max(span => span.WidthIn(Shaped)) * Scale;
        Height = spans.Sum(wrapper.HeightOf) * Scale;
        lines = PlaceLines(wrapper);
    }

    public string Source { get; }

    public TextSettings Settings { get; }

    /// <summary>Of the widest line.</summary>
    public float Width { get; }

    public float Height { get; }

    /// <summary>The size after shrinking.</summary>
    public float FontSize => Settings.Size * Scale;

    /// <summary>Whether some of the text was left out.</summary>
    public bool IsCut { get; }

    /// <summary>Never empty: an empty text has one line, and so has the place after a last line break.</summary>
    public IReadOnlyList<TextLine> Lines => lines;

    /// <summary>For each line, the index in <see cref="Source"/> at which it begins.</summary>
    public IReadOnlyList<int> LineStarts => field ??= Array.ConvertAll(lines, line => line.Start);

    internal ShapedText Shaped { get; }

    internal float Scale { get; }

    internal IReadOnlyList<LineSpan> Spans => spans;

    /// <summary>Needs no scene object and no layout pass. Asking again for the same is cheap.</summary>
    public static TextLayout Of(string text, TextSettings settings) =>
        recent.Get((text, settings), key => new TextLayout(key.Item1, key.Item2));

    /// <summary>The line that the caret stands in. At a wrap, that is the later one.</summary>
    public int LineOf(int index)
    {
        int shown = Shaped.FromSource(index);
        return Math.Max(0, spans.FindLastIndex(span => span.Start <= shown));
    }

    /// <summary>The caret in front of a source index: as high as its line, without width.</summary>
    public Rect CaretAt(int index)
    {
        int line = LineOf(index);
        return new Rect(XOf(line, Shaped.FromSource(index)), -lines[line].Top - lines[line].Height, 0, lines[line].Height);
    }

    /// <summary>The source index whose caret is nearest; never one inside a tag or between a letter and its accent.</summary>
    public int IndexAt(Vector2 point)
    {
        int line = Math.Max(0, Array.FindLastIndex(lines, candidate => candidate.Top <= -point.Y));
        LineSpan span = spans[line];
        int best = span.Start;
        for (int i = span.Start + 1; i <= (span.IsWrapped ? span.End - 1 : span.End); i++)
        {
            if (Shaped.IsBoundary(i) && point.X > (XOf(line, best) + XOf(line, i)) / 2)
            {
                best = i;
            }
        }

        return Shaped.ToSource(best);
    }

    /// <summary>One rectangle for each line between two source indices, given in either order.</summary>
    public IEnumerable<Rect> RectsBetween(int from, int to)
    {
        (int first, int last) = (Math.Min(from, to), Math.Max(from, to));
        for (int line = LineOf(first), lastLine = LineOf(last); line <= lastLine; line++)
        {
            float left = XOf(line, Shaped.FromSource(first));
            float right = XOf(line, Shaped.FromSource(last));
            if (right > left)
            {
                yield return new Rect(left, -lines[line].Top - lines[line].Height, right - left, lines[line].Height);
            }
        }
    }

    private float XOf(int line, int shown) =>
        lines[line].Left + Shaped.WidthOf(spans[line].Start, Math.Clamp(shown, spans[line].Start, spans[line].End)) * Scale;

    private LineWrapper Wrap()
    {
        var wrapper = new LineWrapper(Shaped, Settings, 1);
        float size = Settings.Size;
        float least = MathF.Max(1, Settings.MinSize);
        while (Settings.Overflow == TextOverflow.Shrink && size > least && !wrapper.Fits)
        {
            size = MathF.Max(least, size - ShrinkStep);
            wrapper = new LineWrapper(Shaped, Settings, size / Settings.Size);
        }

        return wrapper;
    }

    private TextLine[] PlaceLines(LineWrapper wrapper)
    {
        var placed = new TextLine[spans.Count];
        float boxWidth = float.IsFinite(Settings.Width) ? Settings.Width : Width;
        float top = float.IsFinite(Settings.Height) ? (Settings.Height - Height) * Settings.Alignment.Share(Axis.Vertical) : 0;
        for (int i = 0; i < placed.Length; i++)
        {
            LineSpan span = spans[i];
            float width = span.WidthIn(Shaped) * Scale;
            float height = wrapper.HeightOf(span) * Scale;
            float left = (boxWidth - width) * Settings.Alignment.Share(Axis.Horizontal);
            float baseline = top + height / 2 + span.Size * Scale * BaselineDrop;
            placed[i] = new TextLine(Shaped.ToSource(span.Start), Shaped.ToSource(span.End), left, top, width, height, baseline);
            top += height;
        }

        return placed;
    }
}
