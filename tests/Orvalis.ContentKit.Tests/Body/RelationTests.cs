/*
 * Runs RelationRules over a table of anatomical statements and looks at the breaches that come
 * back. One test takes the real relations.tsv for both sexes and expects none. The others write
 * small tables through Rows and measure them on the real male body, to show that false statements
 * are named with their figures and that unreadable ones raise a TableException.
 */
using Orvalis.ContentKit.Tests.Pack;

namespace Orvalis.ContentKit.Tests.Body;

/// <summary>The table of relations, and what it says of rows that are false.</summary>
[Collection(Folders.Collection)]
public sealed class RelationTests
{
    [Theory]
    [InlineData(Sex.Male)]
    [InlineData(Sex.Female)]
    public void What_courses_teach_of_the_bodys_relations_holds(Sex sex)
    {
        Table relations = Table.Read(Path.Combine(BodySources.Folder, "relations.tsv"));
        Breach[] breaches = new RelationRules(RealBodies.Of(sex), relations).All();

        Assert.True(breaches.Length == 0, string.Join('\n', breaches.AsEnumerable()));
    }

    /// <summary>Each check once as it is in life, and once the other way round.</summary>
    [Theory]
    [InlineData("[Heart] in front of [Sternum]", "is not in front of Sternum: 0 %, -", "[Heart] behind [Sternum]")]
    [InlineData("[Radius] medial to [Ulna] near [Pronator quadratus]", "is not medial to Ulna", "[Radius] lateral to [Ulna]")]
    [InlineData("[Sartorius] deep to [Vastus medialis]", "is not deep to Vastus medialis",
        "[Sartorius] superficial to [Vastus medialis]")]
    [InlineData("[Patella] between [Tibia] and [Fibula]", "is not between Tibia",
        "[Interosseous membrane of the leg] between [Tibia] and [Fibula]")]
    [InlineData("[Femoral nerve] through [Diaphragm]", " % of the ring", "[Esophagus] through [Diaphragm]")]
    [InlineData("[Heart] inside [Stomach]", ": 0 % inside", "[Talus] outside [Calcaneus]")]
    [InlineData("[Humerus] touches [Femur]", " mm apart", "[Humerus] touches [Ulna]")]
    [InlineData("[Kidney] touches [Spleen]", "Kidney, R", "[Kidney, L] touches [Spleen]")]
    [InlineData("top of [Sternum] level with [L04]", "is not level with L04", "top of [Sternum] level with [T02] to [T03]")]
    [InlineData("[Radius] longer than [Femur]", " mm", "[Femur] longer than [Radius]")]
    public void A_false_relation_is_named_with_its_figures_and_a_true_one_is_not(string wrong, string said, string right)
    {
        // The wrong check becomes row-001 and the right one row-002. As all breaches must carry
        // row-001, the right one is shown to raise none. A name without a side stands for both:
        // "[Kidney] touches [Spleen]" fails on "Kidney, R", while "[Kidney, L]" alone holds.
        Breach[] breaches = new RelationRules(RealBodies.Of(Sex.Male), Rows(wrong, right)).All();

        // Needed because Assert.All passes on an empty collection.
        Assert.NotEmpty(breaches);
        Assert.All(breaches, breach =>
        {
            Assert.Contains(said, breach.ToString());
            Assert.Contains("(row-001: As it is.)", breach.ToString());
        });
    }

    [Theory]
    [InlineData("[Humrus] touches [Ulna]", "no structure of scene.tsv is called \"Humrus\"")]
    [InlineData("[Humerus] besides [Ulna]", "the check \"[Humerus] besides [Ulna]\" is not understood")]
    public void A_row_that_cannot_be_read_is_an_error_with_its_line(string check, string reason)
    {
        // The error may arrive wrapped in another exception, so any type is accepted here and the
        // innermost one is then checked for its exact type.
        var error = Assert.ThrowsAny<Exception>(() => new RelationRules(RealBodies.Of(Sex.Male), Rows(check)).All());

        Assert.Contains(reason, error.GetBaseException().Message);
        Assert.IsType<TableException>(error.GetBaseException());
    }

    /// <summary>
    /// The sex "both" makes the rows apply to the male body used here. The fixed "row-00" keeps IDs
    /// at three digits for up to nine checks.
    /// </summary>
    private static Table Rows(params string[] checks) => Table.Parse("relations.tsv",
        [
            "id\tregion\tsex\tcheck\tstatement",
            .. checks.Select((check, i) => $"row-00{i + 1}\tanywhere\tboth\t{check}\tAs it is."),
        ]);
}
