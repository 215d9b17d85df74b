using Orvalis.ContentKit.Tests.Pack;

namespace Orvalis.ContentKit.Tests.Body;

/// <summary>The real body of each sex, ready for measuring, loaded once.</summary>
internal static class RealBodies
{
    private static readonly Lazy<LivingBody[]> Both = new(() =>
    {
        var tables = new BodyTables(BodySources.Folder);
        ShapeCache cache = ShapeCache.Open(Path.Combine(Folders.Cache, "shapes"));
        return [new LivingBody(tables, cache, Sex.Male), new LivingBody(tables, cache, Sex.Female)];
    });

    public static LivingBody Of(Sex sex) => Both.Value.Single(body => body.Sex == sex);
}
