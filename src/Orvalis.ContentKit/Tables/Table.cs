namespace Orvalis.ContentKit.Tables;

/// <summary>
/// A text file of tab-separated cells under a line of column names. Nothing is quoted; empty lines and lines that begin
/// with '#' are skipped.
/// </summary>
public sealed class Table
{
    private readonly Dictionary<string, int> columnIndex = [];
    private readonly List<TableRow> rows = [];
    private int headerLine = 1;

    private Table(string path) => Path = path;

    public string Path { get; }

    public IReadOnlyList<string> Columns { get; private set; } = [];

    public IReadOnlyList<TableRow> Rows => rows;

    /// <exception cref="TableException">The file is missing, or a line has more cells than there are columns.</exception>
    public static Table Read(string path) =>
        File.Exists(path) ? Parse(path, File.ReadLines(path)) : throw new TableException(path, 1, "the file is missing");

    /// <param name="path">What error messages call the table.</param>
    public static Table Parse(string path, IEnumerable<string> lines)
    {
        var table = new Table(path);
        int number = 0;
        foreach (string line in lines)
        {
            number++;
            if (line.Length > 0 && line[0] != '#')
            {
                table.Add(number, line.Split('\t'));
            }
        }

        return table.Columns.Count > 0 ? table : throw new TableException(path, 1, "there is no line of column names");
    }

    public bool HasColumn(string column) => columnIndex.ContainsKey(column);

    internal int IndexOf(string column) => columnIndex.TryGetValue(column, out int index)
        ? index
        : throw new TableException(Path, headerLine, $"the column \"{column}\" is missing");

    private void Add(int line, string[] cells)
    {
        if (Columns.Count == 0)
        {
            SetColumns(line, cells);
            return;
        }

        // Fewer cells are fine: editors like to drop the tabs at the end of a line.
        if (cells.Length > Columns.Count)
        {
            throw new TableException(Path, line, $"{cells.Length} cells, but there are only {Columns.Count} columns");
        }

        rows.Add(new TableRow(this, line, cells));
    }

    private void SetColumns(int line, string[] names)
    {
        headerLine = line;
        Columns = names;
        foreach (string name in names)
        {
            if (!columnIndex.TryAdd(name, columnIndex.Count))
            {
                throw new TableException(Path, line, $"the column \"{name}\" stands twice");
            }
        }
    }
}
