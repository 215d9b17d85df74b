namespace Orvalis.ContentKit.Views;

/// <summary>Writes the records that say which features each kind of view offers.</summary>
public static class ViewSettingsTable
{
    private static readonly string[] NeededKinds = ["plain", "explore", "quiz", "tour", "cross_section"];

    /// <returns>The kinds of view.</returns>
    public static IReadOnlyList<string> Write(Sources sources, PackFiles files)
    {
        Table table = sources.Read("views/settings.tsv");
        string[] kinds = [.. NeededKinds.Union(table.Columns.Skip(1))];
        foreach (string kind in kinds)
        {
            var record = new ViewSettingsJSON { EntryID = EntryIds.ViewSettings(kind) };
            foreach ((string key, TableRow row) in table.By("key").Where(row => row.Value[kind].Length > 0))
            {
                // A misspelt "true" would silently switch the feature off.
                bool isFlag = kinds.Any(other => row[other] is "true" or "false");
                record.fields[key] = isFlag ? row.OneOf(kind, "true", "false") : row[kind];
            }

            files.AddRecord(ContentPaths.ViewSettings(record.EntryID), record);
        }

        return kinds;
    }
}
