/*
 * Build treats the whole body as one more scene beside the extra ones, has MakeMeshes shape the
 * objects of all scenes together, and stops with an error if a scene is left empty. Only then does
 * it make the folder and let one SceneAssembler per scene write its file, in parallel. The default
 * scene has to stay first, because MakeMeshes takes scenes[0] as the body that gets its atlases.
 */
using System.Collections.Concurrent;

namespace Orvalis.ContentKit.Scenes;

/// <summary>Makes the scene files of the content pack from the tables of the body.</summary>
internal static class SceneBuilder
{
    public const string DefaultSceneName = "default";

    /// <summary>
    /// Writes "scenes/NAME.glb" into a folder for the default scene, which comes first, and for every extra scene.
    /// </summary>
    /// <param name="meanwhile">Done while the files are written, which keeps few cores busy. All shapes are there then.</param>
    /// <exception cref="TableException">A line of a table is wrong; no scene has been written then.</exception>
    public static IReadOnlyList<BuiltScene> Build(
        BodyTables body, string outputFolder, ShapeCache cache, Progress? progress, Action? meanwhile = null)
    {
        var whole = new ExtraScene(DefaultSceneName, body.Scene.Root.Source);
        foreach (SceneRow row in body.Scene.Rows.Where(row => row.HasShape))
        {
            whole.Objects[row] = Treatment.None;
        }

        ExtraScene[] scenes = [whole, .. body.ExtraScenes];
        var meshes = MakeMeshes(body, scenes, cache, progress);
        if (Array.Find(scenes, scene => meshes[scene].IsEmpty) is { } empty)
        {
            throw empty.Source.Error($"the cut leaves nothing of the scene \"{empty.Name}\"");
        }

        Directory.CreateDirectory(Path.GetDirectoryName(PathOf(outputFolder, DefaultSceneName))!);
        // Each save fills its own slot, so the result keeps the order of the scenes whichever file
        // is done first.
        var built = new BuiltScene[scenes.Length];
        Together.Run([.. scenes.Index().Select(each => (Action)(() => Save(each.Index, each.Item))), () => meanwhile?.Invoke()]);
        return built;

        void Save(int index, ExtraScene scene)
        {
            // The body has a fixed frame; a model is centred and scaled by the box around its
            // finished meshes.
            Matrix4x4 frame = scene == whole
                ? SceneFrame.OfBody
                : SceneFrame.OfModel(Bounds.Around(meshes[scene].Values.Select(mesh => mesh.Levels.Fine.MeasureBounds())),
                    scene.Turn);
            built[index] = new SceneAssembler(body, meshes[scene], frame, scene.Motion())
                .Save(scene.Name, PathOf(outputFolder, scene.Name));
        }
    }

    public static string PathOf(string outputFolder, string scene) =>
        Path.GetFullPath(Path.Combine(outputFolder, "scenes", scene + ".glb"));

    public static string ShapeFolderIn(string outputFolder) => Path.Combine(outputFolder, "shapes");

    /// <summary>
    /// Goes up two levels: from out/scenes/default.glb to out, and from there to out/shapes.
    /// </summary>
    public static string ShapeFolderBeside(string scenePath) => ShapeFolderIn(Directory.GetParent(scenePath)!.Parent!.FullName);

    private static Dictionary<ExtraScene, ConcurrentDictionary<SceneRow, ObjectMesh>> MakeMeshes(BodyTables body,
        ExtraScene[] scenes, ShapeCache cache, Progress? progress)
    {
        var library = new ShapeLibrary(body.Shapes, cache);
        var mesher = new ObjectMesher(body, library, cache);
        var objects = scenes
            .SelectMany(scene => scene.Objects.Select(entry => (Scene: scene, Row: entry.Key, Treatment: entry.Value)))
            .ToArray();

        // Each pair of shape and growth is scheduled once, though several objects or scenes may
        // need it.
        ShapeSchedule.Run(
            library, objects.Select(each => (mesher.ShapeOf(each.Row, each.Treatment), each.Row.Grow)).Distinct(), progress);

        // The outer dictionary is complete before the parallel work, which writes only to the
        // inner ones. A scene whose objects are all cut away keeps an empty one, which Build then
        // reports.
        var meshes = scenes.ToDictionary(scene => scene, _ => new ConcurrentDictionary<SceneRow, ObjectMesh>());
        var source = new BodyMeshes(body, library, cache);
        Together.Run(
            () => Together.ForEach(objects, each =>
            {
                if (mesher.MeshOf(each.Row, each.Treatment) is { } mesh)
                {
                    // The lesion comes after cut and pose, so its shares refer to the box of the
                    // mesh as it then stands.
                    meshes[each.Scene][each.Row] = each.Treatment.Lesion?.Inflict(mesh) ?? mesh;
                }
            }),
            () => Together.ForEach(AtlasesOf(scenes[0].Objects.Keys), name => source.AtlasOf(name)));
        // Needs the meshes to be entered already, since it replaces their levels and carries over
        // their keys.
        PutIntoAtlases(meshes[scenes[0]], source);
        return meshes;
    }

    private static string[] AtlasesOf(IEnumerable<SceneRow> rows) => [.. rows.Select(Atlas.NameFor).OfType<string>().Distinct()];

    /// <summary>Only the body itself is painted, never a model that is taken out of it.</summary>
    private static void PutIntoAtlases(ConcurrentDictionary<SceneRow, ObjectMesh> body, BodyMeshes source) =>
        Together.ForEach(AtlasesOf(body.Keys), name =>
        {
            foreach (SceneRow row in source.RowsIn(name))
            {
                body[row] = new ObjectMesh(source.AtlasOf(name).LevelsOf(row), body[row].Key, IsInAtlas: true);
            }
        });
}
