namespace Stage;

/// <summary>Groups of objects that can be made again and again, each by a builder function registered under a path.</summary>
public static class Templates
{
    private static readonly Dictionary<string, Func<SceneObject>> builders = [];

    static Templates() => World.Cleared += builders.Clear;

    public static void Register(string path, Func<SceneObject> builder) => builders[path] = builder;

    /// <summary>Builds the template of that path, or nothing when there is none.</summary>
    public static SceneObject? Instantiate(string path, SceneObject? parent = null) =>
        builders.TryGetValue(path, out Func<SceneObject>? builder) ? Instantiate(builder, parent) : null;

    /// <summary>
    /// Builds a copy, named as its template plus "(Clone)", and hangs it under the parent with its local placement
    /// kept. Its creation callbacks run inside this call, once it is in place.
    /// </summary>
    public static SceneObject Instantiate(Func<SceneObject> builder, SceneObject? parent = null) => SceneObject.Build(() =>
    {
        SceneObject copy = builder();
        copy.Name += "(Clone)";
        copy.SetParent(parent, keepWorldPlacement: false);
        return copy;
    });
}
