/*
 * Takes the tags out of a source text in one pass and keeps, for each character left, its style
 * and source index. The constructor hands each tag it matches to Obey, which changes the open
 * sizes, colours and bold and italic depths; characters after it take their style from that state.
 * ShapedText shapes the result and translates indices through it.
 */
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Stage.Canvas;

/// <summary>How one character of a text is set.</summary>
/// <param name="Color">None for the colour of the graphic.</param>
public readonly record struct CharacterStyle(float Size, bool Bold, bool Italic, Color? Color);

/// <summary>
/// A text with its tags taken out: the characters that show, the style of each, and where it stood in the source.
/// </summary>
internal sealed partial class StyledText
{
    private const float LargestSize = 1000;

    private readonly Stack<float> sizes = [];
    private readonly Stack<Color?> colors = [];
    /// <summary>
    /// A depth, not a flag: in "&lt;b&gt;&lt;b&gt;x&lt;/b&gt;y&lt;/b&gt;", y is still bold.
    /// </summary>
    private int bold;
    private int italic;

    public StyledText(string source, float size, bool readsTags, IReadOnlyList<CharacterStyle>? given)
    {
        var plain = new StringBuilder(source.Length);
        (SourceIndices, Styles) = (new(source.Length), new(source.Length));
        sizes.Push(size);
        colors.Push(null);
        for (int i = 0; i < source.Length; i++)
        {
            // A tag that Obey turns down, such as "<size=0>", stays in the text as plain
            // characters.
            if (readsTags && source[i] == '<' && Tag().Match(source, i) is { Success: true } tag && Obey(tag))
            {
                i += tag.Length - 1;
                continue;
            }

            plain.Append(source[i]);
            SourceIndices.Add(i);
            // Given styles go by source index; past their end, the open tags decide.
            Styles.Add(i < given?.Count ? given[i] : new CharacterStyle(sizes.Peek(), bold > 0, italic > 0, colors.Peek()));
        }

        Plain = plain.ToString();
    }

    public string Plain { get; }

    /// <summary>
    /// Strictly rising, which the binary search in ShapedText.FromSource relies on.
    /// </summary>
    public List<int> SourceIndices { get; }

    public List<CharacterStyle> Styles { get; }

    /// <summary>
    /// \G holds the match to the index asked for; otherwise a tag further on would be found and the
    /// wrong characters skipped.
    /// </summary>
    [GeneratedRegex("""\G<(/?)(b|i|size|color)(?:=(['"]?)([#.0-9a-fA-F]+)\3)?>""")]
    private static partial Regex Tag();

    private static void Close<T>(Stack<T> values)
    {
        // The constructor's own entry stays at the bottom, so a surplus closing tag cannot make
        // Peek throw.
        if (values.Count > 1)
        {
            values.Pop();
        }
    }

    private bool Obey(Match tag)
    {
        bool closes = tag.Groups[1].Length > 0;
        string value = tag.Groups[4].Value;
        switch (tag.Groups[2].Value)
        {
            case "b" when value == "":
                // Stops at zero, or a stray "</b>" would cancel the next "<b>".
                bold = Math.Max(0, bold + (closes ? -1 : 1));
                return true;
            case "i" when value == "":
                italic = Math.Max(0, italic + (closes ? -1 : 1));
                return true;
            case "size" when closes:
                Close(sizes);
                return true;
            case "size" when float.TryParse(value, CultureInfo.InvariantCulture, out float size) && size > 0:
                sizes.Push(MathF.Min(size, LargestSize));
                return true;
            case "color" when closes:
                Close(colors);
                return true;
            case "color" when Color.TryParse(value, out Color color):
                colors.Push(color);
                return true;
            default:
                return false;
        }
    }
}
