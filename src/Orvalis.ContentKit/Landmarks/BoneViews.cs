/*
 * Replaces the plain views of bones and teeth by views with a subview for each landmark group, and
 * one for muscle attachments where there are any. AddTo builds a view for each side, ViewOf puts
 * its subviews together, and AddLandmarks fills in their records. Groups describe the left side or
 * the midline only, so the right side comes from opposite rows and mirrored sights. LandmarkMaps
 * must have written its maps before AddTo runs, because the sights are read from it.
 */
namespace Orvalis.ContentKit.Landmarks;

/// <summary>
/// Gives each bone with landmarks a view of them and of its muscle attachments, and each tooth a view of its four kinds.
/// </summary>
internal sealed class BoneViews(Sources sources, BuiltScene body, AttachmentTable attachments, LandmarkMaps maps)
{
    private const float Zoom = 0.9f;

    /// <summary>A landmark that was searched for is shown with this much around it: six centimetres each way.</summary>
    private const float Surroundings = 0.3f;

    private readonly Sides sides = new(sources.Body);

    /// <param name="views">The plain views, which give the direction to look from and are then replaced.</param>
    public void AddTo(OrderedDictionary<SceneRow, PreparedView> views, IEnumerable<LandmarkGroup> all)
    {
        // All groups of one structure go into one view, so the kinds of a tooth become subviews
        // side by side.
        foreach (LandmarkGroup[] groups in all.GroupBy(group => group.Structure, (_, alike) => alike.ToArray()))
        {
            // A structure that is its own opposite lies in the midline and is built once; the
            // others are built for the left and then the right.
            foreach (bool isRight in sides.Opposite(groups[0].Structure) == groups[0].Structure ? [false] : (bool[])[false, true])
            {
                SceneRow structure = OnSide(groups[0].Structure, isRight);
                HashSet<SceneRow> meshes = [.. groups[0].Meshes.Select(mesh => OnSide(mesh, isRight))];
                SceneRow[] parts = [.. meshes.Select(Selections.StructureOf).Distinct()];
                // The direction is read from the plain view of the first part, so this must happen
                // before the next line replaces that view.
                PreparedView view = ViewOf(structure, groups, meshes, DirectionFor(parts[0], views, isRight), isRight);
                // The whole and its parts share one view object, so a bone made of several meshes
                // opens the same view from any of them.
                Array.ForEach([structure, .. parts], part => views[part] = view);
            }
        }

        // Comes after the loop above, whose views it hands on to further bones. A model must be on
        // the same side as the bone and have subviews, which tells a landmark view from a plain
        // one.
        foreach (TableRow line in sources.Read("landmarks/kinds.tsv").Rows)
        {
            SceneRow[] models = [.. sources.Names.Called(line.Required("bone"), line)];
            foreach (SceneRow bone in sources.Selections.In(line, "stands for"))
            {
                views[bone] = models.FirstOrDefault(model => SidedName.Of(model).Side == SidedName.Of(bone).Side) is { } model
                    && views.GetValueOrDefault(model) is { Subviews.Count: > 0 } view
                        ? view
                        : throw line.Error($"there are no landmarks to stand for \"{bone.DisplayName}\"");
            }
        }
    }

    /// <summary>
    /// Teeth are seen from a yaw of 130 on the left and -130 on the right. Other bones keep the
    /// camera of their plain view, or 0 and 0 if it has none.
    /// </summary>
    private (float Yaw, float Pitch) DirectionFor(SceneRow bone, OrderedDictionary<SceneRow, PreparedView> views, bool isRight) =>
        Atlas.NameFor(bone) == Atlas.Teeth ? (isRight ? -130 : 130, ToothTable.PitchFor(bone))
        : views.GetValueOrDefault(bone)?.Staging?.Camera is { } camera ? (camera.Yaw, camera.Pitch)
        : (0, 0);

    private SceneRow OnSide(SceneRow row, bool isRight) => isRight ? sides.Opposite(row) : row;

    private PreparedView ViewOf(SceneRow structure, LandmarkGroup[] groups, HashSet<SceneRow> meshes,
        (float Yaw, float Pitch) direction, bool isRight)
    {
        List<BuiltObject> shown = body.Meshes(meshes);
        var staging = new Staging(body, shown, [],
            CameraPose.Framing(shown.Select(mesh => mesh.Bounds), direction.Yaw, direction.Pitch, Zoom));
        // The first group decides for the whole view, so bony and dental groups must not be mixed
        // on one structure.
        bool isBone = groups[0].Kind == LandmarkGroup.Bony;
        var view = new DetailView((isBone ? "qv_landmarkview_" : "qv_dental_view_") + structure.Id, structure, staging, meshes,
            "landmark", isBone ? "toggle_buttons" : "big_icons");
        foreach (LandmarkGroup group in groups)
        {
            view.Add(group.Kind, group.Kind, staging, "select_landmark", record => AddLandmarks(record, group, shown, isRight));
        }

        SceneRow[] pinned = [.. meshes.Select(Selections.StructureOf).Distinct()
            .Where(bone => bone.Sex != Sex.Female && attachments.ByBone.Contains(bone))];
        // Female bones were left out above, so a view of both sexes gets pins for the other one
        // only. Without pins there is no subview, rather than an empty one.
        if (pinned.Length > 0)
        {
            view.Add("muscle_attachments", "muscle_attachments", staging, "select_pin",
                record => DetailView.AddPins(record, pinned), "muscle_attachment");
        }

        return view.Root;
    }

    private void AddLandmarks(QuickviewJSON record, LandmarkGroup group, List<BuiltObject> shown, bool isRight)
    {
        // Both sides use the same map and the same landmark entries; only the structures that
        // receive the map differ.
        record.fields.rainbowMaps = [group.MapName];
        record.fields.genericLandmarkNodes =
            [.. group.Landmarks.Select(landmark => new ContentfulReferenceLinkJSON(landmark.EntryId))];
        record.fields.objectsToReceiveRainbowMap = [.. shown.Select(mesh => Selections.StructureOf(mesh.Row)).Distinct()
            .Select(structure => new ContentfulReferenceLinkJSON(EntryIds.Structure(structure.Id)))];

        Bounds whole = Bounds.Around(shown.Select(mesh => mesh.Bounds));
        foreach (Landmark landmark in group.Landmarks)
        {
            // A landmark that shows nowhere gets no camera of its own.
            if (maps.SightOf(group, landmark) is { Area: > 0 } sight)
            {
                // Mirroring swaps the corners along one axis: 0.2 to 0.5 becomes -0.2 to -0.5.
                // Building the box anew from both corners puts the lower value first again.
                Bounds near = (isRight ? Bounds.Empty.With(sight.Box.Min.Mirrored()).With(sight.Box.Max.Mirrored()) : sight.Box)
                    .Grown(Surroundings);
                // Cuts the grown box back to the shown meshes, so that no empty space is framed. A
                // box from 0.4 to 0.6 grows to 0.1 to 0.9, and if the bone ends at 0.7, so does
                // the frame.
                var frame = new Bounds(Vector3.Max(near.Min, whole.Min), Vector3.Min(near.Max, whole.Max));
                // Yaw changes its sign on the right side, while pitch is the same on both.
                record.AddCustomDataKeyVal(GenericLandmarkManager.CameraKey(landmark.Id),
                    CameraPose.Framing([frame], isRight ? -sight.Yaw : sight.Yaw, sight.Pitch, Zoom).TimelineItem);
            }
        }
    }
}
