namespace Orvalis.ContentKit.Sections;

/// <summary>Names and defines what fills the room between the structures of a slice, and has no mesh in the body.</summary>
internal static class FillerRecords
{
    public static void Write(Sources sources, Diseases diseases, PackFiles files)
    {
        IReadOnlyList<TableRow> rows = sources.Read("sections/fillers.tsv").Rows;
        foreach (TableRow row in rows)
        {
            var definition = new DefinitionJSON
            {
                EntryID = EntryIds.Definition(row["ID"]),
                fields = { text = LocalizedString.From(language => row.Required("text_" + language)) },
            };
            files.AddRecord(ContentPaths.Definition(definition.EntryID), definition);
        }

        foreach (string language in Languages.All)
        {
            var records = rows.Select(row => new StructureJSON
            {
                EntryID = EntryIds.Structure(row["ID"]),
                fields =
                {
                    objectId = row["ID"],
                    name = row.Required(language),
                    latinName = row.Required("latin"),
                    definition = new(EntryIds.Definition(row["ID"])),
                    nihDiseases = diseases.LinksFor(sources.Selections.In(row, "walls").Select(Selections.StructureOf)),
                    pronunciationFile = row["walls"] == "" ? null : sources.SpokenNames.For(row.Required(Languages.English)),
                },
            });
            files.AddRecord(ContentPaths.Fillers(language),
                new StructureListJSON { EntryID = "fillers", structures = [.. records] });
        }
    }
}
