namespace Orvalis.ContentKit.Tests.Body;

/// <summary>The rule that parts vessels and nerves, on a nerve beside, in and on a vessel that is 10 mm thick.</summary>
public sealed class CrossingRuleTests : IDisposable
{
    private const string Along = "0 820 1 2;0 860 1 2", Across = "-20 850 1 2;20 850 1 2", Beside = "0 820 6 2;0 860 6 2",
        FromIt = "-3 850 0 2;30 850 0 2";

    private readonly SmallBody body = new();

    public CrossingRuleTests()
    {
        body.Change("scene.tsv", "thorax→bone→transparent→Glass", "thorax→artery→→Arteries");
        body.Change("scene.tsv", "→thorn→both→→→skeletal→thorax→bone→→Bones", "→thorn→both→→→skeletal→thorax→nerve→→Nerves");
        File.AppendAllText(body.Folder["materials.tsv"], "artery\tB03A2E\t.3\nnerve\tE8D27A\t.3\n");
    }

    [Theory]
    [InlineData(Along, "", "", "Thorn (000009) runs 40 mm inside Pipe")]
    [InlineData(Across, "", "", "Thorn (000009) runs 8 mm inside Pipe")]
    [InlineData(Beside, "", "", "")]
    [InlineData(FromIt, "", "", "Thorn (000009) runs 7 mm inside Pipe")]
    [InlineData(FromIt, "Thorn\tPipe", "", "")]
    [InlineData(Along, "", "sheath\tThorn\tPipe\tThey share a sheath.", "")]
    public void What_runs_inside_another_is_named_unless_it_leaves_it_or_the_table_excuses_it(
        string thorn, string branch, string exception, string breach)
    {
        body.Change("body.tsv", "0 900 40 2;0 900 66 2", thorn);
        File.WriteAllText(body.Folder["branches.tsv"], $"structure\tparents\treaches\n{branch}\n");
        File.WriteAllText(body.Folder["course-exceptions.tsv"], $"rule\tstructures\tothers\treason\n{exception}\n");
        var tables = new BodyTables(body.Folder.Path);
        var living = new LivingBody(tables, new ShapeCache(body.Folder["cache"]), Sex.Male);

        Breach[] found = new CrossingRules(living, new CourseTables(body.Folder.Path, tables.Scene)).All();

        Assert.Equal(breach, string.Join('\n', found.AsEnumerable()));
    }

    public void Dispose() => body.Dispose();
}
