/*
 * Tests the way of a .glb model from its bytes on disk to objects in the world, including files
 * that are broken or ask for too much. Most tests write the JSON members that matter to them, let
 * GlbBuilder wrap these into a file, and read it back through Load; a few go through SceneLoader
 * and run frames until it is done. Accessors and views must be added to the builder before the
 * file is written, and accessor 0 is the builder's own triangle. Expected places have z negated,
 * because glTF is right-handed and the stage left-handed.
 */
using System.IO.Pipes;
using System.Text.Json.Nodes;

namespace Stage.Tests.Scenes;

public sealed class SceneFileTests : GpuTest
{
    /// <summary>
    /// Names material 0 even in files that list no materials; those must load as well.
    /// </summary>
    private const string Triangle = """{ "primitives": [{ "attributes": { "POSITION": 0 }, "material": 0 }] }""";

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory();
    private readonly GlbBuilder glb = new();

    /// <summary>
    /// Each use makes sure that the folder exists. It lies one level below the temporary folder,
    /// which leaves room for a file outside it and lets the temporary folder serve as a resource
    /// root.
    /// </summary>
    private string FilePath => Path.Combine(folder.CreateSubdirectory("scenes").FullName, "model.glb");

    public override void Dispose()
    {
        folder.Delete(recursive: true);
        base.Dispose();
    }

    [Fact]
    public void A_model_that_faces_plus_z_faces_our_camera_and_keeps_its_sides() => OnGpu(() =>
    {
        // The triangle comes to lie at z = -2 and faces the camera at z = -12. Moved to x = 2, it
        // must show right of the middle, so a model mirrored in x would fail. The factor 0.2159 is
        // linear and shows as about 0.5 in sRGB.
        Load($$"""
            "meshes": [{{Triangle}}], "materials": [{ "pbrMetallicRoughness": { "baseColorFactor": [0.2159, 0, 0, 1] } }],
            "nodes": [{ "mesh": 0, "translation": [2, 0, 0] }]
            """);
        Camera camera = new SceneObject("Camera") { Position = new Vector3(0, 0, -12) }.Add<Camera>();

        Assert.True(camera.Render(100, 100).GetPixel(74, 48) is { R: > 0.4f and < 0.55f, G: < 0.1f });
        // From behind, the triangle must not be drawn at all, which leaves the white background in
        // every channel.
        camera.Owner.RotateAround(default, Vector3.UnitY, 180);
        Assert.All(camera.Render(100, 100).Pixels.ToArray(), channel => Assert.Equal(255, channel));
    });

    /// <summary>
    /// The first two rows say the same thing in two ways. The tip at (1, 0, 2) is scaled to (2, 0,
    /// 4), turned a quarter about y to (4, 0, -2) and moved to (5, 2, 1), which becomes (5, 2, -1)
    /// here. A matrix is written column by column. The third row mirrors x, which must survive the
    /// change of handedness.
    /// </summary>
    [Theory]
    [InlineData(""" "translation": [1, 2, 3], "rotation": [0, 0.70710678, 0, 0.70710678], "scale": [2, 2, 2] """, 5, 2, -1)]
    [InlineData(""" "matrix": [0, 0, -2, 0,  0, 2, 0, 0,  2, 0, 0, 0,  1, 2, 3, 1] """, 5, 2, -1)]
    [InlineData(""" "matrix": [-1, 0, 0, 0,  0, 1, 0, 0,  0, 0, 1, 0,  0, 0, 0, 1] """, -1, 0, -2)]
    public void Placements_become_left_handed(string placement, float x, float y, float z)
    {
        LoadedScene scene =
            Load($$""" "nodes": [{ "children": [1], {{placement}} }, { "name": "Tip", "translation": [1, 0, 2] }] """);
        Assert.True(Vector3.Distance(new Vector3(x, y, z), scene.Find("Tip")!.Position) < 1e-4f);
    }

