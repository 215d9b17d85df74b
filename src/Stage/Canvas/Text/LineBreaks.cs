namespace Stage.Canvas;

/// <summary>Where a line may end: between Latin words, and almost anywhere in Japanese and Chinese.</summary>
internal static class LineBreaks
{
    public const char SoftHyphen = '\u00AD';
    public const char WideColon = '：';
    private const char ZeroWidthSpace = '\u200B';
    private const char FirstHiragana = '\u3041', LastHiragana = '\u309F';

    private const string Closing = ")]}!?,.:;»、。，．：；！？）］｝〕〉》」』】〙〗〟｠｡｣､";
    private const string Clinging = "’”%％‰℃°′″…‥・･·ー〜～゠‐–—々〻ゝゞヽヾ゛゜ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ";
    private const string VerbStemEnds = "きぎしちびみりえけげめれ", JoinedVerbs = "出込上下合付返取";
    private const string Opening = "([{«‘“（［｛〔〈《「『【〘〖〝｟｢$¥￥＄￡";

    public static bool IsEastern(int codePoint) => codePoint
        is (>= 0x2E80 and <= 0x9FFF) or (>= 0xF900 and <= 0xFAFF) or (>= 0xFF00 and <= 0xFFEF) or (>= 0x20000 and <= 0x3FFFF);

    /// <summary>Blanks may hang over the end of a line.</summary>
    public static bool IsBlank(char character) => character is ' ' or '\t' or '\r' or '\u3000' or ZeroWidthSpace;

    public static bool IsAllowedBefore(string text, int index)
    {
        char before = text[index - 1];
        char after = text[index];
        if (IsBlank(after) || IsNoBreak(before) || IsNoBreak(after))
        {
            return false;
        }

        // French sets a blank inside its quotation marks and before "?", "!", ":" and ";".
        if (IsBlank(before))
        {
            return !Closing.Contains(after) && (index < 2 || text[index - 2] != '«') && !IsNumbered(text, index);
        }

        if (Closing.Contains(after) || Clinging.Contains(after) || Opening.Contains(before))
        {
            return false;
        }

        if (before is '-' or '‐' or '–' or '—' or '/' or SoftHyphen)
        {
            return index >= 2 && !IsBlank(text[index - 2]) && char.IsLetter(after);
        }

        return IsEastern(before) || IsEastern(after) || char.IsLowSurrogate(before) || char.IsHighSurrogate(after);
    }

    public static bool HasHiragana(ReadOnlySpan<char> text) => text.ContainsAnyInRange(FirstHiragana, LastHiragana);

    /// <summary>1 for an opening bracket, -1 for a closing one.</summary>
    public static int BracketStep(char character) => character switch
    {
        '（' or '「' or '『' or '(' => 1,
        '）' or '」' or '』' or ')' => -1,
        _ => 0,
    };

    /// <summary>
    /// Whether a reader pauses here: after a colon; in Japanese also after a comma or blank, or where the particle or ending of
    /// a word in kana gives way to the next word. "お" and "ご" belong to the word that they honour, and two verbs such as
    /// "送り出す" make one word.
    /// </summary>
    public static bool IsPhraseStart(string text, int index, bool isJapanese)
    {
        char before = text[index - 1], after = text[index];
        bool joinsVerbs = VerbStemEnds.Contains(before) && JoinedVerbs.Contains(after);
        bool endsWord = before == 'を'
            || (IsHiragana(before) && !IsHiragana(after) && before is not ('お' or 'ご') && !joinsVerbs);
        bool followsBlank = IsBlank(before) && index > 1 && !char.IsAsciiLetterOrDigit(text[index - 2]);
        return before == WideColon
            || (isJapanese && (endsWord || followsBlank || Closing.Contains(before) || Opening.Contains(after)));
    }

    private static bool IsHiragana(char character) => character is >= FirstHiragana and <= LastHiragana;

    /// <summary>In "(CN VII)" the number stays with its two letters.</summary>
    private static bool IsNumbered(string text, int index) =>
        index >= 4 && text[index - 4] == '(' && char.IsUpper(text[index - 3]) && char.IsUpper(text[index - 2])
        && char.IsUpper(text[index]);

    private static bool IsNoBreak(char character) => character is '\u00A0' or '\u202F' or '\u2060';
}
