namespace Orvalis.Search;

/// <summary>How well a structure matches: at most one bit for its names and one for its Latin name.</summary>
[Flags]
public enum AnatomySearchPriority
{
    None = 0,
    LatinSomewhere = 1,
    LatinBeginning = 2,
    LatinMatching = 4,
    NameSomewhere = 8,
    NameBeginning = 16,
    NameMatching = 32,
}

/// <summary>The order of the index: whole names, beginnings, insides, and last what only the Latin name holds.</summary>
public static class AnatomyRanking
{
    private const int Last = 10_000;

    /// <param name="structures">In alphabetical order, which equal matches keep.</param>
    /// <param name="term">Folded. Nothing matches an empty one.</param>
    public static List<AnatomySearchResult> Rank(IEnumerable<AnatomySearchResult> structures, SearchTerm term)
    {
        List<AnatomySearchResult> holders =
            [.. structures.Where(structure => term.Text != "" && term.Rank(structure.AllTerms, 1, 1, 1) > 0)];
        bool isHalfTyped = !holders.Exists(structure => HoldsWhole(structure.AllTerms, term.Text));
        List<Match> matches = [];
        foreach (AnatomySearchResult structure in holders)
        {
            if (KeyOf(structure, term) is not AnatomySearchPriority.None and var key)
            {
                // "Urinary bladder" is the organ of that name before it is another word for bladder and urethra together, and "thyr"
                // the thyroid gland before what only has a synonym like it, which no row shows.
                bool isOwn = key.HasFlag(AnatomySearchPriority.NameMatching) ? structure.IsNamed(term) : isHalfTyped && Begins(structure, term);
                matches.Add(new Match(structure, 2 * (int)key + (isOwn ? 1 : 0), PlaceWithin(key, structure, term), matches.Count));
            }
        }

        matches.Sort();
        return WholesFirst.Order(matches, match => match.Structure.id, match => match.Structure.WholeID, match => match.Key)
            .ConvertAll(match => match.Structure);
    }

    /// <summary>By any of its names, in one piece or with the words apart.</summary>
    public static bool IsMatch(AnatomySearchResult structure, SearchTerm term) =>
        term.PositionIn(structure.AllTerms) >= 0 || KeyOf(structure, term) is not AnatomySearchPriority.None;

    private static AnatomySearchPriority KeyOf(AnatomySearchResult structure, SearchTerm term)
    {
        int ByName(string? name) => term.Rank(name, (int)AnatomySearchPriority.NameMatching,
            (int)AnatomySearchPriority.NameBeginning, (int)AnatomySearchPriority.NameSomewhere);

        // "LAD" is that artery before it is a part of "bladder". The insides of synonyms come last: no row shows them.
        int byNames = term.RankLines(
            structure.AllTerms, (int)AnatomySearchPriority.NameMatching, (int)AnatomySearchPriority.NameBeginning);
        if (byNames == 0)
        {
            byNames = Math.Max(
                ByName(structure.searchTerm), Math.Max(ByName(structure.extraSearchTerm), ByName(structure.secondarySearchTerm)));
            foreach (string synonym in byNames == 0 || term.HasSeveralWords ? structure.synonyms : [])
            {
                byNames = Math.Max(byNames, term.Rank(synonym, (int)AnatomySearchPriority.NameMatching,
                    (int)AnatomySearchPriority.NameBeginning, (int)AnatomySearchPriority.LatinSomewhere));
            }
        }

        int byLatin = term.Rank(structure.latinSearchTerm, (int)AnatomySearchPriority.LatinMatching,
            (int)AnatomySearchPriority.LatinBeginning, (int)AnatomySearchPriority.LatinSomewhere);
        return (AnatomySearchPriority)(byNames | byLatin);
    }

    private static bool HoldsWhole(string lines, string word)
    {
        int at = lines.IndexOf(word, StringComparison.Ordinal);
        while (at >= 0 && at + word.Length < lines.Length && char.IsLetter(lines[at + word.Length]))
        {
            at = lines.IndexOf(word, at + 1, StringComparison.Ordinal);
        }

        return at >= 0;
    }

    private static bool Begins(AnatomySearchResult structure, SearchTerm term) => term.Text is var half
        && (SearchText.PositionOf(half, structure.searchTerm) == 0 || SearchText.PositionOf(half, structure.extraSearchTerm) == 0
            || SearchText.PositionOf(half, structure.secondarySearchTerm) == 0);

    // What is found inside a name comes the sooner the further in front it stands; a second name counts as the very front.
    private static int PlaceWithin(AnatomySearchPriority key, AnatomySearchResult structure, SearchTerm term)
    {
        int InName(string? name) => term.PositionIn(name) is >= 0 and var at ? at : Last;

        if (!key.HasFlag(AnatomySearchPriority.NameSomewhere))
        {
            return key.HasFlag(AnatomySearchPriority.LatinSomewhere) ? InName(structure.latinSearchTerm) : 0;
        }

        int byOthers = Math.Min(InName(structure.extraSearchTerm), InName(structure.secondarySearchTerm));
        return InName(structure.searchTerm) is < Last and var place ? Math.Min(place, byOthers) : byOthers < Last ? -1 : Last;
    }

    // No struct, for the reason that SearchHits gives.
    private sealed record Match(AnatomySearchResult Structure, int Key, int Place, int Number) : IComparable<Match>
    {
        public int CompareTo(Match? other)
        {
            int order = other!.Key - Key;
            order = order != 0 ? order : Place - other.Place;
            return order != 0 ? order : Number - other.Number;
        }
    }
}
