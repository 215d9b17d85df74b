using Orvalis.ContentKit.Tests.Pack;

namespace Orvalis.ContentKit.Tests.Body;

/// <summary>The rule against elbows, on a vessel that is 10 mm thick.</summary>
public sealed class BendRuleTests : IDisposable
{
    private const string Straight = "0 800 0 5;0 850 0 5;0 900 0 5",
        Curved = "0 800 0 5;4 820 0 5;15 838 0 5;32 848 0 5;52 852 0 5",
        Angular = "0 800 0 5;0 840 0 5;0 845 0 5;0 850 0 5;5 850 0 5;10 850 0 5;50 850 0 5";

    private readonly SmallBody body = new();

    [Theory]
    [InlineData(Straight, "", "")]
    [InlineData(Curved, "", "")]
    [InlineData(Angular, "", "Pipe (000004) has an elbow of 90 degrees at 0 850 0")]
    [InlineData(Angular, "elbow\tPipe\t\tIt was made so.", "")]
    public void A_vessel_may_curve_but_not_turn_sharply_unless_the_table_excuses_it(string pipe, string exception, string breach)
    {
        body.Change("scene.tsv", "thorax→bone→transparent→Glass", "thorax→artery→→Arteries");
        File.AppendAllText(body.Folder["materials.tsv"], "artery\tB03A2E\t.3\n");
        body.Change("body.tsv", Straight, pipe);
        File.WriteAllText(body.Folder["branches.tsv"], "structure\tparents\treaches\n");
        File.WriteAllText(body.Folder["course-exceptions.tsv"], $"rule\tstructures\tothers\treason\n{exception}\n");
        var tables = new BodyTables(body.Folder.Path);
        var living = new LivingBody(tables, new ShapeCache(body.Folder["cache"]), Sex.Male);

        Breach[] found = new BendRules(living, new CourseTables(body.Folder.Path, tables.Scene)).All();

        Assert.Equal(breach, string.Join('\n', found.AsEnumerable()));
    }

    public void Dispose() => body.Dispose();
}
