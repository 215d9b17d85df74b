namespace Orvalis.Search;

/// <summary>
/// What someone looks for. Its words may stand in any order and be abbreviated: "biceps long head" finds "Long head of biceps",
/// and "Mm. interossei" finds "Musculi interossei".
/// </summary>
/// <param name="text">In the form of the texts that it is compared with.</param>
public sealed class SearchTerm(string text)
{
    private readonly Word[] words =
        Array.ConvertAll(text.Split([' ', ',', '/'], StringSplitOptions.RemoveEmptyEntries), Word.Read);

    public string Text => text;

    /// <summary>One of three ranks by how a text holds the term, or 0. Words that stand apart count as inside.</summary>
    public int Rank(string? other, int whole, int beginning, int inside) => SearchText.PositionOf(text, other) switch
    {
        < 0 => other is not null && words.Length > 1 && HoldsAllWords(other) ? inside : 0,
        0 => other!.Length == text.Length ? whole : beginning,
        _ => inside,
    };

    // Apart from Rank, which is asked about thousands of texts for each letter and would make an object for this lambda every time.
    private bool HoldsAllWords(string other) => Array.TrueForAll(words, word => word.IsIn(other));

    private sealed record Word(string Letters, bool MustBeginWord)
    {
        public static Word Read(string typed)
        {
            string letters = typed.TrimEnd('.');
            bool isAbbreviated = letters.Length is > 0 && letters.Length < typed.Length;

            // "Mm." and "Ligg." mean several.
            letters = isAbbreviated && letters is [.., var last, var doubled] && last == doubled ? letters[..^1] : letters;

            // While a word is being typed, its first letter alone would be found anywhere.
            return new Word(letters, isAbbreviated || letters.Length == 1);
        }

        public bool IsIn(string text)
        {
            int at = text.IndexOf(Letters, StringComparison.Ordinal);
            while (MustBeginWord && at > 0 && char.IsLetterOrDigit(text[at - 1]))
            {
                at = text.IndexOf(Letters, at + 1, StringComparison.Ordinal);
            }

            return at >= 0;
        }
    }
}
