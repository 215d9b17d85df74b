/*
 * Writes a complete set of small tables into a scratch folder and offers the steps that tests need
 * on them. Tests alter the tables with Change or through Folder, then call Build for the scene
 * files, MeshOf for one mesh or WithCourses for a living body. These three read the tables anew on
 * each call, so edits take effect if made beforehand. Build and MeshOf share the folder "cache" by
 * default, and WithCourses uses it too, so meshes may come from an earlier call. Dispose disposes
 * of the folder.
 */
using Orvalis.ContentKit.Tests.Pack;

namespace Orvalis.ContentKit.Tests.Body;

/// <summary>
/// A body of a few shapes whose measures are known: one of every kind, under an egg of skin. '→' stands for a tab.
/// </summary>
internal sealed class SmallBody : IDisposable
{
    /// <summary>
    /// Tests quote pieces of this text and compute volumes from its figures, so a changed number or
    /// spacing must be followed there. Ball is a shell of radii 20 and 10, Thorn sticks out of the
    /// skin on purpose, and Top and Bottom divide Lump by the nearer seed.
    /// </summary>
    private const string Shapes = """
        # A comment counts as a line.
        id→name→system→sex→side→shape→of→blend→cell→tolerance→folds→fibre→tendon→data
        skin→Skin→integumentary→both→mid→skin→→1→4→.2→→→→0 900 0 100 150 60 0 0 0
        ball→Ball→skeletal→both→pair→solid→→.1→1→.05→→→→40 900 20 20 20 20;- 40 900 20 10 10 10
        pipe→Pipe→arterial→both→mid→tube→→→10→→→→→0 800 0 5;0 850 0 5;0 900 0 5
        flesh→Flesh→muscular→both→mid→solid→→1→1.5→.1→→0 920 0;0 1000 0→80-100→0 960 0 10 40 10 0 0 0
        plate→Plate→muscular→both→mid→sheet→→→2→→→→→-20 900 -30 4;20 900 -30 4|-20 950 -30 4;20 950 -30 4
        lump→Lump→digestive→both→mid→mass→→1→→→→→→-50 900 0 20 30 20 0 0 0
        top→Top→digestive→both→mid→part→lump→.01→.7→.05→→→→-50 920 0
        bottom→Bottom→digestive→both→mid→part→lump→.01→.7→.05→→→→-50 880 0
        thorn→Thorn→nervous→both→mid→tube→→→8→→→→→0 900 40 2;0 900 66 2
        """;

    private const string Scene = """
        parent ID→full object name→ID→kind→shape→gender→counterpart ID→twin ID→systems→regions→material kind→flags→material name
        →component→component→root→→both
        component→All#dummy~000001→000001→system→→both→→→skeletal→thorax
        000001→Ball, L#~000002→000002→structure→ball→both→→→skeletal→thorax→bone→→Bones
        000001→Ball, R#~000003→000003→structure→ball:mirror→both→→→skeletal→thorax→bone→→Bones
        000001→Pipe#~000004→000004→structure→pipe→both→→→skeletal→thorax→bone→transparent→Glass
        000001→Flesh#~000005→000005→structure→flesh→both→→→skeletal→thorax→muscle→→Muscles
        000001→Plate#~000006→000006→structure→plate→both→→→skeletal→thorax→muscle→→Muscles
        000001→Top#~000007→000007→structure→top→both→→→skeletal→thorax→bone→→Bones
        000001→Bottom#~000008→000008→structure→bottom→both→→→skeletal→thorax→bone→→Bones
        000001→Thorn#~000009→000009→structure→thorn→both→→→skeletal→thorax→bone→→Bones
        000001→Upper skin#~000010→000010→structure→skin→both→→→skeletal→thorax→bone→seed=0 1000 0→Skin
        000001→Front skin#~000011→000011→structure→skin→both→→→skeletal→thorax→bone→seed=0 850 50→Skin
        000001→Back skin#~000012→000012→structure→skin→both→→→skeletal→thorax→bone→seed=0 850 -50→Skin
        component→ARConfig→ARConfig→helper→→both
        """;

