/*
 * Checks how overlapping things combine in a drawn picture: faded over solid, shells round other
 * things, glass, unlit strokes with stencil values, and cameras stacked on one another. The tests
 * place shapes, draw, and read single pixels of a 160 by 100 screen whose rows count upwards.
 * Several read the same pixel before and after a change, so the order of looks and changes
 * matters.
 */
namespace Stage.Tests.Rendering;

public class LayeringTests : PictureTest
{
    /// <summary>
    /// The solid colour is read first, since the half-faded one is expected midway between it and
    /// the white background. The green ball then stands nearer, so switching off the faded one
    /// behind it must not alter the middle at all.
    /// </summary>
    [Theory]
    [InlineData(PictureQuality.Finished)]
    [InlineData(PictureQuality.Draft)]
    public void A_faded_thing_is_half_there_and_hidden_by_what_is_solid(PictureQuality quality) => WithCamera(_ =>
    {
        SceneRenderer.Quality = quality;
        MeshRenderer ball = Ball(Red);
        Color solid = Middle();
        ball.Tint = Color.White.WithAlpha(0.5f);
        AssertNear(Color.Lerp(solid, Color.White, 0.5f), Middle(), within: 0.07f);

        Ball(Green, z: 3, radius: 0.3f);
        Color covered = Middle();
        ball.Enabled = false;
        Assert.Equal(covered, Middle());
    });

    [Fact]
    public void A_material_that_was_replaced_or_whose_object_has_gone_no_longer_holds_its_picture() => WithCamera(_ =>
    {
        // Making the texture in a static local function keeps strong references to it out of the
        // test's own frame, where one could outlast the collection.
        static WeakReference Dress(MeshRenderer renderer) => new(renderer.OwnMaterial.Texture = new Texture(4, 4));

        (MeshRenderer changed, MeshRenderer gone) = (Ball(Red), Ball(Red));
        WeakReference[] pictures = [Dress(changed), Dress(gone)];
        changed.SharedMaterial = new Material(Shader.Lit, "Plain");
        gone.Owner.Destroy();
        RunFrames();
        GC.Collect();

        Assert.All(pictures, picture => Assert.False(picture.IsAlive));
        // The destroyed object's renderer stays reachable past the collection, so the picture has
        // to be let go by it and not merely collected along with it.
        GC.KeepAlive(gone);
    });

    [Fact]
    public void An_enclosing_shell_lies_over_what_it_encloses_even_when_its_centre_is_farther() => WithCamera(_ =>
    {
        // The shell spans z 3.7 to 6.7 and the inner ball 4.2 to 5.4. Sorting by centres would put
        // the blue ball on top, as 4.8 is nearer than 5.2.
        Ball(Red.WithAlpha(0.7f), z: 5.2f, radius: 1.5f);
        Color shellAlone = Middle();
        Ball(Blue.WithAlpha(0.7f), z: 4.8f, radius: 0.6f);

        Assert.True(Middle().R > Middle().B + 0.3f);
        Assert.True(Middle().R < shellAlone.R - 0.05f, "the inner one must show through");
    });

    [Theory]
    [InlineData(PictureQuality.Finished)]
    [InlineData(PictureQuality.Draft)]
    public void Something_solid_stays_in_sight_under_any_number_of_faded_layers(PictureQuality quality) => WithCamera(_ =>
    {
        SceneRenderer.Quality = quality;
        Ball(Cyan, radius: 0.5f);
        for (int layer = 0; layer < 12; layer++)
        {
            // Twelve plain blends at half opacity would leave 1/4096 of the cyan. Layers and
            // background are neutral, so only the solid ball can lift blue above red.
            Ball(new Color(0.8f, 0.8f, 0.8f, 0.5f), radius: 0.6f + 0.1f * layer);
        }

        Assert.True(Middle().B > Middle().R + 0.15f);
    });

    [Fact]
    public void Glass_is_clear_in_the_middle_and_dense_at_its_outline() => WithCamera(_ =>
    {
        Put(Mesh.Sphere(1), Blue, 5, shader: Shader.Glass);
        Assert.True(Middle().R > 0.85f);
        Assert.True(Look()[56, 50].R < 0.7f);
    });

