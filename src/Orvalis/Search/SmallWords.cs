namespace Orvalis.Search;

/// <summary>
/// Words that a name need not hold: "cabeza larga del tríceps" finds "tríceps, cabeza larga", and "muscle grand fessier" finds
/// "grand fessier".
/// </summary>
internal static class SmallWords
{
    // Without accents, as all that is searched.
    private static readonly Dictionary<string, string[]> Known = new()
    {
        [Languages.English] = ["of", "the", "in", "to", "for", "and"],
        [Languages.German] = ["der", "die", "das", "des", "dem", "den", "im", "am", "von", "vom", "zum", "zur", "und"],
        ["es"] = ["de", "del", "el", "la", "los", "las", "en", "y", "musculo"],
        ["fr"] = ["de", "du", "des", "le", "la", "les", "l", "d", "et", "a", "au", "aux", "muscle"],
        ["it"] =
        [
            "di", "del", "dello", "della", "dell", "dei", "degli", "delle", "il", "lo", "la", "l", "i", "gli", "le", "e", "muscolo",
        ],
    };

    private static readonly Dictionary<string, string[]> Articles = new()
    {
        [Languages.English] = ["the"],
        [Languages.German] = ["der", "die", "das"],
        ["es"] = ["el", "la", "los", "las"],
        ["fr"] = ["le", "la", "les", "l"],
        ["it"] = ["il", "lo", "la", "l", "i", "gli", "le"],
    };

    /// <summary>All words where none would be left.</summary>
    public static string[] LeaveOut(string[] words, string language)
    {
        if (!Known.TryGetValue(language, out string[]? small))
        {
            return words;
        }

        // French and Italian join some of them to the next word: "l'aorta".
        string[] single = small.Contains("l")
            ? [.. words.SelectMany(word => word.Split('\'', StringSplitOptions.RemoveEmptyEntries))]
            : words;
        string[] rest = Array.FindAll(single, word => !small.Contains(word));
        return rest.Length == 0 || rest.Length == single.Length ? words : rest;
    }

    /// <summary>"l'ulna" and "the ulna" without their article, so that the bone comes before all that is named after it.</summary>
    public static string WithoutArticle(string text, string language)
    {
        int end = text.IndexOfAny([' ', '\'']);
        return end > 0 && end < text.Length - 1 && Articles.TryGetValue(language, out string[]? articles) && articles.Contains(text[..end])
            ? text[(end + 1)..]
            : text;
    }
}
