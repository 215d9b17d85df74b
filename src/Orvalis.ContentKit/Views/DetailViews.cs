/*
 * Builds the explore views and writes the pack's landmark maps, paint maps, pins and landmark
 * records. Write first reads the tables and shapes that the steps share, then runs four
 * independent jobs, one of which creates the dictionary of views and lets the muscles add theirs.
 * The bones and teeth extend that same dictionary afterwards, and last come each landmark's
 * definition and record.
 */
namespace Orvalis.ContentKit.Views;

/// <summary>
/// Derives pins, paint and landmarks from the body, and gives muscles, bones and teeth the views that show them.
/// </summary>
internal static class DetailViews
{
    /// <returns>The explore views of all structures.</returns>
    public static IReadOnlyDictionary<SceneRow, PreparedView> Write(
        Sources sources, BuiltScene body, Definitions definitions, PackFiles files)
    {
        var meshes = new BodyMeshes(sources.BodyTables, ShapeCache.Open(SceneBuilder.ShapeFolderBeside(body.Path)));
        var attachments = new AttachmentTable(sources);
        var muscles = new MuscleViews(sources, body, attachments);
        List<LandmarkGroup> landmarks = LandmarkTables.Read(sources, meshes);
        var maps = new LandmarkMaps(meshes);
        OrderedDictionary<SceneRow, PreparedView> views = [];
        Together.Run(
            () => muscles.AddTo(views = new(new ExploreViews(sources, body).Read()), meshes),
            () => maps.Write(landmarks, files),
            () => PaintMaps.Write(attachments, meshes, files),
            () => new PinSets(attachments, body, meshes).Write(files));
        // Has to follow the jobs above: until the first of them assigns the explore views, the
        // variable holds only an empty dictionary.
        new BoneViews(sources, body, attachments, maps).AddTo(views, landmarks);

        // A landmark listed in several groups is written once, and the first group that lists it
        // decides whose definition is appended to its own.
        foreach (var (landmark, group) in landmarks.SelectMany(group => group.Landmarks.Select(landmark => (landmark, group)))
            .DistinctBy(each => each.landmark))
        {
            // A group that is not bony hangs two levels below the object whose definition is
            // wanted, so its structure must have a parent and a grandparent.
            SceneRow defined = group.Kind == LandmarkGroup.Bony ? group.Structure : group.Structure.Parent!.Parent!;
            var definition = new DefinitionJSON
            {
                EntryID = EntryIds.Definition(landmark.EntryId),
                fields = { text = LocalizedString.From(language => DefinitionOf(landmark, defined, language)) },
            };
            files.AddRecord(ContentPaths.Definition(definition.EntryID), definition);
            GenericLandmarkJSON record = landmark.ToRecord(new(definition.EntryID));
            // The spoken name is looked up by the English text, which every landmark therefore
            // needs.
            record.fields.pronunciationFile = sources.SpokenNames.For(landmark.Texts.Required(Languages.English));
            files.AddRecord(ContentPaths.Landmark(landmark.EntryId), record);
        }

        return views;

        // Its own, and below it, under their name, that of the bone or the teeth that it belongs to.
        string DefinitionOf(Landmark landmark, SceneRow whole, string language) =>
            landmark.Texts.Required("definition_" + language) + (definitions.TextOf(whole, language) is { } text
                ? $"[br][br]{sources.Names.WithoutSide(whole, language)}[br]{text}"
                : "");
    }
}
