namespace Orvalis.ContentKit.Records;

/// <summary>The tables that the application reads as tables. They go into the pack checked and without their comments.</summary>
public static class PlainTables
{
    public const string RadiusRings = "tables/radius-rings";
    public const string ExpansionPairs = "tables/expansion-pairs";

    public static void Write(Sources sources, PackFiles files)
    {
        Table rings = sources.Read("app/radius-rings.tsv");
        foreach (TableRow row in rings.Rows)
        {
            row.Number("order");
            row.Number("ring");
            foreach (string name in row.List("structures").Prepend(row.Required("group")))
            {
                if (sources.Body.Find(name.Split('~')[^1])?.Name != name)
                {
                    throw row.Error($"no object of scene.tsv is called \"{name}\"");
                }
            }
        }

        Table pairs = sources.Read("app/expansion-pairs.tsv");
        foreach (TableRow row in pairs.By("token").Values)
        {
            row.Number("order");
            row.Required("text");
        }

        Add(files, RadiusRings, rings);
        Add(files, ExpansionPairs, pairs);
    }

    public static void Add(PackFiles files, string resource, Table table)
    {
        var lines = table.Rows.Select(row => row.Text).Prepend(string.Join('\t', table.Columns));
        files.AddText(resource + ".tsv", string.Join('\n', lines) + "\n");
    }
}
