namespace Orvalis.Views;

/// <summary>The visited views behind the back and the forward arrow, oldest first.</summary>
public sealed record ViewsAround(IReadOnlyList<ViewSeriesData> Before, IReadOnlyList<ViewSeriesData> After)
{
    /// <summary>
    /// In characters. A prepared view takes a few thousand; what a stranger's link has brought may take millions, which every
    /// later start would have to read.
    /// </summary>
    private const int LongestWithoutWork = 200_000;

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
    /// A line for each entry, and an empty one at the place of the view on the screen. A huge view in which the user has made
    /// nothing is left out.
    /// </summary>
    public string ToText() => string.Join('\n', [.. Lines(Before), "", .. Lines(After)]);

    private static IEnumerable<string> Lines(IEnumerable<ViewSeriesData> entries) => entries
        .Where(entry => entry.StoredText.Length <= LongestWithoutWork || entry.HoldsWork).Select(entry => entry.StoredText);
}
