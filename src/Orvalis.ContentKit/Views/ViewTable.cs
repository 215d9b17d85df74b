using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Views;

/// <summary>
/// Reads the prepared views, and frames each camera on the meshes as they were built.
/// </summary>
public sealed class ViewTable(Sources sources, IReadOnlyList<BuiltScene> scenes, IReadOnlyList<string> settings)
{
    /// <summary>A subview can open with nothing selected, so its box tells whose subviews it offers.</summary>
    private static readonly string TitledAsParent =
        new JsonObject { [ViewSettings.INFO_BOX_TITLE_TYPE] = ViewSettings.INFO_BOX_ROOT_VIEW_NAME }.ToText();

    private readonly OrderedDictionary<string, PreparedView> views = [];

    /// <returns>The views that are no subviews, in the order of the table.</returns>
    public IReadOnlyList<PreparedView> Read()
    {
        var rows = sources.Read("views/views.tsv").By("id");
        TableRow first = sources.Application("first view");
        foreach ((string id, TableRow row) in rows)
        {
            PreparedView view = ViewOf(row, id == first["value"] ? EntryIds.FirstView : EntryIds.View(id));
            ParentOf(row)?.Subviews.Add(view);
            views.Add(id, view);
        }

        if (views.Values.FirstOrDefault(view => view.Staging is null && view.Subviews.Count == 0) is { } empty)
        {
            throw rows[empty.Id].Error("the view has no subviews to offer");
        }

        List<PreparedView> roots = [.. views.Values.Where(view => rows[view.Id]["parent"].Length == 0)];
        if (!roots.Any(view => view is { EntryId: EntryIds.FirstView, Staging: not null }))
        {
            throw first.Error("the first view must be a view of views.tsv without parent and subviews");
        }

        return roots;
    }

    private PreparedView? ParentOf(TableRow row)
    {
        if (row.Optional("parent") is not { } id)
        {
            return null;
        }

        return views.GetValueOrDefault(id) is { SubviewInterface: not null } parent
            ? parent
            : throw row.Error($"no view \"{id}\" that offers subviews stands above");
    }

    private PreparedView ViewOf(TableRow row, string entryId)
    {
        string name = sources.Texts.Key(row, row.Optional("name") ?? "view_" + row.Word("id"));
        string sex = row.OneOf("sex", "male", "female", "either", "");
        bool offersSubviews = row.OneOf("subviews", "big_icons", "toggle_buttons", "tour", "").Length > 0;
        Sex body = sex is "male" or "female" ? row.Choice<Sex>("sex") : Sex.Both;
        (Staging? staging, HashSet<SceneRow> about) = offersSubviews ? (null, []) : Stage(row, body);
        return new PreparedView
        {
            Id = row.Word("id"),
            EntryId = entryId,
            Staging = staging,
            About = about,
            NameKey = name,
            InfoKey = sources.Texts.Has(name + "_info") ? name + "_info" : null,
            System = row.Word("system"),
            Settings = row["settings"].Length == 0 ? "plain" : row.OneOf("settings", [.. settings]),
            Sex = body,
            HasThumbnailForEachSex = sex == "either",
            SubviewInterface = row.Optional("subviews"),
            CustomData = row.IfPresent("parent") is null ? null : TitledAsParent,
        };
    }

    internal (Staging Staging, HashSet<SceneRow> About) Stage(TableRow row, Sex body)
    {
        string name = row.IfPresent("scene") is null
            ? SceneBuilder.DefaultSceneName
            : row.OneOf("scene", [.. scenes.Select(one => one.Name)]);
        BuiltScene scene = scenes.First(one => one.Name == name);
        List<BuiltObject> solid = Meshes(scene, row, "show") ?? throw row.Error("\"show\" is empty");
        List<BuiltObject> faded = [.. (Meshes(scene, row, "fade") ?? []).Except(solid)];
        List<BuiltObject> about = [.. (Meshes(scene, row, "about") ?? solid).Intersect([.. solid, .. faded])];
        if (about.Count == 0)
        {
            throw row.Error("the view shows nothing of what it is about");
        }

        CameraPose camera = Frame(Meshes(scene, row, "frame") ?? about, row, body, row.Number("zoom", 1));
        var staging = new Staging(scene, solid, faded, camera)
        {
            ThumbnailCamera = Meshes(scene, row, "thumbnail") is { } pictured ? Frame(pictured, row, body, 1) : camera,
            LiesFaceUp = LiesFaceUp(row),
        };
        return (staging, [.. about.Select(mesh => mesh.Row)]);
    }

    private static bool? LiesFaceUp(TableRow row) =>
        row.IfPresent("lies") is null ? null : row.OneOf("lies", "supine", "prone") == "supine";

    /// <summary>In the lab it is the camera's rig that turns, and the pose is measured in the rig.</summary>
    private static Bounds InRig(Bounds box, TableRow row)
    {
        Quaternion toRig = Quaternion.Inverse(Staging.RigOf(LiesFaceUp(row)));
        return Bounds.Empty.With(Vector3.Transform(box.Min, toRig)).With(Vector3.Transform(box.Max, toRig));
    }

    private static CameraPose Frame(List<BuiltObject> meshes, TableRow row, Sex body, float zoom)
    {
        var boxes = meshes.Where(mesh => body == Sex.Both || mesh.Row.Sex.IsIn(body)).Select(mesh => InRig(mesh.Bounds, row)).ToList();
        return boxes.Count > 0 && zoom > 0
            ? CameraPose.Framing(boxes, row.Number("yaw"), row.Number("pitch"), zoom)
            : throw row.Error("the camera needs something to frame and a zoom above 0");
    }

    /// <summary>Null for an empty cell.</summary>
    private List<BuiltObject>? Meshes(BuiltScene scene, TableRow row, string column)
    {
        if (row.IfPresent(column) is null)
        {
            return null;
        }

        List<BuiltObject> meshes = scene.Meshes(sources.Selections.In(row, column));
        return meshes.Count > 0 ? meshes : throw row.Error($"\"{column}\" chooses nothing that the scene \"{scene.Name}\" has");
    }
}
