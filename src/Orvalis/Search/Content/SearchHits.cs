using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>The hits of one content search: each piece of content once, with all that speaks for it, and their order.</summary>
/// <param name="query">In lower case.</param>
public sealed class SearchHits(string query, StringComparer alphabet)
{
    private readonly OrderedDictionary<(string Type, string System, string ID), (int Priority, string Word)> merged = [];

    public IEnumerable<KestruneAsset> All => merged.Select(hit => new KestruneAsset
    {
        type = hit.Key.Type,
        system = hit.Key.System,
        id = hit.Key.ID,
        priority = hit.Value.Priority,
        matchingWord = hit.Value.Word,
    });

    public void Add(string type, string system, string id, int priority, string word = "") =>
        merged[(type, system, id)] = merged.TryGetValue((type, system, id), out var known)
            ? (known.Priority | priority, CompareWordPriority(known.Word, word))
            : (priority, word);

    /// <summary>The better of two matching words: where the query comes sooner, else the shorter, else the first.</summary>
    public string CompareWordPriority(string word1, string word2) => CompareWords(word1, word2) <= 0 ? word1 : word2;

    /// <summary>By flags, then by their sort names: where the query stands (later first), length, word, alphabet.</summary>
    public List<KestruneAsset> Sort(IEnumerable<KestruneAsset> hits) =>
    [
        .. hits.OrderByDescending(hit => hit.priority)
            .ThenByDescending(hit => (hit.sortName ?? "").IndexOf(query, StringComparison.OrdinalIgnoreCase))
            .ThenBy(hit => hit.sortName?.Length ?? 0)
            .ThenBy(hit => hit.matchingWord, Comparer<string>.Create(CompareWords))
            .ThenBy(hit => hit.sortName, alphabet),
    ];

    private int CompareWords(string first, string second)
    {
        if (first == "" || second == "")
        {
            return second.Length - first.Length;
        }

        int order = (SearchText.PositionOf(query, first), first.Length)
            .CompareTo((SearchText.PositionOf(query, second), second.Length));
        return order != 0 ? order : alphabet.Compare(first, second);
    }
}
