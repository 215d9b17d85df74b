using Orvalis.Authoring.DevTools;

namespace Orvalis.Authoring.Tests;

public sealed class DeveloperAidTests : StageTest
{
    [Fact]
    public void An_option_is_still_on_after_a_restart()
    {
        string folder = Directory.CreateTempSubdirectory("options-").FullName;
        DataFolder.Use(folder);
        DeveloperToolOption option = Checkbox().SetID("x").Initialize();
        Assert.Equal(0, Settings.GetInt("x_value", -1));
        option.SetValue(" TRUE ");

        World.Clear();
        DataFolder.Use(folder);

        Assert.Equal((true, 1), (Checkbox().SetID("x").Initialize().GetValue<bool>(), Settings.GetInt("x_value")));
        Settings.SetInt("x_value", 2);
        Assert.Equal("False", Checkbox().SetID("x").Initialize().GetValue<string>());
        Assert.Throws<NotImplementedException>(() => Checkbox().SetPlaceholder("hint"));
        World.Clear();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_text_is_stored_when_its_edit_ends_and_a_failed_conversion_is_logged()
    {
        Resources.AddRoot(ContentPack.Locate());
        DeveloperToolInputOption option = OptionBlocks.Input(new SceneObject("Canvas").Add<CanvasRoot>().Owner, "Option", 200);
        option.SetID("y").Initialize().SetValue("yes");
        Assert.Equal("", Settings.GetText("y_value", "absent"));

        option.m_inputField!.BeginEditing();
        option.m_inputField.EndEditing();

        Assert.Equal("yes", Settings.GetText("y_value"));
        Assert.False(option.GetValue<bool>());
        Assert.StartsWith("Unable to get value of type Boolean for option y.\n", Assert.Single(Errors));
    }

    [Theory]
    [InlineData(1, 0.5f, 0.25f)]
    [InlineData(2, 0.375f, 0.125f)]
    public void The_off_centre_projection_moves_and_widens_what_the_camera_sees(float factor, float x, float y)
    {
        Camera camera = new SceneObject("Camera").Add(new Camera { Near = 1 });
        camera.Owner.Add(
            new ProjectionExperiment { thisCam = camera, multiplierFactor = factor, left = -0.1f, right = 0.3f, bottom = 0 });
        RunFrames(2);
        var point = new Vector3(0.2f, 0.1f, 2);

        Vector3 seen = camera.WorldToScreenPoint(point);

        Assert.Equal(x, seen.X / Screen.Width, 4);
        Assert.Equal(y, seen.Y / Screen.Height, 4);
        Assert.True(Vector3.Distance(point, camera.ScreenToWorldPoint(seen)) < 1e-4f);
    }

    [Fact]
    public void Materials_of_one_name_share_one_matcap_copy_and_nested_ones_stay()
    {
        Anatomy.AnatomyShaders.Register();
        var root = new SceneObject("Root");
        static MeshRenderer Add(SceneObject parent, string material, string shader) =>
            new SceneObject(material, parent)
                .Add(new MeshRenderer { SharedMaterial = new Material(new Shader(shader), material) });

        MeshRenderer first = Add(root, "bone", "nocull"), second = Add(new SceneObject("Group", root), "bone", "nocull");
        MeshRenderer open = Add(root, "skin", "Thin No Cull"), nested = Add(open.Owner, "hair", "own");
        Material original = first.SharedMaterial;
        root.Add<TestStupidScript>();
        RunFrames();

        Assert.Same(first.SharedMaterial, second.SharedMaterial);
        Assert.Equal([TestStupidScript.SolidShader, TestStupidScript.BothSidesShader, "own", "nocull"],
            new[] { first.SharedMaterial, open.SharedMaterial, nested.SharedMaterial, original }.Select(material =>
                material.Shader.Name));
    }

    [Fact]
    public void The_scanners_text_routines_know_their_own_white_space()
    {
        Assert.Equal(
            ["int", "int", "int", "x", "x"], new[] { -1, 0, 2, 3, 4 }.Select(index => StringHelper.GetWord("int x", index)));
        Assert.Equal("", StringHelper.GetWord(" a", -1));
        Assert.Equal(('\0', -1), (StringHelper.GetNextNonWhitespaceChar("a \t", 1, out int none), none));
        Assert.Equal(('\r', 2), (StringHelper.GetNextNonWhitespaceChar("a \rb", 1, out int found), found));
        Assert.Equal((2, 1),
            (StringHelper.GetStartingWhitespaceNum("\t\na"), StringHelper.GetStartingWhitespaceNumIncludingTabs("\t\na")));
        Assert.Equal(["", "a", "a|", "a\r|b"],
            new[] { null, "a\n", "a\n\n", "a\r\nb" }.Select(text => string.Join('|', StringHelper.GetLinesFromData(text))));
        Assert.Equal((false, true), (TypeHelper.IsArray("[]"), TypeHelper.IsArray("a[]")));
        Assert.Equal("Boolean bool stringBuilder", TypeHelper.GetShortTypeName("Boolean boolean StringBuilder"));
    }

    [Fact]
    public void Structures_sort_by_name_with_numbers_last_or_by_their_index_as_a_number()
    {
        StructureJSON[] structures =
        [
            .. new[] { ("1st rib", "10"), ("Zygoma", "9"), ("atlas", null), ("Ébauche", "11") }
                .Select(row => new StructureJSON { fields = { name = row.Item1, alphabeticalSortIndex = row.Item2 } }),
        ];
        string Sorted(IComparer<StructureJSON> order) =>
            string.Join(' ', structures.Order(order).Select(structure => structure.fields.name));

        Assert.Equal("atlas Ébauche Zygoma 1st rib", Sorted(new StructureSortComparerEditor()));
        Assert.Equal("atlas Zygoma 1st rib Ébauche", Sorted(new StructureSortAsianComparerEditor()));
    }

    private static DeveloperToolCheckboxOption Checkbox()
    {
        var owner = new SceneObject("Option");
        return owner.Add(new DeveloperToolCheckboxOption { m_toggle = owner.Add<Toggle>() });
    }
}
