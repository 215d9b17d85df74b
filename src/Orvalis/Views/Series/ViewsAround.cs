namespace Orvalis.Views;

/// <summary>The visited views behind the back and the forward arrow, oldest first.</summary>
public sealed record ViewsAround(IReadOnlyList<ViewSeriesData> Before, IReadOnlyList<ViewSeriesData> After)
{
    /// <param name="stored">As <see cref="ToText"/> writes it; empty for none.</param>
    /// <param name="readEntry">Answers nothing for an entry that cannot be opened, which is left out.</param>
    public static ViewsAround Read(string stored, Func<string, ViewSeriesData?> readEntry)
    {
        string[] lines = stored.Split('\n');
        int place = Math.Max(0, Array.IndexOf(lines, ""));
        List<ViewSeriesData> Entries(IEnumerable<string> texts) =>
            [.. texts.Where(text => text != "").Select(readEntry).OfType<ViewSeriesData>()];
        return new ViewsAround(Entries(lines.Take(place)), Entries(lines.Skip(place)));
    }

    /// <summary>A line for each entry, and an empty one at the place of the view on the screen.</summary>
    public string ToText() =>
        string.Join('\n', [.. Before.Select(entry => entry.StoredText), "", .. After.Select(entry => entry.StoredText)]);
}