    [Fact]
    public void Unlit_things_draw_by_queue_and_then_by_age_and_an_eraser_takes_only_lower_values() => WithCamera(_ =>
    {
        var inputs = new Dictionary<string, ShaderInput> { ["layer"] = ShaderInput.Stencil };
        // DrawWhereGreater compares a stroke's value with the stored one but leaves that as it is,
        // so equal strokes cover each other in drawing order. WriteOnly stores its value without
        // colour: with 1 stored, strokes of value 1 vanish in the middle, and red returns once its
        // value is 2.
        MeshRenderer Stroke(Color color, float width, int layer, int queue, StencilRule rule = StencilRule.DrawWhereGreater)
        {
            var shader = new Shader("Stroke", Shading.Unlit) { Stencil = rule, Properties = inputs };
            MeshRenderer stroke = Put(Mesh.Box(new Vector3(width, 1, 0.01f)), color, 5, shader: shader);
            stroke.SharedMaterial.RenderQueue = queue;
            stroke.SetFloat("layer", layer);
            return stroke;
        }

        MeshRenderer red = Stroke(Red, 4, layer: 1, queue: 3002);
        Stroke(Green, 3, layer: 1, queue: 3002);
        AssertNear(Green, Middle(), within: 0.005f);
        red.SharedMaterial.RenderQueue = 3003;
        AssertNear(Red, Middle(), within: 0.005f);

        Stroke(Blue, 1, layer: 1, queue: 3001, StencilRule.WriteOnly);
        Assert.Equal(Color.White, Middle());
        AssertNear(Red, Look()[110, 50]);
        red.SetFloat("layer", 2);
        AssertNear(Red, Middle());
    });

    [Fact]
    public void A_later_camera_draws_its_own_layers_over_the_background_and_things_of_an_earlier_one() => WithCamera(main =>
    {
        (main.ClearMode, main.CullingMask) = (ClearMode.DepthOnly, 1);
        main.Owner.Add(new Camera { Depth = -1, CullingMask = 1 << 13, Background = Blue });
        // Red is farther than green, yet wins at column 80 because the main camera clears depth
        // before drawing over the earlier camera's picture. Layer 11 is in neither mask.
        Ball(Red, z: 8);
        Ball(Green, z: 4).Owner.Layer = 13;
        Ball(Color.White, z: 2).Owner.Layer = 11;
        Screenshot picture = Look();

        Assert.True(picture[80, 50] is { R: > 0.5f, G: < 0.3f });
        Assert.True(picture[57, 50] is { R: < 0.4f, G: > 0.5f });
        AssertNear(Blue, picture[5, 5], within: 0.005f);
    });

    [Fact]
    public void Picture_and_conversions_agree_under_a_viewport_and_a_lens_shift() => WithCamera(camera =>
    {
        (camera.Viewport, camera.LensShift) = (new Rect(0.5f, 0, 0.5f, 1), new Vector2(-12, 7));
        camera.Owner.EulerAngles = new Vector3(20, 70, 5);
        Vector3 place = camera.ScreenToWorldPoint(new Vector3(140.5f, 20.5f, 6));
        Ball(Red, radius: 0.15f).Owner.Position = place;
        Ball(Green, radius: 0.3f).Owner.Position = camera.ScreenToWorldPoint(new Vector3(60, 50, 6));

        Assert.True(Look()[140, 20].G < 0.3f);
        Assert.Equal(Color.White, Look()[60, 50]);
        Assert.True(Vector3.Distance(new Vector3(140.5f, 20.5f, 6), camera.WorldToScreenPoint(place)) < 1e-3f);
        // The viewport's centre is (120, 50); the shift of (-12, 7) moves it to (108, 57), and the
        // point one unit ahead has depth 1.
        Assert.True(Vector3.Distance(new Vector3(108, 57, 1), camera.WorldToScreenPoint(camera.Owner.Forward)) < 1e-3f);
        Assert.True(Vector3.Distance(place.Normalized(), camera.ScreenPointToRay(new Vector2(140.5f, 20.5f)).Direction) < 1e-4f);
        Assert.True(camera.WorldToScreenPoint(-place).Z < 0);
    });

    [Fact]
    public void A_camera_that_is_off_renders_on_demand_the_right_way_up_and_leaves_the_screen_alone() => WithCamera(main =>
    {
        Ball(Red.WithAlpha(0.5f)).Owner.Position = new Vector3(0, 1, 5);
        Camera spare = new SceneObject("Spare", active: false).Add(new Camera { Background = Color.Clear });
        byte[] screen = Look().Pixels;

        Texture picture = Texture.Decode(spare.Render(64, 64).EncodePng(), "picture");

        // The ball is above the centre, so it belongs in row 47 and not 16. Red stays above 0.65
        // at half alpha, so the colour is not multiplied by alpha.
        Assert.True(picture.GetPixel(32, 47) is { R: > 0.65f, G: < 0.2f, A: > 0.48f and < 0.52f });
        Assert.Equal(0, picture.GetPixel(32, 16).A);
        Redraw.Canvas();
        Assert.Equal(screen, Look().Pixels);
    });
}
