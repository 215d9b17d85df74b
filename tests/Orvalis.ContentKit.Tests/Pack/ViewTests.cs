using Stage.Rendering;

namespace Orvalis.ContentKit.Tests.Pack;

[Collection(Folders.Collection)]
public sealed class ViewTests
{
    private const string HeadSkin = "Skin of the head and neck|Upper eyelid, L|Upper eyelid, R|Lower eyelid, L|Lower eyelid, R";

    private static readonly Sources Real = new(Folders.Content);

    [Theory]
    [InlineData("Scapula", "Scapula, L|Scapula, R")]
    [InlineData("Femur (thigh), R", "Femur (thigh), R|Femur (thigh), R")]
    [InlineData("Rotator cuff & @left; -Teres minor; -Subsc*", "Supraspinatus, L|Infraspinatus, L")]
    [InlineData("Supraspinatus, L; Infraspinatus, L; Teres minor, L; Subscapularis, L", "Rotator cuff, L")]
    [InlineData("Shoulder girdle, R & $bones", "Scapula, R|Clavicle (collar bone), R")]
    [InlineData("Ears (auricles)", $"{HeadSkin}|{HeadSkin}|Ears (auricles)")]
    public void A_selection_comes_to_the_fewest_objects_that_hold_what_it_chooses(string selection, string expected)
    {
        TableRow row = Table.Parse("test", ["show", selection]).Rows[0];

        var objects = Real.Selections.Topmost(Real.Selections.In(row, "show"));

        Assert.Equal(expected, string.Join('|', objects.Select(found => found.DisplayName)));
    }

    [Theory]
    [InlineData("en", "Kidney, left")]
    [InlineData("de", "Niere, links")]
    [InlineData("fr", "Rein, côté gauche")]
    [InlineData("ja", "左腎臓")]
    public void A_name_gets_its_side_by_the_rule_of_its_language(string language, string expected) =>
        Assert.Equal(expected, Real.Names.WithSide(Real.Body.Rows.First(row => row.DisplayName == "Kidney, L"), language));

    [Fact]
    public void Every_Japanese_name_and_synonym_is_also_found_by_its_reading_in_kana()
    {
        var readings = new JapaneseReadings(Real.Read("text/readings-ja.tsv"));
        string[] WordsFor(SceneRow row) => Real.Names.SearchWords(row, Languages.Japanese);

        Assert.Equal("", string.Join(' ', Real.Body.Rows.Where(row => row.HasRecord).SelectMany(WordsFor).Distinct()
            .Where(word => readings.Of(word).Any(reading => reading.Any(JapaneseReadings.IsKanji)))));
        Assert.Equal(
            ["しんぞう", "した ぜつ", "しのくっきん ゆびのくっきん", "ひざかんせつ", "つちこつ"],
            new[] { "心臓", "舌", "指の屈筋", "ひざ関節", "ツチ骨" }.Select(name => string.Join(' ', readings.Of(name).Order())));
        Assert.Contains("ぜっかしんけい", WordsFor(Real.Body.Rows.First(row => row.DisplayName == "Hypoglossal nerve (CN XII), L")));
    }

    [Fact]
    public void The_view_closest_to_a_structure_is_offered_first_also_for_the_other_side_and_none_of_the_other_sex()
    {
        var views = new ViewTable(Real, RealScenes.For(Real), ViewSettingsTable.Write(Real, new PackFiles())).Read();
        var links = new ViewLinks(Real.Selections, views);
        IEnumerable<string> OfferedFor(string name, Sex sex = Sex.Both) =>
            links.RelatedTo(Real.Body.Rows.First(row => row.DisplayName == name && row.Sex == sex)).Select(view => view.Id);

        Assert.Equal("cruciate_ligaments", OfferedFor("Medial meniscus, R").First());
        Assert.Equal("rotator_cuff", OfferedFor("Supraspinatus, L").First());
        Assert.Equal("inguinal_region", OfferedFor("Inguinal canal, L", Sex.Female).First());
        Assert.Contains("female_pelvic_organs", OfferedFor("Urinary bladder", Sex.Female));
        Assert.DoesNotContain("male_pelvic_organs", OfferedFor("Urinary bladder", Sex.Female));
        Assert.Empty(views.Where(view => !links.RelatedTo(view).Any()).Select(view => view.Id));
    }

    [Theory]
    [InlineData("Femur (thigh), L", 0, 0)]
    [InlineData("Foot, R", 90, 20)]
    [InlineData("Heart", -140, -35)]
    public void A_thumbnail_holds_all_that_was_framed_fills_the_picture_and_is_taken_again_only_when_it_changes(
        string name, float yaw, float pitch)
    {
        using var cache = new ScratchFolder();
        BuiltScene body = RealScenes.For(Real)[0];
        var meshes = body.Meshes(Real.Selections.In(Table.Parse("test", ["show", name]).Rows[0], "show"));
        var staging = new Staging(body, meshes, [], CameraPose.Framing(meshes.Select(mesh => mesh.Bounds), yaw, pitch));
        var reports = new List<string>();
        PackFiles Take(Staging what, bool mayDraw)
        {
            var files = new PackFiles();
            var options = new BuildOptions("", "", cache.Path) { TakesThumbnails = mayDraw, Report = reports.Add };
            new ThumbnailCache(options).Write([new Thumbnail("picture", what, Sex.Male, 100)], files);
            return files;
        }

        Assert.Empty(Take(staging, mayDraw: false).Contents);
        Assert.Contains("1 are missing", reports[^1]);

        Texture picture = Texture.TryDecode(Take(staging, mayDraw: true).Contents["picture.png"])!;
        var covered = Enumerable.Range(0, 100 * 100)
            .Select(i => (X: i % 100, Y: i / 100)).Where(p => picture.GetPixel(p.X, p.Y).A > 0.5f).ToList();
        Assert.DoesNotContain(covered, p => p.X is 0 or 99 || p.Y is 0 or 99);
        Assert.InRange(
            Math.Max(covered.Max(p => p.X) - covered.Min(p => p.X), covered.Max(p => p.Y) - covered.Min(p => p.Y)), 65, 99);

        reports.Clear();
        Assert.Single(Take(staging, mayDraw: false).Contents);
        Assert.Empty(reports);

        Take(staging with { Solid = [.. meshes.Select(mesh => mesh with { Hash = "remade" })] }, mayDraw: false);
        Assert.Contains("1 out of date", Assert.Single(reports));
    }
}
