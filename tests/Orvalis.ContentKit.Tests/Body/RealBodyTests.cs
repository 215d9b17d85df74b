/*
 * Checks the finished scene files of the real body for triangle counts, closed meshes, skin that
 * hides what is under it, and position. The tests take their rows from the body tables and their
 * meshes from the .glb files in the real pack, which must therefore have been built from the same
 * tables. MeshesOf joins the two by object name and converts to millimetres; Load does the
 * reading. The last test also compares a loaded scene with the objects that the build reports.
 */
using Orvalis.ContentKit.Tests.Pack;
using Stage.Rendering;
using Stage.Scenes;
using Stage.Tests;

namespace Orvalis.ContentKit.Tests.Body;

/// <summary>The scenes that the build made of the real tables, read as the application reads them.</summary>
[Collection(Folders.Collection)]
public sealed class RealBodyTests : StageTest
{
    private static readonly BodyTables Tables = new(BodySources.Folder);

    public static TheoryData<string> SceneNames =>
        [.. Tables.ExtraScenes.Select(scene => scene.Name), SceneBuilder.DefaultSceneName];

    [Theory]
    [InlineData(Sex.Male)]
    [InlineData(Sex.Female)]
    public void One_body_keeps_to_its_triangles_and_the_coarse_level_has_about_a_seventh(Sex sex)
    {
        // Rows for both sexes count towards either body, so the limits hold for what one viewer
        // sees and not for the whole file.
        Levels[] meshes = [.. MeshesOf(SceneBuilder.DefaultSceneName, sex).Select(each => each.Meshes)];
        int fine = meshes.Sum(levels => levels.Fine.TriangleCount);

        Assert.InRange(fine, 1_000_000, 2_900_000);
        Assert.InRange(meshes.Sum(levels => levels.Coarse.TriangleCount), 0.07 * fine, 0.145 * fine);
    }

    [Theory]
    [MemberData(nameof(SceneNames))]
    public void No_mesh_has_a_hole_or_is_inside_out(string scene)
    {
        // Volume is signed: a closed mesh whose triangles face inwards gives a negative figure, so
        // the two conditions catch different faults.
        static bool IsSound(ShapeMesh mesh) => mesh.OpenEdges() == 0 && mesh.Volume() > 0;

        // A region of the skin is open towards its neighbours.
        Assert.Empty(MeshesOf(scene).AsParallel()
            .Where(each => !each.Row.IsRegion && !(IsSound(each.Meshes.Fine) && IsSound(each.Meshes.Coarse)))
            .Select(each => each.Row.Name).ToArray());
    }

    /// <summary>
    /// Skip(1).Any() is true from the second piece on, so a region in one piece passes and a stray
    /// island fails.
    /// </summary>
    [Fact]
    public void Each_region_of_skin_and_pleura_hangs_together()
    {
        // The points that divide a surface reach through the air: skin of the flank may lie nearer to those of the arm.
        Assert.Empty(MeshesOf(SceneBuilder.DefaultSceneName)
            .Where(each => each.Row.IsRegion && MeshPieces.Apart(each.Meshes.Fine).Skip(1).Any())
            .Select(each => each.Row.Name));
    }

    [Theory]
    [InlineData(Sex.Male, false)]
    [InlineData(Sex.Male, true)]
    [InlineData(Sex.Female, false)]
    [InlineData(Sex.Female, true)]
    public void Nothing_shows_through_the_skin(Sex sex, bool isCoarse)
    {
        // Mesh and skin are taken from the same level, since a coarse organ has to stay under the
        // coarse skin that is drawn with it.
        var body = MeshesOf(SceneBuilder.DefaultSceneName, sex)
            .Select(each => (each.Row, Shape: Tables.Shape(each.Row.Shape, each.Row.Source),
                Mesh: isCoarse ? each.Meshes.Coarse : each.Meshes.Fine))
            .ToArray();
        var skin =
            new SurfaceIndex(ShapeMesh.Join(body.Where(each => each.Shape.Kind == ShapeKind.Skin).Select(each => each.Mesh)));

        // The whole coarse level is probed, and of the fine one every fifth triangle.
        float Outermost(ShapeMesh mesh) => Enumerable.Range(0, mesh.TriangleCount)
            .Where(t => isCoarse || t % 5 == 0).Select(mesh.Corners)
            .Max(t => MathF.Max(skin.Measure(t.A).Distance, skin.Measure((t.A + t.B + t.C) / 3).Distance));

        // Distances to the skin are positive outside it. A mesh whose outermost probe is at -0.5
        // passes, one at 0.3 is listed with "0.3 mm", and up to 0.1 mm is tolerated. Shapes with a
        // Bare stroke are exempt. Max throws on a mesh without triangles.
        string[] showing = [.. body.AsParallel()
            .Where(each => each.Shape.System != "integumentary" && !each.Shape.StrokesOf(StrokeKind.Bare).Any())
            .Select(each => (each.Row.Name, Outermost: Outermost(each.Mesh)))
            .Where(each => each.Outermost > 0.1f).Select(each => $"{each.Name} {each.Outermost:F1} mm")];
        Assert.True(showing.Length == 0, string.Join('\n', showing));
    }

    [Fact]
    public void The_body_stands_centred_facing_the_camera_with_its_left_at_plus_x_where_the_build_says_it_does()
    {
        BuiltScene built = RealScenes.For(new Sources(Folders.Content))[0];
        LoadedScene scene = Load(SceneBuilder.DefaultSceneName);
        Vector3 eye = built.Objects.Single(each => each.Row.DisplayName == "Iris, L").Bounds.Center;

        // The comparison includes the order, so the file must list the objects in the same
        // sequence as the table's tree.
        Assert.Equal(Tables.Scene.Root.Subtree().Select(row => row.Name),
            scene.Roots.Single().SelfAndDescendants().Select(item => item.Name));
        Assert.InRange(built.Bounds.Size.Y, 8.7, 8.85);
        Assert.InRange(built.Bounds.Center.Length(), 0, 0.1);
        // With the body centred on the origin, an eye at negative z means that the face looks
        // towards -Z.
        Assert.True(eye is { X: > 0.1f, Y: > 3.5f, Z: < -0.2f }, $"The left eye is at {eye}.");
        Assert.All(built.Objects.Where(each => each.Row.HasShape), each =>
            Assert.InRange(Vector3.Distance(each.Bounds.Center, scene.Find(each.Name)!.Get<MeshRenderer>()!.Bounds.Center), 0,
                1e-4));
    }

    private static LoadedScene Load(string scene) =>
        SceneFile.Read(Path.Combine(Folders.RealPack, "scenes", scene + ".glb")).Instantiate(looksOnly: true);

    private static (SceneRow Row, Levels Meshes)[] MeshesOf(string sceneName, Sex? sex = null)
    {
        LoadedScene scene = Load(sceneName);
        // Rows whose object or mesh is absent from the scene drop out, as an extra scene need not
        // hold the whole body. A mesh without a coarse level stands in for it with its fine one,
        // and so adds its full count to the coarse sum.
        return [.. Tables.Scene.Rows.Where(row => row.Id.Length > 0 && (sex is null || row.Sex == Sex.Both || row.Sex == sex))
            .Select(row => (Row: row, scene.Find(row.Name)?.Get<MeshRenderer>()?.Mesh))
            .Where(each => each.Mesh is not null)
            .Select(each => (each.Row, new Levels(MeshFacts.InMillimetres(each.Mesh!), MeshFacts.InMillimetres(each.Mesh!.Coarse ?? each.Mesh))))];
    }
}
