using System.Text.RegularExpressions;
using static Orvalis.Content.JapaneseCharacterType;

namespace Orvalis.Content;

/// <summary>
/// Puts hard breaks into Chinese or Japanese text where the layout would break it against their rules. The layout does not know a
/// text's language, so it has a list of its own, the same for all: "一" must not begin a line in Chinese, but may in Japanese.
/// </summary>
/// <param name="findLineStarts">The index of the first character of each line, from the layout that will draw the text.</param>
internal sealed partial class LineBreaker(string text, Func<string, IReadOnlyList<int>> findLineStarts)
{
    private string text = text;
    private IReadOnlyList<int> starts = findLineStarts(text);

    public string BreakChinese() => BreakEachLine(BreakChineseLine);

    public string BreakJapanese() => BreakEachLine(BreakJapaneseLine);

    [GeneratedRegex("</?[a-z]+(=[^<>]*)?>")]
    private static partial Regex Markup();

    private static bool Is(char character, JapaneseCharacterType type) => (BreakCharacters.TypeOf(character) & type) != None;

    /// <param name="breakLine">Answers whether the same line has to be examined again.</param>
    private string BreakEachLine(Func<int, bool> breakLine)
    {
        // A line is changed at its start and at its end at most; the count also ends a layout that never settles.
        int changesLeft = 2 * text.Length;
        for (int line = 0; line < starts.Count; line++)
        {
            while (line < starts.Count && changesLeft > 0 && breakLine(line))
            {
                changesLeft--;
            }
        }

        return text;
    }

    private bool BreakChineseLine(int line)
    {
        (int start, int end) = Extent(line);
        if (start >= end)
        {
            return false;
        }

        if (line > 0 && text[start - 1] != '\n' && BreakCharacters.ChineseNotAtStart.Contains(text[start]))
        {
            int before = starts[line - 1];
            if (InsertBreak(BackOver(start, before, BreakCharacters.ChineseNotAtStart.Contains) - 1, before))
            {
                return true;
            }
        }

        int openers = BackOver(end, start, BreakCharacters.ChineseNotAtEnd.Contains);
        return line < starts.Count - 1 && openers < end && InsertBreak(openers, start);
    }

    private bool BreakJapaneseLine(int line)
    {
        (int start, int end) = Extent(line);
        if (start >= end || text[end - 1] == '\n')
        {
            return false;
        }

        int split = BackOverWord(BackOverPunctuation(end, start), start);
        if (split == end)
        {
            return false;
        }

        if (split > start)
        {
            return Split(split, start);
        }

        // The word fills the whole line and has to be cut, but not where punctuation forbids it.
        Split(BackOverPunctuation(end - 1, start), start);
        return false;
    }

    /// <summary>Moves a break back until no forbidden character starts the next line or ends this one.</summary>
    private int BackOverPunctuation(int split, int lineStart)
    {
        while (split > lineStart && split < text.Length && Is(text[split], NotAllowedAtStart))
        {
            split--;
        }

        return BackOver(split, lineStart, character => Is(character, NotAllowedAtEnd));
    }

    /// <summary>Moves a break inside a run of kana to before the run, and before the word or bracket in front of it.</summary>
    private int BackOverWord(int split, int lineStart)
    {
        if (split <= lineStart || split >= text.Length)
        {
            return split;
        }

        JapaneseCharacterType kana = BreakCharacters.TypeOf(text[split - 1]) & (Hiragana | Katakana);
        if (!Is(text[split], kana))
        {
            return split;
        }

        split = BackOver(split, lineStart, character => Is(character, kana));
        return split > lineStart && BreakCharacters.TypeOf(text[split - 1]) == None
            ? BackOver(split, lineStart, character => BreakCharacters.TypeOf(character) == None)
            : BackOver(split, lineStart, character => Is(character, NotAllowedAtEnd));
    }

    private int BackOver(int position, int lineStart, Func<char, bool> matches)
    {
        while (position > lineStart && matches(text[position - 1]))
        {
            position--;
        }

        return position;
    }

    private (int Start, int End) Extent(int line) =>
        (starts[line], line + 1 < starts.Count ? Math.Min(starts[line + 1], text.Length) : text.Length);

    private bool InsertBreak(int position, int lineStart)
    {
        position = KeepWhole(position);
        return position > lineStart && Replace(text.Insert(position, "\n"));
    }

    private bool Split(int position, int lineStart)
    {
        position = KeepWhole(position);
        return position > lineStart && Replace($"{text[..position].Trim()}\n{text[position..].Trim()}");
    }

    /// <summary>A break inside a style tag, or between the halves of one character, would show as garbage.</summary>
    private int KeepWhole(int position)
    {
        foreach (Match tag in Markup().Matches(text).Reverse())
        {
            if (position > tag.Index && position < tag.Index + tag.Length)
            {
                position = tag.Index - 1;
            }
        }

        return position > 0 && char.IsLowSurrogate(text[position]) ? position - 1 : position;
    }

    private bool Replace(string changed)
    {
        if (changed == text)
        {
            return false;
        }

        text = changed;
        starts = findLineStarts(text);
        return true;
    }
}
