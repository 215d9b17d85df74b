using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Orvalis.Search;

/// <summary>The forms in which searches compare texts.</summary>
public static partial class SearchText
{
    // Input methods write many characters in another form than anatomists do: 靱帯 is typed as 靭帯.
    private const string Printed = "’‘靱頸臀腟鉤囊頰彎拇‐‑–—〜~";
    private const string Typed = "''靭頚殿膣鈎嚢頬弯母------";

    private static readonly Dictionary<string, (string Accented, string Plain)> PlainLetters = new()
    {
        ["es"] = ("áéíñóúü", "aeinouu"),
        ["fr"] = ("àâçéèêëïîôùûüÿ", "aaceeeeiiouuuy"),
        ["it"] = ("àéèìóòù", "aeeioou"),
    };

    /// <summary>The alphabetical order of the current language.</summary>
    public static StringComparer Order => OrderOf(LocalizationManager.Language);

    public static StringComparer OrderOf(string language) => AlphabetOf(language).GetStringComparer(CompareOptions.None);

    public static CompareInfo AlphabetOf(string language) => CultureInfo.GetCultureInfo(language).CompareInfo;

    /// <summary>In the current language, as in <see cref="Plain(string, string)"/>.</summary>
    public static string Plain(string text) => Plain(text, LocalizationManager.Language);

    /// <summary>
    /// In lower case and as people type it: "coeur" for "cœur", "c2c3" for "C2–C3", and without the language's accents.
    /// </summary>
    public static string Plain(string text, string language)
    {
        text = Lower(text);
        if (language == Languages.German)
        {
            return text.Replace("ä", "ae").Replace("ö", "oe").Replace("ß", "ss").Replace("ü", "ue");
        }

        if (language == Languages.Chinese)
        {
            text = LeftOrRight().Replace(ChineseCharacters.Simplify(text), "");
        }

        text = language == Languages.English ? American(text) : text;

        // Anatomists write 手筋 and 手肌, others 手の筋肉 and 手的肌肉.
        return PlainLetters.TryGetValue(language, out var letters)
            ? Swap(text, letters.Accented, letters.Plain)
            : OfBetweenWords().Replace(text.Replace("筋肉", "筋").Replace("肌肉", "肌"), "");
    }

    // "coeliac", "oedema", "haemorrhoids", "tumour" and "fibre" are written here as in America.
    private static string American(string text)
    {
        text = text.Contains("ae") || text.Contains("oe") ? BritishVowels().Replace(text, "e") : text;
        return text.Replace("mour", "mor").Replace("fibre", "fiber").Replace("centre", "center");
    }

    /// <summary>As <see cref="Plain(string, string)"/>, without leading notes in brackets.</summary>
    public static string Fold(string text, string language) => Plain(WithoutNotes(text), language);

    /// <summary>German as those type it who leave the dots off; none in other languages.</summary>
    public static string? FoldShort(string text, string language) =>
        language == Languages.German ? Swap(Lower(WithoutNotes(text)), "äößü", "aosu") : null;

    /// <summary>The further words for a piece of content, which its record joins by "|".</summary>
    public static string[] WordsIn(string? joined) =>
        (joined ?? "").Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    /// <summary>-1 when the text is absent or does not hold the term.</summary>
    public static int PositionOf(string term, string? text) => text?.IndexOf(term, StringComparison.Ordinal) ?? -1;

    private static string Lower(string text) => Ascii.IsValid(text)
        ? text.ToLowerInvariant().Replace("-", "")
        : Swap(text.Normalize(NormalizationForm.FormKC).ToLowerInvariant(), Printed, Typed)
            .Replace("-", "").Replace("\u00AD", "").Replace("œ", "oe").Replace("æ", "ae");

    private static string WithoutNotes(string text) => WithoutNote(WithoutNote(text, '[', ']'), '(', ')').Trim();

    private static string WithoutNote(string text, char open, char close) =>
        text.StartsWith(open) ? text[(text.IndexOf(close) + 1)..].Trim() : text;

    // Not the "oe" of a toe, nor the endings of Latin.
    [GeneratedRegex(@"(?<=\b[cf]?)oe(?=[a-z]{2})|(?<=rrh)oe|(?<=\b(?:h|an|f|c|p|gyn))ae(?=[cdmst])|\bae(?=tio)")]
    private static partial Regex BritishVowels();

    // Beside kana, の is a part of a word.
    [GeneratedRegex(@"(?<=\P{IsHiragana})の(?!\p{IsHiragana})|(?<=.)的")]
    private static partial Regex OfBetweenWords();

    // 左侧肾 is typed as 左肾 and 左边的肾.
    [GeneratedRegex("(?<=[左右])[侧边]")]
    private static partial Regex LeftOrRight();

    private static string Swap(string text, string letters, string replacements)
    {
        for (int i = 0; i < letters.Length; i++)
        {
            text = text.Replace(letters[i], replacements[i]);
        }

        return text;
    }
}
