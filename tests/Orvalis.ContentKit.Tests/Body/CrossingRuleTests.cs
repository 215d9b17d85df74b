namespace Orvalis.ContentKit.Tests.Body;

/// <summary>The rule that parts vessels and nerves, on a nerve beside, in and on a vessel that is 10 mm thick.</summary>
public sealed class CrossingRuleTests : IDisposable
{
    private const string Along = "0 820 1 2;0 860 1 2", Across = "-20 850 1 2;20 850 1 2", Beside = "0 820 6 2;0 860 6 2",
        FromIt = "-3 850 0 2;30 850 0 2";

    private readonly SmallBody body = new();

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
        (LivingBody living, CourseTables courses) = body.WithCourses(branch, exception);

        Breach[] found = new CrossingRules(living, courses).All();

        Assert.Equal(breach, string.Join('\n', found.AsEnumerable()));
    }

    public void Dispose() => body.Dispose();
}
