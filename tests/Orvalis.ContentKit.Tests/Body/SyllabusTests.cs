/*
 * Compares the syllabus table with the content sources and the built body. The first test gathers
 * the names the body shows and the known landmark keys, demands that each name the syllabus uses
 * be among them, and then limits the rows without a shape in each system. The second test rejects
 * a shape that serves two rows of one system. Both rely on ShapeOf, where an empty string means
 * that a row has no shape.
 */
using Orvalis.ContentKit.Tests.Pack;

namespace Orvalis.ContentKit.Tests.Body;

/// <summary>What a first course examines, counted against the built body.</summary>
[Collection(Folders.Collection)]
public sealed class SyllabusTests
{
    private static readonly Table Syllabus = Table.Read(Path.Combine(BodySources.Folder, "syllabus.tsv"));

    [Fact]
    public void In_every_system_95_percent_of_what_is_examined_has_a_shape()
    {
        HashSet<string> shown = [];
        foreach (BuiltObject built in RealScenes.For(new Sources(Folders.Content))[0].Objects.Where(each => each.Row.HasShape))
        {
            // Groups above a shape count as shown too, so a line may name a parent that has no
            // shape itself.
            for (SceneRow? row = built.Row; row is not null; row = row.Parent)
            {
                shown.UnionWith([row.DisplayName, SidedName.Of(row).Name]);
            }
        }

        Assert.DoesNotContain(Syllabus.Rows.SelectMany(line => line.List("structure")), name => !shown.Contains(name));
        HashSet<string> landmarks = [.. new[] { "axial.tsv", "limbs.tsv" }
            .SelectMany(file => Table.Read(Path.Combine(Folders.Content, "landmarks", file)).Rows).Select(line => line["landmark"])];
        Assert.DoesNotContain(Syllabus.Rows.SelectMany(line => line.List("landmark")), key => !landmarks.Contains(key));
        Assert.All(Syllabus.Rows.GroupBy(line => line["system"]), system =>
        {
            string[] missing = [.. system.Where(line => ShapeOf(line) == "").Select(line => line["examined"])];
            // A system of 20 lines may lack one shape, since 0.05 * 20 = 1, but a system of 19 may
            // lack none.
            Assert.True(missing.Length <= 0.05 * system.Count(), $"{system.Key} lacks {string.Join(", ", missing)}");
        });
    }

    [Fact]
    public void No_shape_is_counted_for_two_things_of_a_system() => Assert.Empty(Syllabus.Rows
        .Where(line => ShapeOf(line) != "")
        .CountBy(line => (line["system"], ShapeOf(line))).Where(each => each.Value > 1).Select(each => each.Key));

    private static string ShapeOf(TableRow line) => line["structure"] + line["landmark"];
}
