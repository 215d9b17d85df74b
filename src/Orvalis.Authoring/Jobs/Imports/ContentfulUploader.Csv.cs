/*
 * Turns CSV rows into typed entries and brings the service in line with them. ConvertCSVToEntries
 * types the whole file into the shared currentCSVJSONList; MakeEntriesFromCSV then looks up each
 * entry by its ID and creates it, merges it into the stored one or leaves it out. A cell that is
 * no valid number or truth value throws during the conversion, so no entry has been written by
 * then. Each request leaves its outcome in currentJSON, currentJSONList and LastRequestFailed,
 * which have to be read before the next request.
 */
namespace Orvalis.Authoring;

// From the rows of a CSV file to entries on the service. A column's target is "field" or "field.locale".
public sealed partial class ContentfulUploader
{
    private const string ObjectLinkField = "objectIds";

    /// <param name="fileName">In the project's CSV folder, without ".csv".</param>
    public List<CsvRow> ParseCSV(string fileName, bool trim)
    {
        List<CsvRow> rows = CsvRow.Read(Path.Join(Project.CsvFolder, fileName + ".csv"), trim);
        foreach (CsvRow row in rows.Where(row => row.Surplus != ""))
        {
            Complain(row.Fault($"write a comma in a cell as [COM]. This was left out: {row.Surplus}"));
        }

        return rows;
    }

    /// <param name="path">In the project's CSV folder, with its extension.</param>
    public void SaveFile(string path, string content) =>
        SafeFile.Write(Path.Join(Project.CsvFolder, path), Encoding.UTF8.GetBytes(content.Replace('\u00A0', ' ')));

    /// <summary>Fills <see cref="currentCSVJSONList"/>, typing each cell as the service declares its field.</summary>
    /// <param name="includeObjectLinkField">Lets the target "objectIds" through, which no content type declares.</param>
    public IEnumerator ConvertCSVToEntries(string fileName, string contentType,
        IReadOnlyDictionary<string, string> columnsToFields, bool trim, bool includeObjectLinkField)
    {
        List<CsvRow> rows = ParseCSV(fileName, trim);
        currentCSVJSONList.Clear();
        yield return GetContentType(contentType);
        JsonNode declared =
            currentJSON ?? throw new JobStoppedException($"The content type {contentType} could not be read.{Reason}");
        ReportMisspelt(rows, columnsToFields.Keys);

        foreach (CsvRow row in rows)
        {
            var entry = new JsonObject();
            // Empty cells are left out here, so they reach neither a new entry nor a stored one: a
            // blank cell cannot erase a value.
            foreach ((string column, string cell) in row.Cells
                .Where(cell => cell.Value != "" && columnsToFields.ContainsKey(cell.Key)))
            {
                string target = columnsToFields[column];
                if (includeObjectLinkField && target == ObjectLinkField)
                {
                    // Kept as raw text, bars included, for the linking step to split; SetFromCell
                    // would drop it as undeclared.
                    entry.Set(target, cell);
                }
                else
                {
                    // The added .en makes SetFromCell take its list branch, so "a|b" becomes two
                    // items. The value lands in English either way.
                    bool isList = contentType == Names.Structure && target is "systems" or "region";
                    SetFromCell(entry, declared, isList ? target + ".en" : target, row, column);
                }
            }

            // Added even when it has no fields, because MakeEntriesFromCSV works out the row
            // number from the position in this list.
            currentCSVJSONList.Add(entry);
        }
    }

    /// <summary>Creates the entries that the service lacks, unpublished, and merges the other rows into theirs.</summary>
    /// <param name="warnIfExists">Leaves existing entries alone.</param>
    public IEnumerator MakeEntriesFromCSV(string fileName, string contentType,
        IReadOnlyDictionary<string, string> columnsToFields, string idField, bool warnIfExists, bool trim)
    {
        // Before anything is sent.
        ParseCSV(fileName, trim).FirstOrDefault()?.RequireColumn(columnsToFields.First(column => column.Value == idField).Key);
        yield return ConvertCSVToEntries(fileName, contentType, columnsToFields, trim, includeObjectLinkField: false);
        Log.Info("Number of CSV entries: " + currentCSVJSONList.Count);
        foreach ((int index, JsonNode entry) in Each(currentCSVJSONList.Index()))
        {
            // The header is row 1 and the index starts at 0, so the first entry is reported as row
            // 2.
            string skipped = $"{fileName}.csv({index + 2}): the row was skipped, because";
            if (entry.TextOf(idField) is not { } id)
            {
                Log.Error($"{skipped} it has no {idField}.");
                continue;
            }

            yield return QueryEntriesWithValue(contentType, idField, id, valueIsSubstring: false);
            // Has to be tested first. currentJSON is null after a failed lookup and after several
            // matches too, and taking that for absence would create a duplicate.
            if (LastRequestFailed || currentJSONList.Count > 1)
            {
                Log.Error($"{skipped} {id} {(LastRequestFailed ? "could not be looked up" : "names several entries")}.");
            }
            else if (currentJSON is not { } stored)
            {
                Log.Info("Entry to make:\n" + entry.Compact());
                yield return CreateEntry(contentType, entry);
            }
            else if (warnIfExists)
            {
                Log.Warning("The following entry was not created because it already exists.\n" + entry.Compact());
            }
            else
            {
                // Changes the stored entry in place, so the save keeps its ID and the fields that
                // the row does not give.
                Merge(entry, stored);
                Log.Info("Modifying:\n" + stored.Compact());
                yield return SaveEntry(stored);
            }
        }
    }

