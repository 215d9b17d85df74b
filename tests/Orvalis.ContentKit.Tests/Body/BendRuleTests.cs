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
        body.Change("body.tsv", Straight, pipe);
        (LivingBody living, CourseTables courses) = body.WithCourses(branch: "", exception);

        Breach[] found = new BendRules(living, courses).All();

        Assert.Equal(breach, string.Join('\n', found.AsEnumerable()));
    }

    public void Dispose() => body.Dispose();
}
