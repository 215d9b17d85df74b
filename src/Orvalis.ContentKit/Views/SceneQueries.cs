namespace Orvalis.ContentKit.Views;

/// <summary>Small questions that views ask of the scenes.</summary>
public static class SceneQueries
{
    /// <summary>The scene's objects for these meshes of the body, in the order of the scene.</summary>
    public static List<BuiltObject> Meshes(this BuiltScene scene, IReadOnlySet<SceneRow> rows) =>
        [.. scene.Objects.Where(built => rows.Contains(built.Row))];

    public static bool IsIn(this Sex sex, Sex body) => sex == Sex.Both || sex == body;
}