    [Fact]
    public void Spaced_packed_and_patched_lists_and_strips_are_read()
    {
        int places = glb.View<byte>([3]);
        int patch = glb.View<short>([32767, 32767, -32768]);
        // The stride of 8 bytes is four shorts and the offset of 2 bytes skips the first, so every
        // 9 is filler that must not turn up in a position. The sparse part replaces vertex 3 by
        // the patch, which normalizes to (1, 1, -1) and becomes (1, 1, 1) once z is negated.
        int positions = glb.Accessor<short>([9, 0, 0, 0, 9, 32767, 0, 0, 9, 0, 32767, 0, 9, 0, 0, 0], $$"""
            "byteOffset": 2, "componentType": 5122, "normalized": true, "type": "VEC3", "count": 4,
            "sparse": { "count": 1, "indices": { "bufferView": {{places}}, "componentType": 5121 },
                        "values": { "bufferView": {{patch}} } }
            """, stride: 8);
        // Three bytes of each four count. 51 / 255 gives 0.2, and the missing alpha must become 1.
        int colors = glb.Accessor(
            Enumerable.Repeat<byte>(51, 16).ToArray(),
            """ "componentType": 5121, "normalized": true, "type": "VEC3", "count": 4 """,
            stride: 4);
        int strip = glb.Accessor<byte>([0, 1, 2, 3], """ "componentType": 5121, "type": "SCALAR", "count": 4 """);

        Mesh mesh = Load($$"""
            "nodes": [{ "mesh": 0 }], "meshes": [{ "primitives": [
              { "mode": 1, "attributes": { "POSITION": 0 } },
              { "mode": 5, "indices": {{strip}}, "attributes": { "POSITION": {{positions}}, "COLOR_0": {{colors}} } }] }]
            """).Roots[0].Require<MeshRenderer>().Mesh!;

        // The strip 0, 1, 2, 3 stands for the triangles 0, 1, 2 and 1, 3, 2. Negating z turns
        // their winding round, so they are expected as 0, 2, 1 and 1, 2, 3. The first primitive,
        // of mode 1, holds lines and must add no triangle.
        Assert.Equal(
            [new(0, 0, 0), new(0, 1, 0), new(1, 0, 0), new(1, 0, 0), new(0, 1, 0), new(1, 1, 1)],
            mesh.GetTriangles().Select(corner => mesh.Positions[corner]));
        // The file has no normals and the second triangle is tilted, so smoothing over shared
        // corners would bend these.
        Assert.All(mesh.GetTriangles()[..3], corner => Assert.Equal(-Vector3.UnitZ, mesh.GetNormals()[corner]));
        Assert.Equal(new Vector4(0.2f, 0.2f, 0.2f, 1), mesh.Colors![3]);
    }

    [Fact]
    public void Extras_give_layers_tags_levels_shaders_and_components_that_wake_when_all_stands()
    {
        Shader named = Shader.Register(new Shader("Named"));
        SceneComponents.Register("Watcher", (owner, settings, scene) => owner.Add(new Watcher(settings, scene)));
        int image = glb.View(new Texture(3, 2).EncodePng());

        // The scene lists node 2 before node 0, and the roots must keep that order. First's
        // Watcher looks for Hand, which belongs to the later root, so it finds it only if
        // components wake after all objects stand. Hand takes layer 11 from its parent, and
        // "coarse" is the index of another mesh, the one First shows.
        LoadedScene scene = Load($$"""
            "scenes": [{ "nodes": [2, 0] }], "meshes": [{{Triangle}}, {{Triangle}}],
            "images": [{ "bufferView": {{image}} }], "textures": [{ "source": 0 }],
            "materials": [{ "name": "Skin", "pbrMetallicRoughness": { "baseColorTexture": { "index": 0 } },
                            "extras": { "kind": "skin", "shader": "Named", "gloss": 0.4, "fibres": 0.07 } }],
            "nodes": [
              { "name": "Second", "children": [1], "extras": { "layer": 11 } },
              { "name": "Hand", "mesh": 0, "extras": { "tag": "thin", "coarse": 1, "active": false } },
              { "name": "First", "mesh": 1, "extras": { "components": { "Watcher": { "of": "Hand" }, "Unknown": {} } } }]
            """);

        SceneObject hand = scene.Find("Hand")!;
        MeshRenderer renderer = hand.Require<MeshRenderer>(), first = scene.Roots[0].Require<MeshRenderer>();
        Assert.Equal(["First", "Second"], scene.Roots.Select(root => root.Name));
        Assert.Equal((11, "thin", false), (hand.Layer, hand.Tag, hand.IsActive));
        Assert.Same(first.Mesh, renderer.Mesh!.Coarse);
        Assert.Same(first.SharedMaterial, renderer.SharedMaterial);
        Assert.True(renderer.SharedMaterial is { Name: "Skin", Kind: "skin", Gloss: 0.4f, Fibres: 0.07f, Texture.Width: 3 });
        Assert.Same(named, renderer.SharedMaterial.Shader);
        Assert.Same(renderer, scene.Roots[0].Require<Watcher>().Found);
        // A component that nobody registered costs one log entry and does not stop the rest.
        Assert.Contains("\"Unknown\"", Assert.Single(Logged).Message);
    }

