namespace Orvalis.Search;

/// <summary>
/// What is meant by words that no name holds, since they are misspelt, one too many or put together in another way: the structures
/// whose names have the most in common with them, piece by piece. "corpus calosum" and "torn meniscus" find theirs.
/// </summary>
internal static class NearestNames
{
    private const int Most = 12;

    /// <summary>How many words a misspelt one is taken for at most.</summary>
    private const int MostMeant = 6;

    /// <summary>More letters than the longest name has are no name.</summary>
    private const int LongestTyped = 100;

    /// <summary>What shares less with the words does so by chance.</summary>
    private const double LeastShare = 0.55;

    /// <summary>How much worse than the nearest one another may be.</summary>
    private const double Leeway = 1;

    /// <param name="structures">Those that the names belong to.</param>
    /// <returns>The nearest first; none for what is no part of a body.</returns>
    public static List<AnatomySearchResult> Find(string typed, string language, List<AnatomySearchResult> structures, SearchTexts names)
    {
        string[] words = typed.Length > LongestTyped ? [] : WordsIn(typed, language);
        // One character of Japanese or Chinese is a word: another in its place is no slip, but means something else.
        if (language is not (Languages.Japanese or Languages.Chinese)
            && FindCorrected(words, language, structures, names) is { Count: > 0 } corrected)
        {
            return corrected;
        }

        Dictionary<string, double> weights = [];
        double[] shares = new double[structures.Count];
        foreach (string[] pieces in words.Select(word => PiecesOf(word, language)))
        {
            foreach (string piece in pieces)
            {
                // Rare pieces tell more, and so does a short word that is there as a whole.
                List<int> holders = names.ThatHold(piece);
                double weight = Math.Log(structures.Count / Math.Max(holders.Count, 0.5)) / Math.Sqrt(pieces.Length);
                weights[piece] = weights.GetValueOrDefault(piece) + weight;
                holders.ForEach(holder => shares[holder] += weight);
            }
        }

        string joined = $" {string.Join(' ', words)} ";
        double total = weights.Values.Sum();
        List<(double Nearness, AnatomySearchResult Structure)> near = [];
        for (int i = 0; i < structures.Count && total > 0; i++)
        {
            string[] texts = structures[i].AllTerms.Split('\n');
            double within = texts.Max(text => IsWithin(text, joined, language) ? 0.5 + (text.Length / (double)typed.Length) : 0);
            if (within > 0 || shares[i] >= LeastShare * total)
            {
                near.Add((shares[i] / total + within + texts.Max(Nearness), structures[i]));
            }
        }

        near = [.. near.OrderByDescending(each => each.Nearness)];
        return [.. near.TakeWhile(each => each.Nearness > near[0].Nearness - Leeway).Take(Most).Select(each => each.Structure)];

        // Pieces of several names count together, but one name that has them all and little else is nearer.
        double Nearness(string text) =>
            weights.Sum(piece => text.Contains(piece.Key, StringComparison.Ordinal) ? piece.Value : 0) / total
                - 0.1 * Math.Max(0, text.Length - typed.Length) / typed.Length;
    }

    // As if each word that no name holds had been typed as the names have it. Where several are as near, each has its best in front.
    private static List<AnatomySearchResult> FindCorrected(
        string[] words, string language, List<AnatomySearchResult> structures, SearchTexts names)
    {
        string[][] meant = Array.ConvertAll(
            words, word => names.ThatHold(word).Count > 0 ? [word] : names.Spelling.Nearest(word).Take(MostMeant).ToArray());
        IEnumerable<string> texts = meant.Length == 0 ? [] : meant.Aggregate(
            (IEnumerable<string>)[""], (begun, next) => begun.SelectMany(text => next.Select(word => $"{text} {word}".Trim())));
        return
        [
            .. texts.Take(MostMeant * MostMeant).Select(text => new SearchTerm(text, language))
                .SelectMany(term => AnatomyRanking.Rank(names.ThatMayHold(term).Select(index => structures[index]), term)
                    .Select((structure, place) => (structure, Place: structure.IsCalled(term) ? place : place + Most)))
                .OrderBy(found => found.Place).Select(found => found.structure).Distinct().Take(Most),
        ];
    }

    // "torn meniscus", "Meniskusriss", "toothache" and "胃痛" hold a whole name. A short one has to begin or end a word.
    private static bool IsWithin(string name, string words, string language) => language switch
    {
        _ when name.Length == 0 => false,
        Languages.Japanese or Languages.Chinese =>
            words.Contains(name.Length > (name[0] < '一' ? 3 : 1) ? name : $" {name}", StringComparison.Ordinal),
        Languages.German when name.Length > 5 => words.Contains(name, StringComparison.Ordinal),
        Languages.German when name.Length > 3 && words.Contains($"{name} ", StringComparison.Ordinal) => true,
        Languages.German or Languages.English => name.Length > 3 && words.Contains($" {name}", StringComparison.Ordinal),
        _ => name.Length > 3 && words.Contains($" {name} ", StringComparison.Ordinal),
    };

    private static string[] WordsIn(string typed, string language) => language is Languages.Japanese or Languages.Chinese
        ? [typed.Replace(" ", "")]
        : SmallWords.LeaveOut(typed.Split([' ', ',', '/'], StringSplitOptions.RemoveEmptyEntries), language);

    private static string[] PiecesOf(string word, string language) => language is Languages.Japanese or Languages.Chinese
        ? [.. Enumerable.Range(0, word.Length).Select(at => word[at].ToString()), .. Runs(word, 2)]
        : Runs(word, 3);

    private static string[] Runs(string word, int length) => word.Length <= length
        ? [word]
        : [.. Enumerable.Range(0, word.Length - length + 1).Select(start => word.Substring(start, length))];
}
