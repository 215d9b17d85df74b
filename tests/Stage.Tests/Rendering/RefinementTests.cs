/*
 * Checks the way from a quick draft to the finished picture, and the patching of small changes.
 * Look(asShown: true) reads what the screen shows at that moment, drafts and fades included, and
 * the tests hold that against known colours or a whole drawing of the same scene. Crowd gives too
 * much work for one frame, with a coarse level of half the size, so that one pixel tells draft
 * from finish. SceneRenderer.Quality and IsSettled are static state, set and read between looks.
 */
namespace Stage.Tests.Rendering;

public class RefinementTests : PictureTest
{
    [Fact]
    public void A_draft_shows_while_things_move_and_the_finished_picture_at_rest() => WithCamera(camera =>
    {
        Crowd();
        for (int frame = 0; frame < 15; frame++)
        {
            camera.Owner.Position += new Vector3(0.001f, 0, 0);
            // Column 62 lies between the outlines of the coarse ball, radius 0.5, and the fine
            // one, radius 1. White therefore means that the draft is showing.
            Assert.Equal(Color.White, Look(asShown: true)[62, 50]);
        }

        List<float> seen = [];
        // The limit of 100 looks ends the loop if the picture never settles. Green falls from
        // white towards red, so a descending series shows a fade that does not step back.
        while (!SceneRenderer.IsSettled && seen.Count < 100)
        {
            seen.Add(Look(asShown: true)[62, 50].G);
        }

        Assert.Equal(seen.OrderDescending(), seen);
        Assert.True(seen.Distinct().Count() > 4, "it must fade over, not jump");
        AssertShowsFinishedPicture();
    });

    [Fact]
    public void A_change_in_the_middle_of_finishing_shows_at_once_and_the_half_done_picture_never() => WithCamera(_ =>
    {
        MeshRenderer[] balls = Crowd();
        RunFrames(10);
        // This makes sure that the change below comes while finishing is still under way.
        Assert.False(SceneRenderer.IsSettled);
        Array.ForEach(balls, ball => ball.SharedMaterial.Color = Blue);

        for (int frame = 0; frame < 40; frame++)
        {
            // The old red would be well above 0.3, so the limit catches both a stale picture and a
            // mix of old and new.
            Assert.True(Look(asShown: true)[80, 50].R < 0.3f);
        }

        AssertShowsFinishedPicture();
    });

    [Fact]
    public void Selecting_at_rest_keeps_the_full_detail_also_under_glass_and_over_another_camera() => WithCamera(camera =>
    {
        (camera.ClearMode, camera.CullingMask) = (ClearMode.DepthOnly, 1);
        camera.Owner.Add(new Camera { Depth = -1, CullingMask = 2, Background = Color.Black });
        Ball(Green, z: 9, radius: 3).Owner.Layer = 1;
        Ball(Blue.WithAlpha(0.3f), radius: 1.3f);
        MeshRenderer front = Crowd()[0];
        Look();

        // Only this one thing changes after the full look, and its tint must show through the
        // faded blue shell without a fall back to the draft.
        front.Tint = Cyan;
        RunFrames();

        Assert.True(Screenshot.Take(asShown: true)[80, 50].R < 0.2f);
        AssertShowsFinishedPicture();
    });

