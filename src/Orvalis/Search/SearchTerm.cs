namespace Orvalis.Search;

/// <summary>
/// What someone looks for. Its words may stand in any order, be abbreviated, and be singular or plural: "biceps long head" finds
/// "Long head of biceps", "Mm. interossei" finds "Musculi interossei", and "menisci" finds "Medial meniscus".
/// </summary>
public sealed class SearchTerm
{
    private readonly SearchWord[] words;
    private readonly SearchWord[] wordsInAnyOrder;
    private readonly string language;

    // What every text that holds the term in one piece has in it. Thousands lack it, which one look then tells.
    private readonly string root;
    private readonly string lineRoot;

    /// <param name="text">In the form of the texts that it is compared with.</param>
    /// <param name="language">The current one when absent.</param>
    public SearchTerm(string text, string? language = null)
    {
        this.language = language ??= LocalizationManager.Language;
        Text = root = text = SmallWords.WithoutArticle(text, language);
        string[] typed = text.Split([' ', ',', '/'], StringSplitOptions.RemoveEmptyEntries);
        words = Array.ConvertAll(typed, word => new SearchWord(word, language));
        wordsInAnyOrder = SmallWords.LeaveOut(typed, language) is var rest && rest == typed
            ? words
            : Array.ConvertAll(rest, word => new SearchWord(word, language));
        if (words is not [{ IsAbbreviated: true }] && Array.Find(words, word => word.Varies) is { } variable)
        {
            root = text[..(text.IndexOf(variable.Letters, StringComparison.Ordinal) + variable.Root.Length)];
        }

        lineRoot = "\n" + root;
        Core = wordsInAnyOrder.MaxBy(word => word.Root.Length)?.Root ?? text;
    }

    public string Text { get; }

    public bool HasSeveralWords => words.Length > 1;

    /// <summary>What every text that holds the term has in it, however its words stand there.</summary>
    public string Core { get; }

    /// <summary>
    /// One of three ranks by how a text holds the term, or 0. Words that stand apart count as inside, unless the text has no others:
    /// "left kidney" is all of "kidney, left".
    /// </summary>
    public int Rank(string? other, int whole, int beginning, int inside)
    {
        if (other is null)
        {
            return 0;
        }

        (int at, int end) = Find(other);
        return at switch
        {
            < 0 => words.Length == 1 || !HoldsAllWords(other) ? 0 : IsInOtherOrder(other) ? whole : inside,
            0 => end == other.Length ? whole : beginning,
            _ => inside,
        };
    }

    /// <summary>One of two ranks by whether one of the lines is the term or begins with it, or 0.</summary>
    /// <param name="lines">Each between line breaks. What stands before the first break does not count.</param>
    public int RankLines(string lines, int whole, int beginning)
    {
        int best = 0;
        int at = lines.IndexOf(lineRoot, StringComparison.Ordinal);
        while (at >= 0)
        {
            int start = at + 1;
            int end = string.CompareOrdinal(lines, start, Text, 0, Text.Length) == 0 ? start + Text.Length : -1;
            if (root.Length < Text.Length && (end < 0 || lines[end] != '\n'))
            {
                end = Math.Max(end, EndOfWords(lines, start));
            }

            if (end >= 0 && lines[end] == '\n')
            {
                return whole;
            }

            best = end >= 0 ? beginning : best;
            at = lines.IndexOf(lineRoot, start, StringComparison.Ordinal);
        }

        return best;
    }

    /// <summary>Where a text holds the term in one piece. -1 when it is absent or does not.</summary>
    public int PositionIn(string? other) => other is null ? -1 : Find(other).At;

    private (int At, int End) Find(string other)
    {
        int at = other.IndexOf(root, StringComparison.Ordinal);
        while (at >= 0 && root.Length < Text.Length)
        {
            int end = string.CompareOrdinal(other, at, Text, 0, Text.Length) == 0 ? at + Text.Length : EndOfWords(other, at);
            if (end >= 0)
            {
                return (at, end);
            }

            at = other.IndexOf(root, at + 1, StringComparison.Ordinal);
        }

        return (at, at + Text.Length);
    }

    // -1 unless the words stand there one after the other.
    private int EndOfWords(string other, int at)
    {
        for (int i = 0; i < words.Length && at >= 0; i++)
        {
            at = words[i].EndIn(other, i > 0 && at < other.Length && other[at] == ' ' ? at + 1 : at);
        }

        return at;
    }

    // Apart from Rank, which is asked about thousands of texts for each letter and would make an object for this lambda every time.
    private bool HoldsAllWords(string other) => Array.TrueForAll(wordsInAnyOrder, word => word.IsIn(other));

    // Of what follows a comma only the last word counts, as in "rein, côté gauche".
    private bool IsInOtherOrder(string other)
    {
        string[] parts = other.Split(',');
        string[] its =
        [
            .. SmallWords.LeaveOut(parts[0].Split(' '), language), .. parts.Skip(1).Select(part => part[(part.LastIndexOf(' ') + 1)..]),
        ];
        return its.Length == wordsInAnyOrder.Length
            && Array.TrueForAll(wordsInAnyOrder, word => Array.Exists(its, each => word.EndIn(each, 0) == each.Length));
    }
}
