namespace Orvalis.ContentKit.Texts;

/// <summary>The table of definitions.</summary>
public sealed class Definitions
{
    private const string DefaultName = "(default)";

    private readonly OrderedDictionary<string, TableRow> rows;

    public Definitions(Sources sources)
    {
        Table table = sources.Read("text/definitions.tsv");
        rows = table.By("name");
        if (!rows.ContainsKey(DefaultName))
        {
            throw new TableException(table.Path, 1, $"the row \"{DefaultName}\" is missing");
        }

        var entryIds = new HashSet<string>();
        foreach ((string name, TableRow row) in rows.Where(row => row.Key != DefaultName))
        {
            sources.Names.Called(name, row);
            if (!entryIds.Add(EntryIdOf(name)))
            {
                throw row.Error($"\"{name}\" differs from a name above only in case or punctuation");
            }
        }
    }

    public ContentfulReferenceLinkJSON? LinkFor(SceneRow structure) =>
        SidedName.Of(structure).Name is var name && rows.ContainsKey(name) ? new(EntryIdOf(name)) : null;

    public void Write(PackFiles files)
    {
        foreach ((string name, TableRow row) in rows)
        {
            var record = new DefinitionJSON { EntryID = EntryIdOf(name), fields = { text = LocalizedString.From(row.Required) } };
            files.AddRecord(ContentPaths.Definition(record.EntryID), record);
        }
    }

    private static string EntryIdOf(string name) => name == DefaultName ? EntryIds.DefaultDefinition : EntryIds.Definition(name);
}
