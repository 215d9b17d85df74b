using System.Globalization;
using System.Text;

namespace Orvalis.Search;

/// <summary>The forms in which searches compare texts.</summary>
public static class SearchText
{
    private static readonly Dictionary<string, (string Accented, string Plain)> PlainLetters = new()
    {
        ["es"] = ("áéíñóúü", "aeinouu"),
        ["fr"] = ("àâçéèêëïîôùûüÿ", "aaceeeeiiouuuy"),
        ["it"] = ("àéèìóòù", "aeeioou"),
    };

    /// <summary>The alphabetical order of the current language.</summary>
    public static StringComparer Order => OrderOf(LocalizationManager.Language);

    public static StringComparer OrderOf(string language) =>
        StringComparer.Create(CultureInfo.GetCultureInfo(language), ignoreCase: false);

    /// <summary>In lower case and as it is typed: "coeur" for "cœur", with the plain apostrophe, without soft hyphens.</summary>
    public static string Lower(string text) => Ascii.IsValid(text) ? text.ToLowerInvariant() : text.ToLowerInvariant()
        .Replace("œ", "oe").Replace("æ", "ae").Replace("\u00AD", "").Replace('\u2019', '\'').Replace('\u2018', '\'');

    /// <summary>As <see cref="Lower"/>, without leading notes in brackets and without the language's accents.</summary>
    public static string Fold(string text, string language)
    {
        text = Bare(text);
        if (language == Languages.German)
        {
            return text.Replace("ä", "ae").Replace("ö", "oe").Replace("ß", "ss").Replace("ü", "ue");
        }

        return PlainLetters.TryGetValue(language, out var letters) ? Swap(text, letters.Accented, letters.Plain) : text;
    }

    /// <summary>German as those type it who leave the dots off; none in other languages.</summary>
    public static string? FoldShort(string text, string language) =>
        language == Languages.German ? Swap(Bare(text), "äößü", "aosu") : null;

    /// <summary>-1 when the text is absent or does not hold the term.</summary>
    public static int PositionOf(string term, string? text) => text?.IndexOf(term, StringComparison.Ordinal) ?? -1;

    /// <summary>One of three ranks by how a text holds the term, or 0.</summary>
    public static int Rank(string term, string? text, int whole, int beginning, int inside) => PositionOf(term, text) switch
    {
        < 0 => 0,
        0 => text!.Length == term.Length ? whole : beginning,
        _ => inside,
    };

    private static string Bare(string text) => WithoutNote(WithoutNote(Lower(text), '[', ']'), '(', ')').Trim();

    private static string WithoutNote(string text, char open, char close) =>
        text.StartsWith(open) ? text[(text.IndexOf(close) + 1)..].Trim() : text;

    private static string Swap(string text, string letters, string replacements)
    {
        for (int i = 0; i < letters.Length; i++)
        {
            text = text.Replace(letters[i], replacements[i]);
        }

        return text;
    }
}