    [Fact]
    public void Small_changes_at_rest_patch_the_picture_to_what_drawing_it_all_would_give_also_after_tidying() => WithCamera(camera =>
    {
        // Darkening with a reach of 1 lets a moved ball change the shade of the plate beyond its
        // own outline, so a patch has to cover more than the ball.
        camera.DarkeningReach = 1;
        Put(Mesh.Box(new Vector3(4, 3, 0.1f)), Green, 5.5f);
        var inputs = new Dictionary<string, ShaderInput> { ["layer"] = ShaderInput.Stencil };
        Shader[] shaders =
        [
            Shader.Lit, Shader.Lit, Shader.Lit, Shader.Lit,
            new("Eraser", Shading.Unlit) { Stencil = StencilRule.WriteOnly, Properties = inputs, RenderQueue = 1 },
            new("Stroke", Shading.Unlit) { Stencil = StencilRule.DrawWhereGreater, Properties = inputs },
        ];
        MeshRenderer[] things = [.. shaders.Select((shader, i) => Put(Mesh.Sphere(0.5f), Red, 5, x: 0.2f * i, shader))];
        // With equal values, the stroke is missing where the eraser was drawn before it, so moving
        // either one changes what shows of the other.
        Array.ForEach(things, thing => thing.SetFloat("layer", 1));
        Look();

        var random = new Random(3);
        for (int step = 0; step < 150; step++)
        {
            if (step % 5 == 0)
            {
                SceneRenderer.ReleaseUnused();
            }

            MeshRenderer thing = things[random.Next(things.Length)];
            switch (random.Next(4))
            {
                case 0: thing.Enabled = !thing.Enabled; break;
                case 1: thing.Tint = thing.Tint.WithAlpha(thing.Tint.A < 1 ? 1 : 0.5f); break;
                case 2: thing.Tint = thing.Tint with { R = random.NextSingle() }; break;
                default: thing.Owner.Position = new Vector3(5 * random.NextSingle() - 2.5f, random.NextSingle(), 5); break;
            }

            // The screen is read before the scene is photographed whole, and the two must match
            // exactly; the query lists just the pixels that differ, so an empty result is a pass.
            Screenshot shown = Look(asShown: true);
            Texture whole = SceneRenderer.Photograph(Width, Height);
            Assert.True(SceneRenderer.IsSettled);
            Assert.Empty(
                from x in Enumerable.Range(0, Width)
                from y in Enumerable.Range(0, Height)
                where whole.GetPixel(x, y) != shown[x, y]
                select $"step {step}: {shown[x, y]} at {x}, {y} in place of {whole.GetPixel(x, y)}");
        }
    });

    [Fact]
    public void Marking_things_in_a_draft_gives_what_drawing_it_all_would_give() => WithCamera(camera =>
    {
        (camera.ClearMode, camera.CullingMask) = (ClearMode.DepthOnly, 1);
        camera.Owner.Add(new Camera { Depth = -1, CullingMask = 2, Background = Blue });
        SceneRenderer.Quality = PictureQuality.Draft;
        Mesh mesh = Mesh.Sphere(0.4f);
        mesh.Coarse = Mesh.Sphere(0.4f);
        MeshRenderer[] things = [.. Enumerable.Range(0, 400).Select(i => Put(mesh, Red, 5 + i / 20, x: 0.4f * (i % 20 - 10)))];
        Ball(Green.WithAlpha(0.8f), z: 4, radius: 0.5f);
        MeshRenderer far = Ball(Green, z: 30, radius: 12);
        Look();

        var random = new Random(4);
        for (int step = 0; step < 20; step++)
        {
            things[random.Next(60)].Tint = new Color(random.NextSingle(), random.NextSingle(), 1);
            // Steps 0 to 9 keep the ball on layer 0, under the main camera; steps 10 to 19 have it
            // on layer 1, which only the camera beneath draws.
            far.Owner.Layer = step / 10;
            byte[] shown = Look(asShown: true).Pixels;

            // Switching the quality away and back makes the next look draw the whole instead of
            // keeping the patched picture; a difference of one per colour byte is allowed.
            SceneRenderer.Quality = PictureQuality.Finished;
            SceneRenderer.Quality = PictureQuality.Draft;
            Assert.InRange(Look(asShown: true).Pixels.Zip(shown, (whole, patched) => Math.Abs(whole - patched)).Max(), 0, 1);
        }
    });

    [Fact]
    public void Nothing_is_drawn_for_changes_that_do_not_show() => WithCamera(camera =>
    {
        MeshRenderer ball = Ball(Red);
        MeshRenderer behindCamera = Ball(Red, z: -5);
        Look();
        long pictures = Presenter.PictureCount;

        (ball.Tint, ball.SharedMaterial.Color, camera.Near) = (Color.White, Red, camera.Near);
        ball.SharedMaterial.SetFloat("unknown to its shader", 1);
        // This must be asked before the tint below, which may count as a change though nothing of
        // it can be seen.
        Assert.False(Redraw.SceneChanged);
        behindCamera.Tint = Cyan;
        RunFrames(30);

        Assert.Equal(pictures, Presenter.PictureCount);
    });

