/*
 * Resolves the rows of text/diseases.tsv to scene structures once, on construction, and keeps the
 * result in both directions. The list from disease to structures feeds Write, which makes a record
 * for each disease in each language. The lookup from structure to disease ids feeds LinksFor.
 */
namespace Orvalis.ContentKit.Texts;

/// <summary>The table of diseases, with the structures that each concerns.</summary>
public sealed class Diseases
{
    private readonly List<(TableRow Row, SceneRow[] Structures)> diseases;
    private readonly ILookup<SceneRow, string> byStructure;

    public Diseases(Sources sources)
    {
        diseases = [.. sources.Read("text/diseases.tsv").By("id").Values.Select(row => (row, Concerned(row, sources.Names)))];
        // Word rejects an id that is unfit for a file name. Concerned leaves no disease without
        // structures, so each id passes through here, and Write can take the cell as it stands.
        byStructure = diseases
            .SelectMany(disease => disease.Structures.Select(structure => (structure, disease.Row)))
            .ToLookup(pair => pair.structure, pair => EntryIds.Disease(pair.Row.Word("id")));
    }

    /// <summary>
    /// A structure without diseases adds nothing, and a disease that several of the structures
    /// share is linked once.
    /// </summary>
    public ContentfulReferenceLinkJSON[]? LinksFor(params IEnumerable<SceneRow> structures) =>
        EntryIds.Links(structures.SelectMany(structure => byStructure[structure]).Distinct());

    public void Write(PackFiles files)
    {
        foreach ((TableRow row, SceneRow[] structures) in diseases)
        {
            var links = EntryIds.Links(structures.Select(structure => EntryIds.Structure(structure.Id)));
            // The same links go into one of two fields, and the other stays null.
            bool appliesToParts = row.IsYes("applies_to_parts");
            foreach (string language in Languages.All)
            {
                var record = new NIHDiseaseJSON
                {
                    EntryID = EntryIds.Disease(row["id"]),
                    fields =
                    {
                        id = row["id"],
                        gender = row["gender"],
                        name = row.Required("name_" + language),
                        text = row.Required("text_" + language),
                        structuresThatApplyToAllChildren = appliesToParts ? links : null,
                        structuresThatAreSpecific = appliesToParts ? null : links,
                    },
                };
                files.AddRecord(ContentPaths.Disease(record.EntryID, language), record);
            }
        }
    }

    private static SceneRow[] Concerned(TableRow row, StructureNames names)
    {
        // The sex to leave out, not the one to keep: "male" gives Female, and an empty cell gives
        // Both, which leaves out nothing.
        Sex otherSex = row.OneOf("gender", "male", "female", "") switch
        {
            "male" => Sex.Female,
            "female" => Sex.Male,
            _ => Sex.Both,
        };
        SceneRow[] structures = [.. row.List("structures")
            .SelectMany(name => names.Called(name, row))
            .Where(structure => structure.Sex == Sex.Both || structure.Sex != otherSex)
            .Distinct()];
        // Reached by an empty cell, and by names whose structures all belong to the other sex.
        return structures.Length > 0 ? structures : throw row.Error("the disease concerns no structure");
    }
}
