using System.Globalization;
using System.Text;

namespace Stage.Widgets;

/// <summary>
/// Finds the places in a text where a caret may stand: between whole characters as a reader sees them, and words.
/// </summary>
public static class TextBoundaries
{
    private enum Kind
    {
        Space,
        Word,
        Ideograph,
        Hiragana,
        Katakana,
        Other,
    }

    public static int Next(string text, int index) =>
        index >= text.Length ? text.Length : index + StringInfo.GetNextTextElementLength(text, index);

    public static int Previous(string text, int index) => Snap(text, index - 1);

    /// <summary>The boundary at or before an index, which may lie anywhere.</summary>
    public static int Snap(string text, int index)
    {
        if (index <= 0 || index >= text.Length)
        {
            return Math.Clamp(index, 0, text.Length);
        }

        // Characters can only be told apart reading forwards; a line break is a safe place to start.
        int boundary = text.LastIndexOf('\n', index - 1) + 1;
        for (int next = Next(text, boundary); next <= index; next = Next(text, next))
        {
            boundary = next;
        }

        return boundary;
    }

    public static int Count(string text) => new StringInfo(text).LengthInTextElements;

    /// <summary>The end of the word at or after the index.</summary>
    public static int NextWord(string text, int index)
    {
        int start = SkipForwards(text, index, Kind.Space);
        return start < text.Length ? SkipForwards(text, start, KindAt(text, start)) : start;
    }

    /// <summary>The start of the word before the index.</summary>
    public static int PreviousWord(string text, int index)
    {
        int end = SkipBackwards(text, index, Kind.Space);
        return end > 0 ? SkipBackwards(text, end, KindAt(text, Previous(text, end))) : 0;
    }

    /// <summary>The word, or the run of blanks or signs, that a double click at the index means.</summary>
    public static (int Start, int End) WordAt(string text, int index)
    {
        if (text.Length == 0)
        {
            return (0, 0);
        }

        int inside = Snap(text, Math.Min(index, text.Length - 1));
        Kind kind = KindAt(text, inside);
        return (SkipBackwards(text, inside, kind), SkipForwards(text, inside, kind));
    }

    /// <summary>From the line break before the index to the one after it.</summary>
    public static (int Start, int End) ParagraphAt(string text, int index)
    {
        int end = text.IndexOf('\n', index);
        return (index == 0 ? 0 : text.LastIndexOf('\n', index - 1) + 1, end < 0 ? text.Length : end);
    }

    private static int SkipForwards(string text, int index, Kind kind)
    {
        while (index < text.Length && KindAt(text, index) == kind)
        {
            index = Next(text, index);
        }

        return index;
    }

    private static int SkipBackwards(string text, int index, Kind kind)
    {
        while (index > 0 && KindAt(text, Previous(text, index)) == kind)
        {
            index = Previous(text, index);
        }

        return index;
    }

    // Japanese and Chinese have no blanks; a change of script is the best hint at a word that needs no dictionary.
    private static Kind KindAt(string text, int index)
    {
        Rune.TryGetRuneAt(text, index, out Rune rune);
        return rune.Value switch
        {
            >= 0x3040 and <= 0x309F => Kind.Hiragana,
            >= 0x30A0 and <= 0x30FF => Kind.Katakana,
            (>= 0x3400 and <= 0x9FFF) or (>= 0x20000 and <= 0x3FFFF) => Kind.Ideograph,
            _ when Rune.IsWhiteSpace(rune) => Kind.Space,
            _ when Rune.IsLetterOrDigit(rune) || rune.Value == '_' => Kind.Word,
            _ => Kind.Other,
        };
    }
}
