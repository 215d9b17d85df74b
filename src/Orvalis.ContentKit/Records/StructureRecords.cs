/*
 * Writes one list of structures for each language, with a record for each object of the body whose
 * row has one. The public Write starts one action per language, and each builds its records
 * through RecordOf. Spoken names do not follow the language: they come from the English name
 * without its side. NamesToSpeak yields those names from the tables, and AskForSpokenNames
 * requests their clips once the body exists.
 */
namespace Orvalis.ContentKit.Records;

/// <summary>Writes the list of all structures, once for each language.</summary>
public sealed class StructureRecords(Sources sources, Definitions definitions, Diseases diseases, ViewLinks views,
    IReadOnlyDictionary<SceneRow, PreparedView> exploreViews)
{
    private readonly StructureNames names = sources.Names;

    /// <summary>What can be told from the tables alone, before there is a body.</summary>
    public static IEnumerable<string> NamesToSpeak(Sources sources) =>
        sources.Body.Rows.Where(row => row.HasRecord).Select(row => sources.Names.WithoutSide(row, Languages.English));

    /// <summary>Early, so that the clips are made while the records are written.</summary>
    public static void AskForSpokenNames(Sources sources, BuiltScene body) =>
        body.Objects.Where(built => built.Row.HasRecord).ToList().ForEach(built => SpokenNameOf(built.Row, sources));

    /// <summary>
    /// Each action writes its own language's file and sets no field here, so none depends on
    /// another's order.
    /// </summary>
    public void Write(BuiltScene body, PackFiles files) =>
        Together.Run(Languages.All.Select(language => (Action)(() => Write(body, language, files))));

    /// <summary>
    /// Used both for the early request and for the record, so both ask for the same name. Left and
    /// right share one clip, as the side is left out.
    /// </summary>
    private static ContentfulAssetEntryJSON SpokenNameOf(SceneRow row, Sources sources) =>
        sources.SpokenNames.For(sources.Names.WithoutSide(row, Languages.English));

    private void Write(BuiltScene body, string language, PackFiles files)
    {
        var records = body.Objects.Where(built => built.Row.HasRecord).Select(built => RecordOf(built, language));
        var list = new StructureListJSON { EntryID = "structures", structures = [.. records] };
        files.AddRecord(ContentPaths.Structures(language), list);
    }

    /// <summary>
    /// Optional parts become null rather than empty: search words, the explore view and its icon,
    /// and the related objects. Those depend on the counterpart alone: counterpart 7 with
    /// companions 8 and 9 links to 7, 8 and 9, but without a counterpart the companions are not
    /// linked. Related views stand before related movies.
    /// </summary>
    private StructureJSON RecordOf(BuiltObject built, string language)
    {
        SceneRow row = built.Row;
        PreparedView? explore = exploreViews.GetValueOrDefault(row);
        string[] words = names.SearchWords(row, language);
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
                relatedGenderObjects = row.CounterpartId.Length > 0
                    ? [.. row.Companions.Prepend(row.CounterpartId).Select(id => new ContentfulReferenceLinkJSON(EntryIds.Structure(id)))]
                    : null,
                isUniqueToGender = row.IsUniqueToGender,
                latinName = names.Latin(row),
                definition = definitions.LinkFor(row),
                nihDiseases = diseases.LinksFor(row),
                relatedContent = EntryIds.Links(views.RelatedTo(row).Select(view => view.EntryId)
                    .Concat(sources.Movies.RelatedTo(row).Select(movie => EntryIds.Animation(movie.Id)))),
                pronunciationFile = SpokenNameOf(row, sources),
                associatedWords = words.Length > 0 ? string.Join('|', words) : null,
                meshCenterPosition = Numbers.Format(Rounding.Position(built.Anchor)),
                secondarySearchName = names.WithoutSide(row, language),
                exploreView = explore is null ? null : new(explore.EntryId),
                exploreViewIcon = explore?.Id,
            },
        };
    }
}
