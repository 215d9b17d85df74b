/*
 * Ships texts, structure records and a generated glTF scene into the pack folder, then builds the
 * managers and loads the scene, so a derived test starts with a loaded body. The records and the
 * scene nodes both come from the Parts table, which keeps their ids in step. The order in the
 * constructor counts: the files are written before the managers start, and StructureManager is
 * initialized before the scene is loaded. Loading runs as a routine over several frames, which the
 * constructor drives until it is done.
 */
using Orvalis.Overlays;
using Stage.Tests.Scenes;

namespace Orvalis.Tests;

/// <summary>
/// A body of a dozen structures with its records and the managers that act on it, but no interface and no picture: for the
/// tables of rules that a journey would take seconds for.
/// </summary>
public abstract class BodyTest : LogicTest
{
    /// <summary>
    /// Being constants, the ids can also be used as attribute arguments such as those of
    /// InlineData.
    /// </summary>
    protected const string Skeleton = "100", Femur = "101", RightFemur = "102", Tibia = "103", Humerus = "104";
    protected const string Muscles = "200", Quadriceps = "210", RectusFemoris = "211", VastusMedialis = "212", Biceps = "220";
    protected const string Nerves = "300", FemoralNerve = "301", MedianNerve = "302";

    /// <summary>
    /// The position in this table is used by SceneFileOf for the node index and the height of a
    /// part, so inserting a row moves the ones after it. A part named as a parent by another
    /// becomes a group without a mesh; here these are the three systems and the quadriceps.
    /// </summary>
    private static readonly Part[] Parts =
    [
        new(Skeleton, "Skeletal System", null, "skeletal", null),
        new(Femur, "Femur, left", Skeleton, "skeletal", "leg_l"),
        new(RightFemur, "Femur, right", Skeleton, "skeletal", "leg_r"),
        new(Tibia, "Tibia, left", Skeleton, "skeletal", "leg_l"),
        new(Humerus, "Humerus, left", Skeleton, "skeletal", "shoulder_l"),
        new(Muscles, "Muscular System", null, "muscular", null),
        new(Quadriceps, "Quadriceps femoris, left", Muscles, "muscular", "leg_l"),
        new(RectusFemoris, "Rectus femoris, left", Quadriceps, "muscular", "leg_l"),
        new(VastusMedialis, "Vastus medialis, left", Quadriceps, "muscular", "leg_l"),
        new(Biceps, "Biceps brachii, left", Muscles, "muscular", "shoulder_l"),
        new(Nerves, "Nervous System", null, "nervous", null),
        new(FemoralNerve, "Femoral nerve, left", Nerves, "nervous", "leg_l"),
        new(MedianNerve, "Median nerve, left", Nerves, "nervous", "shoulder_l"),
    ];

    protected BodyTest()
    {
        ShipTexts(Languages.English, ("ok", "OK"));
        Ship(ContentPaths.Structures(Languages.English), new StructureListJSON { structures = Array.ConvertAll(Parts, RecordOf) });
        Directory.CreateDirectory(Path.Combine(PackFolder, "scenes"));
        File.WriteAllBytes(Path.Combine(PackFolder, "scenes", "default.glb"), SceneFileOf(Parts));
        StartLocalization();
        SceneObject.Build(() =>
        {
            var managers = new SceneObject("Body");

            // It only has to carry routines; running, it would put up the whole interface.
            managers.Add(new UniversalAppMaster { Enabled = false });
            managers.Add<KestruneSceneManager>();
            managers.Add<Main_ZQ>();
            CameraRig.Build();
            managers.Add<ViewManager>();
            managers.Add(new guiMenu { Enabled = false });
            AnatomySetup.Build(managers);
            ViewSetup.Build(managers);
            managers.Add<GenericLandmarkManager>();
            managers.Add<MusclePinsControl>();
            return managers;
        });
        StructureManager.Initialize();
        KestruneSceneManager scenes = KestruneSceneManager.instance;
        // StartRoutine does not wait for the load to end, so the frames have to be run until both
        // the structures and the scene report that they are ready.
        scenes.StartRoutine(scenes.LoadScene("default", permanent: true, unloadOtherScenes: false));
        RunUntil(() => StructureManager.doneLoading && !scenes.isLoading);
    }

    /// <summary>
    /// Meant for the ids above; the exclamation mark only quiets the compiler and checks nothing.
    /// </summary>
    protected static SceneObject Structure(string id) => KestruneSceneManager.instance.GetStructureByID(id)!;

    /// <summary>
    /// The entry id differs from the object id, as in entry101 for 101, so a test that mixes up the
    /// two fails. A part without a region gets an empty list, not a list that holds null.
    /// </summary>
    private static StructureJSON RecordOf(Part part) => new()
    {
        EntryID = "entry" + part.ID,
        fields = { objectId = part.ID, name = part.Name, systems = [part.System], region = part.Region is null ? [] : [part.Region] },
    };

    private static byte[] SceneFileOf(Part[] parts)
    {
        // Node 0 is the component root, so the part at index i is node i + 1. For the quadriceps,
        // whose children stand at 7 and 8, this gives "8,9"; for null it gives the three systems,
        // "1,6,11".
        string ChildrenOf(string? id) => string.Join(',', parts.Index().Where(each => each.Item.Parent == id).Select(each => each.Index + 1));

        // A part with children is marked #dummy and has no mesh; one without shares mesh 0 and is
        // raised by its index, so that no two lie in the same place. The left femur becomes
        // "Femur, left#~101" at height 1.
        IEnumerable<string> nodes = parts.Select((part, index) => ChildrenOf(part.ID) is { Length: > 0 } children
            ? $$"""{ "name": "{{part.Name}}#dummy~{{part.ID}}", "children": [{{children}}] }"""
            : $$"""{ "name": "{{part.Name}}#~{{part.ID}}", "mesh": 0, "translation": [0, {{index}}, 0] }""");
        // The members are passed without the outer braces of the glTF root. The component node has
        // to stay first, since the child indices count on it.
        return new GlbBuilder().ToBytes($$"""
            "meshes": [{ "primitives": [{ "attributes": { "POSITION": 0 } }] }],
            "nodes": [{ "name": "component", "children": [{{ChildrenOf(null)}}], "extras": { "components": { "SceneParent": {} } } },
                      {{string.Join(',', nodes)}}]
            """);
    }

    private sealed record Part(string ID, string Name, string? Parent, string System, string? Region);
}
