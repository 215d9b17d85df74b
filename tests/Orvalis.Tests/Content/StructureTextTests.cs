namespace Orvalis.Tests.Content;

public class StructureTextTests : LogicTest
{
    private readonly Dictionary<string, StructureJSON> records = [];
    private readonly SceneObject top;
    private readonly StructureAncestry ancestry;

    public StructureTextTests()
    {
        top = new SceneObject("Scenes#~top");
        ancestry = new StructureAncestry(top, id => records.GetValueOrDefault(id));
    }

    [Fact]
    public void A_definition_comes_from_the_nearest_structure_that_has_one()
    {
        SceneObject skeleton = Structure("skeleton", top);
        SceneObject leg = Structure("leg", skeleton);
        SceneObject femur = Structure("femur", new SceneObject("Group without a record", leg));
        records["top"] = new StructureJSON { fields = { definition = new("never") } };
        records["femur"].fields.definition = new("");
        Assert.Null(ancestry.FindDefinition(femur));

        records["skeleton"].fields.definition = new("bones");
        records["leg"].fields.definition = new("limb");
        Assert.Equal("limb", ancestry.FindDefinition(femur));
    }

    [Fact]
    public void A_structure_lists_its_own_diseases_and_then_those_handed_down_to_it()
    {
        SceneObject skeleton = Structure("skeleton", top, "osteoporosis", "fracture", "scoliosis");
        SceneObject femur = Structure("femur", Structure("leg", skeleton, "rickets"), "fracture", "gone");
        ShipDisease("fracture", forAllBelow: "skeleton");
        ShipDisease("osteoporosis", forAllBelow: "skeleton");
        ShipDisease("rickets", forAllBelow: "leg");
        ShipDisease("scoliosis", forAllBelow: "spine");

        Assert.Equal(
            [("fracture", false), ("rickets", true), ("osteoporosis", true)],
            ancestry.ListDiseases(femur)!.Select(item => (item.disease!, item.all)));
        Assert.Equal(["Disease file missing: Contentful/nih/gone_en"], Errors);
        Assert.Empty(ancestry.ListDiseases(Structure("cut off", new SceneObject("No structure", skeleton)))!);
        Assert.Null(ancestry.ListDiseases(Structure("skin", top)));
    }

    [Fact]
    public void The_default_definition_stands_in_with_its_line_breaks()
    {
        ShipTexts(Languages.Chinese);
        LocalizationManager manager = StartLocalization(Languages.Chinese);
        Assert.Null(manager.readDefinition("unknown"));
        Assert.Equal(["Definition file missing! ID: 40MhjAkBnWYu4mmI4WU04G"], Errors);

        Ship(
            ContentPaths.Definition(LocalizationManager.defaultDefinitionID),
            """{"fields":{"text":{"en":"None.","zh-Hans":"甲[br]乙［Br］丙"}}}""");

        Assert.Equal("甲\n乙\n丙", manager.readDefinition("unknown"));
        Assert.False(manager.HasDefinition("unknown"));
    }

    private SceneObject Structure(string id, SceneObject parent, params string[] diseases)
    {
        records[id] = new StructureJSON { EntryID = id, fields = { nihDiseases = [.. diseases.Select(Link)] } };
        return new SceneObject($"Name#~{id}", parent);
    }

    private static ContentfulReferenceLinkJSON Link(string id) => new(id);

    private void ShipDisease(string id, string forAllBelow) => Ship(
        ContentPaths.Disease(id, Languages.English),
        new NIHDiseaseJSON { EntryID = id, fields = { name = id, structuresThatApplyToAllChildren = [Link(forAllBelow)] } });
}
