/*
 * Builds one scene as a glTF file in memory and then saves it. The constructor first settles the
 * materials, then makes the distinct drawn meshes and their label anchors in parallel, and last
 * walks the tree from the root, one node after another. The drawing reads the materials and the
 * walk reads all of these, so the order matters. The walk also records a BuiltObject for each
 * node, with bounds, triangle counts, hash and anchor, which Save hands on.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Scenes;

/// <summary>Puts the meshes of one scene into their tree, gives them materials and writes the file.</summary>
internal sealed class SceneAssembler
{
    private const string ArConfigName = "ARConfig";

    private readonly GlbWriter file = new();
    /// <summary>
    /// An object's place in this list is also its node's index in the file, by which parents find
    /// their children.
    /// </summary>
    private readonly List<BuiltObject> objects = [];
    private readonly Dictionary<string, (SceneMaterial Material, int Index)> materials = [];
    private readonly Dictionary<(string Key, string Material), (DrawnMesh Fine, DrawnMesh Coarse)> drawn;
    private readonly Dictionary<DrawnMesh, int> meshIndex = [];
    private readonly IReadOnlyDictionary<SceneRow, ObjectMesh> meshes;
    private readonly Dictionary<string, Vector3> anchors;
    private readonly SceneRow root;
    private readonly Matrix4x4 frame;
    private readonly SceneMotion? motion;
    private readonly MotionWriter? motionWriter;

    public SceneAssembler(BodyTables body, IReadOnlyDictionary<SceneRow, ObjectMesh> meshes, Matrix4x4 frame,
        SceneMotion? motion = null)
    {
        (this.meshes, this.frame, root) = (meshes, frame, body.Scene.Root);
        (this.motion, motionWriter) = (motion, motion is null ? null : new MotionWriter(file, motion, frame));
        SceneRow[] rows = [.. body.Scene.Rows.Where(meshes.ContainsKey)];
        foreach (var users in rows.GroupBy(row => row.MaterialName))
        {
            SceneRow first = users.First();
            MaterialKind kind = body.Material(first.MaterialKind, first.Source);
            // One material serves all rows of the same name, so a single painted mesh, or a kind
            // with variation, makes them all carry vertex colours. Transparent ones keep the plain
            // colour.
            bool hasColours = !first.IsTransparent
                && (kind.Variation > 0 || users.Any(row => IsColoured(meshes[row].Levels.Fine)));
            var material = new SceneMaterial(users.Key, kind, first.IsTransparent, hasColours,
                body.Material("tendon", first.Source).Colour);
            // The count before adding is the place the material takes in the file's list just
            // after.
            materials.Add(users.Key, (material, materials.Count));
            file.Materials.Add(material.ToJson());
        }

        drawn = InParallel(rows.DistinctBy(LookOf)).ToDictionary(LookOf, Draw);
        // The flip of z takes the point from the file's axes into the application's.
        anchors = InParallel(meshes.Values.DistinctBy(mesh => mesh.Key)).ToDictionary(
            mesh => mesh.Key, mesh => Vector3.Transform(LabelAnchor.Of(mesh.Levels.Fine), frame) * new Vector3(1, 1, -1));
        AddNode(root);
    }

    public BuiltScene Save(string name, string path)
    {
        // Overwriting a file, or moving another over it, makes some file systems wait for the disk.
        File.Delete(path);
        using (var stream = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.None, 1 << 20))
        {
            file.Save(stream);
        }

        // The root was added first, so its hash stands at 0 and covers the objects below it; the
        // text of the nodes adds names, tree and settings.
        return new BuiltScene(name, path, ShapeCache.KeyOf(objects[0].Hash, file.Nodes.ToJsonString()), objects);
    }

    /// <summary>One by one: of a few thousand the last hundreds would otherwise fall to one core.</summary>
    private static ParallelQuery<T> InParallel<T>(IEnumerable<T> items) =>
        Partitioner.Create(items, EnumerablePartitionerOptions.NoBuffering).AsParallel();

    private static bool IsColoured(ShapeMesh mesh) =>
        Array.Exists(mesh.Vertices, vertex => vertex.Paint.W > 0 || vertex.Tendon > 0);

    /// <summary>From -1 to 1, and the same for a shape on both sides and in every build.</summary>
    private static float ShadeOf(string shape) =>
        shape.Aggregate(2166136261u, (hash, letter) => (hash ^ letter) * 16777619u) % 1001 / 500f - 1;

    private (string, string) LookOf(SceneRow row) => (meshes[row].Key, row.MaterialName);

    private (DrawnMesh, DrawnMesh) Draw(SceneRow row)
    {
        SceneMaterial material = materials[row.MaterialName].Material;
        // Without variation this is 1. With a variation of 0.1 the darkest shade, -1, gives 0.9 to
        // the power of 2.2, about 0.79.
        float brightness = MathF.Pow(1 + material.Kind.Variation * ShadeOf(row.Shape), 2.2f);
        (Levels levels, _, bool isInAtlas) = meshes[row];
        var fine = new DrawnMesh(levels.Fine, frame, material, brightness, isInAtlas);
        // Returning the same instance twice lets IndexOf write one mesh for both levels.
        return (fine, levels.Coarse == levels.Fine ? fine : new DrawnMesh(levels.Coarse, frame, material, brightness, isInAtlas));
    }

    /// <summary>
    /// A row without a mesh stays when something below it is in the scene; the AR configuration
    /// stays in any case, and so do the rows above it.
    /// </summary>
    private bool IsInScene(SceneRow row) => row.Name == ArConfigName || meshes.ContainsKey(row) || row.Children.Any(IsInScene);

    /// <summary>
    /// Node and object are added before the children are visited, which fixes their index; the
    /// empty BuiltObject is replaced once bounds and hashes are known. A row with neither a mesh
    /// nor children in the scene, such as a bare AR configuration, keeps the empty one.
    /// </summary>
    private int AddNode(SceneRow row)
    {
        int index = objects.Count;
        var node = new JsonObject { ["name"] = row.Name };
        var extras = new JsonObject();
        file.Nodes.Add(node);
        objects.Add(new BuiltObject(row, Bounds.Empty, 0, 0, ""));
        if (meshes.ContainsKey(row))
        {
            (DrawnMesh fine, DrawnMesh coarse) = drawn[LookOf(row)];
            node["mesh"] = IndexOf(fine, row, "");
            extras["coarse"] = IndexOf(coarse, row, " (coarse)");
            motionWriter?.Add(index, row);
            Bounds bounds = motion?.Sweep(row, meshes[row].Levels.Fine, frame) ?? fine.Bounds;
            objects[index] = new BuiltObject(row, SceneFrame.InApplication(bounds), fine.Indices.Length / 3,
                coarse.Indices.Length / 3, HashOf(row))
            { Anchor = anchors[meshes[row].Key] };
        }
        else if (row.Children.Where(IsInScene).Select(AddNode).ToArray() is { Length: > 0 } children)
        {
            node["children"] = new JsonArray([.. children.Select(child => (JsonNode)child)]);
            BuiltObject[] below = Array.ConvertAll(children, child => objects[child]);
            Bounds all = Bounds.Around(below.Select(child => child.Bounds));
            // The label goes to the direct child with the most triangles among those marked with
            // '^', or to the middle of the box when none is marked.
            BuiltObject? chiefPart = below.Where(child => child.Name.StartsWith('^')).MaxBy(child => child.Triangles);
            objects[index] = new BuiltObject(row, all, below.Sum(child => child.Triangles),
                below.Sum(child => child.CoarseTriangles), ShapeCache.KeyOf(below.Select(child => child.Hash)))
            { Anchor = chiefPart?.Anchor ?? all.Center };
        }

        AddSettings(row, extras);
        if (extras.Count > 0)
        {
            node["extras"] = extras;
        }

        return index;
    }

    /// <summary>
    /// Takes in what decides the object's look: mesh, source text of the material kind, tendon
    /// colour, frame and motion. Numbers are written invariantly, so the hash does not depend on
    /// the machine's language.
    /// </summary>
    private string HashOf(SceneRow row)
    {
        SceneMaterial material = materials[row.MaterialName].Material;
        return ShapeCache.KeyOf(meshes[row].Key, material.Kind.Source.Text, string.Create(CultureInfo.InvariantCulture,
            $"{material.Name} {material.IsTransparent} {material.TendonColour} {frame.Translation} {frame.M11} {frame.M13}")
            + motion?.Key);
    }

    /// <summary>
    /// The first row to use a mesh names it and supplies its shape targets; later rows with the
    /// same look get the same index.
    /// </summary>
    private int IndexOf(DrawnMesh mesh, SceneRow row, string suffix)
    {
        if (!meshIndex.TryGetValue(mesh, out int index))
        {
            meshIndex[mesh] = index = file.AddMesh(row.DisplayName + suffix, mesh, materials[row.MaterialName].Index,
                motionWriter?.TargetsOf(row, mesh) ?? []);
        }

        return index;
    }

    private void AddSettings(SceneRow row, JsonObject extras)
    {
        if (row.Layer != 0)
        {
            extras["layer"] = row.Layer;
        }

        if (row != root)
        {
            return;
        }

        var settings = new JsonObject { ["arConfig"] = ArConfigName, ["glassBodyDefaultState"] = false };
        foreach (SceneRow glass in root.Subtree().Where(each => each.Kind == SceneRowKind.Helper && meshes.ContainsKey(each)))
        {
            settings[glass.Sex == Sex.Female ? "femaleSkin" : "maleSkin"] = glass.Name;
            settings["showGlassBodyDuringAR"] = true;
        }

        // A JsonNode can have only one parent, so the motion's components are copied rather than
        // attached.
        JsonNode components = extras["components"] = motion?.Components.DeepClone() ?? new JsonObject();
        components["SceneParent"] = settings;
    }
}
