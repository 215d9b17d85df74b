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
        new BoneViews(sources, body, attachments, maps).AddTo(views, landmarks);

        // A landmark's own text stands under its name, so the definition is that of its bone.
        foreach (var (landmark, group) in landmarks.SelectMany(group => group.Landmarks.Select(landmark => (landmark, group)))
            .DistinctBy(each => each.landmark))
        {
            SceneRow defined = group.Kind == LandmarkGroup.Bony ? group.Structure : group.Structure.Parent!.Parent!;
            GenericLandmarkJSON record = landmark.ToRecord(definitions.LinkFor(defined));
            record.fields.pronunciationFile = sources.SpokenNames.For(landmark.Texts.Required(Languages.English));
            files.AddRecord(ContentPaths.Landmark(landmark.EntryId), record);
        }

        return views;
    }
}
