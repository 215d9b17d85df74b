/*
 * Checks the shading of drawn things: light, tint, named shader inputs, darkened creases, edges,
 * fibres, textures and a failed shader. The usual way is to look at a shape, change one setting
 * and compare the same pixels again, often within a small tolerance. The last test runs without
 * WithCamera, which demands an empty error log at its end, because there an error is expected.
 */
namespace Stage.Tests.Rendering;

public class LightTests : PictureTest
{
    private static readonly Color grey = new(0.6f, 0.6f, 0.6f);

    [Fact]
    public void The_light_comes_from_the_upper_left_of_the_camera_wherever_that_stands() => WithCamera(camera =>
    {
        Ball(grey);
        Screenshot before = Look();
        // The camera circles the ball's own centre, so the outline stays put, and a light fixed to
        // the world would alter the two pixels.
        camera.Owner.RotateAround(new Vector3(0, 0, 5), new Vector3(1, 2, 3), 130);
        Screenshot after = Look();

        Assert.True(Brightness(before[70, 62]) > Brightness(before[90, 38]) + 0.1f);
        AssertNear(before[70, 62], after[70, 62]);
        AssertNear(before[90, 38], after[90, 38]);
        Assert.Equal(Color.White, before[5, 5]);
    });

    [Fact]
    public void A_layer_that_no_light_reaches_is_lit_evenly() => WithCamera(_ =>
    {
        new SceneObject("Light").Add(new Light { CullingMask = 1 });
        Ball(grey).Owner.Layer = 13;
        Screenshot picture = Look();
        // Columns 70 and 89 mirror each other about the middle of 160 columns, so a light from one
        // side would set them apart.
        AssertNear(picture[70, 50], picture[89, 50], within: 0.04f);
    });

    [Fact]
    public void A_tint_replaces_the_colour_keeps_the_form_and_spares_those_that_share_the_material() => WithCamera(_ =>
    {
        MeshRenderer marked = Ball(Red);
        // The second ball, seen at column 135, shares the material; a tint written into the
        // material instead of the renderer would recolour it too.
        Ball(Red, x: 2.2f).SharedMaterial = marked.SharedMaterial;
        Screenshot before = Look();
        marked.Tint = Cyan;
        Screenshot after = Look();

        Assert.True(after[80, 50] is { R: < 0.1f, G: > 0.6f, B: > 0.7f });
        Assert.True(after[70, 62].B > after[90, 38].B + 0.15f);
        Assert.Equal(before[135, 50], after[135, 50]);
    });

    [Fact]
    public void Named_properties_reach_the_picture_and_a_renderers_own_value_goes_first() => WithCamera(_ =>
    {
        var inputs = new Dictionary<string, ShaderInput> { ["mark"] = ShaderInput.Tint, ["vivid"] = ShaderInput.Saturation };
        MeshRenderer ball = Put(Mesh.Sphere(1), Red, 5, shader: new Shader("Named") { Properties = inputs });
        Color plain = Middle();

        ball.SharedMaterial.SetColor("mark", Cyan);
        Assert.True(Middle().R < 0.1f);
        // A white tint leaves the material's red as it is, so getting the plain picture back
        // proves that the renderer's value hides the material's cyan.
        ball.SetColor("mark", Color.White);
        Assert.Equal(plain, Middle());
        ball.SetFloat("vivid", 0);
        Assert.Equal(Middle().R, Middle().G, 0.02f);
    });

    [Fact]
    public void Creases_are_darkened_and_a_slanting_plane_is_not() => WithCamera(camera =>
    {
        camera.DarkeningReach = 0.5f;
        Put(Mesh.Box(new Vector3(20, 20, 0.1f)), grey, 5).Owner.EulerAngles = new Vector3(0, 20, 0);
        // The box cuts through the slanting plane and makes a crease near column 65, while column
        // 25 sees open plane, which must keep its shade.
        Put(Mesh.Box(new Vector3(1, 20, 1)), grey, 5);
        Screenshot darkened = Look();
        camera.AmbientDarkening = false;
        Screenshot plain = Look();

        Assert.True(Brightness(darkened[65, 50]) < Brightness(plain[65, 50]) - 0.06f);
        AssertNear(plain[25, 50], darkened[25, 50], within: 0.01f);
    });

