/*
 * Checks how body structures change their look: colour, opacity, visibility, shader, draw order
 * and paint. The constructor starts a BodyHighlightManager and hangs a femur and a tibia under one
 * skeleton, both drawn with the same bone material. Tests call the manager on the femur, run
 * frames where a change takes time, and read the renderer's tint and material. Because the bone is
 * shared, the tibia and the bone itself reveal any change that leaks beyond the femur.
 */
namespace Orvalis.Tests.Anatomy;

public sealed class AppearanceTests : LogicTest
{
    private static readonly Color Cyan = Color.FromBytes(0, 224, 255);

    private readonly BodyHighlightManager looks;
    private readonly Material bone = new(Shader.Lit, "Bone");
    private readonly SceneObject root, femur, tibia;

    /// <summary>
    /// The manager has to be started before the structures are built, because Structure registers
    /// each new renderer with it.
    /// </summary>
    public AppearanceTests()
    {
        looks = Start<BodyHighlightManager>();
        root = new SceneObject("component");
        var skeleton = new SceneObject("Skeletal System#dummy~1", root);
        femur = Structure("Femur#~2", skeleton, bone);
        tibia = Structure("Tibia#~3", skeleton, bone);
    }

    private MeshRenderer Femur => femur.Require<MeshRenderer>();

    /// <summary>
    /// The time depends on both ends of the change: fading takes 0.2 s from show but 0.5 s from
    /// hide. Hiding ends at alpha 0.3, not 0, and the renderer is switched off on arrival.
    /// </summary>
    [Theory]
    [InlineData("show", "select", 0.2f, 1)]
    [InlineData("select", "deselect", 0.2f, 1)]
    [InlineData("select", "mute", 0.3f, 1)]
    [InlineData("show", "fade", 0.2f, 0.5f)]
    [InlineData("show", "hide", 0.2f, 0.3f)]
    [InlineData("fade", "hide", 0.2f, 0.3f)]
    [InlineData("fade", "show", 0.5f, 1)]
    [InlineData("hide", "fade", 0.5f, 0.5f)]
    [InlineData("hide", "show", 0.5f, 1)]
    public void A_change_takes_its_time_and_touches_no_neighbour(string before, string change, float seconds, float alpha)
    {
        Do(before, force: true);
        Assert.Equal(before != "hide", Femur.Enabled);

        Do(change, force: false);
        // Frames count as 1/60 s. For 0.2 s this stops at frame 10 of 12, where the change must
        // still be running, and the 4 frames below carry it to 14, past the end. Rounding absorbs
        // the float error in the product.
        RunFrames((int)MathF.Round(seconds * 60) - 2);
        Assert.True(Femur.Enabled && femur.Require<BodyAppearanceController>().IsAnimating());
        RunFrames(4);

        Assert.False(femur.Require<BodyAppearanceController>().IsAnimating());
        Assert.Equal((alpha, change != "hide"), (Femur.Tint.A, Femur.Enabled));
        Assert.Equal((Color.White, Color.White), (tibia.Require<MeshRenderer>().Tint, bone.Color));
        Assert.Same(bone, Femur.SharedMaterial);
    }

    [Fact]
    public void An_interrupted_change_goes_on_from_the_colour_that_shows_and_a_forced_one_ends_it()
    {
        looks.HideObject(femur);
        RunFrames(5);
        float halfGone = Femur.Tint.A;
        looks.ShowObject(femur);
        // No frame has run since ShowObject, so the tint must still be about where the hide left
        // it; a restart from either end state would fall outside this narrow range.
        Assert.InRange(Femur.Tint.A, halfGone, halfGone + 0.02f);

        looks.HideObject(femur);
        looks.SelectObject(femur, force: true);
        looks.ShowObject(femur, force: true);
        // 40 frames outlast the longest change, 30 frames, so a hide that had survived the forced
        // calls would have switched the renderer off by now.
        RunFrames(40);
        Assert.Equal((Cyan, true), (Femur.Tint, Femur.Enabled));
    }

    [Fact]
    public void A_structure_whose_object_is_switched_off_does_not_stick_half_way()
    {
        looks.HideObject(femur);
        root.SetActive(false);
        looks.FadeObject(tibia);
        root.SetActive(true);

        // No frames are run here: the hide cut short by the deactivation and the fade requested
        // while inactive must both already stand at their end states.
        Assert.False(Femur.Enabled);
        Assert.Equal(0.5f, tibia.Require<MeshRenderer>().Tint.A);
    }

