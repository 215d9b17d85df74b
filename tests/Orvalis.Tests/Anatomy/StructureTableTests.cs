/*
 * Checks the table of structure records: lookup by object id and by entry id, the switch to
 * another language, and the fallback to English. Each test first ships its tables as content, then
 * calls Load, which starts localization and waits until StructureManager reports it is done. Only
 * after that are names and records queried.
 */
namespace Orvalis.Tests.Anatomy;

public sealed class StructureTableTests : LogicTest
{
    [Fact]
    public void Records_are_found_by_either_identity_and_follow_the_language()
    {
        // The first record with an id wins, so the impostor is neither listed nor named. The part
        // of a name from the # on is dropped, leaving "Femur, left".
        ShipStructures("en", Record("1", "Femur, left#male"), Record("2", "Tibia"), Record("1", "An impostor"));
        ShipStructures("de", Record("1", "Oberschenkelknochen"));
        LocalizationManager localization = Load("en");

        Assert.Equal(["1", "2"], StructureManager.GetAllStructureIDs());
        Assert.Equal("Femur, left", StructureManager.GetStructureName("1"));
        Assert.Equal("Tibia", StructureManager.GetStructureNameByContentfulID("entry2"));
        // Conversion reduces "2-b" to the id 2; without it the lookup finds nothing and logs a
        // line. The scene "none" set by Record reads back as an empty string.
        Assert.Equal("", StructureManager.GetStructureJSONByObjectID("2-b", convertFirst: true)?.fields.scene);
        Assert.Null(StructureManager.GetStructureJSONByObjectID("2-b", convertFirst: false));
        Assert.Equal("No structure found with Object ID: 2-b", Logged[^1].Message);

        localization.ChangeLanguage("de");
        Assert.True(StructureManager.doneLoading);
        Assert.Equal("Oberschenkelknochen", StructureManager.GetStructureName("1"));
        // The German table replaces the English one as a whole: record 2 exists only in English
        // and is gone, with no fallback for single records.
        Assert.Null(StructureManager.GetStructureJSONByEntryID("entry2"));
    }

    /// <summary>
    /// The German table is in turn missing, cut off in mid-record, and lacking its list. The last
    /// case has no English either: loading must still finish, or Load would never get past its
    /// wait, but with no structures.
    /// </summary>
    [Theory]
    [InlineData(null, true)]
    [InlineData("{\"structures\": [{\"fie", true)]
    [InlineData("{}", true)]
    [InlineData(null, false)]
    public void A_table_that_cannot_be_read_is_named_and_English_takes_its_place(string? german, bool hasEnglish)
    {
        if (german is not null)
        {
            Ship(ContentPaths.Structures("de"), german);
        }

        if (hasEnglish)
        {
            ShipStructures("en", Record("1", "Femur"));
        }

        Load("de");

        Assert.Contains(Errors, error => error.Contains("structures_de"));
        Assert.Equal(hasEnglish, StructureManager.HasStructures);
        Assert.Equal(hasEnglish ? "Femur" : null, StructureManager.GetStructureName("1"));
    }

    private static StructureJSON Record(string id, string name) =>
        new() { EntryID = "entry" + id, fields = { objectId = id, name = name, scene = "none" } };

    private void ShipStructures(string language, params StructureJSON[] records) =>
        Ship(ContentPaths.Structures(language), new StructureListJSON { structures = records });

    /// <summary>
    /// Tables must be shipped before this call, and the master object must exist before Initialize,
    /// which needs it to carry the loading routine.
    /// </summary>
    private LocalizationManager Load(string language)
    {
        ShipTexts("en", ("ok", "OK"));
        ShipTexts("de", ("ok", "OK"));
        LocalizationManager localization = StartLocalization(language);

        // It only has to carry the routine; running, it would put up the whole interface.
        new SceneObject("Master").Add(new UniversalAppMaster { Enabled = false });
        StructureManager.Initialize();
        RunUntil(() => StructureManager.doneLoading);
        return localization;
    }
}
