/*
 * Lays a nerve (Thorn) and a vessel (Pipe) along known lines in a SmallBody and compares what
 * PassageRules reports with an exact text, empty where nothing is wrong. xUnit makes a new
 * instance for each row of data, so edits to the tables do not carry over to the next.
 */
namespace Orvalis.ContentKit.Tests.Body;

/// <summary>The rule for what runs through something, on a round muscle that is 20 mm thick and a flat one of 4 mm.</summary>
public sealed class PassageRuleTests : IDisposable
{
    private const string Pipe = "0 800 0 5;0 850 0 5;0 900 0 5", Thorn = "0 900 40 2;0 900 66 2", Aside = "0 700 0 1;0 750 0 1";

    private readonly SmallBody body = new();

    /// <summary>
    /// Flesh has its axis at z 0 and a radius of 10, so a line at z 2 lies 10 - 2 = 8 mm deep,
    /// while one at z 9 is 1 mm deep and is let off.
    /// </summary>
    [Theory]
    [InlineData("-30 960 2 1;30 960 2 1", Aside, "", "Thorn (000009) goes through Flesh, 8.0 mm deep, at 0 960 2")]
    [InlineData("-30 960 9 1;30 960 9 1", Aside, "", "")]
    [InlineData("-30 960 2 1;0 960 2 1", Aside, "", "")]
    [InlineData("-30 960 2 1;0 960 2 1", "0 960 2 1;30 960 2 1", "", "Pipe (000004) goes through Flesh, 8.0 mm deep, at 4 960 2")]
    [InlineData("0 925 -50 1;0 925 -10 1", Aside, "", "Thorn (000009) goes through Plate, 2.0 mm deep, at 0 925 -30")]
    [InlineData("0 951 -50 1;0 951 -10 1", Aside, "", "")]
    [InlineData("0 925 -50 1;0 925 -10 1", Aside, "passes\tThorn\tPlate\tIt pierces the plate.", "")]
    public void What_leaves_on_another_face_than_it_entered_is_named_unless_it_only_presses_on_the_edge_or_the_table_excuses_it(
        string nerve, string vessel, string exception, string breach)
    {
        body.Change("body.tsv", Thorn, nerve);
        // Both edits must come first, because WithCourses reads the tables.
        body.Change("body.tsv", Pipe, vessel);
        (LivingBody living, CourseTables courses) = body.WithCourses(branch: "", exception);

        Breach[] found = new PassageRules(living, courses).All();

        Assert.Equal(breach, string.Join('\n', found.AsEnumerable()));
    }

    public void Dispose() => body.Dispose();
}