    /// <summary>
    /// The list holds three indices for three vertices. In turn, index 500 points past the
    /// vertices, a count of 3000 runs past the data, two indices make no triangle, and 77 is no
    /// component type of glTF.
    /// </summary>
    [Theory]
    [InlineData(""" "componentType": 5123, "type": "SCALAR", "count": 3 """)]
    [InlineData(""" "componentType": 5123, "type": "SCALAR", "count": 3000 """)]
    [InlineData(""" "componentType": 5123, "type": "SCALAR", "count": 2 """)]
    [InlineData(""" "componentType": 77, "type": "SCALAR", "count": 3 """)]
    public void A_broken_mesh_is_logged_and_becomes_a_box_and_the_rest_loads(string indices)
    {
        int list = glb.Accessor<ushort>([0, 1, 500], indices);
        LoadedScene scene = Load($$"""
            "nodes": [{ "mesh": 0 }, { "mesh": 1 }],
            "meshes": [{ "name": "Femur", "primitives": [{ "attributes": { "POSITION": 0 }, "indices": {{list}} }] },
                       {{Triangle}}]
            """);

        // A box has 12 triangles. Both meshes use the same positions, so equal bounds mean that
        // the box fills the place the broken mesh would have taken.
        Assert.Equal([12, 1], scene.Roots.Select(root => root.Require<MeshRenderer>().Mesh!.TriangleCount));
        Assert.Equal(scene.Roots[1].Require<MeshRenderer>().Bounds, scene.Roots[0].Require<MeshRenderer>().Bounds);
        Assert.StartsWith($"{FilePath}: \"Femur\"", Assert.Single(Errors));
    }

    /// <summary>
    /// 1e999 is too large for a float, while 1e30 fits in one and must be refused all the same. A
    /// rotation of four zeros is no turn, and is passed over without a log line.
    /// </summary>
    [Theory]
    [InlineData(""" "translation": [1e999, 0, 0] """, 1)]
    [InlineData(""" "scale": [1, 1e30, 1] """, 1)]
    [InlineData(""" "translation": [1, "two", 3] """, 1)]
    [InlineData(""" "rotation": [0, 0, 0, 0] """, 0)]
    public void An_object_with_a_broken_placement_stands_at_its_parents(string placement, int logLines)
    {
        LoadedScene scene = Load($$""" "nodes": [{ "name": "Femur", {{placement}} }] """);

        Assert.Equal(Matrix4x4.Identity, scene.Roots[0].LocalToWorld);
        Assert.Equal(Vector3.UnitZ, scene.Roots[0].Forward);
        Assert.Equal(logLines, Errors.Count(line => line.StartsWith(FilePath) && line.Contains("Femur")));
    }

    [Fact]
    public void A_small_file_that_claims_terabytes_is_refused_before_anything_is_taken()
    {
        // Each piece claims 49,999,998 * 12 bytes, about 600 MB, and 2000 of them about 1.2 TB,
        // though the data is a single float. The count divides by three, so it would make whole
        // triangles. Unlike a mesh that is merely broken, this must refuse the whole file.
        int list = glb.Accessor<float>([0], """ "componentType": 5126, "type": "VEC3", "count": 49999998 """);
        string pieces = string.Join(',', Enumerable.Repeat($$"""{ "attributes": { "POSITION": {{list}} } }""", 2000));

        Assert.Throws<SceneFileException>(() => Load($$""" "meshes": [{ "primitives": [{{pieces}}] }] """));
        Assert.Contains("memory", Assert.Single(Errors));
    }

