namespace Orvalis.ContentKit.Texts;

/// <summary>The table of definitions.</summary>
public sealed class Definitions
{
    private const string DefaultName = "(default)";

    private readonly OrderedDictionary<string, TableRow> rows;
    private readonly Dictionary<string, string> entryIds = [];

    public Definitions(Sources sources)
    {
        Table table = sources.Read("text/definitions.tsv");
        rows = table.By("name");
        if (!rows.ContainsKey(DefaultName))
        {
            throw new TableException(table.Path, 1, $"the row \"{DefaultName}\" is missing");
        }

        foreach ((string name, TableRow row) in rows)
        {
            entryIds[name] = name == DefaultName
                ? LocalizationManager.defaultDefinitionID
                : EntryIds.Definition(sources.Names.Called(name, row).First().Id);
        }
    }

    public ContentfulReferenceLinkJSON? LinkFor(SceneRow structure) =>
        entryIds.TryGetValue(SidedName.Of(structure).Name, out string? entryId) ? new(entryId) : null;

    public string? TextOf(SceneRow structure, string language) =>
        rows.GetValueOrDefault(SidedName.Of(structure).Name)?.Required(language);

    public void Write(PackFiles files)
    {
        foreach ((string name, TableRow row) in rows)
        {
            var record = new DefinitionJSON { EntryID = entryIds[name], fields = { text = LocalizedString.From(row.Required) } };
            files.AddRecord(ContentPaths.Definition(record.EntryID), record);
        }
    }
}
