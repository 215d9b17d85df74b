namespace Orvalis.Views;

/// <summary>The visited views behind the back and the forward arrow, oldest first.</summary>
public sealed record ViewsAround(IReadOnlyList<ViewSeriesData> Before, IReadOnlyList<ViewSeriesData> After)
{
    /// <summary>
    /// Characters for all views in which the user has made nothing. One takes some ten thousand; what a stranger's link has brought
    /// may take millions, which every later start would have to read.
    /// </summary>
    private const int MostWithoutWork = 1_000_000;

    /// <param name="stored">As <see cref="ToText"/> writes it; empty for none.</param>
    /// <param name="readEntry">Answers nothing for an entry that is damaged, which is left out.</param>
    public static ViewsAround Read(string stored, Func<string, ViewSeriesData?> readEntry)
    {
        string[] lines = stored.Split('\n');
        int place = Math.Max(0, Array.IndexOf(lines, ""));
        List<ViewSeriesData> Entries(IEnumerable<string> texts) =>
            [.. texts.Where(text => text != "").Select(readEntry).OfType<ViewSeriesData>()];
        return new ViewsAround(Entries(lines.Take(place)), Entries(lines.Skip(place)));
    }

    /// <param name="usable">Answers nothing for an entry that is to be left out.</param>
    public ViewsAround Choose(Func<ViewSeriesData, ViewSeriesData?> usable) =>
        new([.. Before.Select(usable).OfType<ViewSeriesData>()], [.. After.Select(usable).OfType<ViewSeriesData>()]);

    /// <summary>
    /// A line for each entry, and an empty one at the place of the view on the screen. Without work, only the nearest are kept.
    /// </summary>
    public string ToText()
    {
        int room = MostWithoutWork;
        List<string> Lines(IEnumerable<ViewSeriesData> nearestFirst)
        {
            List<string> lines = [];
            foreach (ViewSeriesData entry in nearestFirst)
            {
                int length = entry.HoldsWork ? 0 : entry.StoredText.Length;
                if (length <= room)
                {
                    room -= length;
                    lines.Add(entry.StoredText);
                }
            }

            return lines;
        }

        return string.Join('\n', [.. Lines(Before.Reverse()).AsEnumerable().Reverse(), "", .. Lines(After)]);
    }
}