    [Fact]
    public void A_picture_too_long_for_a_graphics_card_gets_the_stand_in()
    {
        // A row of 20,000 pixels packs into a small PNG, so only the size it states gives it away.
        // Load must still return a scene.
        Load($$""" "images": [{ "bufferView": {{glb.View(new Texture(20_000, 1).EncodePng())}} }] """);

        Assert.StartsWith(FilePath, Assert.Single(Errors));
    }

    [Fact]
    public void A_picture_is_not_fetched_from_outside_the_scenes_folder()
    {
        // The picture really is there, and "%2F" is an escaped slash. A loader that unescaped the
        // address and followed it would succeed and log nothing, and so fail the test.
        File.WriteAllBytes(Path.Combine(folder.FullName, "private.png"), new Texture(2, 2).EncodePng());
        Load(""" "images": [{ "uri": "..%2Fprivate.png" }] """);
        Assert.StartsWith(FilePath, Assert.Single(Errors));
    }

    /// <summary>
    /// In turn: a node that is its own child, a required extension that can't be read, JSON that
    /// stops in the middle, and a file that lacks its last 10 bytes while its header still gives
    /// the full length.
    /// </summary>
    [Theory]
    [InlineData(""" "nodes": [{ "children": [0] }], "scenes": [{ "nodes": [0] }] """, 0, "tree")]
    [InlineData(""" "extensionsRequired": ["KHR_draco_mesh_compression"] """, 0, "draco")]
    [InlineData(""" "nodes": [ """, 0, "")]
    [InlineData(""" "nodes": [] """, 10, "cut short")]
    public void A_file_that_cannot_be_shown_ends_in_one_log_line_and_adds_nothing(string members, int cut, string reason)
    {
        File.WriteAllBytes(FilePath, glb.ToBytes(members)[..^cut]);

        Pending<LoadedScene> loading = Finish(SceneLoader.LoadFile(FilePath));

        // The failure is kept in the pending result and not thrown, and it must not leave half a
        // scene in the world.
        Assert.StartsWith(FilePath, Assert.IsType<SceneFileException>(loading.Error).Message);
        Assert.Contains(reason, Assert.Single(Errors));
        Assert.Empty(World.Roots);
    }

    [Fact]
    public void A_pipe_is_refused_with_one_log_line_too()
    {
        // Nothing is written to the pipe, so a reader that waited for its bytes would hang instead
        // of failing.
        using var pipe = new AnonymousPipeServerStream();
        Assert.Throws<SceneFileException>(() => SceneFile.Read("/dev/fd/" + pipe.GetClientHandleAsString()));
        Assert.Single(Errors);
    }

    [Fact]
    public void No_damaged_byte_leads_to_anything_but_a_scene_or_a_refusal()
    {
        byte[] whole =
            glb.ToBytes($$""" "meshes": [{{Triangle}}], "materials": [{}], "nodes": [{ "mesh": 0, "children": [1] }, {}] """);
        for (int at = 0; at < whole.Length; at++)
        {
            // A 9 often leaves the JSON readable but changes a number or a name, while 0xFF can't
            // occur in UTF-8. Even places get the one and odd places the other, through headers,
            // JSON and binary data alike.
            File.WriteAllBytes(FilePath, [.. whole[..at], at % 2 == 0 ? (byte)'9' : (byte)0xFF, .. whole[(at + 1)..]]);
            // Instantiate belongs inside, because damage that reading lets through may show only
            // when objects are made.
            Exception? failure = Record.Exception(() => SceneFile.Read(FilePath).Instantiate());
            Assert.True(failure is null or SceneFileException, $"byte {at}: {failure}");
        }
    }