    [Fact]
    public void Edges_are_smooth_and_get_a_rim_only_on_black() => WithCamera(camera =>
    {
        Ball(Color.Black);
        Screenshot onWhite = Look();
        camera.Background = Color.Black;
        Screenshot onBlack = Look();

        IEnumerable<float> leftEdge =
            Enumerable.Range(30, 40).SelectMany(y => Enumerable.Range(50, 20).Select(x => onWhite[x, y].R));
        Assert.Contains(leftEdge, red => red is > 0.3f and < 0.8f);
        Assert.True(onBlack[57, 50].B > onWhite[57, 50].B + 0.05f);
    });

    [Theory]
    [InlineData(30, true)]
    [InlineData(3000, false)]
    public void Fibres_show_until_they_are_too_fine_for_the_pixels(float millimetres, bool show) => WithCamera(_ =>
    {
        Mesh box = Mesh.Box(new Vector3(4, 4, 0.1f));
        // Texture coordinates run from -15 to 15 over the sheet for 30 and from -1500 to 1500 for
        // 3000, a hundred times finer on the same pixels.
        Vector2[] across = Array.ConvertAll(box.Positions, point => new Vector2(point.X / 4 * millimetres, 0));
        MeshRenderer sheet = Put(new Mesh(box.Positions, box.GetTriangles()) { TextureCoordinates = across }, grey, 5);
        sheet.SharedMaterial.Fibres = 0.07f;
        Screenshot picture = Look();

        float[] row = [.. Enumerable.Range(50, 60).Select(x => picture[x, 50].R)];
        Assert.Equal(show, row.Max() - row.Min() > 0.04f);
    });

    [Fact]
    public void A_texture_shows_the_right_way_up_and_follows_a_changed_pixel() => WithCamera(_ =>
    {
        Mesh box = Mesh.Box(new Vector3(4, 4, 0.1f));
        // Coordinates count from the top and pixel rows from the bottom: the upper corners get 0
        // and show pixel (0, 1).
        Vector2[] places = Array.ConvertAll(box.Positions, point => new Vector2(0.5f, point.Y > 0 ? 0 : 1));
        var texture = new Texture(1, 2);
        texture.SetPixel(0, 1, Red);
        texture.SetPixel(0, 0, Blue);
        Put(new Mesh(box.Positions, box.GetTriangles()) { TextureCoordinates = places }, Color.White, 5, shader: Shader.Unlit)
            .SharedMaterial.Texture = texture;

        AssertNear(Red, Look()[80, 74]);
        texture.SetPixel(0, 1, Green);
        AssertNear(Green, Look()[80, 74]);
        AssertNear(Blue, Look()[80, 25]);
    });

    [Fact]
    public void A_mirrored_mesh_still_shows_its_outside() => WithCamera(_ =>
    {
        MeshRenderer ball = Ball(grey);
        Color before = Look()[70, 62];
        // A negative scale turns the winding of the triangles round, which would show the ball's
        // inside if culling took no account of it.
        ball.Owner.LocalScale = new Vector3(-1, 1, 1);
        AssertNear(before, Look()[70, 62]);
    });

    [Fact]
    public void A_shader_that_does_not_compile_is_logged_once_and_draws_grey() => OnGpu(() =>
    {
        // Vertices 0, 1 and 2 land at (-1, -1), (3, -1) and (-1, 3), one triangle that covers the
        // viewport.
        const string Cover = "void main() { gl_Position = vec4(vec2(gl_VertexID & 1, gl_VertexID >> 1) * 4.0 - 1.0, 0.0, 1.0); }";
        using var colors = GpuTexture.ForColors(1, 1);
        using var target = new DrawTarget(colors);
        target.Begin(target.Whole);
        new GpuProgram("Glsl/broken.frag", Cover, "not a program").Use();
        GpuState.CoverViewport();

        Assert.Equal([184, 184, 184, 255], target.Read());
        Assert.StartsWith("Glsl/broken.frag: ", Assert.Single(Errors));
    });
}
