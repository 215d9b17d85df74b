/*
 * Builds the body once as male and once as female and runs the same sets of rules over each,
 * turning every breach into a line of text. Both bodies draw on one shape cache, kept in a
 * subfolder of the cache folder. Lines found in both come first and unmarked, then those of one
 * sex alone.
 */
namespace Orvalis.ContentKit.Anatomy;

/// <summary>Holds the body of each sex against the rules of a true body.</summary>
public static class AnatomyCheck
{
    /// <returns>One line for each breach, which says the sex where it concerns only one.</returns>
    public static string[] Run(Sources sources, string cacheFolder)
    {
        ShapeCache cache = ShapeCache.Open(Path.Combine(cacheFolder, "shapes"));
        string[] Lines(Sex sex) =>
            [.. BreachesOf(new LivingBody(sources.BodyTables, cache, sex), sources).Select(each => each.ToString())];

        (string[] his, string[] hers) = (Lines(Sex.Male), Lines(Sex.Female));
        // Lines are compared as whole text, measures included: a gap of 1.2 mm in him and 1.3 mm
        // in her gives two lines, one for each sex. Equal lines within one sex merge.
        return [.. his.Intersect(hers), .. his.Except(hers).Select(line => "male: " + line),
            .. hers.Except(his).Select(line => "female: " + line)];
    }

    private static IEnumerable<Breach> BreachesOf(LivingBody body, Sources sources)
    {
        var courses = new CourseTables(sources.PathOf("body"), sources.Body);
        var exceptions = new OrganExceptions(sources.PathOf("body"), sources.Body);
        return
        [
            .. new OrganRules(body, exceptions).All(),
            .. new TrunkRules(body, exceptions, sources.PathOf("body")).All(),
            .. new FormRules(body, sources.PathOf("body")).All(),
            .. new CourseRules(body, courses).All(),
            .. new PassageRules(body, courses).All(),
            .. new CrossingRules(body, courses).All(),
            .. new BendRules(body, courses).All(),
            .. new MuscleRules(body, new AttachmentTable(sources).All, courses).All(),
            .. new MarkRules(body, BonyMark.ReadAll(sources)).All(),
            .. new RelationRules(body, Table.Read(Path.Combine(sources.PathOf("body"), "relations.tsv"))).All(),
        ];
    }
}