    /// <summary>Plain columns, and with <see cref="Translated"/> those that come once for each locale.</summary>
    private static Dictionary<string, string> Columns(params IEnumerable<(string Column, string Target)> columns) =>
        columns.ToDictionary();

    /// <summary>
    /// For the locale zh-Hans, the prefix Name_ and the field name give the pair Name_zhHans and
    /// name.zh-Hans. Leaving out English skips the first locale, so English has to stand first in
    /// Languages.All.
    /// </summary>
    private static IEnumerable<(string, string)> Translated(string prefix, string field, bool withEnglish = true) =>
        Languages.All.Skip(withEnglish ? 0 : 1).Select(locale => (LocaleColumn(prefix, locale), $"{field}.{locale}"));

    /// <summary>
    /// With an empty prefix the locale is the column name as it stands, hyphen included.
    /// </summary>
    private static string LocaleColumn(string prefix, string locale) => prefix == "" ? locale : prefix + locale.Replace("-", "");

    private static void SetFromCell(JsonNode entry, JsonNode contentType, string target, CsvRow row, string column)
    {
        // The target name.en gives the field name and the locale en; a target without a dot has no
        // locale and is stored under English.
        string[] parts = target.Split('.');
        (string field, string? locale, string cell) = (parts[0], parts.ElementAtOrDefault(1), row[column]);
        if (contentType.Member("fields").Elements()
            .FirstOrDefault(known => known.Member("id").Text() == field) is not { } definition)
        {
            return;
        }

        string? type = definition.Member("type").Text();
        bool isNumber = type is "Integer" or "Number" or "Decimal";
        if (isNumber && locale is null)
        {
            Log.Info($"fieldKey: {target} type: {type}");
        }

        // Numbers are read with a decimal point whatever the machine's settings: 2.5 and 1e3 pass,
        // while 2,5, NaN and Infinity throw. A list cell without a bar becomes one item. An Array
        // field without a locale falls to the last case and is kept as text.
        JsonNode value = type switch
        {
            _ when isNumber => double.TryParse(cell, NumberStyles.Float, CultureInfo.InvariantCulture, out double number)
                && double.IsFinite(number) ? number : throw row.Fault($"\"{cell}\" in the column {column} is not a number."),
            "Boolean" => bool.TryParse(cell, out bool truth)
                ? truth
                : throw row.Fault($"\"{cell}\" in the column {column} is neither true nor false."),
            "Array" when locale is not null =>
                EntryJson.ArrayOf((cell.Contains('|') ? Pieces(cell) : [cell]).Select(piece => JsonValue.Create(piece))),
            _ => cell,
        };
        entry.Set(field, value, locale ?? Languages.English);
    }

    // Locale by locale: a row that gives only German must not cost the entry its English.
    private static void Merge(JsonNode row, JsonNode stored)
    {
        foreach ((string field, JsonNode? locales) in row["fields"]!.AsObject())
        {
            foreach ((string locale, JsonNode? value) in locales!.AsObject())
            {
                // A locale outside Languages.All is copied only when the row gives no English for
                // that field.
                if (Languages.All.Contains(locale) || !locales.Has(Languages.English))
                {
                    stored.Set(field, value, locale);
                }
            }
        }
    }

    /// <summary>Such a column is ignored, as a column of notes is, but its author expects otherwise.</summary>
    private void ReportMisspelt(List<CsvRow> rows, IEnumerable<string> known)
    {
        // An empty file has no header to check. A column missing outright is passed over; only one
        // that differs in case or outer spaces is reported, such as "object id " for "OBJECT ID".
        foreach (string name in known.Where(name => rows is [var row, ..] && !row.Cells.ContainsKey(name)))
        {
            if (rows[0].Cells.Keys.FirstOrDefault(column =>
                column.Trim().Equals(name.Trim(), StringComparison.OrdinalIgnoreCase)) is { } misspelt)
            {
                Complain(rows[0].HeaderFault($"the column \"{misspelt}\" was left out. Its name must read \"{name}\"."));
            }
        }
    }

    /// <summary>Once in a run, since some jobs read their file twice.</summary>
    private void Complain(JobStoppedException fault)
    {
        if (Run.Complaints.Add(fault.Message))
        {
            Log.Error(fault.Message);
        }
    }
}
