namespace Orvalis.ContentKit.Anatomy;

/// <summary>Holds the body of each sex against the rules of a true body.</summary>
public static class AnatomyCheck
{
    /// <returns>One line for each breach, which says the sex where it concerns only one.</returns>
    public static string[] Run(string bodyFolder, string cacheFolder)
    {
        var tables = new BodyTables(bodyFolder);
        ShapeCache cache = ShapeCache.Open(Path.Combine(cacheFolder, "shapes"));
        string[] Lines(Sex sex) => [.. BreachesOf(new LivingBody(tables, cache, sex), bodyFolder).Select(each => each.ToString())];

        (string[] his, string[] hers) = (Lines(Sex.Male), Lines(Sex.Female));
        return [.. his.Intersect(hers), .. his.Except(hers).Select(line => "male: " + line),
            .. hers.Except(his).Select(line => "female: " + line)];
    }

    private static IEnumerable<Breach> BreachesOf(LivingBody body, string bodyFolder) =>
    [
        .. new OrganRules(body, new OrganExceptions(bodyFolder, body.Tables.Scene)).All(),
    ];
}
