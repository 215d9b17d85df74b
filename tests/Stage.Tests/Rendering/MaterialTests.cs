/*
 * Checks the bookkeeping of materials, renderer bounds and picture decoding, without drawing a
 * scene. The shader in marked declares one named input, so tests can tell values stored in a
 * material from the properties its present shader offers.
 */
namespace Stage.Tests.Rendering;

public class MaterialTests : StageTest
{
    private static readonly Shader marked =
        new("Marked") { Properties = new Dictionary<string, ShaderInput> { ["mark"] = ShaderInput.Tint } };

    [Fact]
    public void The_own_material_is_one_copy_that_lasts_until_another_is_assigned()
    {
        var shared = new Material(marked, "Bone");
        MeshRenderer renderer = new SceneObject("Femur").Add(new MeshRenderer { SharedMaterial = shared });

        Material own = renderer.OwnMaterial;
        own.SetColor("mark", Color.Black);

        Assert.Equal("Bone (Instance)", own.Name);
        Assert.Same(own, renderer.OwnMaterial);
        Assert.Same(own, renderer.SharedMaterial);
        Assert.Equal(Color.White, shared.GetColor("mark"));
        // Assigning a material drops the copy made before, so the next OwnMaterial is copied
        // afresh from the shared one, which is still white.
        renderer.SharedMaterial = shared;
        Assert.Equal(Color.White, renderer.OwnMaterial.GetColor("mark"));
    }

    [Fact]
    public void Values_outlast_a_change_of_shader_while_properties_and_queue_follow_it()
    {
        var material = new Material(marked);
        material.SetColor("mark", Color.Black);

        material.Shader = Shader.Glass;
        Assert.Equal((false, 3000), (material.HasProperty("mark"), material.RenderQueue));
        // The queue came from the shader until now; once set by hand it stays at 3010 through the
        // next change of shader.
        material.RenderQueue = 3010;
        material.Shader = marked;
        Assert.Equal((true, 3010, Color.Black), (material.HasProperty("mark"), material.RenderQueue, material.GetColor("mark")));
    }

    [Fact]
    public void Bounds_follow_an_object_that_is_switched_off()
    {
        var thing = new SceneObject("Box", active: false);
        MeshRenderer renderer = thing.Add(new MeshRenderer { Mesh = Mesh.Box(new Vector3(2, 4, 6)), Enabled = false });
        (thing.Position, thing.EulerAngles) = (new Vector3(10, 0, 0), new Vector3(0, 90, 0));

        // A quarter turn about y swaps the half sizes (1, 2, 3) into (3, 2, 1); with the
        // position's 10 added to x, the corner is (13, 2, 1).
        Assert.True(renderer.Bounds.Max.Coincides(new Vector3(13, 2, 1)));
    }

    [Fact]
    public void A_picture_survives_being_a_jpeg_and_a_cut_one_is_logged_and_grey()
    {
        var picture = new Texture(16, 16, [.. Enumerable.Repeat<byte[]>([200, 40, 40, 255], 256).SelectMany(pixel => pixel)]);
        Assert.Equal(200 / 255f, Texture.Decode(picture.EncodeJpeg(70), "whole").GetPixel(8, 8).R, 0.03f);

        // Only the first 70 bytes are passed on, so decoding fails, logs the name and returns a
        // grey picture instead of throwing.
        Texture standIn = Texture.Decode(picture.EncodePng().AsSpan(0, 70), "maps/cut.png");
        Assert.Equal(Color.FromBytes(184, 184, 184), standIn.GetPixel(0, 0));
        Assert.StartsWith("maps/cut.png: ", Assert.Single(Errors));
    }
}
