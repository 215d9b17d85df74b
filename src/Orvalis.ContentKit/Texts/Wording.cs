using System.Text.RegularExpressions;

namespace Orvalis.ContentKit.Texts;

/// <summary>Holds the texts of every table to one term for one thing, one dash for ranges, and names in full.</summary>
public sealed partial class Wording
{
    private const string Latin = "latin";

    private readonly Dictionary<string, (Regex GivenUp, TableRow[] Rows)> terms = [];

    /// <param name="table">What was given up, and what for.</param>
    public Wording(Table table)
    {
        foreach (var language in table.Rows.GroupBy(row => row.Required("language")))
        {
            // Japanese and Chinese put no blanks between words, so a term may begin anywhere.
            string start = language.Key is Languages.Japanese or Languages.Chinese ? "" : @"(?<!\p{L})";
            TableRow[] rows = [.. language];
            string givenUp = $"{start}(?:{string.Join('|', rows.Select(PatternOf))})";
            terms[language.Key] = (new Regex(givenUp, RegexOptions.IgnoreCase), rows);
        }
    }

    /// <exception cref="TableException">A text breaks a rule.</exception>
    public void Check(Table table)
    {
        // Only tables of names tell the Latin ones, too.
        bool holdsNames = table.HasColumn(Latin);
        foreach (string column in table.Columns)
        {
            if (LanguageOf(column) is not { } language)
            {
                continue;
            }

            foreach (TableRow row in table.Rows)
            {
                Check(row, column, language, isName: holdsNames && column == language);
            }
        }
    }

    private static string PatternOf(TableRow row) =>
        $"({string.Join('|', row.List("given up").Select(Regex.Escape))})".Replace(@"\#", @"\d");

    private static string? LanguageOf(string column)
    {
        string language = column[(column.LastIndexOf('_') + 1)..];
        return column.StartsWith("synonyms_", StringComparison.Ordinal) || !(language == Latin || Languages.All.Contains(language))
            ? null
            : language;
    }

    private void Check(TableRow row, string column, string language, bool isName)
    {
        string text = row[column];
        if (OddRange().Match(text) is { Success: true } range)
        {
            throw row.Error($"\"{column}\" has the range \"{range}\", which needs a dash: –");
        }

        if (isName && Abbreviation().Match(text) is { Success: true } abbreviation)
        {
            throw row.Error($"\"{column}\" has the name \"{text}\", in which \"{abbreviation}\" is abbreviated");
        }

        if (terms.TryGetValue(language, out var known) && known.GivenUp.Match(text) is { Success: true } found)
        {
            TableRow term = known.Rows[found.Groups.Values.Skip(1).ToList().FindIndex(group => group.Success)];
            throw row.Error($"\"{column}\" says \"{found}\", which was given up for \"{term["instead"]}\"");
        }
    }

    /// <summary>"4-6", "C2-C3" and "C2〜C3", but neither "B-12" nor a date, nor "第4〜6".</summary>
    [GeneratedRegex(@"(?<![A-Za-z\d-])(?:\d+-\d+|[A-Z][a-z]?\d+[-〜～](?:[A-Z][a-z]?)?\d+)(?![A-Za-z\d-])")]
    private static partial Regex OddRange();

    [GeneratedRegex(@"\b\p{L}+\.(?= |$)")]
    private static partial Regex Abbreviation();
}
