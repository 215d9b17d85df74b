namespace Orvalis.Search;

/// <summary>Knows all words of the names that are searched, and so which one was meant by a word with typing errors.</summary>
/// <param name="words">Each once.</param>
internal sealed class Spelling(IReadOnlyCollection<string> words)
{
    /// <summary>Shorter words are too near to each other to tell which one was meant.</summary>
    private const int ShortestWord = 3;

    /// <summary>From this length on a word may have two errors.</summary>
    private const int LongWord = 5;

    /// <summary>The words that are the fewest errors away: a letter that is missing, one too many or another, or two exchanged.</summary>
    public List<string> Nearest(string typed)
    {
        List<string> nearest = [];
        int fewest = typed.Length < ShortestWord ? 0 : typed.Length < LongWord ? 1 : 2;
        Span<int> rows = stackalloc int[3 * (typed.Length + 1)];
        foreach (string word in typed.Length < ShortestWord ? [] : words)
        {
            if (Math.Abs(word.Length - typed.Length) > fewest || Errors(typed, word, fewest, rows) is var errors && errors > fewest)
            {
                continue;
            }

            if (errors < fewest)
            {
                nearest.Clear();
                fewest = errors;
            }

            nearest.Add(word);
        }

        return nearest;
    }

    /// <returns>More than the most when there are more, whatever their number.</returns>
    private static int Errors(string typed, string word, int most, Span<int> rows)
    {
        int width = typed.Length + 1;
        Span<int> before = rows[..width], above = rows[width..(2 * width)], row = rows[(2 * width)..];
        for (int column = 0; column < width; column++)
        {
            above[column] = column;
        }

        for (int line = 1; line <= word.Length; line++)
        {
            int least = row[0] = line;
            for (int column = 1; column < width; column++)
            {
                bool isSame = typed[column - 1] == word[line - 1];
                int errors = Math.Min(above[column - 1] + (isSame ? 0 : 1), 1 + Math.Min(above[column], row[column - 1]));
                if (line > 1 && column > 1 && typed[column - 1] == word[line - 2] && typed[column - 2] == word[line - 1])
                {
                    errors = Math.Min(errors, before[column - 2] + 1);
                }

                row[column] = errors;
                least = Math.Min(least, errors);
            }

            if (least > most)
            {
                return least;
            }

            Span<int> free = before;
            before = above;
            above = row;
            row = free;
        }

        return above[^1];
    }
}
