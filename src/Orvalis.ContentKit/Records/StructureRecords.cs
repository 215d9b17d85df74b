namespace Orvalis.ContentKit.Records;

/// <summary>Writes the list of all structures, once for each language.</summary>
public sealed class StructureRecords(StructureNames names, Definitions definitions, Diseases diseases, ViewLinks views)
{
    public void Write(BuiltScene body, PackFiles files) =>
        Together.Run(Languages.All.Select(language => (Action)(() => Write(body, language, files))));

    private void Write(BuiltScene body, string language, PackFiles files)
    {
        var records = body.Objects.Where(built => built.Row.HasRecord).Select(built => RecordOf(built, language));
        var list = new StructureListJSON { EntryID = "structures", structures = [.. records] };
        files.AddRecord(ContentPaths.Structures(language), list);
    }

    private StructureJSON RecordOf(BuiltObject built, string language)
    {
        SceneRow row = built.Row;
        PreparedView? explore = views.ExploreViewOf(row);
        string[] synonyms = names.Synonyms(row, language);
        return new StructureJSON
        {
            EntryID = EntryIds.Structure(row.Id),
            fields =
            {
                objectId = row.Id,
                name = names.WithSide(row, language),
                scene = "none",
                systems = row.Systems,
                region = row.Regions,
                relatedGenderObjects = row.CounterpartId.Length > 0 ? [new(EntryIds.Structure(row.CounterpartId))] : null,
                isUniqueToGender = row.IsUniqueToGender,
                latinName = names.Latin(row),
                definition = definitions.LinkFor(row),
                nihDiseases = diseases.LinksFor(row),
                relatedContent = EntryIds.Links(views.RelatedTo(row).Select(view => view.EntryId)),
                associatedWords = synonyms.Length > 0 ? string.Join('|', synonyms) : null,
                meshCenterPosition = Numbers.Format(Rounding.Position(built.Anchor)),
                secondarySearchName = names.WithoutSide(row, language),
                exploreView = explore is null ? null : new(explore.EntryId),
                exploreViewIcon = explore?.Id,
            },
        };
    }
}
