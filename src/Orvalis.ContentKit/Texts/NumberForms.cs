/*
 * Finds a number from one to twelve in a name and returns the name with that number written in
 * other ways. Of takes one of three paths: Japanese and Chinese go to OfHan, a short code such as
 * "BWK 3" is matched whole, and other names are searched for an ordinal word. The result may
 * repeat the name itself; StructureNames.SearchWords, which calls Of, drops such repeats.
 */
using System.Text.RegularExpressions;

namespace Orvalis.ContentKit.Texts;

/// <summary>
/// What people type for a number in a name: for "third rib" also "3rd rib", "rib 3" and "rib III", for "BWK 3" also "BWK3".
/// </summary>
public static partial class NumberForms
{
    /// <summary>
    /// The numeral for a number stands at number - 1 here and in Han, and the word lists of
    /// Ordinals keep the same order and length.
    /// </summary>
    private static readonly string[] Roman = ["I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X", "XI", "XII"];
    private static readonly string[] Han = ["一", "二", "三", "四", "五", "六", "七", "八", "九", "十", "十一", "十二"];

    /// <summary>The words for first to twelfth, by the beginnings that all their forms share, and the other letters of those.</summary>
    private static readonly Dictionary<string, Regex> Ordinals = new()
    {
        ["en"] = Words("first second third fourth fifth sixth seventh eighth ninth tenth eleventh twelfth", ""),
        ["de"] = Words("erste zweite dritte vierte fünfte sechste siebte achte neunte zehnte elfte zwölfte", "[rnsm]?"),
        ["es"] = Words("primer segund tercer cuart quint sext séptim octav noven décim undécim duodécim", "[ao]?"),
        ["fr"] = Words("premi deuxième troisième quatrième cinquième sixième septième huitième neuvième dixième onzième douzième",
            "(?:er|ère)?"),
        ["it"] = Words("prim second terz quart quint sest settim ottav non decim undicesim dodicesim", "[oa]"),
    };

    public static IEnumerable<string> Of(string name, string language)
    {
        if (language is Languages.Japanese or Languages.Chinese)
        {
            return OfHan(name);
        }

        // Only one of groups 2 and 3 matches, and the other is empty, so "BWK3" and "BWK 3" both
        // give "BWK3" and "BWK 3".
        if (Abbreviated().Match(name) is { Success: true } code)
        {
            return [code.Value.Replace(" ", ""), $"{code.Groups[1]} {code.Groups[2]}{code.Groups[3]}"];
        }

        if (Ordinals[language].Match(name) is not { Success: true } word)
        {
            return [];
        }

        // The group that matched tells the number: "third" fills n3.
        int number = Enumerable.Range(1, Roman.Length).First(number => word.Groups["n" + number].Success);
        string inFigures = name.Remove(word.Index, word.Length).Insert(word.Index, Figures(number, word.Value, language));
        string rest = name[(word.Index + word.Length)..].Trim();
        // Only an ordinal at the start with words after it can change places: "third rib" gives
        // "3rd rib", "rib 3", "III rib" and "rib III".
        return word.Index > 0 || rest == ""
            ? [inFigures]
            : [inFigures, $"{rest} {number}", $"{Roman[number - 1]} {rest}", $"{rest} {Roman[number - 1]}"];
    }

    private static IEnumerable<string> OfHan(string name)
    {
        // The longest first: 第十二 begins as 第十 does.
        int number = Enumerable.Range(1, Han.Length).Reverse()
            .FirstOrDefault(number => name.Contains("第" + Han[number - 1]) || name.Contains("第" + number));
        if (number == 0)
        {
            return [];
        }

        // Figures become Han first, so that both spellings give the same forms: 第3肋骨 turns into
        // 第三肋骨, then yields 第3肋骨 and 第III肋骨.
        string inHan = name.Replace("第" + number, "第" + Han[number - 1]);
        return [inHan, .. new[] { $"{number}", Roman[number - 1] }.Select(form => inHan.Replace("第" + Han[number - 1], "第" + form))];
    }

    /// <summary>
    /// The word boundaries keep "décimo" from being found inside "undécimo".
    /// </summary>
    private static Regex Words(string beginnings, string ending) => new(@"\b(?:"
        + string.Join('|', beginnings.Split(' ').Select((word, index) => $"(?<n{index + 1}>{word}{ending})")) + @")\b",
        RegexOptions.IgnoreCase);

    /// <summary>
    /// The gender shows in the ending of the matched word: "tercera" gives "3ª", "première" gives
    /// "1re".
    /// </summary>
    private static string Figures(int number, string word, string language) => language switch
    {
        "en" => number + (number switch { 1 => "st", 2 => "nd", 3 => "rd", _ => "th" }),
        "fr" when number == 1 => word.EndsWith('r') ? "1er" : "1re",
        "fr" => number + "ème",
        "es" or "it" when word.EndsWith('a') => number + "ª",
        "es" => number + "º",
        "it" => number + "°",
        _ => number + ".",
    };

    [GeneratedRegex(@"^([A-Z]{2,})(?: ?(\d+)| ([IVX]+))$")]
    private static partial Regex Abbreviated();
}
