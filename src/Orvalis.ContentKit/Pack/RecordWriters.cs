namespace Orvalis.ContentKit.Pack;

/// <summary>What is known once the scenes are built and the views are read.</summary>
public sealed record PackFacts(
    Sources Sources,
    IReadOnlyList<BuiltScene> Scenes,
    IReadOnlyList<PreparedView> Views,
    ViewLinks Links,
    IReadOnlyDictionary<SceneRow, PreparedView> ExploreViews,
    Definitions Definitions,
    Diseases Diseases)
{
    public BuiltScene Body => Scenes.First(scene => scene.Name == SceneBuilder.DefaultSceneName);
}

/// <summary>The writers that nothing else waits for, a class and a line for each. They all run at once.</summary>
public static class RecordWriters
{
    public static IReadOnlyList<Action<PackFacts, PackFiles>> All { get; } =
    [
        (facts, files) => new MenuRecords(facts.Sources, facts.Views, files).Write(),
        (facts, files) => new MovieRecords(facts.Sources, files).Write(),
        (facts, files) => SceneRecords.Write(facts.Scenes, files),
        (facts, files) => Sections.FillerRecords.Write(facts.Sources, facts.Diseases, files),
        (facts, files) =>
            new StructureRecords(facts.Sources, facts.Definitions, facts.Diseases, facts.Links, facts.ExploreViews)
                .Write(facts.Body, files),
    ];
}
