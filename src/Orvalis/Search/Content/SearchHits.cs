using System.Globalization;

namespace Orvalis.Search;

/// <summary>The hits of one content search: each piece of content once, with all that speaks for it, and their order.</summary>
/// <remarks>
/// It collects and sorts classes. Collections of structs are compiled only when they are first used, and that held up the first
/// letters of a search.
/// </remarks>
/// <param name="query">In lower case.</param>
public sealed class SearchHits(string query, CompareInfo alphabet)
{
    private readonly Dictionary<SearchContent, SearchHit> known = [];
    private readonly List<SearchHit> all = [];

    /// <summary>In the order in which they were found.</summary>
    public IReadOnlyList<SearchHit> All => all;

    /// <returns>Whether this is the first hit on it.</returns>
    public bool Add(SearchContent content, int priority, string word = "")
    {
        if (known.TryGetValue(content, out SearchHit? earlier))
        {
            earlier.Priority |= priority;
            earlier.Word = CompareWordPriority(earlier.Word, word);
            return false;
        }

        var hit = new SearchHit(content) { Priority = priority, Word = word };
        known.Add(content, hit);
        all.Add(hit);
        return true;
    }

    /// <summary>The better of two matching words: where the query comes sooner, else the shorter, else the first.</summary>
    public string CompareWordPriority(string word1, string word2) => CompareWords(word1, word2) <= 0 ? word1 : word2;

    /// <summary>
    /// By flags, then by their sort names: where the query stands (later first), length, word, alphabet. Of equal ones the whole
    /// comes before its parts.
    /// </summary>
    /// <param name="hits">Some of all.</param>
    public List<SearchHit> Sort(List<SearchHit> hits)
    {
        for (int i = 0; i < hits.Count; i++)
        {
            // Nearly all are told apart by one number: flags, then place, then length.
            string name = hits[i].Content.SortName;
            int place = name.IndexOf(query, StringComparison.OrdinalIgnoreCase);
            hits[i].Rank = ((long)hits[i].Priority << 32) + ((long)place << 16) - name.Length;
            hits[i].Number = i;
        }

        hits.Sort(Compare);
        return hits.Exists(hit => hit.Content.WholeID is not null)
            ? WholesFirst.Order(hits, hit => hit.Content.ID, hit => hit.Content.WholeID, hit => 2 * hit.Priority + (IsNamed(hit) ? 1 : 0))
            : hits;
    }

    // Without its side.
    private bool IsNamed(SearchHit hit) => SearchText.Plain(hit.Content.SortName.Split(',')[0]) == query;

    private int Compare(SearchHit first, SearchHit second)
    {
        int order = second.Rank.CompareTo(first.Rank);
        order = order != 0 ? order : CompareWords(first.Word, second.Word);
        order = order != 0 ? order : first.Content.SortKeyIn(alphabet).AsSpan().SequenceCompareTo(second.Content.SortKeyIn(alphabet));
        return order != 0 ? order : first.Number - second.Number;
    }

    private int CompareWords(string first, string second)
    {
        // Hundreds share one word, such as "muscle".
        if (first == second)
        {
            return 0;
        }

        if (first == "" || second == "")
        {
            return second.Length - first.Length;
        }

        int order = (SearchText.PositionOf(query, first), first.Length)
            .CompareTo((SearchText.PositionOf(query, second), second.Length));
        return order != 0 ? order : alphabet.Compare(first, second);
    }
}
