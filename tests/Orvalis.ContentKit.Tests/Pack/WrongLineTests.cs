namespace Orvalis.ContentKit.Tests.Pack;

[Collection(Folders.Collection)]
public sealed class WrongLineTests
{
    [Theory]
    [InlineData("text/ui-text.tsv", "yes\tYes\tJa\t", "yes\tYes\t\t", "\"de\" is empty")]
    [InlineData("text/ui-text.tsv", "cancel\tCancel", "ok\tCancel", "\"ok\" is already used in line")]
    [InlineData("text/ui-text.tsv", "yes\tYes\t", "yes\tYes [APP_TITLE]\t", "\"de\" has the placeholders")]
    [InlineData("text/names.tsv", "Vomer\tVomer\tVomer\t", "Vomer\tVomer\t\t", "\"de\" is empty")]
    [InlineData("text/names.tsv", "\tMusculus nasalis", "\tM. nasalis", "in which \"M.\" is abbreviated")]
    [InlineData("text/names.tsv", "fibrosus C2–C3", "fibrosus C2-C3", "the range \"C2-C3\", which needs a dash")]
    [InlineData("study/tours.tsv", "\tDas Kolon holt", "\tDer Grimmdarm holt", "\"Grimmdarm\", which was given up for \"Kolon\"")]
    [InlineData("text/definitions.tsv", "Der M. nasalis liegt", "Der M. Nasalis liegt", "ends at the abbreviation \"M.\"")]
    [InlineData("text/definitions.tsv", "Vomer\t", "Vomerr\t", "no structure of scene.tsv is called \"Vomerr\"")]
    [InlineData("text/diseases.tsv", "cataract\tLens", "cataract\tLense", "no structure of scene.tsv is called \"Lense\"")]
    [InlineData("look/colours.tsv", "none\t00000000", "none\t#0000000", "not a colour")]
    [InlineData("look/sprites.tsv", "universal_assets/sprites/alerts", "../alerts", "does not lie inside the pack")]
    [InlineData("views/views.tsv", "Rotator cuff, L;", "Rotator cuf, L;",
        "\"Rotator cuf, L\" is no structure, set, system or region")]
    [InlineData("views/views.tsv", "\tdental_arches\t", "\tdental\t", "\"scene\" is \"dental\"")]
    [InlineData("study/questions.tsv", "\tScapula", "\tSpleen", "the quiz does not show the answer \"Spleen\"")]
    [InlineData("study/questions.tsv", "carpals\tLunate", "carpals\tScaphoid", "the quiz asks this already")]
    [InlineData("study/quizzes.tsv", "\torvalis_quizzes_bones", "\torvalis_bones", "there is no node \"orvalis_bones\"")]
    [InlineData("views/settings.tsv", "fade\ttrue", "fade\tture", "must be one of: true, false")]
    [InlineData("screens/menu.tsv", "|femur", "|femurs", "there is no view \"femurs\"")]
    [InlineData("muscles/attachments.tsv", "\torigin\t001072", "\torigin\t999999", "scene.tsv has no object 999999")]
    [InlineData("muscles/attachments.tsv", "\torigin\t001072", "\torigin\t401454", "only bone and cartilage can have a region")]
    [InlineData("muscles/actions.tsv", "\t400620|", "\t000796|", "in \"movers\" is no muscle")]
    [InlineData("muscles/actions.tsv", "\t0 20;0 60\t", "\t0 20;0 60;0 5\t", "one value for each of the 2 joints")]
    [InlineData("muscles/actions.tsv", "\t-1 0 0\t0 80", "\t0 0 0\t0 80", "an axis has no direction")]
    [InlineData("muscles/actions.tsv", "\t-1 0 0\t0 80", "\t-1 0 0\t80 80", "nothing moves")]
    [InlineData("muscles/supply.tsv", "long head, L\t", "long head, L\t000854|", "is not one of the nerves")]
    [InlineData("landmarks/limbs.tsv", "\tclavicle_shaft\t", "\tclavicle_body\t", "no table of texts has \"clavicle_body\"")]
    [InlineData("landmarks/limbs.tsv", "1434.2 9.1 70", "1434.2 9.1", "has 3 numbers, not 4")]
    [InlineData("landmarks/teeth-texts.tsv", "\tLingual fossa\t", "\t\t", "\"en\" is empty")]
    [InlineData("sections/slices.tsv", "\t1276\t", "\t200\t", "the plane misses")]
    [InlineData("sections/slices.tsv", "\tOvary; ", "\tKidney; ", "the plane misses something that its row shows")]
    [InlineData("sections/tissues.tsv", "bone|shaft", "bone|shift", "\"shift\" is no trait")]
    [InlineData("study/lab.tsv", "\tprone\t", "\tupright\t", "must be one of: supine, prone")]
    [InlineData("screens/list-rows.tsv", "\tsettings_joystick\t", "\tjoystick\t", "there is no text \"joystick\"")]
    [InlineData("screens/onboarding.tsv", "\tfinger_rotate", "\tfinger", "there is no symbol \"finger\"")]
    public void A_wrong_line_is_named_with_file_line_and_reason(string file, string right, string wrong, string reason)
    {
        using var content = new ScratchFolder(Folders.Content);
        int line = content.Replace(file, right, wrong);

        var error = Assert.Throws<TableException>(() =>
        {
            var sources = new Sources(content.Path);
            PackBuilder.WriteRecords(sources, RealScenes.For(sources), new PackFiles());
        });

        Assert.StartsWith($"{content[file]}({line}): error: ", error.Message);
        Assert.Contains(reason, error.Message);
    }
}
