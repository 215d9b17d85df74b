using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>The hits of one content search: each piece of content once, with all that speaks for it, and their order.</summary>
/// <remarks>
/// It collects and sorts classes. Collections of structs are compiled only when they are first used, and that held up the first
/// letters of a search.
/// </remarks>
/// <param name="query">In lower case.</param>
public sealed class SearchHits(string query, StringComparer alphabet)
{
    private readonly HashSet<Hit> known = [];
    private readonly List<Hit> merged = [];

    public IEnumerable<KestruneAsset> All
    {
        get
        {
            foreach (Hit hit in merged)
            {
                yield return new()
                {
                    type = hit.Type,
                    system = hit.System,
                    id = hit.ID,
                    priority = hit.Priority,
                    matchingWord = hit.Word,
                };
            }
        }
    }

    /// <returns>Whether this is the first hit on it.</returns>
    public bool Add(string type, string system, string id, int priority, string word = "")
    {
        var hit = new Hit(type, system, id) { Priority = priority, Word = word };
        if (known.TryGetValue(hit, out Hit? earlier))
        {
            (earlier.Priority, earlier.Word) = (earlier.Priority | priority, CompareWordPriority(earlier.Word, word));
            return false;
        }

        known.Add(hit);
        merged.Add(hit);
        return true;
    }

    /// <summary>The better of two matching words: where the query comes sooner, else the shorter, else the first.</summary>
    public string CompareWordPriority(string word1, string word2) => CompareWords(word1, word2) <= 0 ? word1 : word2;

    /// <summary>By flags, then by their sort names: where the query stands (later first), length, word, alphabet.</summary>
    /// <param name="wholeOf">For structures, whose wholes come first: the ID of what one is a part of.</param>
    public List<KestruneAsset> Sort(IEnumerable<KestruneAsset> hits, Func<string, string?>? wholeOf = null)
    {
        List<Ranked> ranked = [];
        foreach (KestruneAsset hit in hits)
        {
            string name = hit.sortName ?? "";
            ranked.Add(new Ranked(hit, name, name.IndexOf(query, StringComparison.OrdinalIgnoreCase), ranked.Count));
        }

        ranked.Sort(Compare);
        if (wholeOf is not null)
        {
            ranked = WholesFirst.Order(ranked, each => each.Asset.id, each => wholeOf(each.Asset.id), each => each.Asset.priority);
        }

        List<KestruneAsset> sorted = new(ranked.Count);
        foreach (Ranked each in ranked)
        {
            sorted.Add(each.Asset);
        }

        return sorted;
    }

    private int Compare(Ranked first, Ranked second)
    {
        int order = second.Asset.priority - first.Asset.priority;
        order = order != 0 ? order : second.Place - first.Place;
        order = order != 0 ? order : first.Name.Length - second.Name.Length;
        order = order != 0 ? order : CompareWords(first.Asset.matchingWord, second.Asset.matchingWord);
        order = order != 0 ? order : alphabet.Compare(first.Name, second.Name);
        return order != 0 ? order : first.Number - second.Number;
    }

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

    private sealed class Hit(string type, string system, string id) : IEquatable<Hit>
    {
        public string Type => type;

        public string System => system;

        public string ID => id;

        public required int Priority { get; set; }

        public required string Word { get; set; }

        public bool Equals(Hit? other) => other is not null && id == other.ID && type == other.Type && system == other.System;

        public override bool Equals(object? other) => Equals(other as Hit);

        public override int GetHashCode() => HashCode.Combine(type, id);
    }

    private sealed record Ranked(KestruneAsset Asset, string Name, int Place, int Number);
}
