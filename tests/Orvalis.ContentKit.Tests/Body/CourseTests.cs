using Orvalis.ContentKit.Attachments;
using Orvalis.ContentKit.Tests.Pack;

namespace Orvalis.ContentKit.Tests.Body;

/// <summary>The rules for vessels, nerves and muscles, on the real body of each sex.</summary>
[Collection(Folders.Collection)]
public sealed class CourseTests
{
    [Theory]
    [InlineData(Sex.Male)]
    [InlineData(Sex.Female)]
    public void Every_vessel_and_nerve_is_joined_to_its_parent_and_arrives(Sex sex) =>
        AssertNone(new CourseRules(RealBodies.Of(sex), TablesIn(BodySources.Folder)).Gaps());

    [Theory]
    [InlineData(Sex.Male)]
    [InlineData(Sex.Female)]
    public void No_vessel_or_nerve_runs_through_bone_or_a_foreign_organ(Sex sex) =>
        AssertNone(new CourseRules(RealBodies.Of(sex), TablesIn(BodySources.Folder)).Trespasses());

    [Theory]
    [InlineData(Sex.Male)]
    [InlineData(Sex.Female)]
    public void No_vessel_or_nerve_runs_inside_a_muscle_that_it_only_passes(Sex sex) =>
        AssertNone(new CourseRules(RealBodies.Of(sex), TablesIn(BodySources.Folder)).CoursesInMuscles());

    [Theory]
    [InlineData(Sex.Male)]
    [InlineData(Sex.Female)]
    public void No_vessel_or_nerve_goes_through_what_it_passes_in_life(Sex sex) =>
        AssertNone(new PassageRules(RealBodies.Of(sex), TablesIn(BodySources.Folder)).All());

    [Theory]
    [InlineData(Sex.Male)]
    [InlineData(Sex.Female)]
    public void No_vessel_or_nerve_runs_inside_another(Sex sex) =>
        AssertNone(new CrossingRules(RealBodies.Of(sex), TablesIn(BodySources.Folder)).All());

    [Theory]
    [InlineData(Sex.Male)]
    [InlineData(Sex.Female)]
    public void No_vessel_or_nerve_has_an_elbow(Sex sex) =>
        AssertNone(new BendRules(RealBodies.Of(sex), TablesIn(BodySources.Folder)).All());

    [Theory]
    [InlineData(Sex.Male)]
    [InlineData(Sex.Female)]
    public void Every_muscle_ends_at_its_attachments(Sex sex) => AssertNone(Misses(sex, TablesIn(BodySources.Folder)));

    [Fact]
    public void Each_kind_of_breach_is_named_with_its_structure_and_millimetres()
    {
        using var folder = new ScratchFolder();
        File.WriteAllText(folder["course-exceptions.tsv"], "rule\tstructures\tothers\treason\n");
        File.WriteAllText(folder["branches.tsv"],
            "structure\tparents\treaches\nUlnar nerve\tMedian nerve\nPhrenic nerve\tAnterior ramus of C4\tUrinary bladder\n");
        CourseTables wrong = TablesIn(folder.Path);

        string breaches = string.Join('\n', new CourseRules(RealBodies.Of(Sex.Male), wrong).All().Concat(Misses(Sex.Male, wrong)));

        Assert.Matches(@"Ulnar nerve, L \(401045\) is not joined to Median nerve: 1 loose, the nearest \d+\.\d mm away", breaches);
        Assert.Matches(@"Phrenic nerve, R \(401038\) stops \d{3}\.\d mm short of Urinary bladder", breaches);
        Assert.Matches(@"Femoral artery, L \(401284\) has no row", breaches);
        Assert.Matches(@"Buccal branches of facial nerve, L \(\d+\) runs \d+ mm through Parotid gland, L, \d\.\d mm deep", breaches);
        Assert.Matches(@"Soleus, R \(\d+\) misses its insertion on Calcaneus \(heel bone\), R by \d\d\.\d mm", breaches);
        Assert.Matches(@"Extensor digitorum, L \(\d+\) ends on Middle phalanx .+, L \d\d\.\d mm from where it holds on", breaches);
    }

    private static CourseTables TablesIn(string folder) => new(folder, RealBodies.Of(Sex.Male).Tables.Scene);

    private static Breach[] Misses(Sex sex, CourseTables tables) =>
        new MuscleRules(RealBodies.Of(sex), new AttachmentTable(new Sources(Folders.Content)).All, tables).All();

    private static void AssertNone(Breach[] breaches) => Assert.True(breaches.Length == 0, string.Join('\n', breaches.AsEnumerable()));
}