    [Fact]
    public void The_lists_follow_the_states_and_forget_what_is_unloaded()
    {
        looks.HideObject(tibia);
        // One hidden structure beneath the root is enough for it to count as hidden; the femur is
        // still showing.
        Assert.True(looks.IsHidden(root));
        looks.HideObject(femur);
        looks.SelectObject(femur);
        looks.SuppressObjectSelection(femur);
        looks.SelectObject(femur);
        // Selecting again does not lift the suppression, and the femur is listed once despite two
        // selections. Being hidden does not remove it from the selected list either.
        Assert.Equal(BodyAppearanceColorState.Suppressed, Assert.Single(looks.Selected).colorState);
        Assert.Equal([tibia, femur], looks.Hidden.Select(look => look.Owner));

        looks.FadeObject(tibia);
        Assert.Equal((femur, tibia), (Assert.Single(looks.Hidden).Owner, Assert.Single(looks.Transparent).Owner));
        looks.ShowObject(tibia);
        Assert.Empty(looks.Transparent);

        femur.DestroyNow();
        Assert.Empty(looks.Selected.Concat(looks.Hidden));
    }

    [Fact]
    public void A_structure_with_landmarks_fades_and_hides_but_never_lights_up_whole()
    {
        looks.SwitchObjectToLandmarkShader(femur);
        looks.SelectObject(femur);
        looks.FadeObject(femur);
        RunFrames(15);
        // The selection is remembered but not shown: the tint stays white at half alpha, and cyan
        // appears only after ResetShader puts the bone material back. The landmark shader sits on
        // a material of the femur's own, so the bone keeps Shader.Lit.
        Assert.Equal(Color.White.WithAlpha(0.5f), Femur.Tint);
        Assert.Same(AnatomyShaders.LandmarkTransparent, Femur.SharedMaterial.Shader);
        Assert.Same(Shader.Lit, bone.Shader);

        looks.HideObject(femur);
        RunFrames(15);
        Assert.False(Femur.Enabled);

        looks.ShowObject(femur, force: true);
        looks.ResetShader(femur);
        Assert.Equal((Cyan, bone), (Femur.Tint, Femur.SharedMaterial));
    }

    [Fact]
    public void Skin_is_drawn_after_what_is_faded_and_hair_after_skin()
    {
        var system = new SceneObject("Integumentary (Skin) System#dummy~4", root);
        string[] names = ["Skin", "Female_Hair_Underneath", "Female_Hair_Top"];
        // The three layers share one object name and parent, so it is the material name that tells
        // skin from hair. Faded bone is expected at queue 3000 and these at 3010, 3011 and 3012;
        // the higher queue is drawn later.
        SceneObject[] layers = [femur, .. names.Select(name => Structure("no tag", system, new Material(Shader.Lit, name)))];

        Array.ForEach(layers, layer => looks.FadeObject(layer, force: true));

        Assert.Equal([3000, 3010, 3011, 3012], layers.Select(layer => layer.Require<MeshRenderer>().SharedMaterial.RenderQueue));
        Assert.False(looks.IsVisible(Structure("no tag", femur.Parent!, bone)));
    }

    [Fact]
    public void Paint_lies_on_one_structure_alone_and_comes_off_again()
    {
        File.WriteAllBytes(Path.Combine(PackFolder, "paint.png"), new Texture(2, 2).EncodePng());
        var look = femur.Require<BodyAppearanceController>();

        look.SetMaterialTexture("paint");
        look.SetMaterialTexture("paint");
        // Fading after painting checks that the paint survives a change of appearance.
        Do("fade", force: true);

        Assert.Contains("to the same texture", Assert.Single(Errors));
        Assert.Equal(2, Femur.GetTexture(AnatomyShaders.Paint)?.Width);
        Assert.Null(tibia.Require<MeshRenderer>().GetTexture(AnatomyShaders.Paint));
        look.ResetMaterialTextureToOriginal();
        Assert.Null(Femur.GetTexture(AnatomyShaders.Paint));
    }

    private SceneObject Structure(string name, SceneObject parent, Material material)
    {
        var structure = new SceneObject(name, parent);
        looks.AttachBACs([structure.Add(new MeshRenderer { SharedMaterial = material })], "");
        return structure;
    }

    /// <summary>
    /// Any word without an arm of its own ends in ShowObject, so a misspelt change in the test data
    /// would show the femur instead of failing.
    /// </summary>
    private void Do(string change, bool force)
    {
        Action<SceneObject, bool> operation = change switch
        {
            "select" => looks.SelectObject,
            "deselect" => looks.DeselectObject,
            "mute" => looks.SuppressObjectSelection,
            "fade" => looks.FadeObject,
            "hide" => looks.HideObject,
            _ => looks.ShowObject,
        };
        operation(femur, force);
    }
}
