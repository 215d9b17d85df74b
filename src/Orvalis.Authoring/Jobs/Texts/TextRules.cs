using System.Text.RegularExpressions;

namespace Orvalis.Authoring;

/// <summary>The rules by which stored texts are repaired.</summary>
public static partial class TextRules
{
    private static readonly Dictionary<string, string> LatinAbbreviations = new[]
    {
        ("Aa.", "Arteriae"), ("A.", "Arteria"), ("Ligg.", "Ligamenta"), ("Lig.", "Ligamentum"), ("Mm.", "Musculi"),
        ("M.", "Musculus"), ("Nn.", "Nervi"), ("N.", "Nervus"), ("Nll.", "Nodi lymphoidei"), ("Nl.", "Nodus lymphoideus"),
        ("Proc.", "Processus"), ("Rr.", "Rami"), ("R.", "Ramus"), ("Vv.", "Venae"), ("V.", "Vena"),
    }.SelectMany(row => new[] { row, (row.Item1.ToLowerInvariant(), row.Item2.ToLowerInvariant()) })
        .Append(("Gl.", "Glandula")).ToDictionary();

    public static IReadOnlyDictionary<string, string> JapaneseCharacters { get; } = AsianCharacters(comma: "、", hyphen: "～");

    public static IReadOnlyDictionary<string, string> ChineseCharacters { get; } = AsianCharacters(comma: "，", hyphen: "—");

    /// <summary>Cuts "3. " or "1.2." off the front. "Vol. 2", "1st rib" and "1.5 mm" are no numbering.</summary>
    public static string WithoutNumbering(string name) => Numbering().Replace(name, "");

    /// <summary>Only whole words: "transv." does not end in a vein.</summary>
    public static string WithoutLatinAbbreviations(string name) =>
        WordWithStop().Replace(name, word => LatinAbbreviations.GetValueOrDefault(word.Value, word.Value));

    /// <summary>Replaces characters, except within the markers and tags that the application acts on.</summary>
    public static string WithCharacters(string text, IReadOnlyDictionary<string, string> replacements) =>
        MarkerOrAscii().Replace(text, found => replacements.GetValueOrDefault(found.Value, found.Value));

    /// <summary>
    /// In double quotes, escaped as little as JSON allows: the library's writer also escapes wide blanks and emoji.
    /// </summary>
    public static string Quoted(string text) => '"' + text.Replace(@"\", @"\\").Replace("\"", "\\\"").Replace("\b", @"\b")
        .Replace("\t", @"\t").Replace("\n", @"\n").Replace("\f", @"\f").Replace("\r", @"\r") + '"';

    private static Dictionary<string, string> AsianCharacters(string comma, string hyphen)
    {
        const int ToFullWidth = '！' - '!';
        return new("?:;[]!()1234567890".ToDictionary(narrow => $"{narrow}", narrow => $"{(char)(narrow + ToFullWidth)}"))
        {
            [","] = comma,
            ["."] = "。",
            ["-"] = hyphen,
            [" "] = "",
        };
    }

    [GeneratedRegex(@"^(?>(\d+\.)+)(?!\d)[ \u00A0]?")]
    private static partial Regex Numbering();

    [GeneratedRegex(@"\p{L}+\.")]
    private static partial Regex WordWithStop();

    [GeneratedRegex(@"\[([Bb]r|hyphenbr|variable|name|x/y|APP_TITLE|Object name|XXXX\.XX\.XX|title of (view|tour))\]"
        + "|<(size|color)=[^<>]*>|[ -~]")]
    private static partial Regex MarkerOrAscii();
}
