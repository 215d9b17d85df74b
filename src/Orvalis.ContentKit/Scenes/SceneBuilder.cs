using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;

namespace Orvalis.ContentKit.Scenes;

/// <summary>Makes the scene files of the content pack from the tables of the body.</summary>
internal static class SceneBuilder
{
    public const string DefaultSceneName = "default";

    /// <summary>
    /// Writes "scenes/NAME.glb" into a folder for the default scene, which comes first, and for every extra scene.
    /// </summary>
    /// <param name="progress">
    /// Told how many of how many steps are done; called from any thread, but never from two at once.
    /// </param>
    /// <exception cref="TableException">A line of a table is wrong; no scene has been written then.</exception>
    public static IReadOnlyList<BuiltScene> Build(BodyTables body, string outputFolder, ShapeCache cache,
        Action<int, int>? progress)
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
        var built = new BuiltScene[scenes.Length];
        InParallel([.. Enumerable.Range(0, scenes.Length)], index =>
        {
            ExtraScene scene = scenes[index];
            Matrix4x4 frame = scene == whole
                ? SceneFrame.OfBody
                : SceneFrame.OfModel(Bounds.Around(meshes[scene].Values.Select(mesh => mesh.Levels.Fine.MeasureBounds())),
                    scene.Turn);
            built[index] = new SceneAssembler(body, meshes[scene], frame, scene.Motion())
                .Save(scene.Name, PathOf(outputFolder, scene.Name));
        });
        return built;
    }

    public static string PathOf(string outputFolder, string scene) =>
        Path.GetFullPath(Path.Combine(outputFolder, "scenes", scene + ".glb"));

    public static string ShapeFolderIn(string outputFolder) => Path.Combine(outputFolder, "shapes");

    public static string ShapeFolderBeside(string scenePath) => ShapeFolderIn(Directory.GetParent(scenePath)!.Parent!.FullName);

    private static Dictionary<ExtraScene, ConcurrentDictionary<SceneRow, ObjectMesh>> MakeMeshes(BodyTables body,
        ExtraScene[] scenes, ShapeCache cache, Action<int, int>? progress)
    {
        var library = new ShapeLibrary(body.Shapes, cache);
        var mesher = new ObjectMesher(body, library, cache);
        var objects = scenes
            .SelectMany(scene => scene.Objects.Select(entry => (Scene: scene, Row: entry.Key, Treatment: entry.Value)))
            .ToArray();

        // The skins take longest and everything else waits for them, so they start first.
        var shapes = objects.Select(each => (Row: mesher.ShapeOf(each.Row, each.Treatment), each.Row.Grow))
            .Distinct().OrderByDescending(shape => shape.Row.Ellipsoids?.Added.Length ?? 0).ToArray();
        var gate = new Lock();
        int done = 0;
        void Step()
        {
            lock (gate)
            {
                progress?.Invoke(++done, 2 * shapes.Length);
            }
        }

        InParallel(shapes, shape =>
        {
            library.Prepare(shape.Row, shape.Grow);
            Step();
        });
        InParallel(shapes, shape =>
        {
            library.Finished(shape.Row, shape.Grow);
            Step();
        });

        var meshes = scenes.ToDictionary(scene => scene, _ => new ConcurrentDictionary<SceneRow, ObjectMesh>());
        InParallel(objects, each =>
        {
            if (mesher.MeshOf(each.Row, each.Treatment) is { } mesh)
            {
                meshes[each.Scene][each.Row] = each.Treatment.Lesion?.Inflict(mesh) ?? mesh;
            }
        });
        PutIntoAtlases(meshes[scenes[0]], new BodyMeshes(body, library, cache));
        return meshes;
    }

    /// <summary>Only the body itself is painted, never a model that is taken out of it.</summary>
    private static void PutIntoAtlases(ConcurrentDictionary<SceneRow, ObjectMesh> body, BodyMeshes source) =>
        InParallel([.. body.Keys.Select(Atlas.NameFor).OfType<string>().Distinct()], name =>
        {
            foreach (SceneRow row in source.RowsIn(name))
            {
                body[row] = new ObjectMesh(source.AtlasOf(name).LevelsOf(row), body[row].Key, IsInAtlas: true);
            }
        });

    /// <summary>Items start in their order, one at a time for each core, and a wrong table line comes out as itself.</summary>
    public static void InParallel<T>(T[] items, Action<T> work)
    {
        try
        {
            Parallel.ForEach(Partitioner.Create(items.Select(item => item), EnumerablePartitionerOptions.NoBuffering),
                new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, work);
        }
        catch (AggregateException errors)
            when (errors.Flatten().InnerExceptions.OfType<TableException>().FirstOrDefault() is { } error)
        {
            ExceptionDispatchInfo.Throw(error);
        }
    }
}