    [Fact]
    public void A_scene_loads_by_name_in_a_later_frame_and_unloading_takes_only_its_own_objects_and_memory() => OnGpu(() =>
    {
        File.WriteAllBytes(FilePath, glb.ToBytes(
            $$""" "meshes": [{{Triangle}}], "nodes": [{ "children": [1] }, { "name": "Hand", "mesh": 0 }] """));
        Resources.AddRoot(folder.FullName);
        Camera camera = new SceneObject("Camera") { Position = new Vector3(0, 0, -12) }.Add<Camera>();
        // Names are relative to the "scenes" folder of a root and have no extension; one that
        // climbs out is turned down even though it leads back to the same file.
        Assert.Equal([true, false, false], ((string[])["model", "other", "../scenes/model"]).Select(SceneLoader.CanLoad));

        Pending<LoadedScene> loading = SceneLoader.Load("model");
        // Only the camera is there so far: the call itself must add nothing, and the objects come
        // with the frames that Finish runs.
        Assert.Single(World.Roots);
        SceneObject hand = Finish(loading).Result!.Find("Hand")!;
        Mesh mesh = hand.Require<MeshRenderer>().Mesh!;
        // Hand now hangs below the camera, outside the tree it was loaded in, and Unload must take
        // it away nevertheless and leave the camera.
        hand.SetParent(camera.Owner, keepWorldPlacement: true);
        Assert.True(mesh.IsOnGpu);

        loading.Result!.Unload();
        // Gives half a second of frames to whatever is released later than the call.
        RunFrames(30);

        Assert.Equal([camera.Owner], World.All());
        Assert.False(mesh.IsOnGpu);
        Assert.IsType<SceneFileException>(Finish(SceneLoader.Load("other")).Error);
    });

    /// <summary>
    /// The keys lie at 1 s and 3 s and the loop is 3 s long, so 7.5 s lands on 1.5 s, a quarter of
    /// the way: (4, 0, 8) / 4 = (1, 0, 2), with z negated. For CUBICSPLINE each key holds an
    /// arriving tangent, a value and a leaving tangent, so the outer nines are not used. There x =
    /// 4 * 0.15625 + 4 * 0.140625 - 4 * 0.046875 = 1 and z = 8 * 0.15625 = 1.25, negated.
    /// </summary>
    [Theory]
    [InlineData("LINEAR", new float[] { 0, 0, 0, 4, 0, 8 }, 1, -2)]
    [InlineData("STEP", new float[] { 0, 0, 0, 4, 0, 8 }, 0, 0)]
    [InlineData("CUBICSPLINE", new float[] { 9, 9, 9, 0, 0, 0, 2, 0, 0, 2, 0, 0, 4, 0, 8, 9, 9, 9 }, 1, -1.25f)]
    public void An_animation_moves_its_object_between_the_keys_and_loops_or_runs_out(string mode, float[] keys, float x, float z)
    {
        LoadedScene scene = Load(Animated("translation", keys, "VEC3", mode));
        SceneAnimation animation = scene.Animation!;
        animation.IsLooping = true;
        animation.Advance(7.5f);
        Assert.Equal((1.5f, new Vector3(x, 0, z)), (animation.Time, scene.Roots[0].LocalPosition));

        animation.IsLooping = false;
        // 1.5 + 7 s is past the end, so without the loop the last key must hold.
        animation.Advance(7);
        Assert.Equal((true, new Vector3(4, 0, -8)), (animation.HasRunOut, scene.Roots[0].LocalPosition));
    }

    [Fact]
    public void An_animated_turn_becomes_left_handed()
    {
        // The keys are no turn and a half turn about y, so 2 s gives a quarter. In glTF that takes
        // +x to -z, which is +z here.
        LoadedScene scene = Load(Animated("rotation", [0, 0, 0, 1, 0, 1, 0, 0], "VEC4"));
        scene.Animation!.Time = 2;
        Assert.True(Vector3.Distance(Vector3.UnitZ, scene.Roots[0].PointToWorld(Vector3.UnitX)) < 1e-4f);
    }

