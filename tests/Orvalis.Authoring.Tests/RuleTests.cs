namespace Orvalis.Authoring.Tests;

public sealed class RuleTests : StageTest
{
    [Theory]
    [InlineData("3. Heart", "Heart")]
    [InlineData("12.Heart", "Heart")]
    [InlineData("1.2. Heart", "Heart")]
    [InlineData("4.\u00A0Heart", "Heart")]
    [InlineData("4.  Heart", " Heart")]
    [InlineData("Vol. 2 Heart", "Vol. 2 Heart")]
    [InlineData("1st rib", "1st rib")]
    [InlineData("1.5 mm", "1.5 mm")]
    public void Only_a_leading_number_is_cut(string name, string rest) => Assert.Equal(rest, TextRules.WithoutNumbering(name));

    [Theory]
    [InlineData("Mm. interossei", "Musculi interossei")]
    [InlineData("Nll. (aa. et vv.) Gl.", "Nodi lymphoidei (arteriae et venae) Glandula")]
    [InlineData("Lig. transv. min. gl.", "Ligamentum transv. min. gl.")]
    public void Only_whole_abbreviations_are_written_out(string name, string full) =>
        Assert.Equal(full, TextRules.WithoutLatinAbbreviations(name));

    [Theory]
    [InlineData("a, b. 90-(1)?!:;", "a、b。９０～（１）？！：；", "a，b。９０—（１）？！：；")]
    [InlineData("[x] [br][name][variable]<size=26>[Object name]", "［x］[br][name][variable]<size=26>[Object name]", null)]
    public void Asian_texts_get_wide_characters_but_keep_their_markers(string text, string japanese, string? chinese)
    {
        Assert.Equal(japanese, ContentfulUploader.FixAsianCharactersOnString(text, TextRules.JapaneseCharacters));
        Assert.Equal(chinese ?? japanese, ContentfulUploader.FixAsianCharactersOnString(text, TextRules.ChineseCharacters));
    }

    [Theory]
    [InlineData("Biceps brachii, L#male", "Biceps brachii")]
    [InlineData("Biceps#female", "Biceps")]
    [InlineData("Biceps brachii, R#", "Biceps brachii")]
    [InlineData("Biceps brachii, Long head, L", "Biceps brachii, Long head, L")]
    [InlineData("肱二头肌，左侧", "肱二头肌")]
    [InlineData("三角肌、左", "三角肌")]
    [InlineData("Abc#", "Abc#")]
    [InlineData("#male", "#male")]
    [InlineData("ab#male", "ab")]
    public void An_index_title_has_neither_gender_nor_side(string name, string title) =>
        Assert.Equal(title, ContentfulUploader.FormatStructureNameForMuscleIndexTitle(name));

    [Theory]
    [InlineData("qv_action_qv_muscle_", "eye", "", "muscle_action", "infoBoxTitle")]
    [InlineData("qv_muscle_1_innervation", "", "", "muscle_details", "orvalis infoBoxTitle")]
    [InlineData("qv_muscle_1", "", "", "standard", "orvalis")]
    [InlineData("qv_landmarkview_1_muscle_attachments", "", "", "muscle_attachment", "orvalis infoBoxTitle")]
    [InlineData("qv_dental_view_1", "dental_arches", "", "landmark", "orvalis infoBoxTitle")]
    [InlineData("qv_1_muscle_attachments", "", "", "muscle_attachment", "orvalis")]
    [InlineData("a", "none", "lab_activity", "lab_activity", "orvalis infoBoxTitle")]
    [InlineData("a", "skull", "lab_activity", "microanatomy", "orvalis infoBoxTitle dissect historyArrows fade hide")]
    [InlineData("a", "ear", "cadaver", "microanatomy", "orvalis infoBoxTitle")]
    [InlineData("a", "", "cadaver", "gross_anatomy", "orvalis infoBoxTitle")]
    [InlineData("a", "", "skeletal", "standard", "orvalis infoBoxTitle")]
    public void A_view_gets_the_settings_of_its_kind(string id, string scene, string system, string kind, string customKeys)
    {
        JsonNode view = EntryJson.Named(id).Set("scene", scene).Set("system", system)
            .Set("customData", new JsonObject { ["orvalis"] = 1, ["infoBoxTitle"] = 1 });

        Assert.Equal(kind, ViewSettingsRule.Apply(view));
        Assert.Equal(customKeys.Split(' '), view.CustomData().Select(member => member.Key));
    }

    [Theory]
    [InlineData(false, " a, b\\nc ")]
    [InlineData(true, "a, b\\nc")]
    public void The_CSV_dialect_has_markers_and_no_quoting(bool trim, string cell)
    {
        string file = Path.Join(DataFolder.Location, "table.csv");
        File.WriteAllText(file, "\uFEFF one ,two\r a[COM] b[NR]c ,\"x,y\"\r\n,\n");

        Assert.Equal([(cell, "\"x"), ("", "")], CsvRow.Read(file, trim).Select(row => (row[" one "], row["two"])));
    }
}
