/*
 * Keep writes a key and then each scene with its hash, file stamp and objects to one binary file;
 * Recall reads them back without opening the scene files. The key stands for the tables and the
 * build of the kit, the stamp for the scene file, and a mismatch in either makes Recall return
 * null. Write and ReadScene share one order of fields and have to be changed together.
 */
namespace Orvalis.ContentKit.Scenes;

/// <summary>
/// Remembers what the scene files in the cache were made from and what they hold, so that a changed text or view costs no
/// look at a single mesh.
/// </summary>
internal sealed class SceneMemo(string bodyFolder, string cacheFolder, params string[] otherTables)
{
    private readonly string path = Path.Combine(cacheFolder, "scenes", "memo");

    /// <summary>
    /// Sorted because a folder lists its files in no promised order. The texts are read on
    /// construction, so this instance does not notice a table that changes later.
    /// </summary>
    private readonly string key = ShapeCache.KeyOf(Directory.GetFiles(bodyFolder, "*.tsv").Order(StringComparer.Ordinal)
        .Concat(otherTables.Where(File.Exists))
        .Select(File.ReadAllText).Append(typeof(SceneMemo).Module.ModuleVersionId.ToString()));

    /// <returns>Nothing when a table, the kit or a scene file has changed since.</returns>
    public IReadOnlyList<BuiltScene>? Recall(SceneTable table)
    {
        // A missing memo and one that ends too early both raise an IOException, and count as
        // nothing remembered.
        try
        {
            using var reader = new BinaryReader(new MemoryStream(File.ReadAllBytes(path)));
            if (reader.ReadString() != key)
            {
                return null;
            }

            BuiltScene?[] scenes = [.. Enumerable.Range(0, reader.ReadInt32()).Select(_ => ReadScene(reader, table))];
            return scenes.Contains(null) ? null : [.. scenes.OfType<BuiltScene>()];
        }
        catch (IOException)
        {
            return null;
        }
    }

    public IReadOnlyList<BuiltScene> Keep(IReadOnlyList<BuiltScene> scenes)
    {
        // Written beside the memo under a unique name and moved over it when complete, so an
        // interrupted write leaves the old memo in place.
        string draft = $"{path}-{Guid.NewGuid():N}";
        using (var writer = new BinaryWriter(File.Create(draft)))
        {
            writer.Write(key);
            writer.Write(scenes.Count);
            foreach (BuiltScene scene in scenes)
            {
                Write(writer, scene);
            }
        }

        File.Move(draft, path, overwrite: true);
        return scenes;
    }

    /// <summary>
    /// For a missing file this gives a fixed early date rather than an error, so the remembered
    /// stamp does not match.
    /// </summary>
    private static long StampOf(string file) => File.GetLastWriteTimeUtc(file).Ticks;

    private static void Write(BinaryWriter writer, BuiltScene scene)
    {
        writer.Write(scene.Name);
        writer.Write(scene.Hash);
        writer.Write(StampOf(scene.Path));
        writer.Write(scene.Objects.Count);
        foreach (BuiltObject built in scene.Objects)
        {
            (Vector3 min, Vector3 max) = built.Bounds;
            writer.Write(built.Id.Length > 0 ? built.Id : built.Name);
            Array.ForEach([min.X, min.Y, min.Z, max.X, max.Y, max.Z], writer.Write);
            writer.Write(built.Triangles);
            writer.Write(built.CoarseTriangles);
            writer.Write(built.Hash);
            Array.ForEach([built.Anchor.X, built.Anchor.Y, built.Anchor.Z], writer.Write);
        }
    }

    private BuiltScene? ReadScene(BinaryReader reader, SceneTable table)
    {
        Vector3 Corner() => new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());

        (string name, string hash, long stamp) = (reader.ReadString(), reader.ReadString(), reader.ReadInt64());
        string file = SceneBuilder.PathOf(cacheFolder, name);
        // Arguments are evaluated from left to right and the initializer last, which matches the
        // order in Write. The objects are read even when the stamp is stale, as the next scene
        // begins after them.
        BuiltObject[] objects = [.. Enumerable.Range(0, reader.ReadInt32()).Select(_ => new BuiltObject(
            table.Find(reader.ReadString())!, new Bounds(Corner(), Corner()), reader.ReadInt32(), reader.ReadInt32(),
            reader.ReadString()) { Anchor = Corner() })];
        return StampOf(file) == stamp ? new BuiltScene(name, file, hash, objects) : null;
    }
}
