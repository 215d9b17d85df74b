/*
 * Runs TrunkRules on the real bodies through BreachesOf, which joins the breaches by line breaks,
 * so an empty string means that there are none. The first test takes the real exceptions and
 * hollows and expects silence for both sexes. The second takes tables of its own, so that breaches
 * do occur and their wording can be matched.
 */
using Orvalis.ContentKit.Tests.Pack;

namespace Orvalis.ContentKit.Tests.Body;

/// <summary>The further rules for the organs of the trunk, on the real body.</summary>
[Collection(Folders.Collection)]
public sealed class TrunkTests
{
    [Theory]
    [InlineData(Sex.Male)]
    [InlineData(Sex.Female)]
    public void Organs_keep_out_of_muscles_and_great_vessels_and_nothing_crosses_their_cavities(Sex sex)
    {
        string breaches = BreachesOf(RealBodies.Of(sex), BodySources.Folder);

        Assert.True(breaches.Length == 0, breaches);
    }

    [Fact]
    public void Each_kind_of_breach_is_named_with_its_structure_and_millimetres()
    {
        using var folder = new ScratchFolder();
        // With a header and no rows, no exception holds back a breach.
        File.WriteAllText(folder[OrganExceptions.FileName], "rule\tstructures\tothers\treason\n");
        File.WriteAllText(folder["hollows.tsv"], "outline\tsex\nliver\n");

        string breaches = BreachesOf(RealBodies.Of(Sex.Male), folder.Path);

        Assert.Matches(@"Hepatic vein, middle \(\d+\) runs through the cavity of liver, \d\d\.\d mm deep", breaches);
        Assert.Matches(@"Cremaster, L \(\d+\) has \d+ % inside External spermatic fascia, L, \d+\.\d mm deep", breaches);
    }

    private static string BreachesOf(LivingBody body, string folder) =>
        string.Join('\n', new TrunkRules(body, new OrganExceptions(folder, body.Tables.Scene), folder).All());
}