    /// <summary>
    /// The initializer of Folder runs before this body, although it stands further down, so Write
    /// can already use it.
    /// </summary>
    public SmallBody()
    {
        Write("body.tsv", Shapes);
        Write("scene.tsv", Scene);
        Write("materials.tsv",
            "kind→colour→gloss→fibres→variation→opacity\nbone→E3D6BD→.1\nmuscle→A9463B→.2→.07\ntendon→E6DDD0→.3");
        Write("sculpt.tsv", "shape→stroke→amount→edge→value→data\nskin→paint→1→2→FF0000→0 1050 0 30 30 30");
        // The plane through z 20 halves the left ball exactly, since that is the height of its
        // centre.
        Write("extra-scenes.tsv", "scene→IDs→shape→cut→face→move→tilt→turn\nhalf→000002→→0 0 20 0 0 1→CCAA88");
    }

    public ScratchFolder Folder { get; } = new();

    /// <returns>The scenes, and how many meshes were not found in the cache.</returns>
    public (IReadOnlyList<BuiltScene> Scenes, int Made) Build(string cacheName = "cache")
    {
        // A new cache object starts its count at zero while the entries stay in the folder, so
        // Made speaks of this build alone.
        var cache = new ShapeCache(Folder[cacheName]);
        return (SceneBuilder.Build(new BodyTables(Folder.Path), Folder["pack"], cache, null), cache.MadeCount);
    }

    /// <summary>The pipe as a vessel and the thorn as a nerve, with the tables on how such things run.</summary>
    public (LivingBody Body, CourseTables Courses) WithCourses(string branch, string exception)
    {
        // A second call on the same body fails here, as the first has already replaced this text.
        Change("scene.tsv", "thorax→bone→transparent→Glass", "thorax→artery→→Arteries");
        Change("scene.tsv", "→thorn→both→→→skeletal→thorax→bone→→Bones", "→thorn→both→→→skeletal→thorax→nerve→→Nerves");
        // Text appended directly needs real tabs, because arrows are turned into tabs in Write and
        // Change and not here.
        File.AppendAllText(Folder["materials.tsv"], "artery\tB03A2E\t.3\nnerve\tE8D27A\t.3\n");
        File.WriteAllText(Folder["branches.tsv"], $"structure\tparents\treaches\n{branch}\n");
        File.WriteAllText(Folder["course-exceptions.tsv"], $"rule\tstructures\tothers\treason\n{exception}\n");
        // Has to follow all the writing above, or the new kinds and materials would be missing
        // from what is read.
        var tables = new BodyTables(Folder.Path);
        return (new LivingBody(tables, new ShapeCache(Folder["cache"]), Sex.Male), new CourseTables(Folder.Path, tables.Scene));
    }

    /// <summary>The fine mesh of an object, in the default scene or as the extra scene treats it.</summary>
    public ShapeMesh MeshOf(string name, bool inExtraScene = false)
    {
        var body = new BodyTables(Folder.Path);
        var cache = new ShapeCache(Folder["cache"]);
        // Single throws if no row or more than one has the name, so names of objects must stay
        // unique in the scene table.
        SceneRow row = body.Scene.Rows.Single(row => row.DisplayName == name);
        // The extra scene lists object 000002 and no other, which is "Ball, L".
        Treatment treatment = inExtraScene ? body.ExtraScenes[0].Objects[row] : Treatment.None;
        return new ObjectMesher(body, new ShapeLibrary(body.Shapes, cache), cache).MeshOf(row, treatment)!.Levels.Fine;
    }

    /// <param name="from">Must be there; '→' stands for a tab in both texts.</param>
    public void Change(string file, string from, string to)
    {
        string text = File.ReadAllText(Folder[file]);
        // Without this check a misspelt text would change nothing, and the test would go on with
        // the unaltered table.
        Assert.Contains(from.Replace('→', '\t'), text);
        // Replaces all occurrences, so the text must be long enough to hit just the intended row.
        File.WriteAllText(Folder[file], text.Replace(from.Replace('→', '\t'), to.Replace('→', '\t')));
    }

    public void Dispose() => Folder.Dispose();

    /// <summary>
    /// The closing line break lets tests append a row without running into the last one.
    /// </summary>
    private void Write(string file, string text) => File.WriteAllText(Folder[file], text.Replace('→', '\t') + "\n");
}
