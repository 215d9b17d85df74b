using System.Globalization;

namespace Orvalis.ContentKit.Tables;

/// <summary>One line of a <see cref="Table"/>. Whatever it cannot read, it reports with its file and line.</summary>
public sealed class TableRow(Table table, int line, string[] cells)
{
    public int Line => line;

    /// <summary>The whole line as written.</summary>
    public string Text => string.Join('\t', cells);

    public string this[string column] => cells.ElementAtOrDefault(table.IndexOf(column)) ?? "";

    /// <summary>None for an empty cell, and for a column that this table does without.</summary>
    public string? IfPresent(string column) => table.HasColumn(column) && this[column] is { Length: > 0 } cell ? cell : null;

    /// <summary>The error to throw for something wrong in this line.</summary>
    public TableException Error(string reason) => new(table.Path, line, reason);

    public string Required(string column) => this[column] is { Length: > 0 } cell ? cell : throw Error($"\"{column}\" is empty");

    public string[] List(string column, char separator = '|') =>
        this[column].Split(separator, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    public string OneOf(string column, params string[] allowed) => allowed.Contains(this[column])
        ? this[column]
        : throw Error($"\"{column}\" is \"{this[column]}\", but must be one of: {string.Join(", ", allowed)}");

    /// <summary>The member of an enumeration that the cell names; blanks and letter case do not count.</summary>
    public T Choice<T>(string column) where T : struct, Enum
    {
        string word = this[column].Replace(" ", "");
        string[] names = Array.ConvertAll(Enum.GetNames<T>(), name => name.ToLowerInvariant());
        return names.Contains(word, StringComparer.OrdinalIgnoreCase)
            ? Enum.Parse<T>(word, ignoreCase: true)
            : throw Error($"\"{column}\" is \"{this[column]}\", but must be one of: {string.Join(", ", names)}");
    }

    /// <param name="whenEmpty">Without it, an empty cell is an error.</param>
    public float Number(string column, float? whenEmpty = null) =>
        this[column].Length == 0 && whenEmpty is { } fallback ? fallback : ParseNumber(Required(column), column);

    /// <summary>Reads a number that is a piece of a cell.</summary>
    public float ParseNumber(string word, string column) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) && float.IsFinite(number)
            ? number
            : throw Error($"\"{word}\" in \"{column}\" is not a number");

    /// <summary>Reads a piece of a cell that holds numbers between blanks, as many as one of the counts says.</summary>
    public float[] ParseNumbers(string text, string column, params int[] counts)
    {
        string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return counts.Contains(words.Length)
            ? Array.ConvertAll(words, word => ParseNumber(word, column))
            : throw Error($"\"{text}\" in \"{column}\" has {words.Length} numbers, not {string.Join(" or ", counts)}");
    }

    /// <summary>Reads points "x y z" that a separator joins.</summary>
    public Vector3[] ParsePoints(string text, string column, char separator = ';') =>
        text.Length == 0 ? [] : Array.ConvertAll(text.Split(separator), point => new Vector3(ParseNumbers(point, column, 3)));
}