    [Fact]
    public void A_morphed_mesh_is_picked_where_it_is_now_and_leaves_no_copies_behind() => OnGpu(() =>
    {
        LoadedScene scene = Load(Animated("weights", [0, 1], "SCALAR"));
        Camera camera = new SceneObject("Camera") { Position = new Vector3(0, 0, -12) }.Add<Camera>();
        MeshRenderer renderer = scene.Roots[0].Require<MeshRenderer>();
        bool IsAt(float x, float z) =>
            Picking.At(camera, camera.WorldToScreenPoint(new Vector3(x, 0, z)).AsVector2()) == renderer;

        // Halfway between the keys the weight is 0.5, so the offset (4, 0, 2) moves the triangle
        // by (2, 0, 1), from z = -2 to -3 in our space.
        scene.Animation!.Time = 2;
        Assert.Equal((false, true), (IsAt(0, -2), IsAt(2, -3)));
        Assert.Equal(new Vector3(2, 0, -3), scene.Roots[0].Require<MeshMorph>().Carry(new Vector3(0, 0, -2)));
        Mesh half = renderer.Mesh!;
        // Time 0 lies before the first key, whose weight 0 brings the first shape back. The
        // half-morphed mesh must then have left the graphics memory.
        scene.Animation.Time = 0;
        Assert.Equal((true, false, false), (IsAt(0, -2), IsAt(2, -3), half.IsOnGpu));
    });

    /// <summary>
    /// In turn: one value for two keys, a NaN, a rotation with three parts instead of four, three
    /// weights where two keys and one target need two, and a weight that is finite but far too
    /// large.
    /// </summary>
    [Theory]
    [InlineData("translation", "VEC3", new float[] { 1, 2, 3 })]
    [InlineData("translation", "VEC3", new[] { 0, 0, 0, float.NaN, 0, 0 })]
    [InlineData("rotation", "VEC3", new float[] { 0, 0, 0, 1, 0, 0, 0, 0, 0 })]
    [InlineData("weights", "SCALAR", new float[] { 0, 1, 0 })]
    [InlineData("weights", "SCALAR", new[] { 0, 1e30f })]
    public void A_broken_animation_is_logged_and_the_model_stands_still(string path, string type, float[] keys)
    {
        LoadedScene scene = Load(Animated(path, keys, type));
        Assert.Null(scene.Animation);
        Assert.Contains("the animation of \"Mover\" is broken", Assert.Single(Logged).Message);
    }

    /// <summary>
    /// The load ends only while frames run, so this keeps running them. A load that fails counts as
    /// done too; the caller looks at Error or Result.
    /// </summary>
    private static Pending<LoadedScene> Finish(Pending<LoadedScene> loading)
    {
        Assert.True(SpinWait.SpinUntil(() =>
        {
            RunFrames();
            return loading.IsDone;
        }, TimeSpan.FromSeconds(30)));
        return loading;
    }

    /// <summary>The triangle with one morph target, and one channel with keys at 1 s and 3 s.</summary>
    private string Animated(string path, float[] keys, string type, string mode = "LINEAR")
    {
        // The count is the number of elements, not of floats. The last character of a VEC type is
        // its size, so 6 floats of "VEC3" give 6 / ('3' - '0') = 2.
        int Floats(float[] values, string of) => glb.Accessor(values, $"""
            "componentType": 5126, "type": "{of}", "count": {values.Length / (of == "SCALAR" ? 1 : of[^1] - '0')}
            """);

        return $$"""
            "meshes": [{ "primitives": [{ "attributes": { "POSITION": 0 },
                "targets": [{ "POSITION": {{Floats([4, 0, 2, 4, 0, 2, 4, 0, 2], "VEC3")}} }] }] }],
            "nodes": [{ "name": "Mover", "mesh": 0 }],
            "animations": [{ "channels": [{ "sampler": 0, "target": { "node": 0, "path": "{{path}}" } }],
                "samplers": [{ "input": {{Floats([1, 3], "SCALAR")}}, "output": {{Floats(keys, type)}},
                    "interpolation": "{{mode}}" }] }]
            """;
    }

    /// <summary>
    /// Reads and instantiates at once on the calling thread, so a refused file throws here.
    /// </summary>
    private LoadedScene Load(string members)
    {
        File.WriteAllBytes(FilePath, glb.ToBytes(members));
        return SceneFile.Read(FilePath).Instantiate();
    }

    private sealed class Watcher(JsonObject settings, LoadedScene scene) : Component
    {
        /// <summary>
        /// Set once when the component wakes, and null if the named object was not there by then.
        /// </summary>
        public MeshRenderer? Found { get; private set; }

        protected override void OnCreate() => Found = scene.Find((string)settings["of"]!)?.Get<MeshRenderer>();
    }
}
