namespace Orvalis.ContentKit.Records;

/// <summary>Writes the list of all structures, once for each language.</summary>
public sealed class StructureRecords(Sources sources, BuiltScene body, ViewLinks views)
{
    private readonly Definitions definitions = new(sources);
    private readonly Diseases diseases = new(sources);

    public void Write(PackFiles files)
    {
        definitions.Write(files);
        diseases.Write(files);
        var structures = body.Objects.Where(built => built.Row.HasRecord).ToList();
        foreach (string language in Languages.All)
        {
            var list = new StructureListJSON
            {
                EntryID = "structures",
                structures = [.. structures.Select(built => RecordOf(built, language))],
            };
            files.AddRecord(ContentPaths.Structures(language), list);
        }
    }

    private StructureJSON RecordOf(BuiltObject built, string language)
    {
        SceneRow row = built.Row;
        PreparedView? explore = views.ExploreViewOf(row);
        string[] synonyms = sources.Names.Synonyms(row, language);
        return new StructureJSON
        {
            EntryID = EntryIds.Structure(row.Id),
            fields =
            {
                objectId = row.Id,
                name = sources.Names.WithSide(row, language),
                scene = "none",
                systems = row.Systems,
                region = row.Regions,
                relatedGenderObjects = row.CounterpartId.Length > 0 ? [new(EntryIds.Structure(row.CounterpartId))] : null,
                isUniqueToGender = row.IsUniqueToGender,
                latinName = sources.Names.Latin(row),
                definition = definitions.LinkFor(row),
                nihDiseases = diseases.LinksFor(row),
                relatedContent = EntryIds.Links(views.RelatedTo(row).Select(view => view.EntryId)),
                associatedWords = synonyms.Length > 0 ? string.Join('|', synonyms) : null,
                meshCenterPosition = Numbers.Format(Rounding.Position(built.Bounds.Center)),
                secondarySearchName = sources.Names.WithoutSide(row, language),
                exploreView = explore is null ? null : new(explore.EntryId),
                exploreViewIcon = explore?.Id,
            },
        };
    }
}
