namespace Orvalis.Authoring;

/// <summary>
/// One row of a CSV file, which knows where it stands. The dialect has no quoting: every comma ends a cell, "[COM]" stands
/// for a comma, and "[NR]" for the backslash and "n" by which the content breaks a line.
/// </summary>
public sealed class CsvRow
{
    private readonly string file;
    private readonly int line;
    private readonly OrderedDictionary<string, string> cells = [];

    private CsvRow(string file, int line) => (this.file, this.line) = (file, line);

    /// <summary>By column, in the order of the header.</summary>
    public IReadOnlyDictionary<string, string> Cells => cells;

    /// <summary>What stands behind the last column; a comma that should have been a marker leads there.</summary>
    public string Surplus { get; private set; } = "";

    /// <exception cref="JobStoppedException">The file has no such column.</exception>
    public string this[string column]
    {
        get
        {
            RequireColumn(column);
            return cells[column];
        }
    }

    /// <param name="trim">Of the cells; the names of the columns always stay as they are.</param>
    public static List<CsvRow> Read(string file, bool trim)
    {
        string[] lines = AuthoringProject.ReadLines(file);
        string[] columns = lines.FirstOrDefault()?.Split(',') ?? throw JobStoppedException.At(file, 1, "there is no header.");
        if (columns.CountBy(name => name).FirstOrDefault(count => count.Value > 1).Key is { } twice)
        {
            throw JobStoppedException.At(file, 1, $"the column \"{twice}\" stands twice.");
        }

        return [.. lines.Index().Skip(1).Select(text => new CsvRow(file, text.Index + 1).Fill(columns, text.Item, trim))];
    }

    /// <summary>A text as a cell that <see cref="Read"/> can take.</summary>
    public static string Encode(string text) =>
        text.Replace(",", "[COM]").Replace("\r\n", "\n").Replace('\r', '\n').Replace("\n", "[NR]");

    /// <exception cref="JobStoppedException">The file has no such column.</exception>
    public void RequireColumn(string column)
    {
        if (!cells.ContainsKey(column))
        {
            throw HeaderFault($"there is no column \"{column}\". The header reads: {string.Join(',', cells.Keys)}");
        }
    }

    public JobStoppedException Fault(string fault) => JobStoppedException.At(file, line, fault);

    public JobStoppedException HeaderFault(string fault) => JobStoppedException.At(file, 1, fault);

    private CsvRow Fill(string[] columns, string text, bool trim)
    {
        string[] pieces = text.Split(',');
        if (pieces.Length < columns.Length)
        {
            throw Fault($"the row has {pieces.Length} of {columns.Length} cells.");
        }

        foreach ((string column, string piece) in columns.Zip(pieces))
        {
            string cell = piece.Replace("[NR]", @"\n").Replace("[COM]", ",");
            cells[column] = trim ? cell.Trim() : cell;
        }

        Surplus = string.Join(',', pieces[columns.Length..]).Trim(',', ' ', '\t');
        return this;
    }
}