    [Fact]
    public void A_large_mesh_without_a_coarse_level_gets_one_of_the_same_shape() => WithCamera(_ =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Mesh mesh = Mesh.Sphere(1, rings: 200);
        Put(mesh, Red, 5);

        Assert.True(Look()[58, 50].G < 0.3f);
        Assert.InRange(mesh.Coarse!.TriangleCount, mesh.TriangleCount / 20, mesh.TriangleCount / 8);
        // The middle of a flat triangle with its corners on the unit sphere lies just inside it,
        // so 0.99 to 1 shows that the coarse mesh keeps the shape.
        Assert.All(mesh.Coarse.GetTriangles().Chunk(3), corners =>
            Assert.InRange(corners.Aggregate(Vector3.Zero, (sum, i) => sum + mesh.Coarse.Positions[i] / 3).Length(), 0.99f, 1));
    });

    [Theory]
    [InlineData(5, 1)]
    [InlineData(5, -1)]
    [InlineData(1.02f, 1)]
    public void A_draft_of_a_crowd_shows_the_shapes_of_the_finished_picture(float distance, int mirror) => WithCamera(_ =>
    {
        // Most balls lie behind the first. Its coarse level is a poor likeness, and a small one peeps out at its rim.
        Mesh fine = Mesh.Sphere(1, rings: 100);
        fine.Coarse = Mesh.Sphere(1, rings: 3);
        Put(fine, Red, distance).Owner.LocalScale = new Vector3(mirror, 1, 1);
        Put(Mesh.Sphere(0.1f), Cyan, distance + 0.5f, x: 1.1f);
        foreach (int place in Enumerable.Range(2, 9))
        {
            Put(fine, Green, distance + place, x: 0.2f * place);
        }

        SceneRenderer.Quality = PictureQuality.Draft;
        int[] draft = Hues();
        SceneRenderer.Quality = PictureQuality.Plain;

        Assert.InRange(Hues().Zip(draft).Count(pixel => pixel.First != pixel.Second), 0, 3);

        // Red gives 1, green and cyan -1 and white 0, so shading is left out and just the shapes
        // are compared.
        static int[] Hues() => [.. Look().Pixels.Chunk(4).Select(pixel => Math.Sign(pixel[0] - pixel[1]))];
    });

    [Theory]
    [InlineData(1)]
    [InlineData(0.06f)]
    public void While_a_folded_thing_turns_the_floors_of_its_furrows_stay_though_its_coarse_level_spans_them(float furrow) => WithCamera(camera =>
    {
        // The narrow one is a pixel wide.
        Mesh folded = Plate(cells: 400, furrow, furrowDepth: 1);
        folded.Coarse = Plate(cells: 3, furrow, furrowDepth: 0);
        Put(folded, Red, 5);
        SceneRenderer.Quality = PictureQuality.Draft;
        for (int frame = 0; frame < 8; frame++)
        {
            Screenshot draft = Look(asShown: true);
            // A flat coarse level that hid the furrow's floor would leave a hole where the white
            // background shows, with green at 1 and not below 0.3.
            Assert.All(Enumerable.Range(60, 40), x => Assert.InRange(draft[x, 50].G, 0, 0.3f));
            camera.Owner.Position += new Vector3(0.01f, 0, 0);
        }
    });

    /// <summary>Too many triangles for one frame. The coarse level is fine enough to be drawn, but smaller, so that a picture tells it.</summary>
    private static MeshRenderer[] Crowd()
    {
        Mesh fine = Mesh.Sphere(1, rings: 100);
        fine.Coarse = Mesh.Sphere(0.5f, rings: 16);
        // The balls stand one behind another and share the mesh, but Put gives each a material of
        // its own, so recolouring them all takes a loop.
        return [.. Enumerable.Range(0, 10).Select(i => Put(fine, Red, 5 + i))];
    }

    /// <summary>Four units wide and facing the camera, with an upright furrow in its middle.</summary>
    private static Mesh Plate(int cells, float furrowWidth, float furrowDepth)
    {
        // A row has one more point than cells. With 3 cells, side is 4 and the first cell gives
        // triangles 0, 4, 5 and 0, 5, 1, clockwise as the camera sees them.
        int side = cells + 1;
        Vector3[] points =
        [
            .. from row in Enumerable.Range(0, side)
               from column in Enumerable.Range(0, side)
               let x = 4f * column / cells - 2
               select new Vector3(x, 4f * row / cells - 2, MathF.Abs(x) < furrowWidth / 2 ? furrowDepth : 0),
        ];
        return new Mesh(points,
        [
            .. from row in Enumerable.Range(0, cells)
               from column in Enumerable.Range(0, cells)
               let low = row * side + column
               from corner in (int[])[low, low + side, low + side + 1, low, low + side + 1, low + 1]
               select corner,
        ]);
    }

    private static void AssertShowsFinishedPicture()
    {
        Assert.True(SceneRenderer.IsSettled);
        // The shown pixels must be read before the quality is set and the scene looked at again,
        // or the picture would be compared with itself.
        byte[] shown = Screenshot.Take(asShown: true).Pixels;
        SceneRenderer.Quality = PictureQuality.Finished;
        Assert.Equal(Look().Pixels, shown);
    }
}
