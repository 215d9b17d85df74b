using System.Text;
using System.Text.RegularExpressions;

namespace Orvalis.ContentKit.Speech;

/// <summary>Turns what is written into what the voice is to say.</summary>
public static partial class SpokenText
{
    private static readonly string[] Numerals = ["I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X", "XI", "XII"];

    /// <summary>Without what stands in brackets, and in lower case: the voice takes "Ala" for Alabama.</summary>
    public static string Of(string written)
    {
        string text = Brackets().Replace(written.Replace("\u00AD", ""), "").Replace('’', '\'').Replace("+", " and ");
        text = Numeral().Replace(text, found =>
            $"{found.Groups[1].Value} {Array.IndexOf(Numerals, found.Groups[2].Value) + 1}");
        text = LetterWithNumber().Replace(Range().Replace(text, " to "), " ");
        text =
            string.Concat(text.Normalize(NormalizationForm.FormD).Where(letter => !char.IsBetween(letter, '\u0300', '\u036F')));
        return Unspoken().Replace(text.ToLowerInvariant(), " ").Replace(" ,", ",").Trim();
    }

    /// <summary>Possessives count as their stems, which is how the lexicon has them.</summary>
    public static IEnumerable<string> WordsOf(string spoken) => Word().Matches(spoken).Select(word => word.Value);

    [GeneratedRegex(@"\s*\([^)]*\)")]
    private static partial Regex Brackets();

    /// <summary>Also after the B of a segmental bronchus.</summary>
    [GeneratedRegex(@"\b(B?)(XII|XI|X|IX|VIII|VII|VI|V|IV|III|II|I)\b")]
    private static partial Regex Numeral();

    [GeneratedRegex(@"(?<=\d)[-–](?=[A-Z]?\d)")]
    private static partial Regex Range();

    [GeneratedRegex(@"(?<=[A-Za-z])(?=\d)")]
    private static partial Regex LetterWithNumber();

    [GeneratedRegex(@"[^a-z0-9',.:;]+")]
    private static partial Regex Unspoken();

    [GeneratedRegex(@"(?<!')\b[a-z0-9]+")]
    private static partial Regex Word();
}
