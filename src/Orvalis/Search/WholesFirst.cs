namespace Orvalis.Search;

/// <summary>Of equal matches the whole comes before its parts, whatever alphabet and length say: the triceps before its heads.</summary>
internal static class WholesFirst
{
    /// <param name="matches">Sorted. Only those that have to wait for their whole change places.</param>
    /// <param name="wholeOf">The ID of what a match is a part of.</param>
    public static List<T> Order<T>(List<T> matches, Func<T, string> idOf, Func<T, string?> wholeOf, Func<T, int> rankOf)
        where T : class
    {
        Dictionary<string, T> waiting = new(matches.Count);
        foreach (T match in matches)
        {
            waiting[idOf(match)] = match;
        }

        List<T> ordered = new(matches.Count);
        matches.ForEach(Add);
        return ordered;

        void Add(T match)
        {
            if (!waiting.Remove(idOf(match)))
            {
                return;
            }

            if (wholeOf(match) is { } id && waiting.TryGetValue(id, out T? whole) && rankOf(whole) == rankOf(match))
            {
                Add(whole);
            }

            ordered.Add(match);
        }
    }
}
