using System.Globalization;

namespace Orvalis.ContentKit.Movies;

/// <summary>When a text stands in a finished film, in seconds.</summary>
/// <param name="What">"title", "end", the number of a line of the script from 1, or the structure that a label names.</param>
/// <param name="Place">Of a label's upper left corner, in shares of the picture.</param>
public sealed record Cue(string What, float Start, float End, Vector2? Place = null)
{
    public const string Title = "title", TheEnd = "end";

    /// <summary>In shares of the picture. The text stands on the box's lower edge, where the film has a line.</summary>
    public static readonly Vector2 LabelBox = new(0.19f, 0.13f);

    public static List<(Cue Cue, TableRow Row)> Read(string path) =>
    [
        .. Table.Read(path).Rows.Select(row => (new Cue(row.Required("what"), row.Number("start"), row.Number("end"),
            row.IfPresent("x") is null ? null : new Vector2(row.Number("x"), row.Number("y"))), row)),
    ];

    public static void Write(string path, IEnumerable<Cue> cues) => File.WriteAllText(path, string.Concat(cues
        .Select(cue => string.Create(CultureInfo.InvariantCulture,
            $"{cue.What}\t{cue.Start:0.00}\t{cue.End:0.00}\t{cue.Place?.X:0.000}\t{cue.Place?.Y:0.000}").TrimEnd() + "\n")
        .Prepend(
            "# Written with the film: when its title, the lines of its script and its labels stand.\nwhat\tstart\tend\tx\ty\n")));
}
