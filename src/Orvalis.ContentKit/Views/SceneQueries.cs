namespace Orvalis.ContentKit.Views;

/// <summary>Small questions that views ask of the scenes.</summary>
public static class SceneQueries
{
    /// <summary>The scene's objects for these meshes of the body, in the order of the scene.</summary>
    public static List<BuiltObject> Meshes(this BuiltScene scene, IReadOnlySet<SceneRow> rows) =>
        [.. scene.Objects.Where(built => built.Row is { } row && rows.Contains(row))];

    public static bool IsIn(this Sex sex, Sex body) => sex == Sex.Both || sex == body;

    public static Bounds Around(this IEnumerable<BuiltObject> objects) =>
        objects.Select(built => built.Bounds).Aggregate((all, next) => all.Including(next));
}
