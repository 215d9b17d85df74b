namespace Orvalis.Search;

/// <summary>Texts that are searched together. One look through all of them tells which can hold a term at all.</summary>
internal sealed class SearchTexts
{
    private readonly string all;
    private readonly int[] starts;

    public SearchTexts(IReadOnlyCollection<string> texts)
    {
        all = string.Join('\n', texts);
        starts = new int[texts.Count];
        int start = 0, index = 0;
        foreach (string text in texts)
        {
            starts[index++] = start;
            start += text.Length + 1;
        }
    }

    /// <summary>Made when a word is first missing, which most searches never come to.</summary>
    public Spelling Spelling => field ??= new Spelling([.. all.Split([' ', ',', '/', '(', ')', '\n']).Distinct()]);

    /// <summary>The places of the texts that can hold a term. Whether they do, they have to be asked themselves.</summary>
    public List<int> ThatMayHold(SearchTerm term) => ThatHold(term.Core);

    /// <summary>The places of the texts that have something in them, in their order. None for nothing.</summary>
    public List<int> ThatHold(string piece)
    {
        List<int> found = [];
        int next = 0;
        int at = piece == "" ? -1 : all.IndexOf(piece, StringComparison.Ordinal);
        while (at >= 0)
        {
            while (next < starts.Length && starts[next] <= at)
            {
                next++;
            }

            found.Add(next - 1);
            at = next < starts.Length ? all.IndexOf(piece, starts[next], StringComparison.Ordinal) : -1;
        }

        return found;
    }
}
