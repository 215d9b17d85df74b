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
    /// <param name="structures">In alphabetical order, which equal matches keep.</param>
    /// <param name="term">Folded. Nothing matches an empty one.</param>
    public static List<AnatomySearchResult> Rank(IEnumerable<AnatomySearchResult> structures, string term)
    {
        List<Match> matches = [];
        foreach (AnatomySearchResult structure in structures)
        {
            if (term != "" && KeyOf(structure, term) is not AnatomySearchPriority.None and var key)
            {
                matches.Add(new Match(structure, (int)key, PlaceWithin(key, structure, term), matches.Count));
            }
        }

        matches.Sort();
        return matches.ConvertAll(match => match.Structure);
    }

    private static AnatomySearchPriority KeyOf(AnatomySearchResult structure, string term)
    {
        int ByName(string? name) => SearchText.Rank(term, name, (int)AnatomySearchPriority.NameMatching,
            (int)AnatomySearchPriority.NameBeginning, (int)AnatomySearchPriority.NameSomewhere);

        int byNames = Math.Max(
            ByName(structure.searchTerm), Math.Max(ByName(structure.extraSearchTerm), ByName(structure.secondarySearchTerm)));
        int byLatin = SearchText.Rank(term, structure.latinSearchTerm, (int)AnatomySearchPriority.LatinMatching,
            (int)AnatomySearchPriority.LatinBeginning, (int)AnatomySearchPriority.LatinSomewhere);
        return (AnatomySearchPriority)(byNames | byLatin);
    }

    // What is found inside a name comes the sooner the further in front it stands.
    private static int PlaceWithin(AnatomySearchPriority key, AnatomySearchResult structure, string term)
    {
        if (!key.HasFlag(AnatomySearchPriority.NameSomewhere))
        {
            return key.HasFlag(AnatomySearchPriority.LatinSomewhere) ? SearchText.PositionOf(term, structure.latinSearchTerm) : 0;
        }

        int place = SearchText.PositionOf(term, structure.searchTerm);
        foreach (string? other in (ReadOnlySpan<string?>)[structure.extraSearchTerm, structure.secondarySearchTerm])
        {
            place = SearchText.PositionOf(term, other) is >= 0 and var at ? Math.Min(place, at) : place;
        }

        return place;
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
