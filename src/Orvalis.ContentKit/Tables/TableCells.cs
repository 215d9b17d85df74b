using System.Text.RegularExpressions;

namespace Orvalis.ContentKit.Tables;

/// <summary>The kinds of cell that the tables of texts, views and screens have in common.</summary>
public static partial class TableCells
{
    /// <summary>Null for an empty cell, which leaves a record's field out.</summary>
    public static string? Optional(this TableRow row, string column) => row[column] is { Length: > 0 } cell ? cell : null;

    public static bool IsYes(this TableRow row, string column) => row.OneOf(column, "yes", "no", "") == "yes";

    /// <summary>A cell that becomes part of a file name.</summary>
    public static string Word(this TableRow row, string column) => WordPattern().IsMatch(row[column])
        ? row[column]
        : throw row.Error($"\"{column}\" is \"{row[column]}\", but must be small letters, digits and \"_\"");

    /// <summary>The rows in their order, by a column that no two of them may share.</summary>
    public static OrderedDictionary<string, TableRow> By(this Table table, string column)
    {
        var rows = new OrderedDictionary<string, TableRow>();
        foreach (TableRow row in table.Rows)
        {
            if (!rows.TryAdd(row.Required(column), row))
            {
                throw row.Error($"\"{row[column]}\" is already used in line {rows[row[column]].Line}");
            }
        }

        return rows;
    }

    [GeneratedRegex("^[a-z0-9_]+$")]
    private static partial Regex WordPattern();
}
