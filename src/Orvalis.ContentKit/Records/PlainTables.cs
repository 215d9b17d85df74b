/*
 * Checks tables and copies them into the pack as tab-separated text. Write deals with the
 * expansion pairs first and then hands over to WriteNeighbours, which reads the radius, companion
 * and coat tables and tests their object names through RequireObjects. All five of those are
 * checked before the first is added, so an error in one leaves none of them in the pack.
 */
namespace Orvalis.ContentKit.Records;

/// <summary>The tables that the application reads as tables. They go into the pack checked and without their comments.</summary>
public static class PlainTables
{
    public const string ExpansionPairs = Orvalis.Views.TimelineLinkFunctions.ExpansionPairsPath;

    public static void Write(Sources sources, PackFiles files)
    {
        Table pairs = sources.Read("app/expansion-pairs.tsv");
        foreach (TableRow row in pairs.By("token").Values)
        {
            // The values are dropped; the calls serve only to check the columns.
            row.Number("order");
            row.Required("text");
        }

        Add(files, ExpansionPairs, pairs);
        WriteNeighbours(sources, files);
    }

    /// <summary>
    /// The resource comes without its extension. The header is rebuilt from the columns, and the
    /// text ends in a line break; a table without rows gives the header alone.
    /// </summary>
    public static void Add(PackFiles files, string resource, Table table)
    {
        var lines = table.Rows.Select(row => row.Text).Prepend(string.Join('\t', table.Columns));
        files.AddText(resource + ".tsv", string.Join('\n', lines) + "\n");
    }

    private static void WriteNeighbours(Sources sources, PackFiles files)
    {
        Table rings = sources.Read("app/radius-rings.tsv");
        foreach (TableRow row in rings.Rows)
        {
            row.Number("order");
            row.Number("ring");
            // The group is an object too, so its name is checked along with its structures.
            RequireObjects(sources, row, row.List("structures").Prepend(row.Required("group")));
        }

        Table partners = sources.Read("app/radius-partners.tsv");
        foreach (TableRow row in partners.Rows)
        {
            RequireObjects(sources, row, row.List("structures").Concat(row.List("partners")));
        }

        Table companions = sources.Read("app/isolated-with.tsv");
        foreach (TableRow row in companions.By("group").Values)
        {
            RequireObjects(sources, row, row.List("companions").Prepend(row.Required("group")));
        }

        Table coats = sources.Read("app/organ-coats.tsv");
        foreach (TableRow row in coats.By("coats").Values)
        {
            RequireObjects(sources, row, row.List("coats").Concat(row.List("organs")));
        }

        Table lists = sources.Read("app/radius-lists.tsv");
        foreach (TableRow row in lists.Rows)
        {
            string entry = row.Required("structure");
            // A search exception may be written in any form that Find understands, so the found
            // object's own name is checked. If nothing is found, the entry stays as it is and
            // RequireObjects reports it. The other two lists need the exact name.
            string name = row.Required("list") switch
            {
                RadiusBlastTables.FirstPress or RadiusBlastTables.Completion => entry,
                RadiusBlastTables.SearchException => sources.Body.Find(entry)?.Name ?? entry,
                var other => throw row.Error($"there is no list \"{other}\""),
            };
            RequireObjects(sources, row, [name]);
        }

        Add(files, RadiusBlastTables.RingsPath, rings);
        Add(files, RadiusBlastTables.PartnersPath, partners);
        Add(files, RadiusBlastTables.CompanionsPath, companions);
        Add(files, RadiusBlastTables.CoatsPath, coats);
        Add(files, RadiusBlastTables.ListsPath, lists);
    }

    private static void RequireObjects(Sources sources, TableRow row, IEnumerable<string> names)
    {
        // The part after the last "~" finds the object, whose name must then equal the whole
        // entry: "a~b" is looked up as "b" and passes only if that object is called "a~b". Only
        // the first failure is reported.
        if (names.FirstOrDefault(name => sources.Body.Find(name.Split('~')[^1])?.Name != name) is { } unknown)
        {
            throw row.Error($"no object of scene.tsv is called \"{unknown}\"");
        }
    }
}
