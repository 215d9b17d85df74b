namespace Orvalis.ContentKit.Tests.Pack;

/// <summary>The scenes of the real body, built once, for tests that change other sources.</summary>
internal static class RealScenes
{
    private static readonly Lazy<IReadOnlyList<BuiltScene>> Built =
        new(() => PackBuilder.BuildScenes(new Sources(Folders.Content), new BuildOptions(Folders.Content, "", Folders.Cache)));

    public static IReadOnlyList<BuiltScene> For(Sources sources)
    {
        BuiltObject InSources(BuiltObject built) =>
            built with { Row = sources.Body.Find(built.Id.Length > 0 ? built.Id : built.Name)! };

        return [.. Built.Value.Select(scene => scene with { Objects = [.. scene.Objects.Select(InSources)] })];
    }
}
